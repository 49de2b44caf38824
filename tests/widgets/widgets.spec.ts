/** The page of widgets as a child uses it: double taps, wrong taps, long numbers. */
import type { Page } from '@playwright/test'
import { expect, test as site } from '../site'

const test = site.extend<{ show: (scene: string, theme?: string) => Promise<void> }>({
  show: ({ page }, use) => use(async (scene, theme = 'light') => {
    await page.goto(`/tests/widgets/?show=${scene}&theme=${theme}`)
    await page.locator('.host > *').waitFor({ state: 'attached' })
  }),
})

test.use({ hasTouch: true })

const heard = (page: Page) => page.evaluate(() => (window as any).heard.splice(0) as unknown[][])
const call = (page: Page, operation: string, told?: unknown) => page.evaluate(([name, told]) => (window as any).widget[name as string](told), [operation, told])

async function tap(page: Page, keys: string) {
  for (const key of keys.split(' '))
    await page.getByRole('button', { name: key, exact: true }).click()
}

test('a stepper puts a number of its host right without a word of change, and moves when it is told to', async ({ page, show }) => {
  await show('stepper')
  const events = async () => (await heard(page)).map(([event, ...told]) => [event, ...told.filter(each => typeof each !== 'object')])
  expect(await events()).toEqual([['update:modelValue', 60]])
  await call(page, 'increase')
  await call(page, 'decrease')
  expect(await events()).toEqual([['update:modelValue', 59.5], ['change', 59.5, 60]])
  await call(page, 'focus')
  await page.keyboard.type('7.25')
  await page.keyboard.press('Tab')
  expect(await events()).toEqual([['focus'], ['update:modelValue', 7.3], ['change', 7.3, 59.5], ['blur']])
})

test('a picker hands over the whole row, also one that its host has set', async ({ page, show }) => {
  await show('picker')
  await page.locator('.selectBox').click()
  await page.getByRole('option', { name: '二年级' }).click()
  expect(await heard(page)).toEqual([['update:modelValue', 1], ['change', { id: 1, text: '二年级' }]])
  for (const id of [0, 7])
    await page.evaluate(id => (window as any).host.modelValue = id, id)
  expect(await heard(page)).toEqual([['change', { id: 0, text: '一年级' }]])
})

test('a host brings its own accounts, and opens list and typing itself', async ({ page, show }) => {
  await show('accounts')
  await call(page, 'handleClick')
  await page.getByRole('button', { name: 'mia', exact: true }).click()
  expect(await heard(page)).toEqual([['update:value', 'mia'], ['select', { value: 'mia', password: '***' }]])
  await call(page, 'focusInMethod')
  await expect(page.getByRole('textbox')).toBeFocused()
})

test('a page bar lets the size of its pages be chosen, and can be hidden', async ({ page, show }) => {
  await show('pagesOfAnySize')
  await page.locator('.el-select').click()
  await page.getByRole('option').nth(1).click()
  expect(await heard(page)).toEqual([['update:limit', 50], ['pagination', { page: 3, limit: 50 }]])
  await page.evaluate(() => (window as any).host.hidden = true)
  await expect(page.locator('.el-pagination')).toHaveCount(0)
})

test('a policy can be a picture', async ({ page, show }) => {
  await show('policyPicture')
  const picture = page.getByRole('img', { name: '用户信息保护及隐私政策' })
  await expect.poll(() => picture.evaluate(image => (image as HTMLImageElement).naturalWidth)).toBeGreaterThan(1000)
  await page.evaluate(() => (window as any).host.type = 'unknown')
  await expect(picture).toHaveCount(0)
  await expect(page.getByRole('button', { name: '同意', exact: true })).toBeVisible()
})

test('a host can send what stands in a dialog, and learns how that ended', async ({ page, show }) => {
  await page.route('**/api/teacher/user/saveReport', route => route.fulfill({ json: { code: 0 } }))
  await show('report')
  expect(await call(page, 'submit')).toBe(true)
  expect(await heard(page)).toEqual([])

  await show('password')
  await page.getByRole('textbox', { name: '旧密码' }).fill('old')
  expect(await call(page, 'submit')).toBe(false)
  await expect(page.getByText('请输入新密码')).toBeVisible()
  await call(page, 'resetPwdData')
  await expect(page.getByRole('textbox', { name: '旧密码' })).toHaveValue('')
})

test('the answer keypad takes a number or a quotient with remainder, and refuses what is half typed', async ({ page, show }) => {
  await show('keypadRemainder')
  const entry = page.getByRole('status')
  await tap(page, '1 2 3 4 余 余')
  await expect(entry).toHaveText('1,234余')
  await tap(page, '确定')
  await expect(page.getByText('当前输入格式有误，请重新输入!')).toBeVisible()
  expect(await heard(page)).toEqual([])

  await tap(page, '3 确定 确定')
  expect(await heard(page)).toEqual([['confirmCallback', '1234余3'], ['confirmCallback', '1234余3']])
  await tap(page, '删除 删除 删除')
  await expect(entry).toHaveText('123')
  await call(page, 'emptyVal')
  await tap(page, '确定')
  expect(await heard(page)).toEqual([['confirmCallback', '']])

  await show('keypadWholeRemainder')
  await expect(page.getByRole('button', { name: '.', exact: true })).toHaveCount(0)
  await tap(page, '1 2 余 3 确定')
  expect(await heard(page)).toEqual([['confirmCallback', '12......3']])

  // Its host can press the keys too.
  await call(page, 'btnClick', { label: '清空' })
  await call(page, 'btnClick', { label: '7' })
  await call(page, 'inputRem')
  await expect(entry).toHaveText('7余')
})

test('a key acts once however it is pressed, and two fingers lose nothing', async ({ page, show }) => {
  await show('keypad')
  const key = (name: string) => page.getByRole('button', { name, exact: true })
  await key('7').dblclick()
  await key('8').click({ delay: 900 })
  await key('9').click({ button: 'right' })
  await key('6').focus()
  await page.keyboard.press('Enter')
  await key('1').dispatchEvent('pointerdown', { button: 0 })
  await key('2').dispatchEvent('pointerdown', { button: 0 })
  await expect(page.getByRole('status')).toHaveText('778,612')

  await page.evaluate(() => addEventListener('click', () => (window as any).heard.push(['click'])))
  await key('3').tap()
  await expect(page.getByRole('status')).toHaveText('7,786,123')
  expect(await heard(page)).toEqual([])
})

test('the answer keypad takes what is typed on a keyboard, from the first key on', async ({ page, show }) => {
  await show('keypad')
  await page.keyboard.type('123')
  await page.keyboard.press('Backspace')
  await expect(page.getByRole('status')).toHaveText('12')
  await page.keyboard.press('Enter')
  expect(await heard(page)).toEqual([['confirmCallback', '12']])
})

test('the calculator keypad reports an expression after every key that it takes', async ({ page, show }) => {
  await show('calc')
  await tap(page, '+ 1 2 + 确定 - 3 . 确定 5 确定 撤回 清空')
  expect(await heard(page)).toEqual([
    ...['1', '12', '12+', '12-', '12-3', '12-3.', '12-3.5'].map(text => ['input', text]),
    ['confirmCallback', '12-3.5'],
    ['input', '12-3.'],
    ['input', ''],
  ])
  await call(page, 'btnClick', { label: '00' })
  expect(await heard(page)).toEqual([['input', '0']])
})

test('the footer counts seconds and lives, and ends a drill', async ({ page, show }) => {
  await page.clock.install()
  await show('footerLives')
  await expect(page.getByText('题数：3/10')).toBeVisible()
  await expect(page.getByText('120 秒')).toBeVisible()
  await call(page, 'createRecordTimer')
  await page.clock.runFor(5000)
  await expect(page.getByText('115 秒')).toBeVisible()
  // Started again, it runs once and from the beginning.
  await call(page, 'createRecordTimer')
  await page.clock.runFor(119_000)
  expect(await heard(page)).toEqual([])
  await page.clock.runFor(5000)
  await expect(page.getByText('0 秒', { exact: true })).toBeVisible()
  expect(await heard(page)).toEqual([['endTime', 120, 'time']])

  await call(page, 'createRecordTimer')
  await page.clock.runFor(2000)
  expect([await call(page, 'minusLifeNumber'), await call(page, 'minusLifeNumber')]).toEqual([false, false])
  await expect(page.getByRole('img', { name: '剩余生命：1' })).toBeVisible()
  expect(await call(page, 'minusLifeNumber')).toBe(true)
  await page.clock.runFor(3000)
  expect(await heard(page)).toEqual([['endLife', 2, 'life']])

  await show('footerPractice')
  await expect(page.getByText('秒')).toHaveCount(0)
  await call(page, 'createRecordTimer')
  await page.clock.runFor(300_000)
  await call(page, 'endTime')
  expect(await heard(page)).toEqual([['endTime', 300, 'end']])
})

test('the head of the bar hides neither the last heart nor the counter', async ({ page, show }) => {
  await page.setViewportSize({ width: 780, height: 360 })
  const box = async (selector: string) => (await page.locator(selector).boundingBox())!
  await show('footerLong')
  const heart = await box('.lives img:last-child')
  expect(heart.x + heart.width).toBeLessThanOrEqual((await box('.head')).x)
  await show('footerLast')
  const head = await box('.head')
  expect(head.x + head.width).toBeLessThanOrEqual((await box('.count')).x + await page.locator('.count').evaluate(count => Number.parseFloat(getComputedStyle(count).paddingLeft)))
})

/** How far the content reaches out of its box on each side, in pixels. */
function overhang(page: Page) {
  return page.evaluate(() => {
    const [room, text] = ['.fittedBox', '.fitted'].map(name => document.querySelector(name)!.getBoundingClientRect())
    return Math.round(Math.max(0, room!.left - text!.left, text!.right - room!.right, room!.top - text!.top, text!.bottom - room!.bottom))
  })
}

test('a question that stands still fits its box, and none is drawn larger than it should be', async ({ page, show }) => {
  for (const scene of ['equationStill', 'equationLong', 'equationLongLine', 'equationPictures', 'equationProduct', 'equationDivision']) {
    await show(scene)
    await expect.poll(() => overhang(page), scene).toBe(0)
    expect(await heard(page)).toEqual([['dtionCallback', 10]])
  }
  for (const scene of ['product', 'productLong', 'productFill', 'productStaggered', 'division', 'divisionFill', 'divisionStaggered']) {
    await show(scene)
    await expect.poll(() => overhang(page), scene).toBe(0)
  }
})

test('staggered rows move by the width that their host names', async ({ page, show }) => {
  const shift = () => page.locator('.writtenRow').nth(1).evaluate(row => Number.parseFloat(getComputedStyle(row).marginLeft))
  await show('productStaggered')
  const usual = await shift()
  await show('productStaggeredWide')
  expect(await shift() / usual).toBeCloseTo(200 / 120)
})

test('a scrolling question comes from one end, leaves at the other, and tells how long it takes', async ({ page, show }) => {
  for (const [scene, side, length] of [['equationColumn', 'top', 'offsetHeight'], ['equationRow', 'left', 'offsetWidth']] as const) {
    await show(scene)
    const place = () => page.evaluate(([at, size]) => {
      const [box, text] = ['.equation', '.fitted'].map(name => document.querySelector<HTMLElement>(name)!)
      return { from: text!.getBoundingClientRect()[at] - box!.getBoundingClientRect()[at], room: box![size], length: text![size] }
    }, [side, length] as const)
    const before = await place()
    // However late this page is looked at: the scroll takes longer.
    expect(before.from).toBeGreaterThan(before.room / 2)

    await expect.poll(async () => (await heard(page))[0]?.[1]).toBeCloseTo(20 * (before.room + before.length) / before.room, 0)
    const scroll = page.locator('.fitted')
    const state = () => scroll.evaluate(text => text.getAnimations()[0]!.playState)
    await call(page, 'pause')
    expect(await state()).toBe('paused')
    await call(page, 'play')
    expect(await state()).toBe('running')
    await scroll.evaluate(text => text.getAnimations()[0]!.finish())
    await expect.poll(() => heard(page)).toEqual([['complete']])
    expect((await place()).from).toBeLessThan(1 - before.length)
  }
})

test('a scroll waits for its host, or isn\'t made at all', async ({ page, show }) => {
  await show('equationWaiting')
  await expect.poll(async () => (await heard(page)).length).toBe(1)
  const scroll = () => page.locator('.fitted').evaluate(text => text.getAnimations().map(({ playState, effect }) => [playState, effect!.getTiming().delay]))
  expect(await scroll()).toEqual([['paused', 1300]])
  await call(page, 'play')
  expect(await scroll()).toEqual([['running', 1300]])

  await show('equationAlone')
  await page.waitForTimeout(1000)
  expect(await scroll()).toEqual([])
  expect(await heard(page)).toEqual([])
})

test('the overlay shows all on the smallest phone, and hides before its host hears which button it was', async ({ page, show }) => {
  await page.setViewportSize({ width: 568, height: 320 })
  await show('victory')
  for (const part of [page.locator('[src$="victory.png"]'), page.getByText('01:01.005')])
    await expect(part).toBeInViewport({ ratio: 1 })
  await page.getByRole('button', { name: '再来一次' }).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await heard(page)).toEqual([['update:visible', false], ['againCallback']])
  await call(page, 'handleEmit', 'menuCallback')
  expect(await heard(page)).toEqual([['update:visible', false], ['menuCallback']])
})

test('an oral task is shown as text and stays until its host closes it', async ({ page, show }) => {
  await show('oral')
  await expect(page.getByText('<b>第一组</b>')).toBeVisible()
  await page.getByRole('button', { name: '完成' }).click()
  await page.mouse.click(5, 5)
  await page.getByRole('button', { name: '关闭' }).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await heard(page)).toEqual([['correct'], ['update:visible', false]])
})

test('the page switcher stops at both ends', async ({ page, show }) => {
  await show('pages')
  await page.getByRole('button', { name: '上一页' }).click()
  await expect(page.getByText('1 / 5')).toBeVisible()
  await expect(page.getByRole('button', { name: '上一页' })).toBeDisabled()
  expect(await heard(page)).toEqual([['update:page', 1], ['pagination', { page: 1, limit: 3 }]])
})
