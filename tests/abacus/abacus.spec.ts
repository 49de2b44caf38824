/** Tests the abacus components in a browser: demonstrations, moving beads with a finger, and loading errors. */
import type { Page } from '@playwright/test'
import type { AbacusGeometry } from '../../src/utils/abacus/canvasGeometry'
import { abacusGeometries } from '../../src/utils/abacus/canvasGeometry'
import { test as baseTest, expect } from '../testSite'

/**
 * What the promise of `parse` resolves to. A reset also counts as `replaced`, and an expression
 * whose running result falls below 0 is `refused`.
 */
type DemonstrationResult = 'done' | 'refused' | 'replaced'
/**
 * The globals of the test page. Tests write to `visible.value` to open or close the abacus, and
 * replace `inputs.value` as a whole to change its inputs.
 */
interface TestPageWindow {
  abacus: {
    parse: (expression: string, isSound?: boolean, notShowFinder?: boolean, options?: { ignoreCheckTenInt?: boolean }) => Promise<DemonstrationResult>
    reset: () => void
    pause: () => void
    play: () => void
    resetAbacus: () => void
  }
  /** Events that the abacus has emitted: their names and values. */
  heard: unknown[][]
  visible: { value: boolean }
  inputs: { value: Record<string, unknown> }
}

/** Runs a function in the browser page and passes the `window` of the page to this function. */
const runInPage = <T>(page: Page, action: (pageWindow: TestPageWindow) => T) => page.evaluate<T>(`(${action})(window)`)
/**
 * `splice(0)` also empties the list, so each call returns only the events since the previous call.
 */
const takeEmittedEvents = (page: Page) => runInPage(page, pageWindow => pageWindow.heard.splice(0))
const takeScreenshot = async (page: Page) => (await page.locator('canvas').first().screenshot()).toString('base64')

/**
 * The abacus has its digits as its accessible name, one per rod. The assertion retries until the
 * name matches, so it also waits for loading.
 */
const expectDigits = (page: Page, digits: string, abacusIndex = 0) => expect(page.getByRole('img').nth(abacusIndex)).toHaveAccessibleName(digits)
/**
 * Eleven rods. The ones are on the rod with index 8, so 12 reads 00000001200.
 */
const emptyAbacus = '00000000000'

const test = baseTest.extend<{ show: (inputs: string) => Promise<void> }>({
  show: ({ page }, use) => use(async (inputs) => {
    await page.goto(`/tests/abacus/index.html?show=${inputs}`)
    // Passes as soon as the name `abacus` exists, even if the pictures of the beads are still
    // loading.
    await page.waitForFunction(() => 'abacus' in window)
  }),
})

/** Opens the demonstration abacus, waits until it has loaded, and stops the clock of the page. */
async function openDemonstrationAbacus(page: Page, show: (inputs: string) => Promise<void>, speed = 1) {
  // The clock has to be installed before the page opens, so that the scripts of the page use it
  // from the start.
  await page.clock.install()
  await show(`PAbacus&speed=${speed}`)
  await runInPage(page, ({ abacus }) => abacus.parse('0'))
  // Drops the events of the demonstration of 0, so that a test sees only those of its own
  // demonstrations.
  await takeEmittedEvents(page)
  // The clock still runs until it is paused, so the chosen moment has to lie ahead of the current
  // time.
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 1000))
}

/** Advances the clock of the page in steps of 100 ms, because the renderer counts at most 100 ms per frame. */
async function advanceClock(page: Page, ms: number) {
  for (let passed = 0; passed < ms; passed += 100)
    await page.clock.fastForward(100)
}

/** Starts a demonstration. The returned function reads its result, or `runs` while the demonstration is running. */
async function startDemonstration(page: Page, expression: string, isSound = false, notShowFinder = false) {
  // The promise is kept inside an object, because `evaluateHandle` would wait for a bare promise,
  // and the test could not act while the demonstration runs.
  const demonstration = await page.evaluateHandle(`(() => {
    const run = { state: 'runs' }
    void window.abacus.parse(${JSON.stringify(expression)}, ${isSound}, ${notShowFinder}).then(ending => run.state = ending)
    return run
  })()`)
  return () => demonstration.evaluate(demonstration => (demonstration as { state: DemonstrationResult | 'runs' }).state)
}

test('a demonstration can be paused, reset and started again, and reports how it has ended', async ({ page, show }) => {
  await openDemonstrationAbacus(page, show)
  const getResult = await startDemonstration(page, '12+3')
  await advanceClock(page, 500)
  await runInPage(page, ({ abacus }) => abacus.pause())
  await advanceClock(page, 3000)
  // The pause holds the first move. Without it, 3000 ms would be enough for everything, as the
  // whole demonstration runs for at most 500 + 700 + 1500 ms.
  await expectDigits(page, emptyAbacus)
  await runInPage(page, ({ abacus }) => abacus.play())
  await advanceClock(page, 700)
  await expectDigits(page, '00000001200')
  expect(await getResult()).toBe('runs')
  await advanceClock(page, 1500)
  await expectDigits(page, '00000001500')
  expect(await getResult()).toBe('done')
  // The three events are expected twice, as 12+3 has two numbers.
  const expectedEvents = [['ready', false], ['ready', true], ['worked', 1]]
  expect(await takeEmittedEvents(page)).toEqual([...expectedEvents, ...expectedEvents])

  // Reset the abacus while a bead moves, and then while the move is paused. No bead may move after that, and the next
  // demonstration must not be paused.
  for (const action of ['reset', 'pause'] as const) {
    await runInPage(page, ({ abacus }) => abacus.reset())
    await expectDigits(page, emptyAbacus)
    const getCancelledResult = await startDemonstration(page, '99-8')
    await advanceClock(page, 400)
    // `runInPage` sends only the source text of a function, in which the variable `action` would
    // be unknown. Here its value is passed as an argument.
    await page.evaluate(name => (window as unknown as TestPageWindow).abacus[name](), action)
    await runInPage(page, ({ abacus }) => abacus.reset())
    expect(await getCancelledResult()).toBe('replaced')
    await advanceClock(page, 3000)
    await expectDigits(page, emptyAbacus)
  }

  // A new demonstration replaces the running demonstration.
  const getFirstResult = await startDemonstration(page, '15')
  await advanceClock(page, 400)
  const getSecondResult = await startDemonstration(page, '26')
  // The first demonstration has to end at once, as the clock doesn't advance between the second
  // start and this check.
  expect(await getFirstResult()).toBe('replaced')
  await advanceClock(page, 1500)
  expect(await getSecondResult()).toBe('done')
  // The second demonstration starts from an empty abacus. Adding to the first would give 41.
  await expectDigits(page, '00000002600')

  await runInPage(page, ({ abacus }) => abacus.reset())
  // The final result would be 7, but 5-8 falls below 0 on the way, which is enough to refuse the
  // expression.
  const getRefusedResult = await startDemonstration(page, '5-8+10')
  await expect(page.getByText('运算过程中存在结果小于0')).toBeVisible()
  expect(await getRefusedResult()).toBe('refused')
  await expectDigits(page, emptyAbacus)
})

test('a demonstration shows a hand from the first bead move on, unless the hand is switched off', async ({ page, show }) => {
  await page.route('**/finger/**', async (route) => {
    // This delay runs in the test process, so the paused clock of the page doesn't hold it up. The
    // pictures of the hand arrive late on purpose.
    await new Promise(resolve => setTimeout(resolve, 300))
    await route.continue()
  })
  await openDemonstrationAbacus(page, show)
  const takeScreenshotDuringMove = async (notShowFinder: boolean) => {
    await runInPage(page, ({ abacus }) => abacus.reset())
    await startDemonstration(page, '6', false, notShowFinder)
    await advanceClock(page, 500)
    return takeScreenshot(page)
  }
  const screenshotWithHand = await takeScreenshotDuringMove(false)
  // Comparing to a boolean keeps two long base64 strings out of the failure message.
  expect(screenshotWithHand === await takeScreenshotDuringMove(true), 'screenshots with and without a hand are identical').toBe(false)
})

test('the numbers of an add-subtract question are spoken one by one, a multiplication or division is spoken as one sentence', async ({ page, show }) => {
  const spokenTexts: string[] = []
  await page.route('**/tts/**', (route) => {
    // The spoken text is the file name in the request, without its extension.
    spokenTexts.push(decodeURIComponent(route.request().url().match(/([^/]+)\.mp3/)![1]!))
    // Reply with a local file, because the speech service is slow and the test advances the clock while the page waits.
    return route.fulfill({ path: 'public/pixi/sound/3.mp3' })
  })
  await openDemonstrationAbacus(page, show, 0.1)
  for (const [expression, expectedTexts] of [['12-3-4', ['十二', '减三', '减四']], ['12x3', ['十二乘以三']], ['84÷4', ['八十四除以四']]] as const) {
    await runInPage(page, ({ abacus }) => abacus.reset())
    const getResult = await startDemonstration(page, expression, true)
    // Each attempt advances the clock by another second, because the clips load in real time and
    // the number of steps needed isn't known beforehand.
    await expect.poll(async () => {
      await advanceClock(page, 1000)
      return getResult()
    }).toBe('done')
    // Emptying the list here lets the next expression start without the texts of this one.
    expect(spokenTexts.splice(0)).toEqual(expectedTexts)
  }
})

test('speech that takes longer than the beads stops when the next demonstration starts and when the abacus is reset', async ({ page, show }) => {
  // The script has to be added before the page opens, so that `play` is already replaced when the
  // application first uses it.
  await page.addInitScript(() => {
    const startedClips = new Set<HTMLMediaElement>()
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = function () {
      // A clip that repeats doesn't end unless the application stops it.
      this.loop = true
      startedClips.add(this)
      return play.call(this)
    }
    Object.assign(window, { getPlayingClips: () => [...startedClips].filter(clip => !clip.paused).map(clip => decodeURIComponent(clip.src)) })
  })
  await page.route('**/tts/**', route => route.fulfill({ path: 'public/pixi/sound/3.mp3' }))
  const expectSpokenTexts = (texts: string[]) => expect.poll(async () => {
    const playingClips = await page.evaluate<string[]>('getPlayingClips()')
    // Clips that are playing but aren't speech don't match the pattern, and the empty array drops
    // them from the list.
    return playingClips.flatMap(clip => clip.match(/\/tts\/xf1\/1\/(.+)\.mp3/)?.[1] ?? [])
  }).toEqual(texts)

  await show('PAbacus&speed=0.1')
  for (const [expression, spokenText] of [['12x0', '十二乘以零'], ['12x3', '十二乘以三']] as const) {
    const getResult = await startDemonstration(page, expression, true)
    await expect.poll(getResult).toBe('done')
    // In the second round, this also proves that the looping clip of the first round was stopped.
    // Otherwise both texts would be listed.
    await expectSpokenTexts([spokenText])
  }
  await runInPage(page, ({ abacus }) => abacus.reset())
  await expectSpokenTexts([])
})

test('if speech doesn\'t load, a demonstration waits for it only once, and can be reset while it waits', async ({ page, show }) => {
  let requestCount = 0
  // The handler counts the request but never answers it, so the speech stays pending forever.
  await page.route('**/tts/**', () => void requestCount++)
  await openDemonstrationAbacus(page, show, 0.1)
  const getResetResult = await startDemonstration(page, '12+3', true)
  await expect.poll(() => requestCount).toBe(1)
  await runInPage(page, ({ abacus }) => abacus.reset())
  expect(await getResetResult()).toBe('replaced')

  const getResult = await startDemonstration(page, '12+3+4', true)
  await expect.poll(async () => {
    await advanceClock(page, 1000)
    return getResult()
  }).toBe('done')
  // One request is from the demonstration that was reset. The other is for the first number of
  // 12+3+4, so the remaining two numbers were not requested.
  expect(requestCount).toBe(2)
})

test('closing an abacus while it loads, speaks or moves causes no error', async ({ page, show }) => {
  await page.clock.install()
  await show('PAbacus&speed=1')
  // `advanceClock` rounds up to whole steps of 100 ms: 0 makes no step, 20 makes one, 300 makes
  // three and 1500 makes fifteen.
  for (const delay of [0, 20, 300, 1500]) {
    await runInPage(page, ({ visible }) => visible.value = true)
    // Unlike the check in `show`, this one needs a value and not just the name, because the abacus
    // is opened anew in each round.
    await page.waitForFunction(() => (window as unknown as TestPageWindow).abacus)
    await startDemonstration(page, '12+3', true)
    await advanceClock(page, delay)
    await runInPage(page, ({ visible }) => visible.value = false)
    await advanceClock(page, 3000)
    await expect(page.locator('canvas')).toHaveCount(0)
  }
})

test('an abacus is drawn again after the browser has lost and restored the WebGL context', async ({ page, show }) => {
  await show('PAbacus&speed=0.1')
  await runInPage(page, ({ abacus }) => abacus.parse('1234'))
  const originalScreenshot = await takeScreenshot(page)
  const isUnchanged = async () => await takeScreenshot(page) === originalScreenshot
  // Asking a canvas again for the same type of context returns the existing one, so this reaches
  // the context that the abacus draws with.
  const context = await page.evaluateHandle(() => document.querySelector('canvas')!.getContext('webgl2')!.getExtension('WEBGL_lose_context')!)
  await context.evaluate(context => context.loseContext())
  // Wait until the loss is visible. Otherwise the last check could pass with the picture from
  // before the loss.
  await expect.poll(isUnchanged).toBe(false)
  await context.evaluate(context => context.restoreContext())
  await expect.poll(isUnchanged).toBe(true)
})

test('an error message is shown if an abacus can\'t be loaded', async ({ page, show }) => {
  await page.route('**/zhifayanshi_ic_bead_*', route => route.abort())
  await show('TouchAbacus&columnType=nineColumn')
  await expect(page.getByText('算盘加载失败，请重新打开本页')).toBeVisible()
})

test('the loading spinner appears after 0.5 s, and disappears if the abacus is removed while it loads', async ({ page, show }) => {
  // Never reply to the requests for the bead pictures.
  await page.route('**/zhifayanshi_ic_bead_*', () => {})
  await show('TouchAbacus&columnType=nineColumn')
  // Setting the time of the animation directly makes the result independent of how long the page
  // has really been open.
  const getOpacityAt = (milliseconds: number) => page.locator('.spinner').evaluate((element, milliseconds) => {
    element.getAnimations().forEach(animation => animation.currentTime = milliseconds)
    return getComputedStyle(element).opacity
  }, milliseconds)
  expect([await getOpacityAt(400), await getOpacityAt(800)]).toEqual(['0', '1'])
  // Empty inputs remove the abacus while the requests for its pictures are still pending.
  await runInPage(page, ({ inputs }) => inputs.value = {})
  await expect(page.locator('.spinner')).toHaveCount(0)
})

/**
 * Returns two functions that simulate touches on an abacus. `on` returns a point on a rod: `height` is the distance
 * from the upper edge, in pixels of the unscaled drawing. `touch` sends a touch event with such points.
 */
async function createTouchInput(page: Page, { width, overhang = 0, firstRod, pitch }: AbacusGeometry = abacusGeometries.nineColumn) {
  // The canvas must already be visible, or there is no bounding box. Callers therefore check the
  // digits first.
  const canvas = (await page.locator('canvas').boundingBox())!
  // Touches are sent through the DevTools protocol, because the touchscreen of Playwright can only
  // tap, not drag. This works only in Chromium.
  const session = await page.context().newCDPSession(page)
  // The canvas is wider than the drawing by the overhang on both sides, so both count towards the
  // scale.
  const pixelsPerUnit = canvas.width / (width + 2 * overhang)
  // The rod serves as the id of the finger, which links the start and the move of a touch. Only
  // one finger per rod is possible.
  const on = (rod: number, height: number) => ({ id: rod, x: canvas.x + (overhang + firstRod + pitch * rod) * pixelsPerUnit, y: canvas.y + height * pixelsPerUnit })
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel', ...touchPoints: ReturnType<typeof on>[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints })
  return { on, touch }
}

test('a dragged bead pushes the beads in its way, and moves back if it is released too early', async ({ page, show }) => {
  await show('TouchAbacus&columnType=nineColumn')
  await expectDigits(page, '000000000')
  const { on, touch } = await createTouchInput(page)
  // Each row is rod, start height, end height and the digits afterwards. The rows build on each
  // other: rod 1 goes from 0 to 3, then 1, then 6 with the upper bead, then 7, then 5. The first
  // row moves only 64 pixels, so its bead falls back.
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
    await expectDigits(page, digits)
  }
  await runInPage(page, ({ abacus }) => abacus.resetAbacus())
  await expectDigits(page, '000000000')
})

test('two fingers can move beads on two rods, and a bead move is completed if the system cancels the touch', async ({ page, show }) => {
  await show('TouchAbacus&columnType=nineColumn')
  await expectDigits(page, '000000000')
  const { on, touch } = await createTouchInput(page)
  // The fingers start at different heights: the one on rod 1 pushes three beads up, the one on rod
  // 7 only one.
  await touch('touchStart', on(1, 604), on(7, 512))
  await touch('touchMove', on(1, 430), on(7, 340))
  // An end event carries no points and lifts all fingers at once.
  await touch('touchEnd')
  await expectDigits(page, '030000010')
  await touch('touchStart', on(4, 604))
  await touch('touchMove', on(4, 430))
  await touch('touchCancel')
  await expectDigits(page, '030030010')
  // A further drag shows that the abacus still accepts touches after the cancelled one.
  await touch('touchStart', on(5, 140))
  await touch('touchMove', on(5, 240))
  await touch('touchEnd')
  await expectDigits(page, '030035010')
})

test('the user can drag beads of the demonstration abacus if `isDrag` is set, and the next demonstration replaces their number', async ({ page, show }) => {
  await show('PAbacus&speed=0.1')
  await expectDigits(page, emptyAbacus)
  const { on, touch } = await createTouchInput(page, abacusGeometries.demonstration)
  const drag = async (rod: number, from: number, to: number) => {
    await touch('touchStart', on(rod, from))
    await touch('touchMove', on(rod, to))
    await touch('touchEnd')
  }
  await drag(8, 313.5, 270)
  await expectDigits(page, emptyAbacus)
  // The old inputs are copied, because the assignment replaces all of them.
  await runInPage(page, ({ inputs }) => inputs.value = { ...inputs.value, isDrag: true })
  await drag(8, 313.5, 270)
  await expectDigits(page, '00000000300')
  // This moves the upper bead, which is worth five, so 3 becomes 8.
  await drag(8, 76.5, 100)
  await expectDigits(page, '00000000800')
  await takeEmittedEvents(page)
  await runInPage(page, ({ abacus }) => abacus.parse('12', false, true, { ignoreCheckTenInt: true }))
  // The dragged 8 is gone. If it had been kept, the abacus would show 20.
  await expectDigits(page, '00000001200')
  expect(await takeEmittedEvents(page)).toEqual([['ready', true], ['worked', undefined]])
})

test('example calculations can be chosen by formula or by level, and paused', async ({ page, show }) => {
  await show('Ltjj')
  // `void` keeps `evaluate` from waiting for a promise of the method. The test has to go on, as it
  // must click the buttons that complete the choice.
  const callMethod = (method: string, argument = '') => page.evaluate(`void window.abacus.${method}('${argument}')`)
  const chooseExample = async (source: string, ...names: string[]) => {
    await callMethod('choose', source)
    for (const name of names)
      await page.getByRole('button', { name, exact: true }).click()
    await expect(page.getByRole('dialog')).toBeHidden()
  }
  await callMethod('pause')
  await expect(page.getByText('请先选择题目')).toBeVisible()

  await chooseExample('level', '5级', '乘法')
  // The numbers of an example aren't fixed, so the test checks only the pattern of the question.
  await expect(page.getByText(/^\d\d×\d=$/)).toBeVisible()
  // Pause as soon as the abacus shows the first of the two partial products.
  const firstPartialProduct = await page.evaluate<string>(`(async () => {
    const abacus = document.querySelector('[role=img]')
    while (!/[1-9]/.test(abacus.ariaLabel))
      await new Promise(requestAnimationFrame)
    window.abacus.pause()
    return abacus.ariaLabel
  })()`)
  // This test uses no artificial clock, so it waits in real time to show that the paused abacus
  // stays unchanged.
  await page.waitForTimeout(2000)
  await expectDigits(page, firstPartialProduct)
  await callMethod('play')
  await expect(page.getByRole('img').first()).not.toHaveAccessibleName(firstPartialProduct)

  await chooseExample('basicFormulas', '100退90')
  await expect(page.getByText(/^\d{3}-\d{3}=$/)).toBeVisible()
})

test('the component Abacus emits the number that it shows, after rounding it or cutting off decimals', async ({ page, show }) => {
  await show('Abacus&value=1,234.567&isDecimals=true&isDecimalsRound=true&precision=1')
  // These inputs no longer include `isDecimals`, so 7.9 is cut off to 7, whereas 1,234.567 was
  // rounded to 1234.6 before.
  await runInPage(page, ({ inputs }) => inputs.value = { value: 7.9 })
  await expect.poll(() => takeEmittedEvents(page)).toEqual([['input', 1234.6], ['input', 7]])
  // The number 7 takes three beads: one worth five and two worth one.
  await expect(page.locator('.bead:visible')).toHaveCount(3)
})

test('several abacuses on one screen show different numbers, and are empty when they are opened again', async ({ page, show }) => {
  await show('PAbacus&speed=0.1&times=2')
  await expectDigits(page, emptyAbacus, 1)
  // Compare the canvases instead of screenshots, because the hands of one abacus can cover a part of the other abacus.
  const getCanvasImages = () => page.evaluate(() => Array.from(document.querySelectorAll('canvas'), canvas => canvas.toDataURL()))
  const before = await getCanvasImages()
  await runInPage(page, ({ abacus }) => abacus.parse('1234'))
  await expectDigits(page, '00000123400', 1)
  await expectDigits(page, emptyAbacus)
  const after = await getCanvasImages()
  // Only the second abacus may change, as `window.abacus` controls that one here.
  expect(after.map((image, index) => image === before[index]), 'whether each abacus looks the same as before').toEqual([true, false])
  await runInPage(page, ({ visible }) => visible.value = false)
  await runInPage(page, ({ visible }) => visible.value = true)
  // After reopening, the earlier 1234 must not come back.
  await expectDigits(page, emptyAbacus, 1)
})

test('with `isSetGlobalStyles=false`, the settings dialog only emits changes, and its parent applies them', async ({ page, show }) => {
  await show('FingerAbacusSet&visible=true&isSetGlobalStyles=false&propAbacusSpeed=slow')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  await expect(button('慢')).toHaveAttribute('aria-pressed', 'true')
  for (const name of ['绿色', '快', '慢'])
    await button(name).click()
  // `slow` is emitted although the input is still `slow`, because the dialog reports each click
  // without comparing.
  expect(await takeEmittedEvents(page)).toEqual([['style', 'green'], ['speed', 'fast'], ['speed', 'slow']])
  // Green was only emitted. Nothing on the page has applied it, so blue is still the pressed
  // button.
  await expect(button('蓝色')).toHaveAttribute('aria-pressed', 'true')
})
