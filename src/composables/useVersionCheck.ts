import { ref } from 'vue'
import { student, teacher } from '@/api'
import { editionId, version } from '@/config/build'
import { useStore } from '@/store'
import { linkNotice } from '@/utils/notice'
import { useLifetime } from './useLifetime'

/** Whether `offered` is newer than `own`: the first of three parts that differs decides, an unreadable one differs from nothing. */
export function isNewer(offered: string, own = version) {
  const [theirs, ours] = [offered, own].map(text => text.split('.').map(Number)) as [number[], number[]]
  const part = [0, 1, 2].find(at => theirs[at]! < ours[at]! || theirs[at]! > ours[at]!)
  return part !== undefined && theirs[part]! > ours[part]!
}

/** Asks the service for the version it offers this phone, and tells of a newer one as long as the screen is there. */
export function useVersionCheck({ stays }: { stays: boolean }) {
  const store = useStore()
  const life = useLifetime()
  const newVersion = ref('')
  const newVersionUrl = ref('')

  async function checkVersion() {
    newVersion.value = newVersionUrl.value = ''
    const versions = await life.of((editionId === 'teacher' ? teacher : student).getVersion())
    const { platform } = store
    const offered = platform === 'ios' ? versions.ios : ['android', 'development'].includes(platform) ? versions.android : undefined
    if (!offered)
      return
    newVersion.value = offered.version
    // It becomes a link, so it must not be able to run anything.
    newVersionUrl.value = /^https?:\/\//.test(offered.url) ? offered.url : ''
    if (isNewer(offered.version))
      life.own(await linkNotice(`发现${platform}新版！`, `点击下载${offered.version}`, newVersionUrl.value, stays))
  }

  /** Gives whether the service has said it. The client has told of a failure already. */
  return { newVersion, newVersionUrl, checkVersion: () => checkVersion().then(() => true, () => false) }
}
