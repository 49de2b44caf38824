/** Whoever uses the keyboard alone reaches what is on top, and nothing below it. */
import type { Locator, Page } from '@playwright/test'
import { signIn } from './signIn'
import { expect, test } from './site'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const dialog = (page: Page, name?: string) => page.getByRole('dialog', { name })

/** A page that is still loading keeps the keys from what is on it. */
async function enter(element: Locator) {
  await expect.poll(() => element.evaluate((it: HTMLElement) => {
    it.focus()
    return it === document.activeElement
  })).toBe(true)
  await element.press('Enter')
}

async function press(page: Page, ...keys: string[]) {
  for (const key of keys)
    await page.keyboard.press(key)
}

/** A key that is held down repeats itself. */
async function hold(page: Page, key: string) {
  for (let time = 0; time < 10; time++) {
    await page.keyboard.down(key)
    await page.waitForTimeout(50)
  }
  await page.keyboard.up(key)
}

test('a teacher makes a class, adds a student, and thinks better of a name', async ({ page }) => {
  const accounts = page.getByText(/^账号：/)
  await signIn(page, 'teacher1', 'teacher/banjiguanli')
  await enter(button(page, '创建班级'))
  await press(page, 'Tab')
  await page.keyboard.type('新班')
  await press(page, 'Enter')
  await expect(page.getByRole('heading', { name: '新班' })).toBeVisible()
  await expect(button(page, '创建班级')).toBeFocused()

  await enter(button(page, '管理').first())
  await expect(accounts.first()).toHaveText('账号：student1')

  await enter(button(page, '添加学生'))
  await expect(dialog(page, '添加学生')).toBeVisible()
  await press(page, 'Tab')
  await page.keyboard.type('student99')
  await press(page, 'Enter')
  await expect(page.getByRole('alert').first()).toBeVisible()
  // What was refused can be mended. The keys go round in the dialog, past the page of the browser itself.
  for (let tabs = 0; tabs < 8; tabs++) {
    await press(page, 'Tab')
    expect(await page.evaluate(() => !document.activeElement!.closest('#app') || !!document.activeElement!.closest('[role=dialog]'))).toBe(true)
  }
  await expect(page.getByLabel('学生账号')).toHaveValue('student99')
  await press(page, 'Escape')
  await expect(dialog(page)).toBeHidden()
  await expect(button(page, '添加学生')).toBeFocused()
  await expect(accounts.first()).toHaveText('账号：student1')

  // Whoever thinks better of it and comes back goes on with what was typed.
  for (const [there, typed] of [['启蒙一班', '随便写写'], ['随便写写', '']] as const) {
    await enter(button(page, '编辑班级'))
    await expect(page.getByLabel('班级名称')).toHaveValue(there)
    await page.getByLabel('班级名称').fill(typed)
    await press(page, 'Escape')
    await expect(dialog(page)).toBeHidden()
  }
})

test('a teacher chooses a day, is asked before leaving, and sees where the keys are', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/publishWork')
  const day = page.getByRole('button', { name: /^开始时间/ })
  const before = await day.textContent()
  await enter(day)
  await expect(dialog(page)).toBeVisible()
  await dialog(page).getByRole('button', { name: `${Number.parseInt(before!) + 1}年` }).press('Enter')
  await dialog(page).getByRole('button', { name: '确认' }).press('Enter')
  await expect(day).not.toHaveText(before!)
  await expect(day).toBeFocused()
  expect(await day.evaluate(element => getComputedStyle(element).outlineStyle)).toBe('solid')

  await expect(dialog(page)).toHaveCount(0)
  await button(page, '奖状管理').focus()
  await hold(page, 'Enter')
  await expect(dialog(page)).toContainText('请确认是否离开？')
  await press(page, 'Tab', 'Tab')
  await expect(dialog(page).getByRole('button', { name: '确认' })).toBeFocused()
  await press(page, 'Escape')
  await expect(dialog(page)).toBeHidden()
  await expect(button(page, '奖状管理')).toBeFocused()
  await expect(page).toHaveURL(/publishWork$/)
})

test('the keys stay in a dialog, also where its card is larger than designed', async ({ page }) => {
  await page.setViewportSize({ width: 1366, height: 768 })
  await signIn(page, 'teacher1', 'teacher/set')
  await enter(button(page, '修改密码'))
  await expect(dialog(page, '修改密码')).toBeVisible()
  for (let tabs = 0; tabs < 12; tabs++) {
    await press(page, 'Tab')
    expect(await page.evaluate(() => !document.activeElement!.closest('#app') || !!document.activeElement!.closest('[role=dialog]'))).toBe(true)
  }
})

test('a child signs in', async ({ page }) => {
  await page.goto('/student/')
  await expect(dialog(page, '用户信息保护及隐私政策')).toBeVisible()
  await press(page, 'Escape')
  await dialog(page).getByRole('button', { name: '同意', exact: true }).press('Enter')
  await expect(dialog(page)).toBeHidden()
  await enter(button(page, '请输入账号'))
  await press(page, 'Escape')
  await expect(page.getByPlaceholder('请输入账号')).toBeHidden()
  for (const [field, text] of [['请输入账号', 'student1'], ['请输入密码', '123456']] as const) {
    await enter(button(page, field))
    await page.keyboard.type(text)
    await press(page, 'Enter')
  }
  await page.getByRole('checkbox').press('Space')
  await enter(button(page, '登陆'))
  await expect(page).toHaveURL(/myWork$/)
})

test('a child thinks better of leaving a drill, and goes on typing', async ({ page }) => {
  await signIn(page, 'student1', 'student/plminusV2')
  await page.getByRole('radio', { name: '看珠算' }).click()
  await button(page, '练习').click()
  await button(page, '开始').click()
  await expect(page.getByText('加减综合 · 均匀题型 · 看珠算')).toBeVisible()
  await press(page, 'Tab')
  const entry = page.locator('.drill output')
  await expect(entry).toBeVisible()
  await press(page, '1', '2')
  await expect(entry).toHaveText('12')
  await button(page, '返回上一页').click()
  await expect(dialog(page)).toContainText('请确认是否离开？')
  // Nothing reaches what lies below.
  await press(page, '3')
  await button(page, '取消').click()
  await expect(dialog(page)).toBeHidden()
  await press(page, '4')
  await expect(entry).toHaveText('124')
  await press(page, 'Enter')
  await expect(page.getByText('题数：2/10')).toBeVisible()
  await expect(dialog(page)).toBeHidden()
})

test('a child types an example as it is written', async ({ page }) => {
  await signIn(page, 'student1', 'student/ltjj')
  await button(page, '自选例题').click()
  const example = dialog(page, '自选例题')
  await expect(example).toBeVisible()
  await press(page, '1', '2', '*', '3')
  await expect(example.getByText('12×3', { exact: true })).toBeVisible()
  await button(page, '7').click()
  await press(page, 'Backspace', 'Enter')
  await expect(example).toBeHidden()
  await expect(page.getByText('12×3=', { exact: true })).toBeVisible()
})

test('a teacher publishes a homework', async ({ page }) => {
  /** Follows the keys to what begins with these words, wherever it is. */
  async function go(...names: string[]) {
    for (const name of names) {
      await expect(async () => {
        await press(page, 'Tab')
        expect(await page.evaluate(() => [document.activeElement!.textContent, document.activeElement!.getAttribute('placeholder')].join('').trim())).toBe(name)
      }).toPass({ intervals: [0] })
      await press(page, 'Enter')
    }
  }

  await signIn(page, 'teacher1', 'teacher/publishWork')
  await go('请输入标题')
  await page.keyboard.type('周末练习')
  await page.getByRole('combobox').focus()
  await press(page, 'Enter', 'ArrowDown', 'Enter')
  await expect(button(page, '全选')).toBeVisible()
  await go('全选', '下一步', '基本功', '添加作业')
  await hold(page, 'Enter')
  await expect(page.getByRole('article')).toHaveCount(2)
  await go('下一步', '确认布置')
  await expect(page.getByText('布置成功')).toBeVisible()
})
