/**
 * Taps random controls on an unreliable connection, and checks that the user can always continue. A normal test run
 * makes only a few taps. `STEPS=300 SEED=7 npm test -- randomTaps` makes 300. The same seed chooses the same controls,
 * unless the machine is too slow.
 */
import type { Page } from '@playwright/test'
import process from 'node:process'
import { minBy } from 'es-toolkit'
import { createSeededRandom } from '../src/utils/random'
import { createRandomFromSeedValues, simulateUnreliableConnection } from './networkSimulation'
import { signIn } from './signIn'
import { expect, test } from './testSite'

const steps = Number(process.env.STEPS ?? 12)
const seed = Number(process.env.SEED ?? 1)

/**
 * Returns the position and text of every control that a tap can hit. Leaves out the buttons that sign the user out,
 * because they would end the test.
 */
function findTargets(page: Page) {
  return page.evaluate(() => [...document.querySelectorAll('button:enabled, input, textarea, [role=tab], [role=option], [role=radio]')].flatMap((element) => {
    const { x, y, width, height } = element.getBoundingClientRect()
    const target = { x: x + width / 2, y: y + height / 2, name: element.ariaLabel || element.textContent.trim() }
    const hit = width && document.elementFromPoint(target.x, target.y)
    return hit && element.contains(hit) && !/退出登|重新登录/.test(target.name) ? [target] : []
  }))
}

for (const account of ['student1', 'teacher1']) {
  test(`${account} can always continue on an unreliable connection`, async ({ page }) => {
    test.setTimeout(120_000 + steps * 15_000)
    const errors: string[] = []
    const actions: string[] = []
    page.on('pageerror', error => errors.push(error.stack || error.message))
    page.on('dialog', dialog => dialog.accept())
    await page.addInitScript(`Math.random = (${createSeededRandom})(${seed})`)
    await simulateUnreliableConnection(page, seed)
    await signIn(page, account)
    const tapCounts = new Map<string, number>()

    for (let step = 0; step < steps; step++) {
      const getRandom = createRandomFromSeedValues(seed, step)
      // Longer than the request timeout of the application, which is 50 s.
      await expect.poll(async () => (await findTargets(page)).length, { message: actions.slice(-8).join(' → '), timeout: 60_000 }).toBeGreaterThan(0)
      const targets = await findTargets(page)
      // Prefer controls that were tapped least often, so that the test reaches new screens.
      const lowestCount = Math.min(...targets.map(({ name }) => tapCounts.get(name) ?? 0))
      const candidates = targets.filter(({ name }) => (tapCounts.get(name) ?? 0) === lowestCount)
      // Choose by name, not by index. Otherwise the choice would change if other controls appear earlier or later.
      const target = minBy(candidates, ({ name }) => createRandomFromSeedValues(seed, step, name)())
      // Taps at the speed of a person. The time that the machine needs for the tap is included.
      const pause = page.waitForTimeout(getRandom() * 1500)
      if (!target || (getRandom() < 0.08 && step)) {
        actions.push('back')
        await page.evaluate(() => history.state?.back && history.back())
      }
      else {
        actions.push(target.name.slice(0, 12))
        tapCounts.set(target.name, lowestCount + 1)
        await page.mouse.click(target.x, target.y)
        if (getRandom() < 0.3)
          await page.keyboard.type('12')
      }
      await pause
      expect(errors, actions.slice(-8).join(' → ')).toEqual([])
    }
    // With a good connection, everything must finish loading.
    await page.unrouteAll({ behavior: 'ignoreErrors' })
    await expect(page.locator('.spinner:visible'), actions.slice(-8).join(' → ')).toHaveCount(0, { timeout: 60_000 })
  })
}
