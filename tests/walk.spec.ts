/**
 * Somebody taps on at random on a slow and shaky line, and always finds a way on. The suite takes a few steps;
 * `STEPS=300 SEED=7 npm test -- walk` takes many, the same ones for the same seed as far as the machine keeps pace.
 */
import type { Page } from '@playwright/test'
import process from 'node:process'
import { minBy } from 'es-toolkit'
import { seeded } from '../src/utils/random'
import { chanceOf, shake } from './line'
import { signIn } from './signIn'
import { expect, test } from './site'

const steps = Number(process.env.STEPS ?? 12)
const seed = Number(process.env.SEED ?? 1)

/** Where a finger meets something that it can press, and what that says. Signing out would end the walk. */
function targets(page: Page) {
  return page.evaluate(() => [...document.querySelectorAll('button:enabled, input, textarea, [role=tab], [role=option], [role=radio]')].flatMap((element) => {
    const { x, y, width, height } = element.getBoundingClientRect()
    const place = { x: x + width / 2, y: y + height / 2, name: element.ariaLabel || element.textContent!.trim() }
    const hit = width && document.elementFromPoint(place.x, place.y)
    return hit && element.contains(hit) && !/退出登|重新登录/.test(place.name) ? [place] : []
  }))
}

for (const account of ['student1', 'teacher1']) {
  test(`${account} always finds a way on, whatever the line does`, async ({ page }) => {
    test.setTimeout(120_000 + steps * 15_000)
    const errors: string[] = []
    const way: string[] = []
    page.on('pageerror', error => errors.push(error.stack || error.message))
    page.on('dialog', dialog => dialog.accept())
    await page.addInitScript(`Math.random = (${seeded})(${seed})`)
    await shake(page, seed)
    await signIn(page, account)
    const taps = new Map<string, number>()

    for (let step = 0; step < steps; step++) {
      const draw = chanceOf(seed, step)
      // The longest wait that the program allows a call.
      await expect.poll(async () => (await targets(page)).length, { message: way.slice(-8).join(' → '), timeout: 60_000 }).toBeGreaterThan(0)
      const all = await targets(page)
      // What was tapped least leads on, into drills and games and out again.
      const least = Math.min(...all.map(({ name }) => taps.get(name) ?? 0))
      const found = all.filter(({ name }) => (taps.get(name) ?? 0) === least)
      // By name, so that the way stays the same when something else on the page comes sooner or later.
      const target = minBy(found, ({ name }) => chanceOf(seed, step, name)())
      // At a person's pace, of which the machine's own time is a part.
      const pace = page.waitForTimeout(draw() * 1500)
      if (!target || (draw() < 0.08 && step)) {
        way.push('back')
        await page.evaluate(() => history.state?.back && history.back())
      }
      else {
        way.push(target.name.slice(0, 12))
        taps.set(target.name, least + 1)
        await page.mouse.click(target.x, target.y)
        if (draw() < 0.3)
          await page.keyboard.type('12')
      }
      await pace
      expect(errors, way.slice(-8).join(' → ')).toEqual([])
    }
    // Once the line is good nobody waits any more.
    await page.unrouteAll({ behavior: 'ignoreErrors' })
    await expect(page.locator('.spinner:visible'), way.slice(-8).join(' → ')).toHaveCount(0, { timeout: 60_000 })
  })
}
