/** The abacuses in a browser: what a child sees of a demonstration, and what the beads do under a finger. */
import type { Page } from '@playwright/test'
import { expect, test as site } from '../site'

interface Demonstration {
  parse: (expression: string, isSound?: boolean, notShowFinder?: boolean) => Promise<void>
  reset: () => void
  pause: () => void
  play: () => void
}
interface Shown {
  abacus: Demonstration
  heard: unknown[][]
  visible: { value: boolean }
  inputs: { value: Record<string, unknown> }
}

/** Runs in the page. */
const inPage = <T>(page: Page, action: (shown: Shown) => T) => page.evaluate<T>(`(${action})(window)`)
const heard = (page: Page) => inPage(page, shown => shown.heard.splice(0))
const picture = async (page: Page) => (await page.locator('canvas').screenshot()).toString('base64')

const test = site.extend<{ show: (inputs: string) => Promise<void> }>({
  show: ({ page }, use) => use(async (inputs) => {
    await page.goto(`/tests/abacus/index.html?show=${inputs}`)
    await page.waitForFunction(() => 'abacus' in window)
  }),
})

/** Puts up the demonstration abacus with its hands and stops the time. */
async function ready(page: Page, show: (inputs: string) => Promise<void>, speed = 1) {
  await page.clock.install()
  await show(`PAbacus&speed=${speed}`)
  await inPage(page, ({ abacus }) => abacus.parse('0'))
  await heard(page)
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 1000))
}

/** Lets time pass in the longest frames that the renderer takes. */
async function pass(page: Page, ms: number) {
  for (let passed = 0; passed < ms; passed += 100)
    await page.clock.fastForward(100)
}

/** Begins a demonstration; the result tells whether it has ended. */
async function begin(page: Page, expression: string, isSound = false, notShowFinder = false) {
  await page.evaluate(`window.ended = false; void window.abacus.parse(${JSON.stringify(expression)}, ${isSound}, ${notShowFinder}).then(() => window.ended = true)`)
  return () => page.evaluate(() => (window as unknown as { ended: boolean }).ended)
}

test('a demonstration moves beads with a hand, waits when it is told to, and can be cleared and begun again', async ({ page, show }) => {
  await ready(page, show)
  const empty = await picture(page)

  const ended = await begin(page, '12+3')
  await pass(page, 500)
  const moving = await picture(page)
  await inPage(page, ({ abacus }) => abacus.pause())
  await pass(page, 3000)
  expect(await picture(page)).toBe(moving)
  await inPage(page, ({ abacus }) => abacus.play())
  await pass(page, 300)
  expect(await picture(page)).not.toBe(moving)
  expect(await ended()).toBe(false)
  await pass(page, 2000)
  expect(await ended()).toBe(true)
  expect(await heard(page)).toEqual([['ready', false], ['ready', true], ['changeCurrent', 1], ['ready', false], ['ready', true], ['changeCurrent', 1]])
  const fifteen = await picture(page)

  // Cleared in the middle of a move, also of a paused one, it starts anew and needs no longer than before.
  for (const halt of ['reset', 'pause'] as const) {
    await inPage(page, ({ abacus }) => abacus.reset())
    expect(await picture(page)).toBe(empty)
    const dropped = await begin(page, '99-8')
    await pass(page, 400)
    await page.evaluate(name => (window as unknown as Shown).abacus[name](), halt)
    await inPage(page, ({ abacus }) => abacus.reset())
    expect(await dropped()).toBe(true)
    await pass(page, 3000)
    expect(await picture(page)).toBe(empty)
  }

  // One that begins while another runs takes its place.
  await begin(page, '15')
  await pass(page, 400)
  const second = await begin(page, '15')
  await pass(page, 1500)
  expect(await second()).toBe(true)
  expect(await picture(page)).toBe(fifteen)
})

test('a hand is seen from the first move on, where it is wanted', async ({ page, show }) => {
  await page.route('**/finger/**', async (route) => {
    await new Promise(resolve => setTimeout(resolve, 1000))
    await route.continue()
  })
  await ready(page, show)
  const middle = async (notShowFinder: boolean) => {
    await inPage(page, ({ abacus }) => abacus.reset())
    await begin(page, '6', false, notShowFinder)
    await pass(page, 500)
    return picture(page)
  }
  expect(await middle(false)).not.toBe(await middle(true))
})

test('a voice says every number of a chain, and a product or quotient as a whole', async ({ page, show }) => {
  const spoken: string[] = []
  await page.route('**/tts/**', (route) => {
    spoken.push(decodeURIComponent(route.request().url().match(/([^/]+)\.mp3/)![1]!))
    return route.abort()
  })
  await ready(page, show, 0.1)
  for (const [expression, words] of [['12-3-4', ['十二', '减三', '减四']], ['12x3', ['十二乘以三']], ['84÷4', ['八十四除以四']]] as const) {
    await inPage(page, ({ abacus }) => abacus.reset())
    const ended = await begin(page, expression, true)
    await expect.poll(async () => {
      await pass(page, 1000)
      return ended()
    }, { timeout: 20_000 }).toBe(true)
    expect(spoken.splice(0)).toEqual(words)
  }
})

test('what can\'t be shown is refused with a reason and moves nothing', async ({ page, show }) => {
  await ready(page, show)
  const empty = await picture(page)
  const ended = await begin(page, '5-8+10')
  await expect(page.getByText('运算过程中存在结果小于0')).toBeVisible()
  expect(await ended()).toBe(true)
  expect(await heard(page)).toEqual([])
  expect(await picture(page)).toBe(empty)
})

test('an abacus may be left while it loads, speaks or moves', async ({ page, show }) => {
  const errors: Error[] = []
  page.on('pageerror', error => errors.push(error))
  await page.clock.install()
  await show('PAbacus&speed=1')
  for (const wait of [0, 20, 300, 1500]) {
    await inPage(page, ({ visible }) => visible.value = true)
    await page.waitForFunction(() => (window as unknown as Shown).abacus)
    await begin(page, '12+3', true)
    await pass(page, wait)
    await inPage(page, ({ visible }) => visible.value = false)
    await pass(page, 3000)
    await expect(page.locator('canvas')).toHaveCount(0)
  }
  expect(errors).toEqual([])
})

test('an abacus is drawn again when the tablet had taken its graphics memory', async ({ page, show }) => {
  await show('PAbacus&speed=0.1')
  await inPage(page, ({ abacus }) => abacus.parse('1234'))
  const before = await picture(page)
  const context = await page.evaluateHandle(() => document.querySelector('canvas')!.getContext('webgl2')!.getExtension('WEBGL_lose_context')!)
  await context.evaluate(context => context.loseContext())
  await expect.poll(() => picture(page)).not.toBe(before)
  await context.evaluate(context => context.restoreContext())
  await expect.poll(() => picture(page)).toBe(before)
})

test('an abacus that can\'t be loaded says so', async ({ page, show }) => {
  await page.route('**/zhifayanshi_ic_bead_*', route => route.abort())
  await show('TouchAbacus&columnType=nineColumn')
  await expect(page.getByText('算盘加载失败，请重新打开本页')).toBeVisible()
})

test('an abacus that is no longer wanted leaves no sign of loading', async ({ page, show }) => {
  // Its pictures never come.
  await page.route('**/zhifayanshi_ic_bead_*', () => {})
  await show('TouchAbacus&columnType=nineColumn')
  await expect(page.locator('.spinner')).toHaveCount(1)
  await inPage(page, ({ inputs }) => inputs.value = {})
  await expect(page.locator('.spinner')).toHaveCount(0)
})

test('beads follow a finger with those they push, and fall back when let go too early', async ({ page, show }) => {
  await show('TouchAbacus&columnType=nineColumn')
  const canvas = page.locator('canvas')
  await canvas.waitFor()
  await page.waitForLoadState('networkidle')
  const { x, y, width } = (await canvas.boundingBox())!
  const unit = width / 1633
  /** Of the second rod from the left, in units of the drawing. */
  async function drag(from: number, to: number) {
    await page.mouse.move(x + 346 * unit, y + from * unit)
    await page.mouse.down()
    await page.mouse.move(x + 346 * unit, y + to * unit, { steps: 2 })
    await page.mouse.up()
    // The beads snap to their place.
    await page.waitForTimeout(500)
    return picture(page)
  }
  const empty = await picture(page)
  const three = await drag(604, 430)
  expect(three).not.toBe(empty)
  expect(await drag(338, 400)).toBe(three)
  const one = await drag(384, 560)
  expect(await drag(338, 500)).toBe(empty)
  expect(await drag(512, 330)).toBe(one)
  expect(await drag(558, 380)).not.toBe(one)
  expect(await drag(604, 430)).toBe(three)
  await page.evaluate(() => (window as unknown as { abacus: { resetAbacus: () => void } }).abacus.resetAbacus())
  expect(await picture(page)).toBe(empty)
})

test('a homework\'s abacus settings are its own', async ({ page, show }) => {
  await show('FingerAbacusSet&visible=true&isSetGlobalStyles=false&propAbacusSpeed=slow')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  await expect(button('慢')).toHaveAttribute('aria-pressed', 'true')
  for (const name of ['green', '快', '慢'])
    await button(name).click()
  expect(await heard(page)).toEqual([['style', 'green'], ['speed', 'fast'], ['speed', 'slow']])
  await expect(button('blue')).toHaveAttribute('aria-pressed', 'true')
})
