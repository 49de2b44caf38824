/** Returns whether the device is an iPhone or iPad. New iPads identify as a Mac, but a Mac has no touch screen. */
export function iOS(): boolean {
  const { platform, userAgent } = navigator
  return /^(?:iPad|iPhone|iPod)/.test(platform) || (userAgent.includes('Mac') && 'ontouchend' in document)
}
