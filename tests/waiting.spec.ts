/** What a child has earned arrives, whatever happens to the line, the page and the homework meanwhile. */
import type { Page } from '@playwright/test'
import { studentCalls, teacherCalls } from '../src/config/service'
import { answer, drillBegins, press } from './answering'
import { chains, oral, publish, stateOf } from './givenHomework'
import { holdBack } from './line'
import { serviceAs, signIn } from './signIn'
import { expect, mishap, test, told } from './site'

const card = (page: Page, title: string) => page.getByRole('article').filter({ hasText: title })
const start = (page: Page, title: string) => card(page, title).getByRole('button').click()
const unsent = (page: Page) => page.getByRole('button', { name: '重新提交' })
const runs = async (page: Page) => (await stateOf(page)).studentHomework.at(-1)!.submissions.map(run => run.student_homework_content.userAnswers[0])

test.beforeEach(({ page }) => page.clock.install())

test('a result that waits for the line arrives once, and every screen of every tab hears of it', async ({ page, context }) => {
  await publish(page, '今天的作业', chains('加法', ['1', '2']), chains('减法', ['9', '-5']), chains('连加', ['1', '1']), oral)
  await signIn(page)
  const other = await context.newPage()
  await other.goto('/student/')
  await start(other, '今天的作业')
  await expect(card(other, '加法')).toContainText('未完成')

  await start(page, '今天的作业')
  await start(page, '加法')
  await drillBegins(page)
  await context.setOffline(true)
  await answer(page, '3')
  await told(page, '提交用户数据失败!')
  await expect(page.getByRole('alert')).toHaveCount(1)
  await expect(unsent(page)).toBeVisible()
  await context.setOffline(false)
  await expect(unsent(page)).toBeHidden()
  await expect(card(other, '加法')).toContainText('已完成')
  expect(await runs(page)).toEqual(['3'])
  await press(page, '返回')
  await expect(page.getByRole('dialog')).toContainText('请确认是否离开')
  await expect(page.getByRole('dialog')).not.toContainText('成绩还没有提交')
  await press(page, '确认')

  // The child doesn't wait for the reply.
  await start(page, '减法')
  const send = await holdBack(page, '**/homework/save')
  await answer(page, '4')
  await expect(page.getByRole('status')).toBeVisible()
  await page.goBack()
  await press(page, '确认')
  send()
  await expect(card(page, '减法')).toContainText('已完成')

  // It arrives while the next drill runs, which goes on.
  await start(page, '减法')
  await mishap(page, '/homework/save', { lost: true })
  await answer(page, '5')
  await expect(unsent(page)).toBeVisible()
  await mishap(page, '/homework/save', { delay: 1500 })
  const arrives = page.waitForResponse(/homework.save/)
  await press(page, '返回', '确认')
  await start(page, '连加')
  await drillBegins(page)
  await arrives
  await answer(page, '2')
  await expect(page.getByText('正确率：100%')).toBeVisible()
  await expect.poll(() => runs(page)).toEqual(['3', '4', '5', '2'])
})

test('the last task leads to the poster, though it has to wait for the line', async ({ page, context }) => {
  await publish(page, '速算', chains('加法', ['1', '2']))
  await publish(page, '背诵', oral)
  await signIn(page)
  for (const [homework, task, complaint] of [['速算', '加法', '提交用户数据失败!'], ['背诵', '口述作业', '提交用户数据失败']] as const) {
    await start(page, homework)
    await start(page, task)
    if (task === '加法')
      await drillBegins(page)
    await context.setOffline(true)
    await (task === '加法' ? answer(page, '3') : press(page, '完成'))
    await told(page, complaint)
    await context.setOffline(false)
    await expect(page.getByRole('img', { name: '分享海报' })).toBeVisible()
    await press(page, '我的作业')
  }
})

test('an overall result that is on show follows what arrives late, in words and on its chart', async ({ page }) => {
  await publish(page, '今天的作业', chains('加法', ['1', '2'], ['2', '2'], ['3', '3']))
  await signIn(page)
  await start(page, '今天的作业')
  await start(page, '加法')
  await answer(page, '3', '4', '5')
  await expect(page.getByRole('img', { name: '分享海报' })).toBeVisible()
  await press(page, '返回上一页', '错题重做')
  await mishap(page, '/homework/save', { lost: true })
  await answer(page, '6')
  await expect(unsent(page)).toBeVisible()
  await mishap(page, '/homework/save', { lost: true })
  const lostAgain = page.waitForEvent('requestfailed', request => request.url().endsWith('/homework/save'))
  await press(page, '返回', '确认')
  await lostAgain
  await expect(page.getByText('正确率：67%')).toBeVisible()
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await expect(page.getByText('正确率：100%')).toBeVisible()
  const chart = page.getByRole('img', { name: /^加法/ })
  const colourAt90 = () => chart.evaluate((canvas: HTMLCanvasElement) => [...canvas.getContext('2d')!.getImageData(canvas.width / 2, canvas.height * 0.25, 1, 1).data])
  await expect.poll(colourAt90).toEqual([255, 212, 0, 255])
})

test('an older run never takes the place of one that was done after it, on another tablet or under another time', async ({ page }) => {
  // Its clock is an hour ahead.
  await page.clock.setSystemTime(Date.now() + 3_600_000)
  await publish(page, '今天的作业', chains('加法', ['1', '2']), oral)
  await signIn(page)
  await start(page, '今天的作业')
  await start(page, '加法')
  await mishap(page, '/homework/save', { lost: true })
  await answer(page, '4')
  await expect(unsent(page)).toBeVisible()

  const { homework, studentHomework } = await stateOf(page)
  const { ask } = await serviceAs(page, 'student1')
  await ask(studentCalls.postStudentHomework, {
    duration: 5,
    correct_count: '1',
    incorrect_count: '0',
    sub_homework_id: `${homework.at(-1)!.subHomework[0]!.id}`,
    student_homework_id: `${studentHomework.at(-1)!.id}`,
    student_homework_content: { userAnswers: ['3'], userAnswers1: [] },
  })
  // No longer, or the tablet's clock would count as wrong.
  await page.clock.runFor(30_000)
  await press(page, '重新提交')
  await expect.poll(() => runs(page)).toEqual(['4', '3'])
  await expect(unsent(page)).toBeHidden()

  await press(page, '重做一次')
  await drillBegins(page)
  await page.clock.setSystemTime(Date.now())
  await answer(page, '3')
  await expect.poll(() => runs(page)).toEqual(['4', '3', '3'])
})

test('what nobody asked for interrupts no drill, and says afterwards that the session has ended', async ({ page }) => {
  await publish(page, '今天的作业', chains('加法', ['1', '2']), chains('减法', ['9', '-5']), chains('连加', ['1', '1']), oral)
  await signIn(page)
  await start(page, '今天的作业')
  await start(page, '加法')
  await mishap(page, '/homework/save', { lost: true })
  await answer(page, '3')
  await expect(unsent(page)).toBeVisible()

  for (const [task, result, refusal, news] of [['减法', '4', { code: 50012 }, '你已被登出'], ['连加', '2', { status: 401 }, '401：未授权，请登录']] as const) {
    await mishap(page, '/homework/save', { lost: true })
    const lostAgain = page.waitForEvent('requestfailed', request => request.url().endsWith('/homework/save'))
    await press(page, '返回', '确认')
    await lostAgain
    await start(page, task)
    await drillBegins(page)
    await mishap(page, '/homework/save', refusal)
    const refused = page.waitForResponse(/homework.save/)
    await page.evaluate(() => dispatchEvent(new Event('online')))
    await refused
    await answer(page, result)
    await expect(page.getByText(news)).toBeVisible()
    if (task === '减法')
      await press(page, '取消')
  }
  await expect(page).toHaveURL(/login$/)
  expect(await runs(page)).toEqual(['4', '2'])
})

test('withdrawn homework takes no results, and nobody goes on with it', async ({ page }) => {
  await publish(page, '昨天的作业', chains('加法', ['1', '2']))
  await publish(page, '今天的作业', chains('加法', ['1', '2']), chains('减法', ['9', '-5']))
  await signIn(page)
  const { ask } = await serviceAs(page, 'teacher1')
  const withdraw = async () => ask(teacherCalls.homeworkCancel, { id: (await stateOf(page)).homework.filter(({ withdrawn }) => !withdrawn).at(-1)!.id })

  await start(page, '今天的作业')
  await start(page, '加法')
  // It was only busy.
  await mishap(page, '/homework/save', { code: 1 })
  await answer(page, '3')
  await told(page, '提交用户数据失败!')
  await press(page, '重新提交')
  await expect(unsent(page)).toBeHidden()
  await press(page, '返回', '确认')
  await expect(card(page, '加法')).toContainText('已完成')

  await start(page, '减法')
  await drillBegins(page)
  await withdraw()
  await answer(page, '4')
  await expect(page.getByText('“减法”已经过期或被老师撤销，成绩不能提交了')).toBeVisible()
  await press(page, '确定')
  await expect(unsent(page)).toBeHidden()
  await press(page, '返回', '确认')
  await expect(card(page, '昨天的作业')).toBeVisible()
  await expect(card(page, '今天的作业')).toBeHidden()

  // Also whoever gives up half-way finds the list without it.
  await start(page, '昨天的作业')
  await start(page, '加法')
  await drillBegins(page)
  await withdraw()
  await press(page, '返回上一页', '确认')
  await expect(page.getByRole('heading', { name: '我的作业' })).toBeVisible()
  await expect(page.getByRole('article')).toHaveCount(3)
  await expect(card(page, '昨天的作业')).toBeHidden()
})
