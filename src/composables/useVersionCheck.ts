import type { ComputedRef } from 'vue'
import type { VersionInfo } from '@/config/service'
import { computed, shallowRef, watch } from 'vue'
import { student, teacher } from '@/api'
import { editionId, version } from '@/config/buildSettings'
import { useStore } from '@/store'
import { showLinkNotice } from '@/utils/notice'
import { useLifetime } from './useLifetime'

/** Compares versions such as "1.2.3" number by number. A part that isn't a number, or is missing, counts as equal. */
export function isNewerVersion(offeredVersion: string, currentVersion = version): boolean {
  const [offered, current] = [offeredVersion, currentVersion].map(text => text.split('.').map(Number)) as [number[], number[]]
  const part = [0, 1, 2].find(index => offered[index]! < current[index]! || offered[index]! > current[index]!)
  return part !== undefined && offered[part]! > current[part]!
}

/**
 * Returns `checkVersion`, which asks the service for the latest version for this phone. If that version is newer, a
 * notice with a download link is shown. With `isNoticePermanent`, the notice stays open until the user closes it or
 * leaves the screen.
 */
export function useVersionCheck({ isNoticePermanent }: { isNoticePermanent: boolean }): { newVersion: ComputedRef<string>, newVersionUrl: ComputedRef<string>, checkVersion: () => Promise<boolean> } {
  const store = useStore()
  const life = useLifetime()
  const versions = shallowRef<VersionInfo>()
  // Computed, because the platform may become known after the service has replied.
  const offered = computed(() => store.platform === 'ios' ? versions.value?.ios : ['android', 'development'].includes(store.platform) ? versions.value?.android : undefined)
  const newVersion = computed(() => offered.value?.version ?? '')
  // The URL is used as a link. Allow only http and https, because a "javascript:" link could run code.
  const newVersionUrl = computed(() => /^https?:\/\//.test(offered.value?.url ?? '') ? offered.value!.url : '')

  watch(newVersion, async (latestVersion) => {
    if (latestVersion && isNewerVersion(latestVersion))
      life.onEnd(await showLinkNotice(`发现${store.platform}新版！`, `点击下载${latestVersion}`, newVersionUrl.value, isNoticePermanent))
  })

  async function loadVersions() {
    versions.value = undefined
    versions.value = await life.unlessEnded((editionId === 'teacher' ? teacher : student).getVersion())
  }

  // After a failure, `checkVersion` returns false. The service client has already shown an error message.
  return { newVersion, newVersionUrl, checkVersion: () => loadVersions().then(() => true, () => false) }
}
