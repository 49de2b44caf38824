/** Tests single widgets: their events and methods, double taps, wrong input, and long numbers. */
import type { Page } from '@playwright/test'
import { test as baseTest, expect } from '../testSite'

const test = baseTest.extend<{ show: (scene: string, theme?: string) => Promise<void> }>({
  show: ({ page }, use) => use(async (scene, theme = 'light') => {
    await page.goto(`/tests/widgets/?show=${scene}&theme=${theme}`)
    await page.locator('.host > *').waitFor({ state: 'attached' })
  }),
})

test.use({ hasTouch: true })

const takeEmittedEvents = (page: Page) => page.evaluate(() => (window as any).heard.splice(0) as unknown[][])
const callMethod = (page: Page, method: string, argument?: unknown) => page.evaluate(([method, argument]) => (window as any).widget[method as string](argument), [method, argument])

async function clickButtons(page: Page, keys: string) {
  for (const key of keys.split(' '))
    await page.getByRole('button', { name: key, exact: true }).click()
}

test('a stepper corrects an invalid number of its parent without a `change` event, and has methods to change the number', async ({ page, show }) => {
  await show('stepper')
  const takeEventsWithoutObjects = async () => (await takeEmittedEvents(page)).map(([event, ...values]) => [event, ...values.filter(value => typeof value !== 'object')])
  expect(await takeEventsWithoutObjects()).toEqual([['update:modelValue', 60]])
  await callMethod(page, 'increase')
  await callMethod(page, 'decrease')
  expect(await takeEventsWithoutObjects()).toEqual([['update:modelValue', 59.5], ['change', 59.5, 60]])
  await callMethod(page, 'focus')
  await page.keyboard.type('7.25')
  await page.keyboard.press('Tab')
  expect(await takeEventsWithoutObjects()).toEqual([['focus'], ['update:modelValue', 7.3], ['change', 7.3, 59.5], ['blur']])
})

test('a select box emits the whole selected row, also if its parent has selected the row', async ({ page, show }) => {
  await show('picker')
  await page.locator('.selectBox').click()
  await page.getByRole('option', { name: '二年级' }).click()
  expect(await takeEmittedEvents(page)).toEqual([['update:modelValue', 1], ['change', { id: 1, text: '二年级' }]])
  for (const id of [0, 7])
    await page.evaluate(id => (window as any).host.modelValue = id, id)
  expect(await takeEmittedEvents(page)).toEqual([['change', { id: 0, text: '一年级' }]])
})

test('a parent can provide its own account suggestions, open the list, and set the focus', async ({ page, show }) => {
  await show('accounts')
  await callMethod(page, 'handleClick')
  await page.getByRole('button', { name: 'mia', exact: true }).click()
  expect(await takeEmittedEvents(page)).toEqual([['update:value', 'mia'], ['select', { value: 'mia', password: '***' }]])
  await callMethod(page, 'focusInMethod')
  await expect(page.getByRole('textbox')).toBeFocused()
})

test('the user can choose the page size of a pagination, and its parent can hide the pagination', async ({ page, show }) => {
  await show('pagesOfAnySize')
  await page.locator('.el-select').click()
  await page.getByRole('option').nth(1).click()
  expect(await takeEmittedEvents(page)).toEqual([['update:limit', 50], ['pagination', { page: 3, limit: 50 }]])
  await page.evaluate(() => (window as any).host.hidden = true)
  await expect(page.locator('.el-pagination')).toHaveCount(0)
})

test('the policy dialog can show a picture instead of a text', async ({ page, show }) => {
  await show('policyPicture')
  const policyPicture = page.getByRole('img', { name: '用户信息保护及隐私政策' })
  await expect.poll(() => policyPicture.evaluate(image => (image as HTMLImageElement).naturalWidth)).toBeGreaterThan(1000)
  await page.evaluate(() => (window as any).host.type = 'unknown')
  await expect(policyPicture).toHaveCount(0)
  await expect(page.getByRole('button', { name: '同意', exact: true })).toBeVisible()
})

test('a parent can submit the form in a dialog, and learns whether this was successful', async ({ page, show }) => {
  await page.route('**/api/teacher/user/saveReport', route => route.fulfill({ json: { code: 0 } }))
  await show('report')
  expect(await callMethod(page, 'submit')).toBe(true)
  expect(await takeEmittedEvents(page)).toEqual([])

  await show('password')
  await page.getByRole('textbox', { name: '旧密码' }).fill('old')
  expect(await callMethod(page, 'submit')).toBe(false)
  await expect(page.getByText('请输入新密码')).toBeVisible()
  await callMethod(page, 'resetPwdData')
  await expect(page.getByRole('textbox', { name: '旧密码' })).toHaveValue('')
})

test('the answer keypad accepts a number or a quotient with remainder, but no incomplete answer', async ({ page, show }) => {
  await show('keypadRemainder')
  const entry = page.getByRole('status')
  await clickButtons(page, '1 2 3 4 余 余')
  await expect(entry).toHaveText('1,234余')
  await clickButtons(page, '确定')
  await expect(page.getByText('当前输入格式有误，请重新输入!')).toBeVisible()
  expect(await takeEmittedEvents(page)).toEqual([])

  await clickButtons(page, '3 确定 确定')
  expect(await takeEmittedEvents(page)).toEqual([['confirmCallback', '1234余3'], ['confirmCallback', '1234余3']])
  await clickButtons(page, '删除 删除 删除')
  await expect(entry).toHaveText('123')
  await callMethod(page, 'emptyVal')
  await clickButtons(page, '确定')
  expect(await takeEmittedEvents(page)).toEqual([['confirmCallback', '']])

  await show('keypadWholeRemainder')
  await expect(page.getByRole('button', { name: '.', exact: true })).toHaveCount(0)
  await clickButtons(page, '1 2 余 3 确定')
  expect(await takeEmittedEvents(page)).toEqual([['confirmCallback', '12......3']])

  // The parent can also press keys, by calling methods of the keypad.
  await callMethod(page, 'btnClick', { label: '清空' })
  await callMethod(page, 'btnClick', { label: '7' })
  await callMethod(page, 'inputRem')
  await expect(entry).toHaveText('7余')
})

test('every press of a key types one digit: by mouse, keyboard or touch, and with two fingers at the same time', async ({ page, show }) => {
  await show('keypad')
  const getKey = (name: string) => page.getByRole('button', { name, exact: true })
  await getKey('7').dblclick()
  await getKey('8').click({ delay: 900 })
  await getKey('9').click({ button: 'right' })
  await getKey('6').focus()
  await page.keyboard.press('Enter')
  await getKey('1').dispatchEvent('pointerdown', { button: 0 })
  await getKey('2').dispatchEvent('pointerdown', { button: 0 })
  // For a screen reader, Firefox sends this click without a `pointerdown`.
  await getKey('5').evaluate(key => key.dispatchEvent(new PointerEvent('click', { detail: 1, bubbles: true })))
  await expect(page.getByRole('status')).toHaveText('7,786,125')

  await page.evaluate(() => addEventListener('click', () => (window as any).heard.push(['click'])))
  await getKey('3').tap()
  await expect(page.getByRole('status')).toHaveText('77,861,253')
  expect(await takeEmittedEvents(page)).toEqual([])
})

test('the user can type on the keyboard immediately, without a click on the answer keypad, but not while a dialog blocks the page', async ({ page, show }) => {
  await show('keypad')
  await page.keyboard.type('123')
  await page.keyboard.press('Backspace')
  const setBlocked = (isBlocked: boolean) => page.locator('.inputUnit').evaluate((keypad, inert) => keypad.parentElement!.inert = inert, isBlocked)
  await setBlocked(true)
  await page.keyboard.type('4')
  await setBlocked(false)
  await expect(page.getByRole('status')).toHaveText('12')
  await page.keyboard.press('Enter')
  expect(await takeEmittedEvents(page)).toEqual([['confirmCallback', '12']])
})

test('the calculator keypad emits the expression after every accepted key', async ({ page, show }) => {
  await show('calc')
  await clickButtons(page, '+ 1 2 + 确定 - 3 . 确定 5 确定 撤回 清空')
  expect(await takeEmittedEvents(page)).toEqual([
    ...['1', '12', '12+', '12-', '12-3', '12-3.', '12-3.5'].map(text => ['input', text]),
    ['confirmCallback', '12-3.5'],
    ['input', '12-3.'],
    ['input', ''],
  ])
  await callMethod(page, 'btnClick', { label: '00' })
  expect(await takeEmittedEvents(page)).toEqual([['input', '0']])
})

test('the footer counts seconds and lives, and emits an event when the time or the lives are used up', async ({ page, show }) => {
  await page.clock.install()
  await show('footerLives')
  await expect(page.getByText('题数：3/10')).toBeVisible()
  await expect(page.getByText('120 秒')).toBeVisible()
  await callMethod(page, 'createRecordTimer')
  await page.clock.runFor(5000)
  await expect(page.getByText('115 秒')).toBeVisible()
  // Start the timer again. It must start from the beginning, and the old timer must stop.
  await callMethod(page, 'createRecordTimer')
  await page.clock.runFor(119_000)
  expect(await takeEmittedEvents(page)).toEqual([])
  await page.clock.runFor(5000)
  await expect(page.getByText('0 秒', { exact: true })).toBeVisible()
  expect(await takeEmittedEvents(page)).toEqual([['endTime', 120, 'time']])

  await callMethod(page, 'createRecordTimer')
  await page.clock.runFor(2000)
  expect([await callMethod(page, 'minusLifeNumber'), await callMethod(page, 'minusLifeNumber')]).toEqual([false, false])
  await expect(page.getByRole('img', { name: '剩余生命：1' })).toBeVisible()
  expect(await callMethod(page, 'minusLifeNumber')).toBe(true)
  await page.clock.runFor(3000)
  expect(await takeEmittedEvents(page)).toEqual([['endLife', 2, 'life']])

  await show('footerPractice')
  await expect(page.getByText('秒')).toHaveCount(0)
  await callMethod(page, 'createRecordTimer')
  await page.clock.runFor(300_000)
  await callMethod(page, 'endTime')
  expect(await takeEmittedEvents(page)).toEqual([['endTime', 300, 'end']])
})

test('the marker on the progress bar covers neither the last heart nor the question counter', async ({ page, show }) => {
  await page.setViewportSize({ width: 780, height: 360 })
  const getBox = async (selector: string) => (await page.locator(selector).boundingBox())!
  await show('footerLong')
  const heart = await getBox('.lives img:last-child')
  expect(heart.x + heart.width).toBeLessThanOrEqual((await getBox('.head')).x)
  await show('footerLast')
  const marker = await getBox('.head')
  expect(marker.x + marker.width).toBeLessThanOrEqual((await getBox('.count')).x + await page.locator('.count').evaluate(count => Number.parseFloat(getComputedStyle(count).paddingLeft)))
})

/** Returns how far the content extends beyond its box, in pixels. Returns 0 if the content fits. */
function measureOverflow(page: Page) {
  return page.evaluate(() => {
    const [box, content] = ['.fittedBox', '.fitted'].map(name => document.querySelector(name)!.getBoundingClientRect())
    return Math.round(Math.max(0, box!.left - content!.left, content!.right - box!.right, box!.top - content!.top, content!.bottom - box!.bottom))
  })
}

test('questions that don\'t scroll fit into their box, also written multiplications and divisions', async ({ page, show }) => {
  for (const scene of ['equationStill', 'equationLong', 'equationLongLine', 'equationPictures', 'equationProduct', 'equationDivision']) {
    await show(scene)
    await expect.poll(() => measureOverflow(page), scene).toBe(0)
    expect(await takeEmittedEvents(page)).toEqual([['dtionCallback', 10]])
  }
  for (const scene of ['product', 'productLong', 'productFill', 'productStaggered', 'division', 'divisionFill', 'divisionStaggered']) {
    await show(scene)
    await expect.poll(() => measureOverflow(page), scene).toBe(0)
  }
})

test('the brackets of a fill-in question don\'t touch the line below them', async ({ page, show }) => {
  await show('productFill')
  await page.evaluate(() => document.fonts.ready)
  const line = (await page.locator('.rule').boundingBox())!
  const takePictureAboveLine = (left: number) => page.screenshot({ clip: { x: left, y: line.y - 3, width: line.width, height: 2 } })
  const emptyPicture = await takePictureAboveLine(line.x - line.width - 20)
  expect((await takePictureAboveLine(line.x)).equals(emptyPicture)).toBe(true)
})

test('a flashed number has the colour of the theme, also if its parent has another colour', async ({ page, show }) => {
  for (const [theme, colour] of [['light', 'rgb(41, 50, 65)'], ['dark', 'rgb(255, 255, 255)']] as const) {
    await show('flashedNumber', theme)
    await page.locator('.host').evaluate(host => host.style.color = 'red')
    await expect(page.getByText('123')).toHaveCSS('color', colour)
  }
})

test('the parent can change the offset between staggered rows', async ({ page, show }) => {
  const getOffset = () => page.locator('.writtenRow').nth(1).evaluate(row => Number.parseFloat(getComputedStyle(row).marginLeft))
  await show('productStaggered')
  const defaultOffset = await getOffset()
  await show('productStaggeredWide')
  expect(await getOffset() / defaultOffset).toBeCloseTo(200 / 120)
})

test('a scrolling question enters at one end, leaves at the other end, and emits its duration', async ({ page, show }) => {
  for (const [scene, edge, sizeName] of [['equationColumn', 'top', 'offsetHeight'], ['equationRow', 'left', 'offsetWidth']] as const) {
    await show(scene)
    const measurePosition = () => page.evaluate(([edge, sizeName]) => {
      const [box, text] = ['.equation', '.fitted'].map(name => document.querySelector<HTMLElement>(name)!)
      return { from: text!.getBoundingClientRect()[edge] - box!.getBoundingClientRect()[edge], room: box![sizeName], length: text![sizeName] }
    }, [edge, sizeName] as const)
    const before = await measurePosition()
    // The scrolling takes more than 20 s, so the question is still near its start, even on a slow machine.
    expect(before.from).toBeGreaterThan(before.room / 2)

    await expect.poll(async () => (await takeEmittedEvents(page))[0]?.[1]).toBeCloseTo(20 * (before.room + before.length) / before.room, 0)
    const question = page.locator('.fitted')
    const getPlayState = () => question.evaluate(text => text.getAnimations()[0]!.playState)
    await callMethod(page, 'pause')
    expect(await getPlayState()).toBe('paused')
    await callMethod(page, 'play')
    expect(await getPlayState()).toBe('running')
    await question.evaluate(text => text.getAnimations()[0]!.finish())
    await expect.poll(() => takeEmittedEvents(page)).toEqual([['complete']])
    expect((await measurePosition()).from).toBeLessThan(1 - before.length)
  }
})

test('with `stop`, a question scrolls only after the parent calls `play`, and without `isTransition` it never scrolls', async ({ page, show }) => {
  await show('equationWaiting')
  await expect.poll(async () => (await takeEmittedEvents(page)).length).toBe(1)
  const getAnimations = () => page.locator('.fitted').evaluate(text => text.getAnimations().map(({ playState, effect }) => [playState, effect!.getTiming().delay]))
  expect(await getAnimations()).toEqual([['paused', 1300]])
  await callMethod(page, 'play')
  expect(await getAnimations()).toEqual([['running', 1300]])

  await show('equationAlone')
  await page.waitForTimeout(1000)
  expect(await getAnimations()).toEqual([])
  expect(await takeEmittedEvents(page)).toEqual([])
})

test('the victory overlay fits on the smallest phone, and closes before it emits which button was clicked', async ({ page, show }) => {
  await page.setViewportSize({ width: 568, height: 320 })
  await show('victory')
  for (const part of [page.locator('[src$="victory.png"]'), page.getByText('01:01.005')])
    await expect(part).toBeInViewport({ ratio: 1 })
  await page.getByRole('button', { name: '再来一次' }).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await takeEmittedEvents(page)).toEqual([['update:visible', false], ['againCallback']])
  await callMethod(page, 'handleEmit', 'menuCallback')
  expect(await takeEmittedEvents(page)).toEqual([['update:visible', false], ['menuCallback']])
})

test('an oral task is shown as plain text, and a tap on 完成 (done) or beside the dialog doesn\'t close it', async ({ page, show }) => {
  await show('oral')
  await expect(page.getByText('<b>第一组</b>')).toBeVisible()
  await page.getByRole('button', { name: '完成' }).click()
  await page.mouse.click(5, 5)
  await page.getByRole('button', { name: '关闭' }).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await takeEmittedEvents(page)).toEqual([['correct'], ['update:visible', false]])
})

test('the page switcher can\'t go back from the first page', async ({ page, show }) => {
  await show('pages')
  await page.getByRole('button', { name: '上一页' }).click()
  await expect(page.getByText('1 / 5')).toBeVisible()
  await expect(page.getByRole('button', { name: '上一页' })).toBeDisabled()
  expect(await takeEmittedEvents(page)).toEqual([['update:page', 1], ['pagination', { page: 1, limit: 3 }]])
})
