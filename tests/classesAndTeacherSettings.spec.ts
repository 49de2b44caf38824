/** Tests how a teacher manages classes and changes the settings for teaching and speech. */
import type { Page } from '@playwright/test'
import { teacherCalls } from '../src/config/service'
import { findTooSmallElements } from './layoutProblems'
import { signIn, signInToService } from './signIn'
import { getServiceData } from './testHomework'
import { button, expect, expectMessage, simulateFailure, test } from './testSite'

const tile = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text, visible: true })

async function fillInAndConfirm(page: Page, field: string, text: string) {
  await page.getByPlaceholder(field).fill(text)
  await button(page, '确认').click()
}

test('a teacher creates a class, adds two students, renames the class and removes a student', async ({ page }) => {
  // Remove two students from their class, because only students without a class can be added.
  const { callService } = await signInToService(page, 'teacher1')
  const [oldClass] = (await callService(teacherCalls.getClassLists, undefined)).lists.data
  const [firstStudent, secondStudent] = (await callService(teacherCalls.classDetail, { id: String(oldClass!.id) })).info.student
  for (const { id } of [firstStudent!, secondStudent!])
    await callService(teacherCalls.delStudent, { id: [id] })

  // The first student has replaced the avatar in the meantime, so the old picture no longer exists.
  await page.route(`**${firstStudent!.avatar}`, route => route.fulfill({ status: 404 }))

  await signIn(page, 'teacher1', 'teacher/banjiguanli')
  await button(page, '创建班级').click()
  await fillInAndConfirm(page, '请输入班级名称', '　 ')
  await expectMessage(page, '请输入班级名称')
  await simulateFailure(page, '/teacher/classes/save', { code: 1 })
  await fillInAndConfirm(page, '请输入班级名称', ' 周末班　')
  await expectMessage(page, '测试：请求被拒绝')
  await expect(page.getByRole('alert')).toHaveCount(1)
  await expect(page.getByPlaceholder('请输入班级名称')).toHaveValue('周末班')
  await button(page, '确认').click()

  await tile(page, '周末班').getByText('管理').click()
  await expect(page.getByText('班里还没有学生')).toBeVisible()
  for (const { account, nickname } of [firstStudent!, secondStudent!]) {
    await button(page, '添加学生').click()
    // Otherwise a phone's keyboard would begin with a capital letter.
    await expect(page.getByPlaceholder('请输入学生账号')).toHaveJSProperty('autocapitalize', 'none')
    await fillInAndConfirm(page, '请输入学生账号', account)
    await expect(tile(page, nickname)).toBeVisible()
  }
  await expect(tile(page, firstStudent!.nickname).locator('img')).toHaveCSS('content', /head_portrait_boy/)

  await button(page, '编辑班级').click()
  await expect(page.getByPlaceholder('请输入班级名称')).toHaveValue('周末班')
  await fillInAndConfirm(page, '请输入班级名称', '周日班')
  await expect(page.getByRole('heading', { name: '周日班' })).toBeVisible()

  await button(page, `更换${secondStudent!.nickname}的姓名`).click()
  await fillInAndConfirm(page, '请输入学生姓名', '朵朵')
  await expect(tile(page, '朵朵')).toBeVisible()

  // The second tap of a double tap must not delete the next student, who moves to this position.
  await button(page, `删除${firstStudent!.nickname}`).dblclick()
  await expectMessage(page, '删除成功')
  await expect(page.getByRole('article').filter({ visible: true })).toHaveText([/朵朵/])

  await page.goBack()
  await expect(tile(page, '周日班')).toContainText('人数: 1')
  // The service refuses the first request. The cancel button must not send any.
  await simulateFailure(page, '/teacher/classes/delete', { code: 1 })
  await tile(page, '周日班').getByText('删除').click()
  await button(page, '取消').click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await tile(page, '周日班').getByText('删除').click()
  await button(page, '确认').click()
  await expectMessage(page, '测试：请求被拒绝')
  await button(page, '确认').click()
  await expect(tile(page, '周日班')).toHaveCount(0)
})

test('a class opens only if its students can be loaded, and a class can be created even if the first page is full', async ({ page }) => {
  const { callService } = await signInToService(page, 'teacher1')
  for (const name of ['三班', '四班', '五班', '六班'])
    await callService(teacherCalls.addClass, { name })
  await signIn(page, 'teacher1', 'teacher/banjiguanli')
  await simulateFailure(page, '/teacher/classes/detail', { status: 500 })
  await tile(page, '三班').getByText('管理').click()
  await expectMessage(page, '获取学生列表失败，请稍后再试！')
  await expect(page.getByRole('article')).toHaveCount(6)
  await expect(button(page, '创建班级')).toBeHidden()
  await button(page, '下一页').click()
  await expect(button(page, '创建班级')).toBeVisible()
  await expect(page.getByRole('navigation', { name: '翻页' })).toHaveText('2 / 2')
})

test('after a student is removed on a later page, the next click at the same place removes nobody from the first page', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/banjiguanli')
  await tile(page, '启蒙一班').getByText('管理').click()
  await expect(tile(page, '林小满')).toBeVisible()
  // Stop the clock. Otherwise a slow machine would click so late that the click counts as intended.
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 60_000)
  const pageNumber = page.getByRole('navigation', { name: '翻页' })
  const removeFirstStudent = () => page.getByRole('button', { name: /^删除/ }).first().click()
  // After the first removal, the teacher turns to another page, so the next click there is intended.
  for (const pageToOpen of [3, 2]) {
    for (let number = 2; number <= pageToOpen; number++)
      await button(page, '下一页').click()
    await expect(pageNumber).toContainText(`${pageToOpen} /`)
    await removeFirstStudent()
    await expect(pageNumber).toContainText('1 /')
  }

  const students = page.getByRole('article').locator('h2')
  await expect(students).toHaveCount(5)
  const firstPage = await students.allTextContents()
  await removeFirstStudent()
  await expectMessage(page, '已回到第一页，请看清姓名再点一次')
  await expect(students).toHaveText(firstPage)
  await removeFirstStudent()
  await expect(students.first()).toHaveText(firstPage[1]!)

  await button(page, '下一页').click()
  await expect(pageNumber).toContainText('2 /')
  await removeFirstStudent()
  await expect(pageNumber).toContainText('1 /')
  await expect(students.first()).toHaveText(firstPage[1]!)
  await page.clock.fastForward(3000)
  await removeFirstStudent()
  await expect(students.first()).toHaveText(firstPage[2]!)

  // The list can't be loaded after the removal, so the teacher loads it again later.
  await button(page, '下一页').click()
  await expect(pageNumber).toContainText('2 /')
  await page.route('**/student/delete', async (route) => {
    await simulateFailure(page, '/classes/detail', { status: 500 })
    await route.continue()
  })
  await removeFirstStudent()
  await expect(button(page, '重新加载')).toBeVisible()
  await page.clock.fastForward(10_000)
  await button(page, '重新加载').click()
  await removeFirstStudent()
  await expectMessage(page, '已回到第一页，请看清姓名再点一次')
})

test('a student who was moved to another class on another device isn\'t removed from the new class', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/banjiguanli')
  await tile(page, '启蒙一班').getByText('管理').click()
  await expect(tile(page, '林小满')).toBeVisible()

  const { callService } = await signInToService(page, 'teacher1')
  const [, otherClass] = (await callService(teacherCalls.getClassLists, undefined)).lists.data
  const getStudent = async () => (await getServiceData(page)).accounts.find(({ name }) => name === '林小满')!
  const { id, account } = await getStudent()
  await callService(teacherCalls.delStudent, { id: [id] })
  await callService(teacherCalls.addStudent, { account, classes_id: String(otherClass!.id) })

  await button(page, '删除林小满').click()
  await expectMessage(page, '这个学生已不在该班级')
  await expect(tile(page, '林小满')).toHaveCount(0)
  await expect(tile(page, '王子轩')).toBeVisible()
  expect((await getStudent()).classes_id).toBe(otherClass!.id)
})

test('a teacher selects the teaching order and the voice, and a choice that the service refuses is undone', async ({ page }) => {
  const savedSettings: unknown[] = []
  page.on('request', request => request.url().endsWith('/teacher/user/save') && savedSettings.push(request.postDataJSON()))
  // On this screen, the settings are enlarged with `zoom`. Safari measures such elements in their own pixels.
  await page.setViewportSize({ width: 1366, height: 768 })
  await page.addInitScript(() => {
    const measure = Element.prototype.getBoundingClientRect
    Element.prototype.getBoundingClientRect = function () {
      const { x, y, width, height } = measure.call(this)
      const zoom = (this as Element & { currentCSSZoom: number }).currentCSSZoom
      return new DOMRect(x / zoom, y / zoom, width / zoom, height / zoom)
    }
  })
  await signIn(page, 'teacher1', 'teacher/set')
  const teachingOrder = page.locator('.selectBox')
  const selectTeachingOrder = async (name: string) => {
    await teachingOrder.click()
    await expect.poll(async () => Math.abs((await page.getByRole('listbox').boundingBox())!.x - (await teachingOrder.boundingBox())!.x)).toBeLessThan(9)
    await page.getByRole('option', { name, exact: true }).click()
  }
  await expect(teachingOrder).toContainText('新版·')
  expect(savedSettings).toEqual([])

  const initialOrder = (await teachingOrder.textContent())!.trim()
  await simulateFailure(page, '/teacher/user/save', { code: 1 })
  await selectTeachingOrder('经典·去还口诀·先加后减')
  await expectMessage(page, '测试：请求被拒绝')
  await expect(teachingOrder).toContainText(initialOrder)

  for (const [name, number] of [['经典·去还口诀·先加后减', 6], ['经典·组合分解·加减交替', 2]] as const) {
    savedSettings.length = 0
    await selectTeachingOrder(name)
    await expect(teachingOrder).toContainText(name)
    expect(savedSettings).toEqual([{ action: name }, { action_order: number }])
  }

  await page.setViewportSize({ width: 667, height: 375 })
  await teachingOrder.click()
  await expect(page.locator('.el-select-dropdown')).toBeInViewport({ ratio: 0.99 })
  await page.keyboard.press('Escape')

  await page.getByRole('radio', { name: '百度' }).check()
  await page.getByRole('radio', { name: '不读' }).check()
  await page.getByRole('radio', { name: '读一十' }).check()
  await expect.poll(() => page.evaluate(() => JSON.parse(localStorage['beadwise-teacher']).userInfo.userInfo)).toMatchObject({ read_plus: 0, read_ten: 1 })
  await page.reload()
  await expect(teachingOrder).toContainText('经典·组合分解·加减交替')
  await expect(page.getByRole('radio', { name: '百度' })).toBeChecked()
  await expect(page.getByRole('radio', { name: '不读' })).toBeChecked()
  await expect(page.getByRole('radio', { name: '读一十' })).toBeChecked()

  await button(page, '退出登陆').click()
  await expect(page).toHaveURL(/login$/)
})

test.describe('on a small phone', () => {
  test.use({ viewport: { width: 780, height: 360 }, hasTouch: true })

  test('all texts and buttons are large enough for a teacher, and all students of a class can be reached', async ({ page }) => {
    // Remove one student from the class, so that the last of its three pages has only one student.
    const { callService } = await signInToService(page, 'teacher1')
    const { id } = (await getServiceData(page)).accounts.find(({ account }) => account === 'student12')!
    await callService(teacherCalls.delStudent, { id: [id] })

    await signIn(page, 'teacher1', 'teacher/set')
    await expect(page.locator('.selectBox')).toContainText('·')
    expect(await findTooSmallElements(page)).toEqual([])
    await button(page, '班级管理').click()
    await expect(tile(page, '启蒙一班')).toBeVisible()
    expect(await findTooSmallElements(page)).toEqual([])
    await tile(page, '启蒙一班').getByText('管理').click()
    await expect(page.getByText('账号：student1', { exact: true })).toBeVisible()
    expect(await findTooSmallElements(page)).toEqual([])
    await expect(page.getByRole('navigation', { name: '翻页' })).toHaveText('1 / 3')
    await button(page, '下一页').click()
    await expect(page.getByText('账号：student6', { exact: true })).toBeVisible()
    await button(page, '下一页').click()
    // When the only student of the last page is removed, the other students are shown instead of an empty page.
    await page.getByRole('button', { name: '删除' }).click()
    await expect(page.getByText('账号：student1', { exact: true })).toBeVisible()
    await button(page, '添加学生').click()
    expect(await findTooSmallElements(page)).toEqual([])
  })
})
