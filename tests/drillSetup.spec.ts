/** Tests the forms in which a child sets up a drill. */
import type { Page } from '@playwright/test'
import { studentCalls } from '../src/config/service'
import { signIn, signInToService } from './signIn'
import { button, expect, simulateFailure, test } from './testSite'

const stepper = (page: Page, name: string) => page.getByRole('group', { name, exact: true })

test('a drill uses the settings of its form, and after the drill the form still has them', async ({ page }) => {
  await page.clock.install()
  await signIn(page, 'student1', 'student/plminusV2')
  await page.getByRole('radio', { name: '易错易混' }).click()
  await expect(stepper(page, '共').getByRole('spinbutton')).toHaveValue('6')
  await stepper(page, '最大').getByRole('button', { name: '增加' }).click()
  await expect(stepper(page, '共').getByRole('spinbutton')).toHaveValue('7')
  await page.getByRole('radio', { name: '听心算' }).click()

  // If the service refuses the request, one message is shown and the dialog stays open.
  await button(page, '竞技').click()
  await stepper(page, '题数').getByRole('button', { name: '增加' }).click()
  await stepper(page, '时间').getByRole('button', { name: '+10', exact: true }).click()
  await simulateFailure(page, '/addSubtract/easyWrongMix', { code: 1 })
  await button(page, '开始').click()
  await expect(page.getByRole('alert')).toHaveText('测试：请求被拒绝')
  const questionRequest = page.waitForRequest(/easyWrongMix/)
  await button(page, '开始').click()
  expect((await questionRequest).postDataJSON()).toMatchObject({ number: 11, question_type: 1, num_max: 4, num_total: 7 })
  await expect(page.getByText('加减综合 · 易错易混 · 听心算')).toBeVisible()
  await expect(page.locator('.footerInfo')).toHaveText(/题数：1\/11\s*720 秒/)
  await expect(page.locator('aside')).toBeHidden()

  await button(page, '返回上一页').click()
  await button(page, '确认').click()
  await expect(page.getByRole('radio', { name: '易错易混' })).toBeChecked()
  await expect(stepper(page, '最大').getByRole('spinbutton')).toHaveValue('4')
  await expect(page.getByRole('radio', { name: '听心算' })).toBeChecked()

  // A tap on the selected question type restores its default settings.
  await page.getByRole('radio', { name: '易错易混' }).click()
  await expect(stepper(page, '最大').getByRole('spinbutton')).toHaveValue('3')
})

for (const [width, height] of [[844, 390], [390, 844]] as const) {
  test(`after a drill, the form has the same scroll position as before: ${width} × ${height}`, async ({ page }) => {
    await page.setViewportSize({ width, height })
    await signIn(page, 'student1', 'student/plminusV2')
    await page.getByRole('radio', { name: '听心算' }).click()
    const getScrollTop = () => page.locator('main.scrolls').evaluate(form => form.scrollTop)
    await page.locator('main.scrolls').evaluate(form => form.scrollTo(0, form.scrollHeight))
    const before = await getScrollTop()
    expect(before).toBeGreaterThan(100)
    await button(page, '练习').click()
    await button(page, '开始').click()
    await expect(page.getByText('加减综合 · 均匀题型 · 听心算')).toBeVisible()
    await button(page, '返回上一页').click()
    await button(page, '确认').click()
    await expect(page.getByRole('radio', { name: '听心算' })).toBeInViewport()
    expect(await getScrollTop()).toBe(before)
  })
}

test('a child selects formulas one by one or as a group, and practises them in the teaching order of the school', async ({ page }) => {
  // The account contains the number of the teaching order, from 1. The request contains its index, from 0.
  const { callService } = await signInToService(page, 'student1')
  await callService(studentCalls.updateUserInfo, { action_order: 2 })
  await signIn(page, 'student1', 'student/formulasV2')
  const checkbox = (name: string) => page.getByRole('checkbox', { name, exact: true })
  await expect(checkbox('0-4')).toBeChecked()
  await checkbox('0-4').click()
  await button(page, '练习').click()
  await button(page, '开始').click()
  await expect(page.getByRole('alert')).toHaveText('请选择口诀子项')
  await button(page, '关闭').click()

  const formulasOfFive = page.getByRole('group', { name: '5的组合', exact: true }).getByRole('checkbox')
  await formulasOfFive.nth(2).click()
  await formulasOfFive.first().click()
  await checkbox('50退40').click()
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(6)
  await button(page, '练习').click()
  const questionRequest = page.waitForRequest(/algorithm/)
  await button(page, '开始').click()
  expect((await questionRequest).postDataJSON()).toMatchObject({ order: 1, full_break_five: ['2', '1', '3', '4'], twice_digit: ['50_40'], straight: [], number: 10 })
  await expect(page.getByText('口诀训练 · 看心算')).toBeVisible()
})

test('a child starts a grading exam, and finds the same level selected afterwards', async ({ page }) => {
  await signIn(page, 'student1', 'student/levelIdentify')
  await page.getByRole('radio', { name: '6级' }).click()
  await button(page, '练习').dblclick()
  await expect(page.getByText('级别出题 · 等级鉴定 · 6级 · 看心算')).toBeVisible()
  await button(page, '返回上一页').click()
  await button(page, '确认').click()
  await expect(page.getByRole('radio', { name: '6级' })).toBeChecked()
  await button(page, '闯关').click()
  await expect(stepper(page, '时间')).toBeVisible()
  await expect(stepper(page, '题数')).toBeHidden()
})

test('in questions with only subtractions (连减), the first operand automatically gets enough digits', async ({ page }) => {
  await signIn(page, 'student1', 'student/plminCalc')
  const numberField = (name: string) => stepper(page, name).getByRole('spinbutton')
  await stepper(page, '题型').getByRole('button', { name: '减少' }).click()
  await expect(numberField('首笔位数')).toHaveValue('3')
  await button(page, '闯关').click()
  await button(page, '开始').dblclick()
  await expect(page.getByText('综合题型 · 加减算 · 看心算')).toBeVisible()
  await button(page, '返回上一页').click()
  await button(page, '确认').click()
  await expect(numberField('首笔位数')).toHaveValue('3')
})

test('a child sets up and starts the counting drill 打百子', async ({ page }) => {
  await signIn(page, 'student1', 'student/dbz')
  await page.getByRole('radio', { name: '减法' }).click()
  await stepper(page, '百子开始数').getByRole('button', { name: '+10', exact: true }).click()
  await expect(stepper(page, '基础数').getByRole('spinbutton')).toHaveValue('65')
  await button(page, '开始').dblclick()
  await expect(page.getByRole('heading', { name: '打百子' })).toBeVisible()
  await expect(button(page, '开始')).toBeHidden()
})

test('a child sees the numbers that she is typing above a phone\'s on-screen keyboard, and can insert digits between them', async ({ page }) => {
  await page.setViewportSize({ width: 780, height: 360 })
  await signIn(page, 'student1', 'student/plminusV2')
  await page.getByRole('radio', { name: '扩位提速' }).click()
  await page.getByRole('radio', { name: '定数循环' }).click()
  const numbersField = page.getByPlaceholder('可输入任意一组数')
  await numbersField.click()
  await page.setViewportSize({ width: 780, height: 80 })
  // On Android, the browser does this when the keyboard opens.
  await numbersField.scrollIntoViewIfNeeded()
  await expect(numbersField).toBeInViewport({ ratio: 0.9 })
  // The start buttons stay below the form instead of covering the field.
  await expect(button(page, '闯关')).not.toBeInViewport()

  // Corrected characters don't move the caret.
  await page.keyboard.type('1234')
  await page.keyboard.press('ArrowLeft')
  await page.keyboard.press('ArrowLeft')
  await page.keyboard.type('，a5')
  await expect(numbersField).toHaveValue('12,534')
})

test('in the high contrast mode of Windows, a child sees which option is selected, and the signs of the plus and minus buttons', async ({ page }) => {
  await page.emulateMedia({ forcedColors: 'active' })
  await signIn(page, 'student1', 'student/formulasV2')
  const [minusButton, plusButton] = await Promise.all(['减少', '增加'].map(name => page.getByRole('button', { name }).first().screenshot()))
  expect(plusButton!.equals(minusButton!)).toBe(false)
  const option = page.getByRole('radio', { name: '参数2' })
  const unselectedOption = await option.screenshot()
  await option.click()
  expect((await option.screenshot()).equals(unselectedOption)).toBe(false)
})
