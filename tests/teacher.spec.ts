/** A teacher makes a class, fills it, and chooses how the program teaches and speaks. */
import type { Page } from '@playwright/test'
import { teacherCalls } from '../src/config/service'
import { tooSmall } from './fingers'
import { serviceAs, signIn } from './signIn'
import { expect, mishap, test, told } from './site'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const tile = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text, visible: true })

async function confirm(page: Page, field: string, text: string) {
  await page.getByPlaceholder(field).fill(text)
  await button(page, '确认').click()
}

test('a teacher makes a class, adds two students, renames it and removes one', async ({ page }) => {
  // Two students who are in no class.
  const { ask } = await serviceAs(page, 'teacher1')
  const [oldClass] = (await ask(teacherCalls.getClassLists, undefined)).lists.data
  const [one, other] = (await ask(teacherCalls.classDetail, { id: String(oldClass!.id) })).info.student
  for (const { id } of [one!, other!])
    await ask(teacherCalls.delStudent, { id: [id] })

  await signIn(page, 'teacher1', 'teacher/banjiguanli')
  await button(page, '创建班级').click()
  await confirm(page, '请输入班级名称', '　 ')
  await told(page, '请输入班级名称')
  await mishap(page, '/teacher/classes/save', { code: 1 })
  await confirm(page, '请输入班级名称', ' 周末班　')
  await told(page, '测试：请求被拒绝')
  await expect(page.getByRole('alert')).toHaveCount(1)
  await expect(page.getByPlaceholder('请输入班级名称')).toHaveValue('周末班')
  await button(page, '确认').click()

  await tile(page, '周末班').getByText('管理').click()
  await expect(page.getByText('班里还没有学生')).toBeVisible()
  for (const { account, nickname } of [one!, other!]) {
    await button(page, '添加学生').click()
    await confirm(page, '请输入学生账号', account)
    await expect(tile(page, nickname)).toBeVisible()
  }

  await button(page, '编辑班级').click()
  await expect(page.getByPlaceholder('请输入班级名称')).toHaveValue('周末班')
  await confirm(page, '请输入班级名称', '周日班')
  await expect(page.getByRole('heading', { name: '周日班' })).toBeVisible()

  await button(page, `更换${other!.nickname}的姓名`).click()
  await confirm(page, '请输入学生姓名', '朵朵')
  await expect(tile(page, '朵朵')).toBeVisible()

  // The second tap of a nervous finger must not meet the student who has moved up.
  await button(page, `删除${one!.nickname}`).dblclick()
  await told(page, '删除成功')
  await expect(page.getByRole('article').filter({ visible: true })).toHaveText([/朵朵/])

  await page.goBack()
  await expect(tile(page, '周日班')).toContainText('人数: 1')
  await tile(page, '周日班').getByText('删除').click()
  await button(page, '确认').click()
  await expect(tile(page, '周日班')).toHaveCount(0)
})

test('a class whose students don\'t come stays closed; a full page of classes leaves room for one more', async ({ page }) => {
  const { ask } = await serviceAs(page, 'teacher1')
  for (const name of ['三班', '四班', '五班', '六班'])
    await ask(teacherCalls.addClass, { name })
  await signIn(page, 'teacher1', 'teacher/banjiguanli')
  await mishap(page, '/teacher/classes/detail', { status: 500 })
  await tile(page, '三班').getByText('管理').click()
  await told(page, '获取学生列表失败，请稍后再试！')
  await expect(page.getByRole('article')).toHaveCount(6)
  await expect(button(page, '创建班级')).toBeHidden()
  await button(page, '下一页').click()
  await expect(button(page, '创建班级')).toBeVisible()
  await expect(page.getByRole('navigation', { name: '翻页' })).toHaveText('2 / 2')
})

test('a teacher chooses the teaching order and the voice, and a refused choice changes nothing', async ({ page }) => {
  const saved: unknown[] = []
  page.on('request', request => request.url().endsWith('/teacher/user/save') && saved.push(request.postDataJSON()))
  await signIn(page, 'teacher1', 'teacher/set')
  const order = page.locator('.selectBox')
  const choose = async (name: string) => {
    await order.click()
    await page.getByRole('option', { name, exact: true }).click()
  }
  await expect(order).toContainText('新版·')
  expect(saved).toEqual([])

  const before = (await order.textContent())!.trim()
  await mishap(page, '/teacher/user/save', { code: 1 })
  await choose('经典·去还口诀·先加后减')
  await told(page, '测试：请求被拒绝')
  await expect(order).toContainText(before)

  saved.length = 0
  await choose('经典·组合分解·加减交替')
  await expect(order).toContainText('经典·组合分解·加减交替')
  expect(saved).toEqual([{ action: '经典·组合分解·加减交替' }, { action_order: 2 }])

  await page.getByRole('radio', { name: '百度' }).check()
  await page.getByRole('radio', { name: '不读' }).check()
  await expect.poll(() => page.evaluate(() => JSON.parse(localStorage['beadwise-teacher']).userInfo.userInfo.read_plus)).toBe(0)
  await page.reload()
  await expect(order).toContainText('经典·组合分解·加减交替')
  await expect(page.getByRole('radio', { name: '百度' })).toBeChecked()
  await expect(page.getByRole('radio', { name: '不读' })).toBeChecked()

  await button(page, '退出登陆').click()
  await expect(page).toHaveURL(/login$/)
})

test.describe('on a small phone', () => {
  test.use({ viewport: { width: 780, height: 360 }, hasTouch: true })

  test('a teacher can read and hit everything', async ({ page }) => {
    await signIn(page, 'teacher1', 'teacher/set')
    await expect(page.locator('.selectBox')).toContainText('·')
    expect(await tooSmall(page)).toEqual([])
    await button(page, '班级管理').click()
    await expect(tile(page, '启蒙一班')).toBeVisible()
    expect(await tooSmall(page)).toEqual([])
    await tile(page, '启蒙一班').getByText('管理').click()
    await expect(page.getByText('账号：student1', { exact: true })).toBeVisible()
    expect(await tooSmall(page)).toEqual([])
    await button(page, '添加学生').click()
    expect(await tooSmall(page)).toEqual([])
  })
})
