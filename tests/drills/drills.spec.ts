/** One road through each drill, on a small phone. What shows for how long is tested beside the drills. */
import type { Page } from '@playwright/test'
import type { Start } from './run'
import { readFile } from 'node:fs/promises'
import { expect } from '@playwright/test'
import { putAway } from '../sight'
import { saying, told } from '../site'
import { test } from './run'

test.use({ viewport: { width: 780, height: 360 }, hasTouch: true })

/** Everything that a finger must hit is large enough for one, and can be seen. */
async function expectFingers(page: Page, targets = '.drill :is(button, .abacus-box .bead)') {
  const small = await page.locator(targets).evaluateAll(all => all.map((target) => {
    const { left, right, top, bottom, width, height } = target.getBoundingClientRect()
    const isSeen = left >= 0 && top >= 0 && right <= innerWidth && bottom <= innerHeight
    return { what: target.ariaLabel ?? (target.textContent || target.className), width: Math.round(width), height: Math.round(height), isSeen }
  }).filter(({ width, height, isSeen }) => Math.min(width, height) < 40 || !isSeen))
  expect(small).toEqual([])
}

const typed: [what: string, ...Parameters<Start>][] = [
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

for (const [what, calcType, options, more] of typed) {
  test(`${what}: a question is shown, and its answer typed`, async ({ page, start }) => {
    const run = await start(calcType, options, { qa: { questions: [['12', '-5', '1234']] }, ...more })
    await run.until(page.getByRole('button', { name: '确定' }))
    await expectFingers(page)
    await run.answer('1241')
    await run.until(async () => (await run.host()).events.length > 0)
    expect(await run.host()).toMatchObject({ events: [expect.any(Number)], userAnswers: ['1241'] })
  })
}

const click = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

async function type(page: Page, ...keys: string[]) {
  for (const key of keys)
    await page.keyboard.press(key)
}

test('the keyboard goes on where the mouse has clicked, in every drill', async ({ page, start }) => {
  const remainder = { params: { calc: '除算', divis: { mode: 'diy1', diy1: { visibleType: 'rem' } } } } as object
  for (const [, calcType, options] of typed) {
    const run = await start(calcType, options, { cfg: remainder, qa: { questions: [['12'], ['5']], answers: ['1余2', '5'] } })
    await run.until(page.getByRole('button', { name: '余' }))
    await click(page, '1')
    await type(page, '3', 'Backspace')
    await click(page, '余')
    await type(page, '2', 'Enter')
    await run.until(async () => !await page.locator('.overlay').isVisible())
    await run.until(page.getByRole('button', { name: '余' }))
    await run.main.click({ position: { x: 5, y: 5 } })
    // Held a little long, and handed in with the key that Tab leads to.
    await page.keyboard.down('5')
    await page.keyboard.down('5')
    await page.keyboard.up('5')
    await page.getByRole('button', { name: '确定' }).focus()
    await type(page, 'Enter')
    await expect(run.main.locator('.taken'), calcType).toBeVisible()
    expect(await run.host(), calcType).toMatchObject({ userAnswers: ['1余2', '5'] })
  }
})

test('听数画珠: Enter hands in what the mouse has dialled', async ({ page, start }) => {
  const run = await start('tingshubozhu', { duration: 1, speed: 2 }, { qa: { questions: [['12']], answers: ['12'] } })
  await run.until(page.getByRole('button', { name: '确定' }))
  await click(page, '第6档下珠1')
  await click(page, '第7档下珠2')
  await type(page, 'Enter')
  expect(await run.host()).toMatchObject({ userAnswers: ['12'] })
})

test('画珠训练: Enter hands in what the mouse has drawn, and goes on', async ({ page, start }) => {
  const run = await start('drawbead', {}, { qa: { questions: [['12']], answers: ['12'] } })
  await run.until(page.getByRole('button', { name: '提交' }))
  await click(page, '第1档下珠1')
  await click(page, '第2档下珠2')
  await type(page, 'Enter')
  await run.until(async () => await page.getByRole('button', { name: '结束答题' }).isEnabled())
  await type(page, 'Enter')
  expect(await run.host()).toMatchObject({ events: [expect.any(Number)], userAnswers: ['t_12'] })
})

for (const key of ['Enter', 'Space']) {
  test(`${key} doesn't click a key or bead that the mouse still holds`, async ({ page, start }) => {
    async function pressWhileHeld(name: string) {
      await page.getByRole('button', { name, exact: true }).hover()
      await page.mouse.down()
      await page.keyboard.press(key)
      await page.mouse.up()
    }

    const typing = await start('watchbeadcal', { columnRow: 'row' }, { qa: { questions: [['7']], answers: ['7'] } })
    await typing.until(page.getByRole('button', { name: '确定' }))
    await pressWhileHeld('7')
    if (key === 'Space')
      await type(page, 'Enter')
    expect(await typing.host()).toMatchObject({ userAnswers: ['7'] })

    const drawing = await start('drawbead', {}, { qa: { questions: [['1']], answers: ['1'] } })
    await drawing.until(page.getByRole('button', { name: '提交' }))
    await pressWhileHeld('第1档下珠1')
    await type(page, 'Enter')
    expect(await drawing.host()).toMatchObject({ userAnswers: ['t_1'] })
  })
}

test('一脑双算: both answers are kept as typed, two wrong ones cost one life, and the last question none', async ({ page, start }) => {
  const run = await start('twins', { speed: 0.5 }, {
    cfg: { gameType: 'emigrated', lifeNumbers: 2, duration: 5 },
    qa: { questions: [['1'], ['2']], answers: ['1', '2'], questions1: [['3'], ['4']], answers1: ['3', '4'] },
  })
  const keypad = page.getByRole('button', { name: '确定' })
  await run.until(keypad)
  await expectFingers(page)
  await run.answer('')
  await told(page, '输入内容不能为空！')
  await page.getByRole('button', { name: '1', exact: true }).click()
  await expect(saying(page, '输入内容不能为空！')).toBeHidden()
  await run.answer('234.50')
  await expect(run.main).toContainText('1,234.50')
  await run.answer('8')
  await expect(page.locator('.overlay')).toBeVisible()
  await run.until(page.getByRole('img', { name: '剩余生命：1' }))
  await run.until(keypad)
  await run.answer('9')
  await run.answer('9')
  await run.until(async () => (await run.host()).events.length > 0)
  expect(await run.host()).toMatchObject({ userAnswers: ['1234.50', '9'], userAnswers1: ['8', '9'] })
})

test('a drill rests while nobody can see it, and its clock with it', async ({ page, start }) => {
  const run = await start('dbz', { bType: 'kd', intervalDuration: 1, duration: 2 }, { cfg: { gameType: 'athletics', duration: 0.3 } })
  await page.clock.runFor(1500)
  await putAway(page)
  await page.clock.runFor(60_000)
  await expect(run.main).toHaveText('2')
  await putAway(page, false)

  await run.until(run.main.getByText('-5'))
  const clock = page.getByText(/\d+ 秒/)
  const left = await clock.textContent()
  await putAway(page)
  await page.clock.runFor(300_000)
  await expect(run.main).toHaveText('-5')
  await putAway(page, false)
  await expect(clock).toHaveText(left!)
  await run.until(run.main.getByText('1,234'))
  await run.until(page.getByText('时间到'))
})

for (const [what, calcType, options] of [['beside a question', 'watchbeadcal', { columnRow: 'row' }], ['after one', 'dbz', { bType: 'kd', intervalDuration: 0, duration: 0.1 }]] as const) {
  test(`an answer ${what} stands there as large as the digits of the keys`, async ({ page, start }) => {
    const run = await start(calcType, options)
    const key = page.getByRole('button', { name: '7', exact: true })
    await run.until(key)
    await key.click()
    const written = page.locator('.drill main output').getByText('7')
    await expect(written).toBeVisible()
    const size = (element: Element) => Number.parseFloat(getComputedStyle(element).fontSize)
    expect(await written.evaluate(size)).toBeGreaterThanOrEqual(await key.evaluate(size))
  })
}

test('the keys stand below the question on a phone held upright', async ({ page, start }) => {
  await page.setViewportSize({ width: 360, height: 780 })
  const run = await start('watchbeadcal', { columnRow: 'row' }, { qa: { questions: [['12345', '-5432', '1234']] } })
  await run.until(page.getByRole('button', { name: '确定' }))
  await expectFingers(page)
  await run.answer('8147')
  expect(await run.host()).toMatchObject({ userAnswers: ['8147'] })
})

/** Sets a digit on an abacus as a finger does. */
async function dial(page: Page, abacus: number, rod: number, digit: number) {
  const beads = page.locator('.abacus-box').nth(abacus).locator('.bead-rod').nth(rod).locator('.bead')
  if (digit >= 5)
    await beads.nth(0).tap()
  if (digit % 5)
    await beads.nth(digit % 5).tap()
}

test('听数画珠: a dialled number counts from the marked rod, and a long one fits', async ({ page, start }) => {
  const long = '123456789012'
  const run = await start('tingshubozhu', { duration: 1, speed: 2 }, { qa: { questions: [['4712'], [long], ['1']], answers: ['4712', long, '1'] } })
  const confirm = page.getByRole('button', { name: '确定' })
  await run.until(confirm)
  await expectFingers(page)
  await confirm.click()
  await told(page, '输入内容不能为空！')
  // By a finger, by the keyboard, by a pen, and by two fingers at once.
  await dial(page, 0, 3, 4)
  await expect(saying(page, '输入内容不能为空！')).toBeHidden()
  await page.getByRole('button', { name: '第5档上珠' }).press('Enter')
  const [penPoint, ...touchPoints] = await Promise.all(['第5档下珠2', '第6档下珠1', '第7档下珠2'].map(async (name) => {
    const { x, y, width, height } = (await page.getByRole('button', { name }).boundingBox())!
    return { x: x + width / 2, y: y + height / 2 }
  }))
  const device = await page.context().newCDPSession(page)
  for (const type of ['mousePressed', 'mouseReleased'] as const)
    await device.send('Input.dispatchMouseEvent', { type, ...penPoint!, button: 'left', clickCount: 1, pointerType: 'pen' })
  await device.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: touchPoints.slice(0, 1) })
  await device.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
  await device.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await confirm.click()

  await run.until(page.locator('.bead-rod').nth(12))
  await expectFingers(page)
  for (const [at, digit] of [...long].entries())
    await dial(page, 0, 1 + at, Number(digit))
  await confirm.click()
  expect(await run.host()).toMatchObject({ userAnswers: ['4712', long] })
})

test('画珠训练: drawn beads are checked, looked through, and kept with their marks', async ({ page, start }) => {
  const run = await start('drawbead', {}, { cfg: { gameType: 'emigrated', duration: 2, lifeNumbers: 1 }, qa: { questions: [['12', '8', '-5', '1', '-6'], ['10', 'x3', '÷4']], answers: ['10', '7.5'] } })
  const submit = page.getByRole('button', { name: '提交' })
  await run.until(submit)
  await expectFingers(page)
  await dial(page, 1, 0, 2)
  await expect(submit).toBeDisabled()
  await dial(page, 0, 0, 1)
  await dial(page, 0, 1, 2)
  await submit.click()
  await expect(page.getByRole('dialog', { name: '失败' })).toBeVisible()
  const next = page.getByRole('button', { name: '下一题' })
  await run.until(async () => await next.isEnabled())
  // A child looks through the marks with a finger on them.
  const marks = () => page.locator('.abacus-box .bead').evaluateAll(beads => beads.map(bead => (bead.querySelector('img') ?? bead as HTMLImageElement).src))
  const judged = await marks()
  await dial(page, 2, 1, 7)
  expect(await marks()).toEqual(judged)
  await next.click()

  // Five rods, three of them for decimals.
  await dial(page, 0, 0, 1)
  await dial(page, 1, 0, 3)
  await dial(page, 2, 1, 7)
  await dial(page, 2, 2, 5)
  await submit.click()
  await expect(page.getByRole('dialog', { name: '胜利' })).toBeVisible()
  const end = page.getByRole('button', { name: '结束答题' })
  await run.until(async () => await end.isEnabled())
  // Whoever only looks through it, or has put the tablet away, hands it in when the time runs out.
  await run.until(page.getByText('时间到'))
  await run.until(async () => (await run.host()).events.length > 0)
  expect(await run.host()).toMatchObject({ events: [120], userAnswers: ['t_12__t_20__f_0__f_0__f_0', 't_10__t_30__t_7.5'] })
})

test('abacuses that find no room on the screen are not overlooked', async ({ page, start }) => {
  const run = await start('drawbead', {}, { qa: { questions: [['12345', '8', '-5', '1', '-6']], answers: ['12343'] } })
  const more = page.getByRole('button', { name: '后面还有算盘' })
  await run.until(more)
  await page.locator('.abacus-box').last().scrollIntoViewIfNeeded()
  await expect(more).toBeHidden()
})

test('a passing question stays in sight when the phone is turned', async ({ page, start }) => {
  const run = await start('watchheartcal', { rollupdirect: 'default', columnRow: 'row', rollupduration: 10 }, { qa: { questions: [['123456', '-5432', '123456', '-65432']] } })
  const question = page.locator('.fitted')
  await run.until(question)
  await page.setViewportSize({ width: 360, height: 780 })
  await expect.poll(() => question.evaluate((text) => {
    const { left, right } = text.getBoundingClientRect()
    return left >= 0 && right <= innerWidth
  })).toBe(true)
})

test('a question is read in its order; whoever leaves hears no more of it', async ({ page, start }) => {
  const clip = await readFile('public/pixi/gamesound/chaaa.mp3')
  const spoken: string[] = []
  await page.route('**/tts/**', async (route) => {
    const text = decodeURIComponent(route.request().url().split('/').at(-1)!)
    spoken.push(text)
    // The last one never comes.
    if (!text.startsWith('加'))
      await route.fulfill({ body: clip, contentType: 'audio/mpeg' })
  })
  await start('listenheartcal', { duration: 0, speechspeed: 3 }, { sound: true, qa: { questions: [['12', '-5', '1234', '7']] } })
  await page.clock.resume()
  await expect.poll(() => spoken).toEqual(['第一题.mp3', '十二.mp3', '减五.mp3', '加一千二百三十四.mp3'])

  const dropped = page.waitForEvent('requestfailed')
  await page.getByRole('button', { name: '返回' }).click()
  await dropped
  await page.clock.runFor(60_000)
  expect(spoken).toHaveLength(4)
})
