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
  const offeredParts = offeredVersion.split('.')
  const currentParts = currentVersion.split('.')
  for (const index of [0, 1, 2]) {
    const offered = Number(offeredParts[index])
    const current = Number(currentParts[index])
    if (offered > current)
      return true
    if (offered < current)
      return false
  }
  return false
}

interface VersionCheck {
  /** The latest version for this phone. Empty until it is known. */
  newVersion: ComputedRef<string>
  newVersionUrl: ComputedRef<string>
  /** Returns false after a failure. The service client has already shown an error message. */
  checkVersion: () => Promise<boolean>
}

/**
 * Returns `checkVersion`, which asks the service for the latest version for this phone. If that version is newer, a
 * notice with a download link is shown. With `isNoticePermanent`, the notice stays open until the user closes it or
 * leaves the screen.
 */
export function useVersionCheck({ isNoticePermanent }: { isNoticePermanent: boolean }): VersionCheck {
  const store = useStore()
  const life = useLifetime()
  /** The reply of the service. Undefined while the service hasn't replied. */
  const versions = shallowRef<VersionInfo>()
  // Computed, because the platform may become known after the service has replied.
  const offered = computed(() => {
    if (store.platform === 'ios')
      return versions.value?.ios
    const usesAndroidVersion = ['android', 'development'].includes(store.platform)
    return usesAndroidVersion ? versions.value?.android : undefined
  })
  const newVersion = computed(() => offered.value?.version ?? '')
  const newVersionUrl = computed(() => {
    const url = offered.value?.url ?? ''
    // The URL is used as a link. Allow only http and https, because a "javascript:" link could run code.
    return /^https?:\/\//.test(url) ? url : ''
  })

  async function checkVersion() {
    versions.value = undefined
    const service = editionId === 'teacher' ? teacher : student
    try {
      const reply = await life.unlessEnded(service.getVersion())
      // Not empty if another check was running at the same time and has already shown the notice.
      const knownVersion = newVersion.value
      versions.value = reply
      if (newVersion.value !== knownVersion)
        void showNoticeIfNewer()
      return true
    }
    catch {
      return false
    }
  }

  async function showNoticeIfNewer() {
    if (!newVersion.value || !isNewerVersion(newVersion.value))
      return
    const title = `发现${store.platform}新版！`
    const linkText = `点击下载${newVersion.value}`
    const closeNotice = await showLinkNotice(title, linkText, newVersionUrl.value, isNoticePermanent)
    life.onEnd(closeNotice)
  }
  // If the platform becomes known only after the service has replied, the notice is shown now.
  watch(() => store.platform, showNoticeIfNewer)

  return { newVersion, newVersionUrl, checkVersion }
}
