/** Certificates: a teacher makes and awards them, a child finds them on the personal page. */
import type { Page } from '@playwright/test'
import { teacherCalls } from '../src/config/service'
import { tooSmall } from './fingers'
import { stateOf } from './givenHomework'
import { holdBack } from './line'
import { serviceAs, signIn } from './signIn'
import { expect, mishap, test } from './site'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const ticks = (page: Page) => page.getByRole('checkbox')
const message = (page: Page, text: string) => page.getByRole('alert').getByText(text)

async function chooseClass(page: Page, name: string) {
  await page.locator('.selectBox').click()
  await page.getByRole('option', { name }).click()
  await expect(page.getByRole('option')).toHaveCount(0)
}

test('a teacher makes a certificate and awards it to two children; one of them finds it', async ({ page, browser, baseURL }) => {
  await signIn(page, 'teacher1', 'teacher/rewardManage')
  await expect(ticks(page)).toHaveCount(5)

  await button(page, '创建奖状').click()
  await page.getByLabel('奖项名称').fill('  ')
  await button(page, '创建').click()
  await expect(message(page, '请输入奖项名称')).toBeVisible()
  await page.getByLabel('奖项名称').fill('速算小明星')
  await page.getByLabel('获奖描述').fill('在新年比赛中荣获')
  await page.getByLabel('结束语').fill('特颁此证')
  await mishap(page, '/createReward', { code: 1 })
  await button(page, '创建').click()
  await expect(message(page, '测试：请求被拒绝')).toBeVisible()
  // What was typed is still there.
  await button(page, '创建').click()
  await expect(message(page, '创建成功')).toBeVisible()
  await expect(ticks(page)).toHaveCount(6)

  await button(page, '速算小明星').click()
  await expect(page.getByRole('dialog', { name: '奖状' }).locator('img')).toHaveAttribute('src', /^data:image\/jpeg/)
  await page.goBack()
  await expect(page.getByRole('dialog')).toHaveCount(0)

  await button(page, '发布').click()
  await expect(message(page, '请选勾选奖状')).toBeVisible()
  await ticks(page).nth(3).click()
  await page.getByRole('checkbox', { name: '选择速算小明星' }).click()
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(1)
  await button(page, '发布').click()
  await expect(message(page, '请选择班级')).toBeVisible()
  await chooseClass(page, '启蒙一班')
  await button(page, '发布').click()
  await expect(message(page, '请选勾选学生')).toBeVisible()
  await button(page, '林小满').click()
  await button(page, '王子轩').click()
  await button(page, '发布').click()
  await expect(message(page, '颁发成功')).toBeVisible()
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(0)
  await expect(page.getByRole('button', { pressed: true })).toHaveText(['林小满', '王子轩'])

  const child = await browser.newPage({ baseURL })
  await signIn(child, 'student2', 'student/personal')
  await button(child, '速算小明星').click()
  await expect(child.getByRole('dialog', { name: '奖状' })).toBeVisible()
})

test('what is too long for a certificate is refused aloud, and an input method finishes its word first', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/rewardManage')
  await button(page, '创建奖状').click()
  const field = page.getByLabel('获奖描述')
  await field.fill('在全市珠心算比赛中荣获一等奖')
  await expect(field).toHaveValue('在全市珠心算比赛中荣获一')
  await expect(message(page, '获奖描述不能超过12个字')).toBeVisible()

  await field.fill('在全市珠心算比赛中荣获')
  await field.press('Home')
  const keys = await page.context().newCDPSession(page)
  await keys.send('Input.imeSetComposition', { text: 'chun\'ji', selectionStart: 7, selectionEnd: 7 })
  await expect(field).toHaveValue('chun\'ji在全市珠心算比赛中荣获')
  await keys.send('Input.insertText', { text: '春季' })
  await expect(field).toHaveValue('春在全市珠心算比赛中荣获')

  // What has still found room counts.
  await page.getByLabel('奖项名称').fill('小能手')
  await page.getByLabel('结束语').fill('特颁此证')
  const sent = page.waitForRequest(request => request.method() === 'POST')
  await button(page, '创建').click()
  expect((await sent).postDataJSON()).toMatchObject({ description: '春在全市珠心算比赛中荣获' })
})

test('the students of a class are never those of the one before', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/rewardManage')
  await chooseClass(page, '启蒙一班')
  await button(page, '全选').click()
  await expect(page.getByRole('button', { pressed: true })).toHaveCount(13)

  // What is asked for again by itself would take the button away.
  const send = await holdBack(page, '**/classes/detail*')
  await page.route('**/classes/detail*', route => route.fulfill({ status: 503 }), { times: 1 })
  await chooseClass(page, '提高二班')
  await expect(message(page, '获取学生列表，请稍后再试！')).toBeVisible()
  await expect(button(page, '林小满')).toHaveCount(0)
  await expect(button(page, '全选')).toHaveCount(0)
  await button(page, '重新加载').click()
  send()
  await expect(button(page, '全选')).toBeVisible()
  for (const student of await page.locator('.students button:not(.all)').all())
    await student.click()
  await expect(button(page, '全选')).toHaveAttribute('aria-pressed', 'true')
})

test('where nobody can be chosen a teacher reads what to do, and not before that is known', async ({ page }) => {
  const { ask } = await serviceAs(page, 'teacher1')
  await ask(teacherCalls.addClass, { name: '空班' })
  await signIn(page, 'teacher1', 'teacher/rewardManage')
  await ticks(page).first().click()
  const hint = (text: string) => page.locator('.targets').getByText(text)
  const send = await holdBack(page, '**/classes/detail*')
  await chooseClass(page, '空班')
  await expect(hint('选好班级')).toBeHidden()
  await expect(hint('还没有')).toBeHidden()
  send()
  await expect(hint('班里还没有学生')).toBeVisible()
  await button(page, '发布').click()
  await expect(message(page, '班里还没有学生')).toBeVisible()
  await chooseClass(page, '启蒙一班')
  await button(page, '发布').click()
  await expect(message(page, '请选勾选学生')).toBeVisible()

  const { lists } = await ask(teacherCalls.getClassLists, undefined)
  await ask(teacherCalls.delClass, { id: lists.data.map(({ id }) => id) })
  await mishap(page, '/classes/index', { status: 503 })
  await page.reload()
  await expect(hint('暂时没有读到')).toBeVisible()
  await expect(hint('还没有班级')).toBeVisible()
  await ticks(page).first().click()
  await button(page, '发布').click()
  await expect(message(page, '还没有班级')).toBeVisible()
})

test('a child who has left the class gets no certificate, and all others do', async ({ page }) => {
  const { ask } = await serviceAs(page, 'teacher1')
  await signIn(page, 'teacher1', 'teacher/rewardManage')
  await chooseClass(page, '启蒙一班')
  await button(page, '林小满').click()
  await button(page, '王子轩').click()
  await ticks(page).first().click()
  const { accounts, awards } = await stateOf(page)
  await ask(teacherCalls.delStudent, { id: [accounts.find(({ name }) => name === '林小满')!.id] })

  await button(page, '发布').click()
  await expect(button(page, '林小满')).toHaveCount(0)
  await expect(page.getByRole('button', { pressed: true })).toHaveText('王子轩')
  await button(page, '发布').click()
  await expect(message(page, '颁发成功')).toBeVisible()
  expect((await stateOf(page)).awards).toHaveLength(awards.length + 1)
})

test('the last certificate of the last page leads back to the page before; none is left in the end', async ({ page }) => {
  const { ask } = await serviceAs(page, 'teacher1')
  for (let number = 1; number <= 8; number++)
    await ask(teacherCalls.createReward, { title: `新星${number}`, description: '在比赛中荣获', conclusion: '特颁此证' })
  await signIn(page, 'teacher1', 'teacher/rewardManage')
  await expect(ticks(page)).toHaveCount(12)
  await page.getByRole('listitem').filter({ hasText: /^2$/ }).click()
  await expect(ticks(page)).toHaveCount(1)
  await page.getByRole('button', { name: /^删除/ }).click()
  await button(page, '取消').click()
  await page.getByRole('button', { name: /^删除/ }).click()
  await button(page, '确认').click()
  await expect(ticks(page)).toHaveCount(12)
  await expect(page.getByRole('listitem')).toHaveCount(0)

  const { list } = await ask(teacherCalls.getRewardList, { page: 1, limit: 12 })
  for (const { id } of list.data)
    await ask(teacherCalls.deleteReward, { id })
  await page.reload()
  await expect(page.getByText('还没有奖状')).toBeVisible()
})

test.describe('on a small phone', () => {
  test.use({ viewport: { width: 780, height: 360 } })

  test('everything can be read and hit', async ({ page }) => {
    await signIn(page, 'teacher1', 'teacher/rewardManage')
    await chooseClass(page, '启蒙一班')
    await expect(button(page, '全选')).toBeVisible()
    expect(await tooSmall(page)).toEqual([])
    await button(page, '创建奖状').click()
    expect(await tooSmall(page)).toEqual([])
  })
})
