import type { Page } from '@playwright/test'

/**
 * Waits until nothing on the page is loading or moving. A new screen ignores taps for a moment, so a check that runs
 * earlier would find no controls.
 */
function waitUntilNothingMoves(page: Page) {
  return page.waitForFunction(() => !document.querySelector('.spinner, .overlay, [class*="-enter-active"], [class*="-leave-active"]')
    && [...document.images].every(({ complete }) => complete)
    && document.getAnimations().every(({ timeline, playState, effect }) =>
      timeline !== document.timeline || playState !== 'running' || effect!.getComputedTiming().endTime === Infinity))
}

/** Returns a description of each text below 12 px, and of each control with a tap area below 40 px. */
export async function findTooSmallElements(page: Page): Promise<string[]> {
  // The page adds its fonts after the first screen is loaded. Until then, a text may be narrower.
  await page.waitForFunction(() => document.fonts.size)
  await waitUntilNothingMoves(page)
  return page.evaluate(async () => {
    await document.fonts.ready
    const problems: string[] = []
    const describe = (element: Element) => `${element.tagName.toLowerCase()}.${element.className} "${(element.getAttribute('aria-label') ?? element.textContent).trim().slice(0, 12)}"`
    const isShown = (element: Element) => element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) && !element.closest('[inert]')

    for (const element of document.querySelectorAll('body *')) {
      const hasText = [...element.childNodes].some(node => node.nodeType === Node.TEXT_NODE && node.textContent!.trim()) || element.matches('input')
      const size = Number.parseFloat(getComputedStyle(element).fontSize)
      if (hasText && size < 12 && isShown(element))
        problems.push(`${size} px of text: ${describe(element)}`)
    }

    // The rows of a wheel picker (`li`) may be smaller, because users swipe the wheel and needn't tap a row.
    for (const element of document.querySelectorAll('button, a, label, input, textarea, [role=button]:not(li), [role=tab], [role=option], li.number, .el-select')) {
      const target = element.closest('label') ?? element
      if (!isShown(element) || element.matches(':disabled, [aria-disabled=true]'))
        continue
      target.scrollIntoView({ block: 'center', inline: 'center' })
      const box = target.getBoundingClientRect()
      const [centreX, centreY] = [box.x + box.width / 2, box.y + box.height / 2]
      const isHit = (dx: number, dy: number) => {
        const hit = document.elementFromPoint(centreX + dx, centreY + dy)
        return !!hit && (target.contains(hit) || !!hit.closest('label, .el-input__wrapper, .van-field')?.contains(target))
      }
      // Skip this control if another view covers it.
      if (!isHit(0, 0))
        continue
      const countPixelsToEdge = (dx: number, dy: number) => {
        let pixels = 0
        while (pixels < 40 && isHit(dx * (pixels + 1), dy * (pixels + 1)))
          pixels++
        return pixels
      }
      const [width, height] = [countPixelsToEdge(-1, 0) + countPixelsToEdge(1, 0) + 1, countPixelsToEdge(0, -1) + countPixelsToEdge(0, 1) + 1]
      if (Math.min(width, height) < 39)
        problems.push(`${width} × ${height} px to hit: ${describe(element)}`)
    }
    return problems
  })
}

/**
 * Returns a description of each element that hides content below its lower edge, but shows no shadow there. Either
 * users don't notice that they can scroll, or the element can't be scrolled at all.
 */
export async function findScrollAreasWithoutShadow(page: Page): Promise<string[]> {
  // Scroll to the top first, because the shadow disappears when the user has scrolled to the end.
  await page.evaluate(async () => {
    document.querySelectorAll('.scrolls').forEach(element => element.scrollTo(0, 0))
    for (let frame = 0; frame < 3; frame++)
      await new Promise(requestAnimationFrame)
  })
  await waitUntilNothingMoves(page)
  return page.evaluate(() => [...document.querySelectorAll('#app *')].filter((element) => {
    const { overflowY, webkitLineClamp } = getComputedStyle(element)
    if (!element.checkVisibility() || element.scrollHeight <= element.clientHeight + 20 || overflowY === 'visible' || element.closest('.ellipsis') || webkitLineClamp !== 'none')
      return false
    const lowerEdge = element.getBoundingClientRect().bottom
    const shadow = element.matches('.scrolls') && element.querySelector(':scope > .edge')
    const { top, bottom } = shadow ? shadow.getBoundingClientRect() : { top: lowerEdge, bottom: lowerEdge }
    return !shadow || getComputedStyle(shadow).opacity === '0' || top > lowerEdge - 10 || bottom < lowerEdge
  }).map(element => `${element.tagName.toLowerCase()}.${element.className} "${element.textContent.trim().slice(0, 12)}"`))
}

/** Simulates a phone whose display has a cut-out. The sizes are the widths of the covered areas at the edges, in px. */
export async function simulateCutOut(page: Page, insets: { top?: number, right?: number, bottom?: number, left?: number }): Promise<void> {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setSafeAreaInsetsOverride', { insets })
}

/** Returns the area of the page that no cut-out of the display covers. */
async function getSafeArea(page: Page) {
  return page.evaluate(() => {
    const area = document.body.appendChild(document.createElement('i'))
    area.style.cssText = 'position: fixed; inset: env(safe-area-inset-top) env(safe-area-inset-right) env(safe-area-inset-bottom) env(safe-area-inset-left)'
    const { left, right, top, bottom } = area.getBoundingClientRect()
    area.remove()
    return { left, right, top, bottom }
  })
}

/**
 * Returns a description of each control that extends beyond the edges of the page, or that another element or the
 * cut-out of the display covers.
 */
export async function findUnreachableControls(page: Page): Promise<string[]> {
  await waitUntilNothingMoves(page)
  return page.evaluate(safeArea => [...document.querySelectorAll<HTMLElement>('button:enabled, a, input, textarea')].filter((element) => {
    if (!element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) || element.closest('[inert]'))
      return false
    const target = element.closest('label') ?? element
    target.scrollIntoView({ block: 'center', inline: 'center' })
    const { left, right, top, bottom } = target.getBoundingClientRect()
    const hit = document.elementFromPoint((left + right) / 2, (top + bottom) / 2)
    const isInSafeArea = left > safeArea.left - 1 && right < safeArea.right + 1 && top > safeArea.top - 1 && bottom < safeArea.bottom + 1
    return !isInSafeArea || !hit || !(target.contains(hit) || hit.contains(target))
  }).map(element => `${element.tagName.toLowerCase()}.${element.className} "${(element.getAttribute('aria-label') ?? element.textContent).trim().slice(0, 12)}"`), await getSafeArea(page))
}
