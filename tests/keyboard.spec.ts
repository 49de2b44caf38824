/** Whoever uses the keyboard alone reaches what is on top, and nothing below it. */
import type { Locator, Page } from '@playwright/test'
import { drillBegins } from './answering'
import { chains, oral, publish } from './givenHomework'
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

/** One Tab each leads there, once nothing covers the page any more. */
async function step(page: Page, ...names: (string | RegExp)[]) {
  await expect(page.getByRole('status')).toHaveCount(0)
  for (const name of names) {
    await press(page, 'Tab')
    await expect(page.locator(':focus')).toHaveAccessibleName(name)
  }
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
  await expect(dialog(page, '创建班级')).toBeVisible()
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
  // Each wheel is one step, at what it shows, and that is what will be taken.
  const [year, month, date] = before!.trim().split('-')
  const later = `${Number(year) + 1}`
  await step(page, '取消', '确认', `${year}年`)
  await press(page, 'ArrowDown', 'ArrowDown', 'ArrowUp')
  await expect(page.locator(':focus')).toHaveText(`${later}年`)
  await step(page, `${month}月`, `${date}日`)
  expect(await page.locator('.van-picker-column').evaluateAll(wheels => wheels.map(({ scrollTop }) => scrollTop))).toEqual([0, 0, 0])
  await dialog(page).getByRole('button', { name: '确认' }).press('Enter')
  await expect(day).not.toHaveText(before!)
  // The last day changes places with a first one that lies beyond it.
  await expect(page.getByRole('button', { name: /^结束时间/ })).toHaveText(`${later}-${month}-${date}`)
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
  await expect(page.getByPlaceholder('请输入账号')).toBeFocused()
  await press(page, 'Escape')
  await expect(page.getByPlaceholder('请输入账号')).toBeHidden()
  for (const [field, text] of [['请输入账号', 'student1'], ['请输入密码', '123456']] as const) {
    await enter(button(page, field))
    await expect(page.getByPlaceholder(field)).toBeFocused()
    await page.keyboard.type(text)
    await press(page, 'Enter')
  }
  await page.getByRole('checkbox').press('Space')
  await enter(button(page, '登陆'))
  await expect(page).toHaveURL(/myWork$/)
})

test('a child does a task of its homework, and looks at a question', async ({ page }) => {
  const start = (title: string) => page.getByRole('article').filter({ hasText: title }).getByRole('button')
  const question = page.getByRole('button', { name: /题目：看珠算/ })
  await page.clock.install()
  await publish(page, '今天的作业', chains('加法', ['1', '2']), oral)
  await signIn(page)
  await enter(start('今天的作业'))
  await expect(start('加法')).toBeVisible()
  await step(page, '返回上一页', '开始做题')
  await press(page, 'Enter')

  await drillBegins(page)
  await expect(async () => {
    await page.clock.runFor(1000)
    await expect(button(page, '确定')).toBeVisible({ timeout: 200 })
  }).toPass()
  await press(page, '4', 'Enter')
  await page.clock.runFor(1000)
  await expect(page.getByText('正确率：0%')).toBeVisible()
  await step(page, '返回上一页', /题目：看珠算/)
  await press(page, 'Enter')
  await expect(button(page, '查看珠算演示')).toBeVisible()
  await step(page, '返回上一页', '查看珠算演示')
  await press(page, 'Enter')
  await expect(button(page, '指法演示')).toBeVisible()
  await step(page, '返回上一页')
  await press(page, 'Enter')
  await expect(button(page, '查看珠算演示')).toBeVisible()
  await step(page, '返回上一页', '查看珠算演示')
  await page.goBack()
  await expect(question).toBeVisible()
  await step(page, /题目：看珠算/)

  await enter(button(page, '返回'))
  await dialog(page).getByRole('button', { name: '确认' }).press('Enter')
  await expect(start('加法')).toBeVisible()
  await step(page, '开始做题')
  await expect(start('加法')).toBeFocused()
})

test('a teacher looks at the questions of a homework, and at the answers of a child', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/chakanzuoye')
  const work = button(page, '查看').nth(1)
  const question = page.getByRole('button', { name: /答案：/ }).first()
  await enter(work)
  await expect(button(page, '查看题目')).toBeVisible()
  await step(page, '返回上一页', '查看题目')
  await press(page, 'Enter')
  await expect(question).toBeVisible()
  await step(page, '返回上一页', /答案：/)
  await press(page, 'Enter')
  await expect(question).toBeHidden()
  await step(page, '返回上一页')
  await press(page, 'Enter')
  await expect(question).toBeVisible()
  await step(page, /答案：/)
  await enter(button(page, '返回上一页'))
  await expect(button(page, '查看题目')).toBeVisible()
  await step(page, '查看题目')

  const child = page.getByRole('button', { name: /^[已未]评$/ }).nth(1)
  await enter(child)
  await expect(page.getByRole('tablist')).toBeVisible()
  await step(page, '返回上一页')
  await press(page, 'Enter')
  await expect(child).toBeVisible()
  await step(page, /^[已未]评$/)
  await expect(child).toBeFocused()
  await enter(button(page, '返回上一页'))
  await expect(work).toBeVisible()
  await step(page, '查看')
  await expect(work).toBeFocused()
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

  await page.clock.install()
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await go('请输入标题')
  await page.keyboard.type('周末练习')
  await page.getByRole('combobox').focus()
  await press(page, 'Enter')
  await expect(page.getByRole('option').first()).toBeVisible()
  await press(page, 'ArrowDown', 'Enter')
  await expect(button(page, '全选')).toBeVisible()
  await go('全选', '下一步', '基本功', '添加作业')
  await hold(page, 'Enter')
  await expect(page.getByRole('article')).toHaveCount(2)
  await go('下一步')
  await expect(button(page, '确认布置')).toBeVisible()
  await step(page, '设置算盘样式', '换一份', '预览')
  // After its countdown the drill has the keys.
  await page.clock.pauseAt(Date.now() + 60_000)
  await press(page, 'Enter')
  await drillBegins(page)
  await step(page, '返回上一页')
  await page.clock.resume()
  await press(page, 'Enter')
  await dialog(page).getByRole('button', { name: '确认' }).press('Enter')
  await expect(button(page, '确认布置')).toBeVisible()
  await step(page, '预览')
  await go('确认布置')
  await expect(page.getByText('布置成功')).toBeVisible()
  await step(page, '返回首页')
})
