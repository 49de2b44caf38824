import type { Page } from '@playwright/test'

/** Nothing loads or moves any more. A screen that has just come takes no taps for a moment, and would seem to have no targets. */
function atRest(page: Page) {
  return page.waitForFunction(() => !document.querySelector('.spinner, .overlay, [class*="-enter-active"], [class*="-leave-active"]')
    && [...document.images].every(({ complete }) => complete)
    && document.getAnimations().every(({ timeline, playState, effect }) =>
      timeline !== document.timeline || playState !== 'running' || effect!.getComputedTiming().endTime === Infinity))
}

/** What a child can't read or hit on the page as it stands: text below 12 px, targets below 40 px. */
export async function tooSmall(page: Page): Promise<string[]> {
  // They come once the first screen rests, and before that a text may be narrower.
  await page.waitForFunction(() => document.fonts.size)
  await atRest(page)
  return page.evaluate(async () => {
    await document.fonts.ready
    const found: string[] = []
    const name = (element: Element) => `${element.tagName.toLowerCase()}.${element.className} "${(element.getAttribute('aria-label') ?? element.textContent)!.trim().slice(0, 12)}"`
    const isShown = (element: Element) => element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) && !element.closest('[inert]')

    for (const element of document.querySelectorAll('body *')) {
      const hasText = [...element.childNodes].some(node => node.nodeType === Node.TEXT_NODE && node.textContent!.trim()) || element.matches('input')
      const size = Number.parseFloat(getComputedStyle(element).fontSize)
      if (hasText && size < 12 && isShown(element))
        found.push(`${size} px of text: ${name(element)}`)
    }

    // The rows of a picker's wheel are turned rather than hit.
    for (const element of document.querySelectorAll('button, a, label, input, textarea, [role=button]:not(li), [role=tab], [role=option], li.number, .el-select')) {
      const target = element.closest('label') ?? element
      if (!isShown(element) || element.matches(':disabled, [aria-disabled=true]'))
        continue
      target.scrollIntoView({ block: 'center', inline: 'center' })
      const box = target.getBoundingClientRect()
      const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
      const isHit = (dx: number, dy: number) => {
        const hit = document.elementFromPoint(x + dx, y + dy)
        return !!hit && (target.contains(hit) || !!hit.closest('label, .el-input__wrapper, .van-field')?.contains(target))
      }
      // Another view covers it.
      if (!isHit(0, 0))
        continue
      const reach = (dx: number, dy: number) => {
        let steps = 0
        while (steps < 40 && isHit(dx * (steps + 1), dy * (steps + 1)))
          steps++
        return steps
      }
      const [width, height] = [reach(-1, 0) + reach(1, 0) + 1, reach(0, -1) + reach(0, 1) + 1]
      if (Math.min(width, height) < 39)
        found.push(`${width} × ${height} px to hit: ${name(element)}`)
    }
    return found
  })
}

/** What goes on behind its edge and looks finished: no shade stands on that edge, or it can't be scrolled at all. */
export async function looksFinished(page: Page): Promise<string[]> {
  // Whoever scrolled to the end knows it.
  await page.evaluate(async () => {
    document.querySelectorAll('.scrolls').forEach(element => element.scrollTo(0, 0))
    for (let frame = 0; frame < 3; frame++)
      await new Promise(requestAnimationFrame)
  })
  await atRest(page)
  return page.evaluate(() => [...document.querySelectorAll('#app *')].filter((element) => {
    const { overflowY, webkitLineClamp } = getComputedStyle(element)
    if (!element.checkVisibility() || element.scrollHeight <= element.clientHeight + 20 || overflowY === 'visible' || element.closest('.ellipsis') || webkitLineClamp !== 'none')
      return false
    const end = element.getBoundingClientRect().bottom
    const shade = element.matches('.scrolls') && element.querySelector(':scope > .edge')
    const { top, bottom } = shade ? shade.getBoundingClientRect() : { top: end, bottom: end }
    return !shade || getComputedStyle(shade).opacity === '0' || top > end - 10 || bottom < end
  }).map(element => `${element.tagName.toLowerCase()}.${element.className} "${element.textContent!.trim().slice(0, 12)}"`))
}

/** What a finger can't get at: it reaches out of the page, or something else lies over it. */
export async function unreachable(page: Page): Promise<string[]> {
  await atRest(page)
  return page.evaluate(() => [...document.querySelectorAll<HTMLElement>('button:enabled, a, input, textarea')].filter((element) => {
    if (!element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) || element.closest('[inert]'))
      return false
    const target = element.closest('label') ?? element
    target.scrollIntoView({ block: 'center', inline: 'center' })
    const { left, right, top, bottom } = target.getBoundingClientRect()
    const hit = document.elementFromPoint((left + right) / 2, (top + bottom) / 2)
    return left < -1 || right > innerWidth + 1 || !hit || !(target.contains(hit) || hit.contains(target))
  }).map(element => `${element.tagName.toLowerCase()}.${element.className} "${(element.getAttribute('aria-label') ?? element.textContent)!.trim().slice(0, 12)}"`))
}
