/** Tests that unsent results are submitted later, for example when the device is online again. */
import type { Page } from '@playwright/test'
import { teacherCalls } from '../src/config/service'
import { answerQuestions, clickButtons, waitForDrill } from './drillActions'
import { pauseRequests } from './networkSimulation'
import { signIn, signInToService } from './signIn'
import { createAddSubtractTask, getServiceData, oralTask, publishHomework, submitTask } from './testHomework'
import { expect, expectMessage, simulateFailure, test } from './testSite'

const card = (page: Page, title: string) => page.getByRole('article').filter({ hasText: title })
const openCard = (page: Page, title: string) => card(page, title).getByRole('button').click()
const resubmitButton = (page: Page) => page.getByRole('button', { name: '重新提交' })
const getFirstAnswers = async (page: Page) => (await getServiceData(page)).studentHomework.at(-1)!.submissions.map(submission => submission.student_homework_content.userAnswers[0])

test.beforeEach(({ page }) => page.clock.install())

test('an unsent result is submitted once when the device is online again, and all open tabs show this', async ({ page, context }) => {
  await publishHomework(page, '今天的作业', createAddSubtractTask('加法', ['1', '2']), createAddSubtractTask('减法', ['9', '-5']), createAddSubtractTask('连加', ['1', '1']), oralTask)
  await signIn(page)
  const otherTab = await context.newPage()
  await otherTab.goto('/student/')
  await openCard(otherTab, '今天的作业')
  await expect(card(otherTab, '加法')).toContainText('未完成')

  await openCard(page, '今天的作业')
  await openCard(page, '加法')
  await waitForDrill(page)
  await context.setOffline(true)
  await answerQuestions(page, '3')
  await expectMessage(page, '提交用户数据失败!')
  await expect(page.getByRole('alert')).toHaveCount(1)
  await expect(resubmitButton(page)).toBeVisible()
  await context.setOffline(false)
  await expect(resubmitButton(page)).toBeHidden()
  await expect(card(otherTab, '加法')).toContainText('已完成')
  expect(await getFirstAnswers(page)).toEqual(['3'])
  await clickButtons(page, '返回')
  await expect(page.getByRole('dialog')).toContainText('请确认是否离开')
  await expect(page.getByRole('dialog')).not.toContainText('成绩还没有提交')
  await clickButtons(page, '确认')

  // The child closes the result before the reply arrives.
  await openCard(page, '减法')
  const releaseReply = await pauseRequests(page, '**/homework/save*')
  await answerQuestions(page, '4')
  await expect(page.getByRole('status')).toBeVisible()
  await page.goBack()
  await clickButtons(page, '确认')
  releaseReply()
  await expect(card(page, '减法')).toContainText('已完成')

  // The unsent result is submitted while the next drill is running, and must not interrupt this drill.
  await openCard(page, '减法')
  await simulateFailure(page, '/homework/save', { loseRequest: true })
  await answerQuestions(page, '5')
  await expect(resubmitButton(page)).toBeVisible()
  await simulateFailure(page, '/homework/save', { delay: 1500 })
  const submissionReply = page.waitForResponse(/homework.save/)
  await clickButtons(page, '返回', '确认')
  await openCard(page, '连加')
  await waitForDrill(page)
  const submission = (await submissionReply).request()
  // Some services reject a body with additional fields.
  expect(Object.keys(submission.postDataJSON()).sort()).toEqual(['correct_count', 'duration', 'incorrect_count', 'student_homework_content', 'student_homework_id', 'sub_homework_id'])
  await answerQuestions(page, '2')
  await expect(page.getByText('正确率：100%')).toBeVisible()
  await expect.poll(() => getFirstAnswers(page)).toEqual(['3', '4', '5', '2'])
})

test('the poster opens after the last task, even if the result could be submitted only later', async ({ page, context }) => {
  await publishHomework(page, '速算', createAddSubtractTask('加法', ['1', '2']))
  await publishHomework(page, '背诵', oralTask)
  await signIn(page)
  for (const [homework, task, errorMessage] of [['速算', '加法', '提交用户数据失败!'], ['背诵', '口述作业', '提交用户数据失败']] as const) {
    await openCard(page, homework)
    await openCard(page, task)
    if (task === '加法')
      await waitForDrill(page)
    await context.setOffline(true)
    await (task === '加法' ? answerQuestions(page, '3') : clickButtons(page, '完成'))
    await expectMessage(page, errorMessage)
    await context.setOffline(false)
    await expect(page.getByRole('img', { name: '分享海报' })).toBeVisible()
    await clickButtons(page, '我的作业')
  }
})

test('an open overall result is updated in its text and chart when an unsent result is submitted', async ({ page }) => {
  await publishHomework(page, '今天的作业', createAddSubtractTask('加法', ['1', '2'], ['2', '2'], ['3', '3']))
  await signIn(page)
  await openCard(page, '今天的作业')
  await openCard(page, '加法')
  await answerQuestions(page, '3', '4', '5')
  await expect(page.getByRole('img', { name: '分享海报' })).toBeVisible()
  await clickButtons(page, '返回上一页', '错题重做')
  await simulateFailure(page, '/homework/save', { loseRequest: true })
  await answerQuestions(page, '6')
  await expect(resubmitButton(page)).toBeVisible()
  await simulateFailure(page, '/homework/save', { loseRequest: true })
  const secondFailure = page.waitForEvent('requestfailed', request => request.url().includes('/homework/save'))
  await clickButtons(page, '返回', '确认')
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
  await publishHomework(page, '今天的作业', createAddSubtractTask('加法', ['1', '2']), oralTask)
  await signIn(page)
  await openCard(page, '今天的作业')
  await openCard(page, '加法')
  await simulateFailure(page, '/homework/save', { loseRequest: true })
  await answerQuestions(page, '4')
  await expect(resubmitButton(page)).toBeVisible()

  await submitTask(page, 0, ['3'])
  // Less than 1 min, because after a larger jump the application would correct its clock with the time of the service.
  await page.clock.runFor(30_000)
  await clickButtons(page, '重新提交')
  await expect.poll(() => getFirstAnswers(page)).toEqual(['4', '3'])
  await expect(resubmitButton(page)).toBeHidden()

  await clickButtons(page, '重做一次')
  await waitForDrill(page)
  await page.clock.setSystemTime(Date.now())
  await answerQuestions(page, '3')
  await expect.poll(() => getFirstAnswers(page)).toEqual(['4', '3', '3'])
})

test('if the session ends during a drill, the message is shown only after the drill', async ({ page }) => {
  await publishHomework(page, '今天的作业', createAddSubtractTask('加法', ['1', '2']), createAddSubtractTask('减法', ['9', '-5']), createAddSubtractTask('连加', ['1', '1']), oralTask)
  await signIn(page)
  await openCard(page, '今天的作业')
  await openCard(page, '加法')
  await simulateFailure(page, '/homework/save', { loseRequest: true })
  await answerQuestions(page, '3')
  await expect(resubmitButton(page)).toBeVisible()

  for (const [task, answerText, failure, expectedMessage] of [['减法', '4', { code: 50012 }, '你已被登出'], ['连加', '2', { status: 401 }, '401：未授权，请登录']] as const) {
    await simulateFailure(page, '/homework/save', { loseRequest: true })
    const secondFailure = page.waitForEvent('requestfailed', request => request.url().includes('/homework/save'))
    await clickButtons(page, '返回', '确认')
    await secondFailure
    await openCard(page, task)
    await waitForDrill(page)
    await simulateFailure(page, '/homework/save', failure)
    const refusedReply = page.waitForResponse(/homework.save/)
    await page.evaluate(() => dispatchEvent(new Event('online')))
    await refusedReply
    await answerQuestions(page, answerText)
    await expect(page.getByText(expectedMessage)).toBeVisible()
    if (task === '减法')
      await clickButtons(page, '取消')
  }
  await expect(page).toHaveURL(/login$/)
  expect(await getFirstAnswers(page)).toEqual(['4', '2'])
})

test('results of a withdrawn homework aren\'t submitted, and the homework disappears from the list', async ({ page }) => {
  await publishHomework(page, '昨天的作业', createAddSubtractTask('加法', ['1', '2']))
  await publishHomework(page, '今天的作业', createAddSubtractTask('加法', ['1', '2']), createAddSubtractTask('减法', ['9', '-5']))
  await signIn(page)
  const { callService } = await signInToService(page, 'teacher1')
  const withdraw = async () => callService(teacherCalls.homeworkCancel, { id: (await getServiceData(page)).homework.filter(({ withdrawn }) => !withdrawn).at(-1)!.id })

  await openCard(page, '今天的作业')
  await openCard(page, '加法')
  // The service refuses the result once, although the homework still exists. So the result can be submitted again.
  await simulateFailure(page, '/homework/save', { code: 1 })
  await answerQuestions(page, '3')
  await expectMessage(page, '提交用户数据失败!')
  await clickButtons(page, '重新提交')
  await expect(resubmitButton(page)).toBeHidden()
  await clickButtons(page, '返回', '确认')
  await expect(card(page, '加法')).toContainText('已完成')

  await openCard(page, '减法')
  await waitForDrill(page)
  await withdraw()
  await answerQuestions(page, '4')
  await expect(page.getByText('“减法”已经过期或被老师撤销，成绩不能提交了')).toBeVisible()
  await clickButtons(page, '确定')
  await expect(resubmitButton(page)).toBeHidden()
  await clickButtons(page, '返回', '确认')
  await expect(card(page, '昨天的作业')).toBeVisible()
  await expect(card(page, '今天的作业')).toBeHidden()

  // A child who cancels a drill also comes back to a list without the withdrawn homework.
  await openCard(page, '昨天的作业')
  await openCard(page, '加法')
  await waitForDrill(page)
  await withdraw()
  await clickButtons(page, '返回上一页', '确认')
  await expect(page.getByRole('heading', { name: '我的作业' })).toBeVisible()
  await expect(page.getByRole('article')).toHaveCount(3)
  await expect(card(page, '昨天的作业')).toBeHidden()
})
