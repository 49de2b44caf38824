/** Runs each drill on a small phone. Unit tests check how long the drills show their numbers. */
import type { Page } from '@playwright/test'
import type { StartDrill } from './drillFixture'
import { readFile } from 'node:fs/promises'
import { expect } from '@playwright/test'
import { createFingers } from '../fingers'
import { disableCssFeature } from '../networkSimulation'
import { setPageHidden } from '../pageVisibility'
import { expectMessage, findMessage } from '../testSite'
import { test } from './drillFixture'

// `tap()` throws an error in a context without `hasTouch`.
test.use({ viewport: { width: 780, height: 360 }, hasTouch: true })

/** Expects all buttons and beads to be on the screen, and at least 40 px wide and high for a child's finger. */
async function expectTappableTargets(page: Page, selector = '.drill :is(button, .abacus-box .bead)') {
  // Only the targets that break a rule are returned, so a failure lists their names and sizes.
  // Sizes are rounded first: 39.6 px passes as 40. If the selector matches nothing, the list is
  // empty and the check passes, so callers first wait until the buttons are visible.
  const badTargets = await page.locator(selector).evaluateAll(elements => elements.map((target) => {
    const { left, right, top, bottom, width, height } = target.getBoundingClientRect()
    const isSeen = left >= 0 && top >= 0 && right <= innerWidth && bottom <= innerHeight
    // The label comes first, then the text, and the class name is the last resort for an element
    // that has neither.
    return { what: target.ariaLabel ?? (target.textContent || target.className), width: Math.round(width), height: Math.round(height), isSeen }
  }).filter(({ width, height, isSeen }) => Math.min(width, height) < 40 || !isSeen))
  expect(badTargets).toEqual([])
}

/**
 * Two tests go through these rows: one plays each drill with its own options, the other repeats
 * them all on one page with a keypad that has the key 余.
 */
const typedDrills: [name: string, ...Parameters<StartDrill>][] = [
  ['闪电算', 'lightningcal', { disturb: 'barrier', stayduration: 0.2, duration: 0 }],
  ['看心算', 'watchheartcal', { rollupdirect: 'column', columnRow: 'row', rollupduration: 1 }],
  ['马拉松', 'marathon', { rollupdirect: 'row', columnRow: 'row', rollupduration: 1 }],
  ['看珠算', 'watchbeadcal', { columnRow: 'row' }],
  ['听心算', 'listenheartcal', { duration: 0, speechspeed: 1 }],
  ['看数写数', 'timer', { duration: 0.5, isDisturb: true }],
  ['听数写数', 'tingshuxieshu', { speed: 2, readTopicMode: 'join' }],
  ['看珠写数', 'kanzhuxieshu', { duration: 1, graph: 'bead', isFlicker: true }],
  ['打百子', 'dbz', { bType: 'kd', intervalDuration: 0.2, duration: 0.8 }],
  ['定数加减', 'dsjj', { bType: 'td', intervalDuration: 0.2, speed: 'fast' }],
]

for (const [name, calcType, options, more] of typedDrills) {
  test(`${name}: the child sees a question and types the answer`, async ({ page, start }) => {
    // The spread comes last, so a row with its own `qa` would replace this question completely
    // instead of being merged with it. The result 12 - 5 + 1234 = 1241 matches the first default
    // answer of the fixture.
    const drill = await start(calcType, options, { qa: { questions: [['12', '-5', '1234']] }, ...more })
    await drill.advanceClockUntil(page.getByRole('button', { name: '确定' }))
    await expectTappableTargets(page)
    await drill.typeAnswer('1241')
    // The end of the drill is reported some time after the last answer, so the clock has to go on
    // before the events can be checked.
    await drill.advanceClockUntil(async () => (await drill.getHostState()).events.length > 0)
    expect(await drill.getHostState()).toMatchObject({ events: [expect.any(Number)], userAnswers: ['1241'] })
  })
}

/**
 * Without `exact`, the name 1 would also match longer names that contain it, such as 第1档下珠1.
 */
const clickButton = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

async function pressKeys(page: Page, ...keys: string[]) {
  for (const key of keys)
    await page.keyboard.press(key)
}

test('an answer that was started with the mouse can be continued with the keyboard, in every drill', async ({ page, start }) => {
  // This setting is what puts the key 余 (remainder) on the keypad. It is given to every drill,
  // whatever it calculates, and the cast to `object` keeps the compiler from comparing it with the
  // full type.
  const remainder = { params: { calc: '除算', divis: { mode: 'diy1', diy1: { visibleType: 'rem' } } } } as object
  for (const [, calcType, options] of typedDrills) {
    const drill = await start(calcType, options, { cfg: remainder, qa: { questions: [['12'], ['5']], answers: ['1余2', '5'] } })
    await drill.advanceClockUntil(page.getByRole('button', { name: '余' }))
    await clickButton(page, '1')
    // The 3 is typed and deleted again, so 1 from the mouse, 余 from the mouse and 2 from the
    // keyboard add up to 1余2.
    await pressKeys(page, '3', 'Backspace')
    await clickButton(page, '余')
    // A typed digit takes the focus away from the button 返回 (back). Otherwise Enter would leave the drill.
    await page.getByRole('button', { name: '返回' }).focus()
    await pressKeys(page, '2', 'Enter')
    // The overlay has to go first. Otherwise the next wait could end at once with the keypad of
    // the question that was just answered.
    await drill.advanceClockUntil(async () => !await page.locator('.overlay').isVisible())
    await drill.advanceClockUntil(page.getByRole('button', { name: '余' }))
    // A click on an empty corner of the question must not stop the keyboard from working. The 5
    // that follows has no focused key to rely on.
    await drill.questionArea.click({ position: { x: 5, y: 5 } })
    // Hold the key until it repeats: only one 5 may be typed. Then submit the answer with the focused button.
    await page.keyboard.down('5')
    // A second `down` without an `up` in between arrives as a repeated key event, as from a key
    // that is held.
    await page.keyboard.down('5')
    await page.keyboard.up('5')
    // If Enter both submitted the answer and clicked the focused button, the answer would be
    // confirmed twice. The stored answers show exactly one entry for this question.
    await page.getByRole('button', { name: '确定' }).focus()
    await pressKeys(page, 'Enter')
    await expect(drill.questionArea.locator('.taken'), calcType).toBeVisible()
    expect(await drill.getHostState(), calcType).toMatchObject({ userAnswers: ['1余2', '5'] })
  }
})

// Digits count from the moment the last number of a chain appears. The 7 comes during -5 and is
// dropped. The 1 comes during 1,234 and is kept, then 2, 5, Backspace and 4 make it 124, and the 1
// on the visible keypad completes 1241.
test('digits that the child types before the keypad is visible belong to the answer, but a number to remember can\'t be copied', async ({ page, start }) => {
  const flash = await start('lightningcal', { disturb: 'none', stayduration: 1, duration: 0 })
  await flash.advanceClockUntil(flash.questionArea.getByText('-5'))
  await pressKeys(page, '7')
  await flash.advanceClockUntil(flash.questionArea.getByText('1,234'))
  await pressKeys(page, '1')
  // The next keys have to fall into the gap after the last number has gone and before the keypad
  // comes, so the test waits for the number to disappear.
  await flash.advanceClockUntil(async () => !await flash.questionArea.getByText('1,234').isVisible())
  await pressKeys(page, '2', '5', 'Backspace', '4')
  await flash.advanceClockUntil(page.getByRole('button', { name: '确定' }))
  await pressKeys(page, '1', 'Enter')
  expect(await flash.getHostState()).toMatchObject({ userAnswers: ['1241'] })

  // Here the number itself is the answer, so typing it while it is visible would be copying. The
  // keys 1 and 2 are dropped, and only the 3 typed on the keypad is stored.
  const memory = await start('timer', { duration: 1 }, { qa: { questions: [['12']], answers: ['12'] } })
  await memory.advanceClockUntil(memory.questionArea.getByText('12'))
  await pressKeys(page, '1', '2')
  await memory.advanceClockUntil(page.getByRole('button', { name: '确定' }))
  await pressKeys(page, '3', 'Enter')
  expect(await memory.getHostState()).toMatchObject({ userAnswers: ['3'] })
})

test('听数画珠 (hear a number, set it on an abacus): Enter submits the beads that were set with the mouse', async ({ page, start }) => {
  const drill = await start('tingshubozhu', { duration: 1, speed: 2 }, { qa: { questions: [['12']], answers: ['12'] } })
  await drill.advanceClockUntil(page.getByRole('button', { name: '确定' }))
  // The seventh rod holds the ones, so one lower bead on the sixth and two on the seventh make 12.
  // After these mouse clicks, Enter has to submit and not change the bead that was clicked last.
  await clickButton(page, '第6档下珠1')
  await clickButton(page, '第7档下珠2')
  await pressKeys(page, 'Enter')
  expect(await drill.getHostState()).toMatchObject({ userAnswers: ['12'] })
})

test('画珠训练 (set the results on abacuses): Enter submits the beads that were drawn with the mouse, and then ends the drill', async ({ page, start }) => {
  const drill = await start('drawbead', {}, { qa: { questions: [['12']], answers: ['12'] } })
  await drill.advanceClockUntil(page.getByRole('button', { name: '提交' }))
  await clickButton(page, '第1档下珠1')
  await clickButton(page, '第2档下珠2')
  await pressKeys(page, 'Enter')
  // After the submission, the button that ends the drill stays disabled for a while. An Enter sent
  // too early would have no enabled button to act for, so the test waits first.
  await drill.advanceClockUntil(async () => await page.getByRole('button', { name: '结束答题' }).isEnabled())
  await pressKeys(page, 'Enter')
  expect(await drill.getHostState()).toMatchObject({ events: [expect.any(Number)], userAnswers: ['t_12'] })
})

for (const key of ['Enter', 'Space']) {
  test(`${key} doesn't click a button or bead on which the mouse button is held down`, async ({ page, start }) => {
    // The key is pressed and released between the two halves of a mouse click. If it clicked the
    // element as well, the release of the mouse would add a second click.
    async function pressWhileHeld(name: string) {
      await page.getByRole('button', { name, exact: true }).hover()
      await page.mouse.down()
      await page.keyboard.press(key)
      await page.mouse.up()
    }

    const typing = await start('watchbeadcal', { columnRow: 'row' }, { qa: { questions: [['7']], answers: ['7'] } })
    await typing.advanceClockUntil(page.getByRole('button', { name: '确定' }))
    await pressWhileHeld('7')
    // Enter was already pressed while 7 was held, and it submitted the answer, so the 7 must count
    // from the moment the mouse button goes down. Space submits nothing, which is why that run
    // needs an Enter of its own. A key typed twice would give 77.
    if (key === 'Space')
      await pressKeys(page, 'Enter')
    expect(await typing.getHostState()).toMatchObject({ userAnswers: ['7'] })

    const drawing = await start('drawbead', {}, { qa: { questions: [['1']], answers: ['1'] } })
    await drawing.advanceClockUntil(page.getByRole('button', { name: '提交' }))
    // A second click on the same bead would change it again, so the stored `t_1` shows that it was
    // clicked only once.
    await pressWhileHeld('第1档下珠1')
    await pressKeys(page, 'Enter')
    expect(await drawing.getHostState()).toMatchObject({ userAnswers: ['t_1'] })
  })
}

test('一脑双算 (two questions at the same time): both answers are stored as typed, two wrong answers cost one life, and the last question costs no life', async ({ page, start }) => {
  const drill = await start('twins', { speed: 0.5 }, {
    cfg: { gameType: 'emigrated', lifeNumbers: 2, duration: 5 },
    qa: { questions: [['1'], ['2']], answers: ['1', '2'], questions1: [['3'], ['4']], answers1: ['3', '4'] },
  })
  const confirmButton = page.getByRole('button', { name: '确定' })
  await drill.advanceClockUntil(confirmButton)
  await expectTappableTargets(page)
  // An empty text leaves only the click on 确定, because the loop in `typeAnswer` adds that key
  // after the characters.
  await drill.typeAnswer('')
  await expectMessage(page, '输入内容不能为空！')
  // The first digit is clicked on its own to see the message vanish. It stays in the answer, and
  // the 234.50 typed next completes 1234.50.
  await page.getByRole('button', { name: '1', exact: true }).click()
  await expect(findMessage(page, '输入内容不能为空！')).toBeHidden()
  await drill.typeAnswer('234.50')
  // The first answer is shown with a comma and keeps its final zero. Stored as text, it is still
  // 1234.50 and not 1234.5.
  await expect(drill.questionArea).toContainText('1,234.50')
  await drill.typeAnswer('8')
  await expect(page.locator('.overlay')).toBeVisible()
  // 1234.50 and 8 are both wrong for the expected 1 and 3, yet the lives go from 2 to 1 and not to
  // 0.
  await drill.advanceClockUntil(page.getByRole('img', { name: '剩余生命：1' }))
  await drill.advanceClockUntil(confirmButton)
  await drill.typeAnswer('9')
  await drill.typeAnswer('9')
  // Both nines are wrong too. The drill must still reach its normal end, with all four answers
  // stored in their two lists.
  await drill.advanceClockUntil(async () => (await drill.getHostState()).events.length > 0)
  expect(await drill.getHostState()).toMatchObject({ userAnswers: ['1234.50', '9'], userAnswers1: ['8', '9'] })
})

test('a drill and its clock pause while the page is hidden', async ({ page, start }) => {
  const drill = await start('dbz', { bType: 'kd', intervalDuration: 1, duration: 2 }, { cfg: { gameType: 'athletics', duration: 0.3 } })
  // After 1.5 s the countdown is at 2. The 60 s that follow would be enough to finish the whole
  // question if hiding the page didn't stop the timers.
  await page.clock.runFor(1500)
  await setPageHidden(page)
  await page.clock.runFor(60_000)
  await expect(drill.questionArea).toHaveText('2')
  await setPageHidden(page, false)

  await drill.advanceClockUntil(drill.questionArea.getByText('-5'))
  const clock = page.getByText(/\d+ 秒/)
  // The time is read while the page is still visible, then compared after 300 s in the background.
  // No clock step lies between the return and the comparison, so the two texts have to be equal.
  const remainingTime = await clock.textContent()
  await setPageHidden(page)
  await page.clock.runFor(300_000)
  await expect(drill.questionArea).toHaveText('-5')
  await setPageHidden(page, false)
  await expect(clock).toHaveText(remainingTime!)
  await drill.advanceClockUntil(drill.questionArea.getByText('1,234'))
  // The next number and the end of the time limit both have to come after the pause. Otherwise a
  // drill that never woke up again would pass the checks above.
  await drill.advanceClockUntil(page.getByText('时间到'))
})

// The two drills put the typed answer in different places: `watchbeadcal` beside a question that
// stays visible, `dbz` in the area where the numbers were shown before.
for (const [position, calcType, options] of [['next to the question', 'watchbeadcal', { columnRow: 'row' }], ['after the question', 'dbz', { bType: 'kd', intervalDuration: 0, duration: 0.1 }]] as const) {
  test(`an answer that is typed ${position} is at least as large as the digits of the keypad`, async ({ page, start }) => {
    const drill = await start(calcType, options)
    const key = page.getByRole('button', { name: '7', exact: true })
    await drill.advanceClockUntil(key)
    await key.click()
    // The search is limited to the `output` in the question area, because the key 7 on the keypad
    // has the same text.
    const typedAnswer = page.locator('.drill main output').getByText('7')
    await expect(typedAnswer).toBeVisible()
    const getFontSize = (element: Element) => Number.parseFloat(getComputedStyle(element).fontSize)
    expect(await typedAnswer.evaluate(getFontSize)).toBeGreaterThanOrEqual(await key.evaluate(getFontSize))
  })
}

test('the child can answer a question on a phone in portrait orientation', async ({ page, start }) => {
  await page.setViewportSize({ width: 360, height: 780 })
  // 12345 - 5432 + 1234 is 8147. The fixture still supplies its default answers, so the test
  // checks only that the typed text is stored, not that it counts as right.
  const drill = await start('watchbeadcal', { columnRow: 'row' }, { qa: { questions: [['12345', '-5432', '1234']] } })
  await drill.advanceClockUntil(page.getByRole('button', { name: '确定' }))
  await expectTappableTargets(page)
  await drill.typeAnswer('8147')
  expect(await drill.getHostState()).toMatchObject({ userAnswers: ['8147'] })
})

/** Taps the beads that show a digit on one rod. */
async function setDigit(page: Page, abacusIndex: number, rodIndex: number, digit: number) {
  // The first bead of a rod is worth five, and tapping bead n below it sets n ones. For 7, that
  // means the beads 0 and 2; for 0, no bead is tapped. A rod that already shows a digit would give
  // a wrong result, since it isn't cleared.
  const beads = page.locator('.abacus-box').nth(abacusIndex).locator('.bead-rod').nth(rodIndex).locator('.bead')
  if (digit >= 5)
    await beads.nth(0).tap()
  if (digit % 5)
    await beads.nth(digit % 5).tap()
}

test('听数画珠: the marked rod is the ones digit, and a number with 12 digits fits on the screen', async ({ page, start }) => {
  const longNumber = '123456789012'
  const drill = await start('tingshubozhu', { duration: 1, speed: 2 }, { qa: { questions: [['4712'], [longNumber], ['1']], answers: ['4712', longNumber, '1'] } })
  const confirmButton = page.getByRole('button', { name: '确定' })
  await drill.advanceClockUntil(confirmButton)
  await expectTappableTargets(page)
  await confirmButton.click()
  await expectMessage(page, '输入内容不能为空！')
  // Set the beads of 4712 in several ways: with a finger, the keyboard, a pen, and two fingers at the same time.
  await setDigit(page, 0, 3, 4)
  await expect(findMessage(page, '输入内容不能为空！')).toBeHidden()
  await page.getByRole('button', { name: '第5档上珠' }).press('Enter')
  // The events below take coordinates instead of elements, so the centres of the beads are
  // measured first. The first point is for the pen, which adds two ones to the five set by Enter.
  // The other two are for the fingers.
  const [penPoint, ...touchPoints] = await Promise.all(['第5档下珠2', '第6档下珠1', '第7档下珠2'].map(async (name) => {
    const { x, y, width, height } = (await page.getByRole('button', { name }).boundingBox())!
    return { x: x + width / 2, y: y + height / 2 }
  }))
  // Playwright's own mouse and touch methods offer neither a pen nor several fingers, so these
  // events go through the DevTools protocol, which works only in Chromium.
  const devtools = await page.context().newCDPSession(page)
  for (const type of ['mousePressed', 'mouseReleased'] as const)
    await devtools.send('Input.dispatchMouseEvent', { type, ...penPoint!, button: 'left', clickCount: 1, pointerType: 'pen' })
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: touchPoints.slice(0, 1) })
  // The list names all fingers on the screen: the first one is still down when the second arrives.
  // The empty list of `touchEnd` lifts both.
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await confirmButton.click()

  // The long number needs a 13th rod, as its digits go on the indexes 1 to 12. Waiting for this
  // rod makes sure that the next question is on the screen.
  await drill.advanceClockUntil(page.locator('.bead-rod').nth(12))
  await expectTappableTargets(page)
  for (const [digitIndex, digit] of [...longNumber].entries())
    await setDigit(page, 0, 1 + digitIndex, Number(digit))
  await confirmButton.click()
  expect(await drill.getHostState()).toMatchObject({ userAnswers: ['4712', longNumber] })
})

test('画珠训练: the drawn numbers are checked, can be reviewed, and are stored with a mark for right or wrong', async ({ page, start }) => {
  const drill = await start('drawbead', {}, { cfg: { gameType: 'emigrated', duration: 2, lifeNumbers: 1 }, qa: { questions: [['12', '8', '-5', '1', '-6'], ['10', 'x3', '÷4']], answers: ['10', '7.5'] } })
  const submitButton = page.getByRole('button', { name: '提交' })
  await drill.advanceClockUntil(submitButton)
  await expectTappableTargets(page)
  // The running results are 12, 20, 15, 16 and 10. A 2 on the first of two rods is 20, so the
  // second abacus is right, but it can't be submitted while the first is empty.
  await setDigit(page, 1, 0, 2)
  await expect(submitButton).toBeDisabled()
  await setDigit(page, 0, 0, 1)
  await setDigit(page, 0, 1, 2)
  // Three abacuses are still empty. They don't prevent the submission, and each of them is stored
  // as `f_0`.
  await submitButton.click()
  await expect(page.getByRole('dialog', { name: '失败' })).toBeVisible()
  const nextButton = page.getByRole('button', { name: '下一题' })
  await drill.advanceClockUntil(async () => await nextButton.isEnabled())
  // During the review, the child can't change the beads any more.
  const getBeadImages = () => page.locator('.abacus-box .bead').evaluateAll(beads => beads.map(bead => (bead.querySelector('img') ?? bead as HTMLImageElement).src))
  const imagesAfterCheck = await getBeadImages()
  await setDigit(page, 2, 1, 7)
  expect(await getBeadImages()).toEqual(imagesAfterCheck)
  await nextButton.click()

  // Each abacus has five rods: two for the integer part and three for decimals.
  await setDigit(page, 0, 0, 1)
  // The second question runs through 10, 30 and 7.5. With two rods for the integer part, 7 belongs
  // on index 1 and the 5 of the decimals on index 2.
  await setDigit(page, 1, 0, 3)
  await setDigit(page, 2, 1, 7)
  await setDigit(page, 2, 2, 5)
  await submitButton.click()
  await expect(page.getByRole('dialog', { name: '胜利' })).toBeVisible()
  const endButton = page.getByRole('button', { name: '结束答题' })
  await drill.advanceClockUntil(async () => await endButton.isEnabled())
  // If the child doesn't click the button, the drill ends when its time is over, and its answers still count.
  await drill.advanceClockUntil(page.getByText('时间到'))
  await drill.advanceClockUntil(async () => (await drill.getHostState()).events.length > 0)
  // The only event is 120, for a drill whose duration was set to 2. Within an answer, the abacuses
  // are joined by two underscores, each with `t` or `f` before its number.
  expect(await drill.getHostState()).toMatchObject({ events: [120], userAnswers: ['t_12__t_20__f_0__f_0__f_0', 't_10__t_30__t_7.5'] })
})

test('a child can type, draw beads and submit them while the other thumb rests on the screen or slides a little', async ({ page, start }) => {
  const createFinger = await createFingers(page)
  const [thumb, finger] = [createFinger(), createFinger()]
  const tapButtons = async (...names: string[]) => {
    for (const name of names) {
      // Every abacus uses the same names for its beads, so `first()` picks the one on the first
      // abacus.
      await finger.touch(page.getByRole('button', { name, exact: true }).first())
      await finger.lift()
    }
  }
  const tapWithRestingThumb = async (thumbPosition: { x: number, y: number }, ...names: string[]) => {
    await thumb.touch(thumbPosition)
    // The small slide is part of the case: it happens before the other finger taps, and the thumb
    // is lifted only after all taps are done.
    await thumb.slide(0, 20)
    await tapButtons(...names)
    await thumb.lift()
  }

  const typingDrill = await start('watchheartcal', {})
  await typingDrill.advanceClockUntil(page.getByRole('button', { name: '确定' }))
  await tapWithRestingThumb({ x: 5, y: 200 }, '1', '2', '确定')
  expect(await typingDrill.getHostState()).toMatchObject({ userAnswers: ['12'] })

  const drawingDrill = await start('drawbead', {}, { qa: { questions: [['12', '8']], answers: ['20'] } })
  await drawingDrill.advanceClockUntil(page.getByRole('button', { name: '提交' }))
  const spaceBetweenAbacuses = { x: 340, y: 200 }
  for (const thumbPosition of [{ x: 5, y: 200 }, spaceBetweenAbacuses]) {
    const bead = page.getByRole('button', { name: '第1档上珠' }).first()
    // Each tap reverses the bead, so the test compares with the state before it. The first round
    // sets the bead and the second one clears it again.
    const wasSet = await bead.getAttribute('aria-pressed')
    await tapWithRestingThumb(thumbPosition, '第1档上珠')
    await expect(bead).not.toHaveAttribute('aria-pressed', wasSet!)
  }
  // All abacuses are visible, so the browser doesn't scroll when fingers slide sideways.
  await thumb.touch(spaceBetweenAbacuses)
  await thumb.slide(20, 0)
  const beadOfSecondAbacus = page.getByRole('button', { name: '第1档上珠' }).last()
  await finger.touch(beadOfSecondAbacus)
  // This finger also moves 20 px while it is down, and the bead still has to count as pressed
  // once.
  await finger.slide(20, 0)
  await finger.lift()
  await thumb.lift()
  await expect(beadOfSecondAbacus).toHaveAttribute('aria-pressed', 'true')
  // A palm that rests on 提交 (submit) doesn't submit when it is lifted.
  await tapButtons('第1档上珠')
  await thumb.touch(page.getByRole('button', { name: '提交' }))
  await tapButtons('第1档下珠1')
  await page.clock.runFor(600)
  await thumb.lift()
  // Submitting disables the button, as the next steps show. If it is still enabled, lifting the
  // palm has submitted nothing.
  await expect(page.getByRole('button', { name: '提交' })).toBeEnabled()
  // If the thumb doesn't slide, the browser itself fires no `click` for the other finger.
  await thumb.touch({ x: 5, y: 200 })
  await tapButtons('第1档下珠3', '提交')
  await expect(page.getByRole('button', { name: '提交' })).toBeDisabled()
  await thumb.lift()
  // While no other finger is on the screen, a slow press counts too.
  const endButton = page.getByRole('button', { name: '结束答题' })
  await drawingDrill.advanceClockUntil(() => endButton.isEnabled())
  await finger.touch(endButton)
  await page.clock.runFor(1000)
  await finger.lift()
  await expect.poll(async () => (await drawingDrill.getHostState()).events).toHaveLength(1)
})

test('a button is shown until the child has scrolled to the last abacus, and the child can swipe back', async ({ page, start }) => {
  // Older browsers ignore `safe` in `justify-content: safe center`.
  await disableCssFeature(page, 'safe ', '')
  const finger = (await createFingers(page))()
  await page.setViewportSize({ width: 1280, height: 800 })
  const moreButton = page.getByRole('button', { name: '后面还有算盘' })
  // In the first question, the whole last abacus is hidden. In the second, only half of its last rod is hidden.
  for (const qa of [{ questions: [['12345', '8', '-5', '1', '-6']], answers: ['12343'] }, { questions: [['1234567', '1']], answers: ['1234568'] }]) {
    const drill = await start('drawbead', {}, { qa })
    await drill.advanceClockUntil(moreButton)
    await page.locator('.abacus-box').last().scrollIntoViewIfNeeded()
    await expect(moreButton).toBeHidden()
    await finger.touch(page.locator('.abacus-box').last())
    // Swiping to the right moves the strip back, so part of the last abacus is hidden again and
    // the button has to return.
    await finger.slide(200, 0)
    await finger.lift()
    await expect(moreButton).toBeVisible()
    await page.locator('.abacus-box').first().scrollIntoViewIfNeeded()
    // When content that is too wide is centred without `safe`, its beginning lies outside the area
    // that can be scrolled to. The first abacus then never becomes fully visible, which `ratio: 1`
    // would reveal.
    await expect(page.locator('.abacus-box').first()).toBeInViewport({ ratio: 1 })
  }
})

test('the arrow of 画珠训练 scrolls by several abacuses, but no abacus is skipped', async ({ page, start }) => {
  await page.setViewportSize({ width: 1024, height: 768 })
  for (const { operand, swipeDistance, scrollPositions } of [
    { operand: '10', swipeDistance: 0, scrollPositions: 5 },
    // After the swipe, the first and the third abacus are only partly visible.
    { operand: '1000', swipeDistance: 100, scrollPositions: 8 },
  ]) {
    // Fifteen operands give fifteen abacuses, and longer operands make each one wider. Nothing is
    // submitted, so it doesn't matter that 150 is wrong for the second row.
    const drill = await start('drawbead', {}, { qa: { questions: [Array.from({ length: 15 }, () => operand)], answers: ['150'] } })
    await drill.advanceClockUntil(page.getByRole('button', { name: '后面还有算盘' }))
    // The whole sequence runs inside the page, so no scroll event can be missed between two calls
    // from the test.
    const visibleAbacuses = await page.locator('.strip').evaluate(async (strip, swipeDistance) => {
      const getArrow = () => document.querySelector<HTMLElement>('.more')
      const getVisibleAbacuses = () => [...strip.children].flatMap((abacus, index) => {
        const { left, right } = abacus.getBoundingClientRect()
        // An abacus counts only if it is completely visible, and the arrow covers part of the
        // strip: its left edge is the limit while it exists. An empty array makes `flatMap` drop
        // the others.
        return left >= 0 && right <= (getArrow()?.getBoundingClientRect().left ?? innerWidth) ? index : []
      })
      const scroll = async (startScrolling: () => void) => {
        // The listener is added before the scrolling starts, since a `scrollend` that came earlier
        // would leave the promise waiting forever.
        const hasScrolled = new Promise(resolve => strip.addEventListener('scrollend', resolve, { once: true }))
        startScrolling()
        await hasScrolled
        // After the last tap, the arrow disappears one frame later.
        await new Promise(resolve => new IntersectionObserver(resolve).observe(strip))
      }
      const result = [getVisibleAbacuses()]
      // With a distance of 0 the position wouldn't change, no `scrollend` would fire, and the test
      // would hang.
      if (swipeDistance)
        await scroll(() => strip.scrollLeft = swipeDistance)
      while (getArrow()) {
        await scroll(() => getArrow()!.click())
        result.push(getVisibleAbacuses())
      }
      return result
    }, swipeDistance)
    // The list starts with the view before any scrolling and gets one entry per tap, so 5
    // positions mean 4 taps. The swipe adds no entry.
    expect(visibleAbacuses).toHaveLength(scrollPositions)
    // Views may overlap, so the set counts each index once. Fewer than 15 would mean that a tap
    // jumped past an abacus that was never completely visible.
    expect(new Set(visibleAbacuses.flat()).size).toBe(15)
  }
})

test('a question still fits on the screen after the phone is rotated', async ({ page, start }) => {
  // The long duration of 10 keeps the question on the screen while the phone is rotated.
  const drill = await start('watchheartcal', { rollupdirect: 'default', columnRow: 'row', rollupduration: 10 }, { qa: { questions: [['123456', '-5432', '123456', '-65432']] } })
  const question = page.locator('.fitted')
  await drill.advanceClockUntil(question)
  await page.setViewportSize({ width: 360, height: 780 })
  // The text may be fitted again only some time after the resize, so the check is repeated until
  // both edges are inside the screen.
  await expect.poll(() => question.evaluate((text) => {
    const { left, right } = text.getBoundingClientRect()
    return left >= 0 && right <= innerWidth
  })).toBe(true)
})

test('the numbers of a question are spoken in order, and speech stops when the child leaves the drill', async ({ page, start }) => {
  const clip = await readFile('public/pixi/gamesound/chaaa.mp3')
  const requestedClips: string[] = []
  await page.route('**/tts/**', async (route) => {
    const text = decodeURIComponent(route.request().url().split('/').at(-1)!)
    // The text is noted before any reply, so a request that stays open is counted as well.
    requestedClips.push(text)
    // Never reply to the request for the last number.
    if (!text.startsWith('加'))
      await route.fulfill({ body: clip, contentType: 'audio/mpeg' })
  })
  await start('listenheartcal', { duration: 0, speechspeed: 3 }, { sound: true, qa: { questions: [['12', '-5', '1234', '7']] } })
  await page.clock.resume()
  await expect.poll(() => requestedClips).toEqual(['第一题.mp3', '十二.mp3', '减五.mp3', '加一千二百三十四.mp3'])

  // The wait has to begin before the click, or the cancellation could happen unnoticed.
  const cancelledRequest = page.waitForEvent('requestfailed')
  await page.getByRole('button', { name: '返回' }).click()
  await cancelledRequest
  await page.clock.runFor(60_000)
  // Still four requests after another minute: the drill that was left doesn't go on to the 7.
  expect(requestedClips).toHaveLength(4)
})
