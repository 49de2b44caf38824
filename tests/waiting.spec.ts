/** Tests that unsent results are submitted later, for example when the device is online again. */
import type { Page } from '@playwright/test'
import { studentCalls, teacherCalls } from '../src/config/service'
import { answer, drillBegins, press } from './answering'
import { chains, oral, publish, stateOf } from './givenHomework'
import { holdBack } from './line'
import { serviceAs, signIn } from './signIn'
import { expect, mishap, test, told } from './site'

const card = (page: Page, title: string) => page.getByRole('article').filter({ hasText: title })
const openCard = (page: Page, title: string) => card(page, title).getByRole('button').click()
const resubmitButton = (page: Page) => page.getByRole('button', { name: '重新提交' })
const getFirstAnswers = async (page: Page) => (await stateOf(page)).studentHomework.at(-1)!.submissions.map(submission => submission.student_homework_content.userAnswers[0])

test.beforeEach(({ page }) => page.clock.install())

test('an unsent result is submitted once when the device is online again, and all open tabs show this', async ({ page, context }) => {
  await publish(page, '今天的作业', chains('加法', ['1', '2']), chains('减法', ['9', '-5']), chains('连加', ['1', '1']), oral)
  await signIn(page)
  const otherTab = await context.newPage()
  await otherTab.goto('/student/')
  await openCard(otherTab, '今天的作业')
  await expect(card(otherTab, '加法')).toContainText('未完成')

  await openCard(page, '今天的作业')
  await openCard(page, '加法')
  await drillBegins(page)
  await context.setOffline(true)
  await answer(page, '3')
  await told(page, '提交用户数据失败!')
  await expect(page.getByRole('alert')).toHaveCount(1)
  await expect(resubmitButton(page)).toBeVisible()
  await context.setOffline(false)
  await expect(resubmitButton(page)).toBeHidden()
  await expect(card(otherTab, '加法')).toContainText('已完成')
  expect(await getFirstAnswers(page)).toEqual(['3'])
  await press(page, '返回')
  await expect(page.getByRole('dialog')).toContainText('请确认是否离开')
  await expect(page.getByRole('dialog')).not.toContainText('成绩还没有提交')
  await press(page, '确认')

  // The child closes the result before the reply arrives.
  await openCard(page, '减法')
  const releaseReply = await holdBack(page, '**/homework/save')
  await answer(page, '4')
  await expect(page.getByRole('status')).toBeVisible()
  await page.goBack()
  await press(page, '确认')
  releaseReply()
  await expect(card(page, '减法')).toContainText('已完成')

  // The unsent result is submitted while the next drill is running, and must not interrupt this drill.
  await openCard(page, '减法')
  await mishap(page, '/homework/save', { lost: true })
  await answer(page, '5')
  await expect(resubmitButton(page)).toBeVisible()
  await mishap(page, '/homework/save', { delay: 1500 })
  const submissionReply = page.waitForResponse(/homework.save/)
  await press(page, '返回', '确认')
  await openCard(page, '连加')
  await drillBegins(page)
  await submissionReply
  await answer(page, '2')
  await expect(page.getByText('正确率：100%')).toBeVisible()
  await expect.poll(() => getFirstAnswers(page)).toEqual(['3', '4', '5', '2'])
})

test('the poster opens after the last task, even if the result could be submitted only later', async ({ page, context }) => {
  await publish(page, '速算', chains('加法', ['1', '2']))
  await publish(page, '背诵', oral)
  await signIn(page)
  for (const [homework, task, errorMessage] of [['速算', '加法', '提交用户数据失败!'], ['背诵', '口述作业', '提交用户数据失败']] as const) {
    await openCard(page, homework)
    await openCard(page, task)
    if (task === '加法')
      await drillBegins(page)
    await context.setOffline(true)
    await (task === '加法' ? answer(page, '3') : press(page, '完成'))
    await told(page, errorMessage)
    await context.setOffline(false)
    await expect(page.getByRole('img', { name: '分享海报' })).toBeVisible()
    await press(page, '我的作业')
  }
})

test('an open overall result is updated in its text and chart when an unsent result is submitted', async ({ page }) => {
  await publish(page, '今天的作业', chains('加法', ['1', '2'], ['2', '2'], ['3', '3']))
  await signIn(page)
  await openCard(page, '今天的作业')
  await openCard(page, '加法')
  await answer(page, '3', '4', '5')
  await expect(page.getByRole('img', { name: '分享海报' })).toBeVisible()
  await press(page, '返回上一页', '错题重做')
  await mishap(page, '/homework/save', { lost: true })
  await answer(page, '6')
  await expect(resubmitButton(page)).toBeVisible()
  await mishap(page, '/homework/save', { lost: true })
  const secondFailure = page.waitForEvent('requestfailed', request => request.url().endsWith('/homework/save'))
  await press(page, '返回', '确认')
  await secondFailure
  await expect(page.getByText('正确率：67%')).toBeVisible()
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await expect(page.getByText('正确率：100%')).toBeVisible()
  const chart = page.getByRole('img', { name: /^加法/ })
  const getColourAt90Percent = () => chart.evaluate((canvas: HTMLCanvasElement) => [...canvas.getContext('2d')!.getImageData(canvas.width / 2, canvas.height * 0.25, 1, 1).data])
  await expect.poll(getColourAt90Percent).toEqual([255, 212, 0, 255])
})

test('an older attempt never replaces a newer one, even from another tablet or after the clock has changed', async ({ page }) => {
  // The clock of this tablet is one hour ahead.
  await page.clock.setSystemTime(Date.now() + 3_600_000)
  await publish(page, '今天的作业', chains('加法', ['1', '2']), oral)
  await signIn(page)
  await openCard(page, '今天的作业')
  await openCard(page, '加法')
  await mishap(page, '/homework/save', { lost: true })
  await answer(page, '4')
  await expect(resubmitButton(page)).toBeVisible()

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
  // Less than 1 min. After a larger jump, the application would correct its clock with the time of the service.
  await page.clock.runFor(30_000)
  await press(page, '重新提交')
  await expect.poll(() => getFirstAnswers(page)).toEqual(['4', '3'])
  await expect(resubmitButton(page)).toBeHidden()

  await press(page, '重做一次')
  await drillBegins(page)
  await page.clock.setSystemTime(Date.now())
  await answer(page, '3')
  await expect.poll(() => getFirstAnswers(page)).toEqual(['4', '3', '3'])
})

test('if the session ends during a drill, the message is shown only after the drill', async ({ page }) => {
  await publish(page, '今天的作业', chains('加法', ['1', '2']), chains('减法', ['9', '-5']), chains('连加', ['1', '1']), oral)
  await signIn(page)
  await openCard(page, '今天的作业')
  await openCard(page, '加法')
  await mishap(page, '/homework/save', { lost: true })
  await answer(page, '3')
  await expect(resubmitButton(page)).toBeVisible()

  for (const [task, answerText, failure, expectedMessage] of [['减法', '4', { code: 50012 }, '你已被登出'], ['连加', '2', { status: 401 }, '401：未授权，请登录']] as const) {
    await mishap(page, '/homework/save', { lost: true })
    const secondFailure = page.waitForEvent('requestfailed', request => request.url().endsWith('/homework/save'))
    await press(page, '返回', '确认')
    await secondFailure
    await openCard(page, task)
    await drillBegins(page)
    await mishap(page, '/homework/save', failure)
    const refusedReply = page.waitForResponse(/homework.save/)
    await page.evaluate(() => dispatchEvent(new Event('online')))
    await refusedReply
    await answer(page, answerText)
    await expect(page.getByText(expectedMessage)).toBeVisible()
    if (task === '减法')
      await press(page, '取消')
  }
  await expect(page).toHaveURL(/login$/)
  expect(await getFirstAnswers(page)).toEqual(['4', '2'])
})

test('results of a withdrawn homework aren\'t submitted, and the homework disappears from the list', async ({ page }) => {
  await publish(page, '昨天的作业', chains('加法', ['1', '2']))
  await publish(page, '今天的作业', chains('加法', ['1', '2']), chains('减法', ['9', '-5']))
  await signIn(page)
  const { ask } = await serviceAs(page, 'teacher1')
  const withdraw = async () => ask(teacherCalls.homeworkCancel, { id: (await stateOf(page)).homework.filter(({ withdrawn }) => !withdrawn).at(-1)!.id })

  await openCard(page, '今天的作业')
  await openCard(page, '加法')
  // The service refuses the result once, although the homework still exists. So the result can be submitted again.
  await mishap(page, '/homework/save', { code: 1 })
  await answer(page, '3')
  await told(page, '提交用户数据失败!')
  await press(page, '重新提交')
  await expect(resubmitButton(page)).toBeHidden()
  await press(page, '返回', '确认')
  await expect(card(page, '加法')).toContainText('已完成')

  await openCard(page, '减法')
  await drillBegins(page)
  await withdraw()
  await answer(page, '4')
  await expect(page.getByText('“减法”已经过期或被老师撤销，成绩不能提交了')).toBeVisible()
  await press(page, '确定')
  await expect(resubmitButton(page)).toBeHidden()
  await press(page, '返回', '确认')
  await expect(card(page, '昨天的作业')).toBeVisible()
  await expect(card(page, '今天的作业')).toBeHidden()

  // A child who cancels a drill also comes back to a list without the withdrawn homework.
  await openCard(page, '昨天的作业')
  await openCard(page, '加法')
  await drillBegins(page)
  await withdraw()
  await press(page, '返回上一页', '确认')
  await expect(page.getByRole('heading', { name: '我的作业' })).toBeVisible()
  await expect(page.getByRole('article')).toHaveCount(3)
  await expect(card(page, '昨天的作业')).toBeHidden()
})
