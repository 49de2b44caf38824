import type { VersionInfo } from '@/config/service'
import { computed, shallowRef, watch } from 'vue'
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
  const versions = shallowRef<VersionInfo>()
  /** What kind of phone it is may be known only later. */
  const offered = computed(() => store.platform === 'ios' ? versions.value?.ios : ['android', 'development'].includes(store.platform) ? versions.value?.android : undefined)
  const newVersion = computed(() => offered.value?.version ?? '')
  // It becomes a link, so it must not be able to run anything.
  const newVersionUrl = computed(() => /^https?:\/\//.test(offered.value?.url ?? '') ? offered.value!.url : '')

  watch(newVersion, async (version) => {
    if (version && isNewer(version))
      life.own(await linkNotice(`发现${store.platform}新版！`, `点击下载${version}`, newVersionUrl.value, stays))
  })

  async function checkVersion() {
    versions.value = undefined
    versions.value = await life.of((editionId === 'teacher' ? teacher : student).getVersion())
  }

  /** Gives whether the service has said it. The client has told of a failure already. */
  return { newVersion, newVersionUrl, checkVersion: () => checkVersion().then(() => true, () => false) }
}
