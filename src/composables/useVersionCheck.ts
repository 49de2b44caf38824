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

/** Returns the latest version for a platform. Undefined if none is published, or if the platform isn't a phone. */
function getVersionForPlatform({ ios, android }: VersionInfo, platform: string): VersionInfo['ios'] {
  if (platform === 'ios')
    return ios
  if (platform === 'android' || platform === 'development')
    return android
  return undefined
}

/**
 * Returns the URL if it begins with a protocol, otherwise ''. App stores have their own protocols, such as "itms-apps:".
 * Only "javascript:" isn't allowed, because such a URL could run code.
 */
export const getSafeLinkUrl = (url: string): string => /^(?!javascript:)[a-z][a-z\d+.-]*:/i.test(url) ? url : ''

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
  /** The latest version for each platform. Undefined while the service hasn't replied. */
  const latestVersions = shallowRef<VersionInfo>()
  const offered = computed(() => latestVersions.value && getVersionForPlatform(latestVersions.value, store.platform))
  const newVersion = computed(() => offered.value?.version ?? '')
  const newVersionUrl = computed(() => getSafeLinkUrl(offered.value?.url ?? ''))

  async function checkVersion() {
    latestVersions.value = undefined
    const service = editionId === 'teacher' ? teacher : student
    try {
      latestVersions.value = await life.unlessEnded(service.getVersion())
      return true
    }
    catch {
      return false
    }
  }

  // `newVersion` also changes if the platform becomes known after the service has replied.
  watch(newVersion, async (offeredVersion) => {
    if (!offeredVersion || !isNewerVersion(offeredVersion))
      return
    const closeNotice = await showLinkNotice(`发现${store.platform}新版！`, `点击下载${offeredVersion}`, newVersionUrl.value, isNoticePermanent)
    life.onEnd(closeNotice)
  })

  return { newVersion, newVersionUrl, checkVersion }
}
