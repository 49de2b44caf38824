/** Whether the page runs on an iPhone or iPad, in a browser too. A newer iPad calls itself a Mac, but no Mac is touched. */
export function iOS() {
  const { platform, userAgent } = navigator
  return /^(?:iPad|iPhone|iPod)/.test(platform) || (userAgent.includes('Mac') && 'ontouchend' in document)
}
