/** The abacuses in a browser: what a child sees of a demonstration, and what the beads do under a finger. */
import type { Page } from '@playwright/test'
import type { Geometry } from '../../src/utils/abacus/geometry'
import { geometries } from '../../src/utils/abacus/geometry'
import { expect, test as site } from '../site'

type Ending = 'done' | 'refused' | 'replaced'
interface Shown {
  abacus: {
    parse: (expression: string, isSound?: boolean, notShowFinder?: boolean, options?: { ignoreCheckTenInt?: boolean }) => Promise<Ending>
    reset: () => void
    pause: () => void
    play: () => void
    resetAbacus: () => void
  }
  heard: unknown[][]
  visible: { value: boolean }
  inputs: { value: Record<string, unknown> }
}

/** Runs in the page. */
const inPage = <T>(page: Page, action: (shown: Shown) => T) => page.evaluate<T>(`(${action})(window)`)
const heard = (page: Page) => inPage(page, shown => shown.heard.splice(0))
const picture = async (page: Page) => (await page.locator('canvas').first().screenshot()).toString('base64')

/** What the rods show, as digits. */
const shows = (page: Page, digits: string, at = 0) => expect(page.getByRole('img').nth(at)).toHaveAccessibleName(digits)
const empty = '00000000000'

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

/** Begins a demonstration; the result tells how it has ended, or `runs`. */
async function begin(page: Page, expression: string, isSound = false, notShowFinder = false) {
  const run = await page.evaluateHandle(`(() => {
    const run = { state: 'runs' }
    void window.abacus.parse(${JSON.stringify(expression)}, ${isSound}, ${notShowFinder}).then(ending => run.state = ending)
    return run
  })()`)
  return () => run.evaluate(run => (run as { state: Ending | 'runs' }).state)
}

test('a demonstration waits when it is told to, can be cleared and begun again, and tells how it ended', async ({ page, show }) => {
  await ready(page, show)
  const ending = await begin(page, '12+3')
  await pass(page, 500)
  await inPage(page, ({ abacus }) => abacus.pause())
  await pass(page, 3000)
  await shows(page, empty)
  await inPage(page, ({ abacus }) => abacus.play())
  await pass(page, 700)
  await shows(page, '00000001200')
  expect(await ending()).toBe('runs')
  await pass(page, 1500)
  await shows(page, '00000001500')
  expect(await ending()).toBe('done')
  const worked = [['ready', false], ['ready', true], ['worked', 1]]
  expect(await heard(page)).toEqual([...worked, ...worked])

  // Cleared in the middle of a move, also of a paused one, it starts anew and needs no longer than before.
  for (const halt of ['reset', 'pause'] as const) {
    await inPage(page, ({ abacus }) => abacus.reset())
    await shows(page, empty)
    const dropped = await begin(page, '99-8')
    await pass(page, 400)
    await page.evaluate(name => (window as unknown as Shown).abacus[name](), halt)
    await inPage(page, ({ abacus }) => abacus.reset())
    expect(await dropped()).toBe('replaced')
    await pass(page, 3000)
    await shows(page, empty)
  }

  // One that begins while another runs takes its place.
  const first = await begin(page, '15')
  await pass(page, 400)
  const second = await begin(page, '15')
  expect(await first()).toBe('replaced')
  await pass(page, 1500)
  expect(await second()).toBe('done')
  await shows(page, '00000001500')

  await inPage(page, ({ abacus }) => abacus.reset())
  const refused = await begin(page, '5-8+10')
  await expect(page.getByText('运算过程中存在结果小于0')).toBeVisible()
  expect(await refused()).toBe('refused')
  await shows(page, empty)
})

test('a hand is seen from the first move on, where it is wanted', async ({ page, show }) => {
  await page.route('**/finger/**', async (route) => {
    await new Promise(resolve => setTimeout(resolve, 300))
    await route.continue()
  })
  await ready(page, show)
  const middle = async (notShowFinder: boolean) => {
    await inPage(page, ({ abacus }) => abacus.reset())
    await begin(page, '6', false, notShowFinder)
    await pass(page, 500)
    return picture(page)
  }
  const sight = await middle(false)
  expect(sight === await middle(true), 'the pictures with and without a hand are the same').toBe(false)
})

test('a voice says every number of a chain, and a product or quotient as a whole', async ({ page, show }) => {
  const spoken: string[] = []
  await page.route('**/tts/**', (route) => {
    spoken.push(decodeURIComponent(route.request().url().match(/([^/]+)\.mp3/)![1]!))
    // The service would take its time, and the page's time goes on meanwhile.
    return route.fulfill({ path: 'public/pixi/sound/3.mp3' })
  })
  await ready(page, show, 0.1)
  for (const [expression, words] of [['12-3-4', ['十二', '减三', '减四']], ['12x3', ['十二乘以三']], ['84÷4', ['八十四除以四']]] as const) {
    await inPage(page, ({ abacus }) => abacus.reset())
    const ending = await begin(page, expression, true)
    await expect.poll(async () => {
      await pass(page, 1000)
      return ending()
    }).toBe('done')
    expect(spoken.splice(0)).toEqual(words)
  }
})

test('a voice that doesn\'t come is waited for once, and not before the abacus can be cleared', async ({ page, show }) => {
  let asked = 0
  await page.route('**/tts/**', () => void asked++)
  await ready(page, show, 0.1)
  const cleared = await begin(page, '12+3', true)
  await expect.poll(() => asked).toBe(1)
  await inPage(page, ({ abacus }) => abacus.reset())
  expect(await cleared()).toBe('replaced')

  const ending = await begin(page, '12+3+4', true)
  await expect.poll(async () => {
    await pass(page, 1000)
    return ending()
  }).toBe('done')
  expect(asked).toBe(2)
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
  const isSame = async () => await picture(page) === before
  const context = await page.evaluateHandle(() => document.querySelector('canvas')!.getContext('webgl2')!.getExtension('WEBGL_lose_context')!)
  await context.evaluate(context => context.loseContext())
  await expect.poll(isSame).toBe(false)
  await context.evaluate(context => context.restoreContext())
  await expect.poll(isSame).toBe(true)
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

/** Fingers on an abacus. Heights are in units of its drawing. */
async function fingers(page: Page, { width, overhang = 0, firstRod, pitch }: Geometry = geometries.nineColumn) {
  const canvas = (await page.locator('canvas').boundingBox())!
  const session = await page.context().newCDPSession(page)
  const unit = canvas.width / (width + 2 * overhang)
  const on = (rod: number, height: number) => ({ id: rod, x: canvas.x + (overhang + firstRod + pitch * rod) * unit, y: canvas.y + height * unit })
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel', ...touchPoints: ReturnType<typeof on>[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints })
  return { on, touch }
}

test('beads follow a finger with those they push, and fall back when let go too early', async ({ page, show }) => {
  await show('TouchAbacus&columnType=nineColumn')
  await shows(page, '000000000')
  const { on, touch } = await fingers(page)
  for (const [rod, from, to, digits] of [
    [3, 604, 540, '000000000'],
    [1, 604, 430, '030000000'],
    [1, 384, 560, '010000000'],
    [1, 140, 240, '060000000'],
    [1, 558, 380, '070000000'],
    [1, 338, 500, '050000000'],
  ] as const) {
    await touch('touchStart', on(rod, from))
    await touch('touchMove', on(rod, to))
    await touch('touchEnd')
    await shows(page, digits)
  }
  await inPage(page, ({ abacus }) => abacus.resetAbacus())
  await shows(page, '000000000')
})

test('two fingers move two rods, and beads that the system takes from a finger come to rest', async ({ page, show }) => {
  await show('TouchAbacus&columnType=nineColumn')
  await shows(page, '000000000')
  const { on, touch } = await fingers(page)
  await touch('touchStart', on(1, 604), on(7, 512))
  await touch('touchMove', on(1, 430), on(7, 340))
  await touch('touchEnd')
  await shows(page, '030000010')
  await touch('touchStart', on(4, 604))
  await touch('touchMove', on(4, 430))
  await touch('touchCancel')
  await shows(page, '030030010')
  await touch('touchStart', on(5, 140))
  await touch('touchMove', on(5, 240))
  await touch('touchEnd')
  await shows(page, '030035010')
})

test('beads of the demonstration can be moved by hand where a screen wants it, and the next calculation goes on from there', async ({ page, show }) => {
  await show('PAbacus&speed=0.1')
  await shows(page, empty)
  const { on, touch } = await fingers(page, geometries.demonstration)
  const drag = async (rod: number, from: number, to: number) => {
    await touch('touchStart', on(rod, from))
    await touch('touchMove', on(rod, to))
    await touch('touchEnd')
  }
  await drag(8, 313.5, 270)
  await shows(page, empty)
  await inPage(page, ({ inputs }) => inputs.value = { ...inputs.value, isDrag: true })
  await drag(8, 313.5, 270)
  await shows(page, '00000000300')
  await drag(8, 76.5, 100)
  await shows(page, '00000000800')
  await heard(page)
  await inPage(page, ({ abacus }) => abacus.parse('12', false, true, { ignoreCheckTenInt: true }))
  await shows(page, '00000001200')
  expect(await heard(page)).toEqual([['ready', true], ['worked', undefined]])
})

test('worked examples can be chosen by formula and by level, and halted', async ({ page, show }) => {
  await show('Ltjj')
  const call = (operation: string, from = '') => page.evaluate(`void window.abacus.${operation}('${from}')`)
  const choose = async (by: string, ...names: string[]) => {
    await call('choose', by)
    for (const name of names)
      await page.getByRole('button', { name, exact: true }).click()
    await expect(page.getByRole('dialog')).toBeHidden()
  }
  await call('pause')
  await expect(page.getByText('请先选择题目')).toBeVisible()

  await choose('level', '5级', '乘法')
  await expect(page.getByText(/^\d\d×\d=$/)).toBeVisible()
  // Halted when the first of two products stands there.
  const half = await page.evaluate<string>(`(async () => {
    const abacus = document.querySelector('[role=img]')
    while (!/[1-9]/.test(abacus.ariaLabel))
      await new Promise(requestAnimationFrame)
    window.abacus.pause()
    return abacus.ariaLabel
  })()`)
  await page.waitForTimeout(2000)
  await shows(page, half)
  await call('play')
  await expect(page.getByRole('img').first()).not.toHaveAccessibleName(half)

  await choose('basicFormulas', '100退90')
  await expect(page.getByText(/^\d{3}-\d{3}=$/)).toBeVisible()
})

test('an abacus picture tells the number that it shows', async ({ page, show }) => {
  await show('Abacus&value=1,234.567&isDecimals=true&isDecimalsRound=true&precision=1')
  await inPage(page, ({ inputs }) => inputs.value = { value: 7.9 })
  await expect.poll(() => heard(page)).toEqual([['input', 1234.6], ['input', 7]])
  await expect(page.locator('.bead:visible')).toHaveCount(3)
})

test('several abacuses on one screen show each its own number, and leave a clean canvas for the next', async ({ page, show }) => {
  await show('PAbacus&speed=0.1&times=2')
  await shows(page, empty, 1)
  // Not as they are seen, since the hands of one may reach over the other.
  const pictures = () => page.evaluate(() => Array.from(document.querySelectorAll('canvas'), canvas => canvas.toDataURL()))
  const before = await pictures()
  await inPage(page, ({ abacus }) => abacus.parse('1234'))
  await shows(page, '00000123400', 1)
  await shows(page, empty)
  const after = await pictures()
  expect(after.map((picture, at) => picture === before[at]), 'which of them look as before').toEqual([true, false])
  await inPage(page, ({ visible }) => visible.value = false)
  await inPage(page, ({ visible }) => visible.value = true)
  await shows(page, empty, 1)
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
