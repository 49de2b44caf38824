/** Tests how a student does homework and the stage challenge (闯关), also with failing requests. */
import type { Page } from '@playwright/test'
import type { TaskRow } from '../src/config/exercise'
import type { HomeworkListItem, ThroughStage } from '../src/config/service'
import { createSubmission } from '../service/testing'
import { studentCalls, teacherCalls } from '../src/config/service'
import { recordDrawnText } from './drawnText'
import { answerQuestions, clickButtons, waitForDrill } from './drillActions'
import { pauseRequests } from './networkSimulation'
import { setPageHidden } from './pageVisibility'
import { black, getPosterColours, white } from './posterColours'
import { fillSignInForm, signIn, signInToService } from './signIn'
import { createAddSubtractTask, getServiceData, oralTask, publishHomework } from './testHomework'
import { button, expect, expectMessage, simulateFailure, test } from './testSite'

const card = (page: Page, title: string) => page.getByRole('article').filter({ hasText: title })
const openCard = (page: Page, title: string) => card(page, title).getByRole('button').click()
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })
const overlay = (page: Page) => page.getByRole('status', { name: '加载中' })

/** Returns the attempts that the service has stored for the newest homework. */
async function getSubmissions(page: Page) {
  const { homework, studentHomework } = await getServiceData(page)
  const tasks = homework.at(-1)!.subHomework.map(({ id }) => id)
  return studentHomework.at(-1)!.submissions.map(submission => ({
    task: tasks.indexOf(submission.sub_homework_id),
    right: submission.correct_count,
    wrong: submission.incorrect_count,
    answers: submission.student_homework_content.userAnswers,
    seconds: submission.duration,
  }))
}

const closeResult = (page: Page) => clickButtons(page, '返回', '确认')

/** Answers the five questions of a sub-stage. The first `wrongCount` answers are wrong. */
async function answerSubStage(page: Page, wrongCount: number) {
  for (let question = 0; question < 5; question++) {
    await page.clock.runFor(question ? 1500 : 5000)
    await expect(button(page, '确定')).toBeVisible()
    const [questionText] = await page.getByRole('main').allInnerTexts()
    const correctAnswer = questionText!.split('\n').slice(0, 5).reduce((sum, operand) => sum + Number(operand), 0)
    await clickButtons(page, ...`${question < wrongCount ? correctAnswer + 1 : correctAnswer}`, '确定')
  }
  await page.clock.runFor(1000)
}

/** Checks that no loading overlay is shown, and that no text contains a missing value such as "NaN". */
async function expectScreenReady(page: Page) {
  await expect(overlay(page)).toBeHidden()
  await expect(page.locator('body')).not.toContainText(/NaN|undefined|null|Infinity/)
}

test.beforeEach(({ page }) => page.clock.install())

test('a child does the homework, corrects a wrong answer and gets the poster', async ({ page }) => {
  await publishHomework(page, '今天的作业', createAddSubtractTask('加法', ['1', '2'], ['30', '4']), createAddSubtractTask('减法', ['9', '-5']), oralTask)
  const getDrawnText = await recordDrawnText(page)
  // The child has used the application on 24 days, and has practised on 12 of them.
  await page.route('**/getUserData', route => route.fulfill({ json: { code: 0, data: { totalCount: 12, day: 24, rewardList: [] } } }), { times: 1 })
  await signIn(page)
  await expect(card(page, '今天的作业')).toContainText(/未完成.*截止时间：2098\.12\.31结束布置时间：2024-01-01/)
  await openCard(page, '今天的作业')
  await expect(page.getByText('2098-12-31 23:59:59结束')).toBeVisible()
  await expect(card(page, '加法')).toContainText(/未完成.*类型：看珠算.*题数：共2题/)

  await openCard(page, '加法')
  const additionSeconds = await answerQuestions(page, '3', '35')
  await expect(page.getByText('正确率：50%')).toBeVisible()
  await closeResult(page)
  await expect(card(page, '加法')).toContainText('已完成')
  await openCard(page, '减法')
  const subtractionSeconds = await answerQuestions(page, '5')
  await expect(page.getByText('正确率：0%')).toBeVisible()
  await closeResult(page)
  await openCard(page, '减法')
  const secondSubtractionSeconds = await answerQuestions(page, '4')
  await expect(page.getByText('正确率：100%')).toBeVisible()
  await closeResult(page)

  await openCard(page, '口述作业')
  await expect(page.getByText('把口诀背给家长听')).toBeVisible()
  await clickButtons(page, '完成')
  await expect(page).toHaveURL(/allResult\/\d+\?share=1$/)
  await expect(page.getByRole('img', { name: '分享海报' })).toBeVisible()
  // The QR code has a white border, and a black square in its upper left corner.
  await expect.poll(() => getPosterColours(page, [[110, 1058], [143, 1091]])).toEqual([white, black])
  const { name } = (await getServiceData(page)).accounts.find(({ account }) => account === 'student1')!
  expect(await getDrawnText()).toMatch(new RegExp(`${name}[^]*累计做题12天[^]*总题数4题 答对3题[^]*小算珠珠心算学校`))

  await clickButtons(page, '返回上一页')
  await expect(heading(page, '我的错题')).toBeVisible()
  await expect(page.getByText('共 4 题，做对 3 题，做错 1题，正确率：75%')).toBeVisible()
  await expect(page.getByRole('button', { name: /30 \+4=/ })).toContainText('35')
  // The data of the poster arrives only while the child is doing a drill. After the drill, the poster isn't shown.
  const releasePosterData = await pauseRequests(page, /getUserData/)
  const posterData = page.waitForResponse(/getUserData/)
  await clickButtons(page, '返回', '炫耀一下', '查看错题', '错题重做')
  await waitForDrill(page)
  releasePosterData()
  await (await posterData).finished()
  await clickButtons(page, '返回上一页', '确认')
  await expect(button(page, '炫耀一下')).toBeVisible()
  await page.clock.runFor(1000)
  await clickButtons(page, '查看错题', '错题重做')
  const correctionSeconds = await answerQuestions(page, '34')
  await expect(heading(page, '你太优秀了！')).toBeVisible()
  await expect(overlay(page)).toBeHidden()
  await page.clock.runFor(3000)
  await expect(page.getByRole('img', { name: '分享海报' })).toBeVisible()

  await clickButtons(page, '返回上一页', '返回')
  const submissions = await getSubmissions(page)
  expect(submissions).toMatchObject([
    { task: 0, right: 1, wrong: 1, answers: ['3', '35'] },
    { task: 1, right: 0, wrong: 1, answers: ['5'] },
    { task: 1, right: 1, wrong: 0, answers: ['4'] },
    { task: 2, right: 1, wrong: 0, answers: [] },
    { task: 0, right: 2, wrong: 0, answers: ['3', '34'] },
    { task: 1, right: 1, wrong: 0, answers: ['4'] },
  ])
  for (const [index, expectedSeconds] of [additionSeconds, subtractionSeconds, secondSubtractionSeconds, 0, correctionSeconds, 0].entries())
    expect(Math.abs(submissions[index]!.seconds - expectedSeconds), `${submissions[index]!.seconds} s for ${expectedSeconds} s`).toBeLessThan(expectedSeconds ? 1.5 : 0.1)
  const totalSeconds = Math.floor(submissions.reduce((sum, submission) => sum + submission.seconds, 0))
  const [minutes, seconds] = [totalSeconds / 60, totalSeconds % 60].map(part => `${Math.floor(part)}`.padStart(2, '0'))
  await expect(page.getByText(`共 4 题，做对 4 题，做错 0 题，正确率：100%，用时00时${minutes}分${seconds}秒`)).toBeVisible()
  await expect(page.getByRole('img', { name: '加法 随机题型：100%；减法 随机题型：100%；口述作业：100%' })).toBeVisible()
  await button(page, '返回上一页').dblclick()
  await expect(card(page, '今天的作业')).toContainText('已完成')
})

test('after the last answer of a drill, the loading overlay becomes visible only if the result takes long to submit', async ({ page }) => {
  const getFinalOpacity = () => overlay(page).evaluate((element) => {
    element.getAnimations().forEach(animation => animation.finish())
    return getComputedStyle(element).opacity
  })
  await publishHomework(page, '今天的作业', createAddSubtractTask('加法', ['1', '2']))
  await signIn(page)
  await openCard(page, '今天的作业')
  await openCard(page, '加法')
  const releaseReply = await pauseRequests(page, '**/homework/save*')
  await waitForDrill(page)
  await page.clock.runFor(6000)
  await clickButtons(page, '3')
  // Stop the clock, so that the result isn't displayed yet.
  await page.clock.pauseAt(await page.evaluate(() => Date.now()) + 1000)
  await clickButtons(page, '确定')
  expect(await getFinalOpacity()).toBe('0')
  await page.clock.runFor(1000)
  await expect(heading(page, '你太优秀了！')).toBeVisible()
  expect(await getFinalOpacity()).toBe('1')
  releaseReply()
  await expect(overlay(page)).toBeHidden()
})

test('after a result below 60 %, a child sees the wrong answers instead of the poster, also after another try', async ({ page }) => {
  const expectReview = async (wrongAnswer: string) => {
    await expect(overlay(page)).toBeHidden()
    await page.clock.runFor(3000)
    await expect(heading(page, '我的错题')).toBeVisible()
    await expect(page.getByRole('button', { name: /1 \+2=/ })).toContainText(`答案：${wrongAnswer}`)
  }
  await publishHomework(page, '今天的作业', oralTask, createAddSubtractTask('加法', ['1', '2']))
  await signIn(page)
  await openCard(page, '今天的作业')
  await openCard(page, '口述作业')
  await clickButtons(page, '完成')
  await openCard(page, '加法')
  await answerQuestions(page, '4')
  await expectReview('4')

  // Cancelling the second try changes nothing.
  await clickButtons(page, '错题重做')
  await waitForDrill(page)
  await clickButtons(page, '返回上一页', '确认')
  await expect(page.getByText('按时完成了作业：今天的作业')).toBeVisible()
  await clickButtons(page, '查看错题', '错题重做')
  await answerQuestions(page, '5')
  await expectReview('5')
  expect(await getSubmissions(page)).toMatchObject([{ task: 0 }, { task: 1, answers: ['4'] }, { task: 1, answers: ['5'] }])
})

test('a task that is read aloud is spoken by the voice that the teacher has chosen', async ({ page }) => {
  const task = createAddSubtractTask('听算', ['1', '2'])
  await publishHomework(page, '今天的作业', { ...task, sound: 'baidu', data: { ...task.data, calcType: 'listenheartcal' } } as TaskRow)
  await signIn(page)
  await openCard(page, '今天的作业')
  const waitForSpokenClip = () => page.waitForRequest(/\/tts\/bd1\//)
  const clipOfTask = waitForSpokenClip()
  await openCard(page, '听算')
  await answerQuestions(page, '4')
  await clipOfTask

  // The child corrects the wrong answer later.
  await expect(overlay(page)).toBeHidden()
  await page.clock.runFor(3000)
  await expect(heading(page, '我的错题')).toBeVisible()
  await page.reload()
  const clipOfCorrection = waitForSpokenClip()
  await clickButtons(page, '错题重做')
  await waitForDrill(page)
  await page.clock.runFor(5000)
  await clipOfCorrection
})

test('a task stored by an older version still works, and a task that can\'t be opened shows a message', async ({ page }) => {
  const { exercise: { questions1, answers1, ...exercise }, ...task } = createAddSubtractTask('加法', ['1', '2'])
  const oldTask = { ...task, exercise, data: { ...task.data, options: undefined } } as unknown as TaskRow
  await publishHomework(page, '旧作业', oldTask, { ...oldTask, title: '没有选项', data: { ...oldTask.data, calcType: 'dbz', options: {} } } as TaskRow)
  await signIn(page)
  await openCard(page, '旧作业')
  await openCard(page, '没有选项')
  await expectMessage(page, '这个练习打不开，请告诉老师')
  await expectScreenReady(page)
  await openCard(page, '加法')
  await answerQuestions(page, '3')
  await expect(page.getByText('正确率：100%')).toBeVisible()
})

test('if the session has expired, a result is submitted after the same child signs in again', async ({ page }) => {
  const signInAgain = async (account: string) => {
    await fillSignInForm(page, account)
    await page.getByRole('checkbox').check()
    await clickButtons(page, '登陆')
    await expect(page).toHaveURL(/myWork$/)
    await expectScreenReady(page)
  }
  await publishHomework(page, '今天的作业', createAddSubtractTask('加法', ['1', '2']), createAddSubtractTask('减法', ['9', '-5']))
  await signIn(page)
  await openCard(page, '今天的作业')
  await openCard(page, '加法')
  await waitForDrill(page)
  const token = await page.evaluate(() => JSON.parse(localStorage['beadwise-student']).token)
  await page.request.post('/api/student/login/logout', { headers: { Authorization: `Bearer ${token}` }, data: {} })
  await answerQuestions(page, '3')
  await expectMessage(page, '重新登录后，成绩会自动提交')
  await expect(page).toHaveURL(/login$/)

  await page.reload()
  await signInAgain('student2')
  expect(await getSubmissions(page)).toEqual([])
  await clickButtons(page, '设置', '退出登录')
  await signInAgain('student1')
  await expectMessage(page, '“加法”的成绩已经提交')
  expect(await getSubmissions(page)).toMatchObject([{ task: 0, right: 1, wrong: 0, answers: ['3'] }])

  // The page is closed before the result is submitted, and then the teacher withdraws the homework.
  await openCard(page, '今天的作业')
  await openCard(page, '减法')
  await simulateFailure(page, '/homework/save', { loseRequest: true })
  await answerQuestions(page, '4')
  await expectMessage(page, '提交用户数据失败!')
  await page.goto('about:blank')
  const { callService } = await signInToService(page, 'teacher1')
  await callService(teacherCalls.homeworkCancel, { id: (await getServiceData(page)).homework.at(-1)!.id })
  for (const isMessageExpected of [true, false]) {
    await page.goto('/student/')
    await expect(page.getByRole('article')).toHaveCount(3)
    await expect(page.getByText('“减法”已经过期或被老师撤销，成绩不能提交了')).toBeVisible({ visible: isMessageExpected })
  }
  expect(await getSubmissions(page)).toHaveLength(1)
})

test('all stages are shown in the right order, even if the service sends them on several pages', async ({ page }) => {
  await page.route('**/through/list*', async (route) => {
    const reply = await (await route.fetch()).json()
    const pageNumber = Number(new URL(route.request().url()).searchParams.get('page') ?? 1)
    const { data } = reply.data.list
    reply.data.list = { ...reply.data.list, last_page: data.length, data: [data.at(-pageNumber)] }
    await route.fulfill({ json: reply })
  })
  await signIn(page)
  await clickButtons(page, '心算闯关')
  const titles = (await getServiceData(page)).stages.map(({ title }) => title)
  await expect(page.getByRole('listitem').getByRole('button')).toHaveText(titles)
})

test('a child passes a sub-stage, gets stars and unlocks the next sub-stage', async ({ page }) => {
  // The drills are stored without an option that was added later. Each sub-stage also contains an oral task, which is
  // skipped.
  await page.route('**/through/list*', async (route) => {
    const reply = await (await route.fetch()).json()
    for (const { taskitem } of reply.data.list.data.flatMap(({ subThrough }: ThroughStage) => subThrough)) {
      delete taskitem[0].data.options.columnRow
      taskitem.push(oralTask)
    }
    await route.fulfill({ json: reply })
  })
  const subStage = (name: string) => page.getByRole('listitem').filter({ hasText: name })
  await signIn(page, 'student10')
  await clickButtons(page, '心算闯关')
  await expect(page.getByText('进度：1/7')).toBeVisible()
  await expect(page.getByRole('listitem')).toContainText(['4/4', '2/5', '0/4', '0/4', '0/4', '0/4', '0/3'])
  await expect(page.getByRole('listitem').nth(0).locator('[src$="/tick_sel.png"]')).toBeVisible()
  await expect(button(page, '百子与定数')).toBeDisabled()
  await clickButtons(page, '一位加法')
  await expect(subStage('边看边算').getByRole('img')).toHaveAccessibleName('0颗星')
  await expect(button(page, '听算')).toBeDisabled()
  // A tap on the stars of a locked sub-stage does nothing.
  await subStage('听算').getByRole('img').click()

  // A tap on the stars or on the name also starts the sub-stage.
  await subStage('边看边算').getByRole('img').click()
  await waitForDrill(page)
  await answerSubStage(page, 1)
  await expect(page.getByText('共 5 题，做对 4 题，做错 1题，正确率：80%')).toBeVisible()
  // The stars of the first attempt stay, although the second attempt is cancelled.
  await clickButtons(page, '重做一次')
  await waitForDrill(page)
  await clickButtons(page, '返回上一页', '确认')

  await expect(subStage('边看边算').getByRole('img')).toHaveAccessibleName('2颗星')
  await expect(subStage('边看边算').locator('[src$="/star.png"]')).toHaveCount(2)
  await expect(button(page, '听算')).toBeEnabled()
  expect((await getServiceData(page)).stageRuns.at(-1)).toMatchObject({ star: 2, correct_count: 4, incorrect_count: 1 })
  await clickButtons(page, '返回上一页')
  await expect(page.getByRole('listitem').filter({ hasText: '一位加法' })).toContainText('3/5')
})

test('a sub-stage that was passed offline unlocks the next one when the device is online again, and the best attempt counts', async ({ page, context }) => {
  await signIn(page, 'student10')
  await clickButtons(page, '心算闯关', '一位加法')
  const subStage = (name: string) => page.getByRole('listitem').filter({ hasText: name })
  await subStage('边看边算').getByRole('img').click()
  for (const wrongCount of [0, 5]) {
    await waitForDrill(page)
    await context.setOffline(true)
    await answerSubStage(page, wrongCount)
    await expectMessage(page, '提交用户数据失败!')
    if (!wrongCount)
      await clickButtons(page, '重做一次', '确认')
  }
  await clickButtons(page, '返回上一页', '确认')
  await expect(subStage('边看边算').getByRole('img')).toHaveAccessibleName('0颗星')

  await context.setOffline(false)
  await expect(subStage('边看边算').getByRole('img')).toHaveAccessibleName('3颗星')
  await expect(button(page, '听算')).toBeEnabled()
  await expect.poll(async () => (await getServiceData(page)).stageRuns.slice(-2).map(({ star }) => star)).toEqual([3, 0])
})

test('a child opens current and past homework, and sees the same page of the list again after closing it', async ({ page }) => {
  const secondPage = page.getByRole('listitem').filter({ hasText: /^2$/ })
  await signIn(page)
  await openCard(page, '综合练习')
  await expect(page.getByRole('article')).toHaveCount(6)
  await clickButtons(page, '下一页')
  await expect(page.getByRole('article')).toHaveText([/口述作业/])
  await openCard(page, '口述作业')
  await clickButtons(page, '完成')
  await expect(page.getByRole('article')).toHaveText([/已完成口述作业/])
  await clickButtons(page, '返回上一页', '下一页')
  await openCard(page, '口算热身')
  await expect(page.getByRole('article')).toHaveText([/加减综合/, /看珠写数/])
  await clickButtons(page, '返回上一页')
  await expect(page.getByRole('navigation', { name: '翻页' })).toHaveText('2 / 2')
  await expect(page.getByRole('article')).toHaveText([/口算热身/])

  // If a homework ends at midnight, the list shows the day before as its last day.
  await page.route('**/homework/list?*expired=1*', async (route) => {
    const reply = await (await route.fetch()).json()
    reply.data.list.data.forEach((homework: HomeworkListItem) => homework.end_time = '2024-03-01 00:00:00')
    await route.fulfill({ json: reply })
  }, { times: 1 })
  await clickButtons(page, '过往作业')
  // This homework is unfinished, so the child can still do its tasks.
  const unfinishedRow = page.getByRole('row').filter({ hasText: '第5周' })
  await expect(unfinishedRow).toHaveText(/^2024-02-29第5周 九九口诀(?:\d+%|-)-未完成未评/)
  await unfinishedRow.getByRole('button').click()
  await expect(heading(page, '第5周 九九口诀')).toBeVisible()
  // Simulates the phone's back button.
  await page.goBack()
  await unfinishedRow.getByRole('button').click()
  await expect(page.getByRole('article')).toHaveText([/乘算训练/, /口述作业/])
  // The child does the oral task on another tablet, and continues on this one the next morning. The homework is loaded
  // again and stays open.
  const { callService } = await signInToService(page, 'student1')
  const homework = await callService(studentCalls.getStudentHomework, { id: /\d+(?=\?)/.exec(page.url())![0] })
  await callService(studentCalls.postStudentHomework, createSubmission(homework, 1))
  const homeworkReply = page.waitForResponse('**/student/homework/detail?*')
  await page.clock.fastForward(9 * 3600 * 1000)
  await setPageHidden(page, false)
  await homeworkReply
  await expect(page.getByRole('article')).toHaveText([/乘算训练/, /已完成口述作业/])
  await clickButtons(page, '返回上一页')
  await secondPage.click()
  const finishedRow = page.getByRole('row').filter({ hasText: '第1周' })
  await simulateFailure(page, '/homework/detail', { status: 503 })
  await finishedRow.getByRole('button').click()
  await expectMessage(page, '获取作业内容失败，请稍后再试！')
  await finishedRow.getByRole('button').click()
  await expect(page.getByText('按时完成了作业：第1周 一位数加减')).toBeVisible()
  const dateWhenDone = (await page.getByText(/^\d+年\d+月\d+日$/).textContent())!
  const timeNeeded = (await page.getByText(/^用时\d+时\d+分\d+秒$/).textContent())!
  await clickButtons(page, '查看错题')
  await expect(heading(page, '我的错题')).toBeVisible()
  await expect(page.getByText(dateWhenDone)).toBeVisible()
  await expect(page.getByText(timeNeeded)).toBeVisible()
  await clickButtons(page, '返回上一页', '返回上一页')
  await expect(secondPage).toHaveAttribute('aria-current', 'true')
  await expect(page.getByRole('row')).toHaveText([/^结束时间/, /第1周 一位数加减/])

  // The homework of another student can't be opened. The child must then see page 2 of the past homework again.
  const { studentHomework, accounts } = await getServiceData(page)
  const otherStudentsHomework = studentHomework.find(({ student_id }) => student_id !== accounts.find(({ account }) => account === 'student1')!.id)!
  await page.goto(`/student/#/student/myWork/${otherStudentsHomework.id}?page=2`)
  await expectMessage(page, '未知异常')
  await expect(secondPage).toHaveAttribute('aria-current', 'true')
})

test('a child can continue after a list or a homework failed to load', async ({ page }) => {
  await simulateFailure(page, '/homework/list', { status: 503 })
  await signIn(page)
  await expectMessage(page, '获取我的作业失败，请稍后再试！')
  await expect(page.getByRole('article')).toHaveCount(3)
  await simulateFailure(page, '/homework/list', { status: 503 })
  await clickButtons(page, '过往作业')
  await expectMessage(page, '获取过往作业失败，请稍后再试！')
  await expectScreenReady(page)
  await simulateFailure(page, '/through/list', { status: 503 })
  await clickButtons(page, '心算闯关')
  await expectMessage(page, '获取心算闯关列表失败，请稍后再试！')
  await expectScreenReady(page)
  await clickButtons(page, '我的作业')

  await expect(page.getByRole('article')).toHaveCount(3)
  await simulateFailure(page, '/homework/detail', { status: 503 })
  await openCard(page, '综合练习')
  await expectMessage(page, '获取我的作业详情失败，请稍后再试！')

  // The teacher replaces a homework while the child looks at the list.
  const { callService } = await signInToService(page, 'teacher1')
  const { id } = (await getServiceData(page)).homework.find(({ title }) => title === '综合练习')!
  await callService(teacherCalls.homeworkCancel, { id })
  await publishHomework(page, '新的综合练习', oralTask)
  await openCard(page, '综合练习')
  await expect(card(page, '新的综合练习')).toBeVisible()

  const releaseReply = await pauseRequests(page, /homework.detail/)
  await openCard(page, '新的综合练习')
  await expect(overlay(page)).toBeVisible()
  const lateReply = page.waitForResponse(/homework.detail/)
  // Simulates the phone's back button.
  await page.goBack()
  releaseReply()
  await lateReply
  await expect(heading(page, '心算闯关')).toBeVisible()
  await expectScreenReady(page)
})

test('while the poster is loading, a child can open a question of the result, and then the poster doesn\'t open', async ({ page }) => {
  const posterSpinner = page.locator('.spinner')
  await publishHomework(page, '今天的作业', createAddSubtractTask('加法', ['1', '2']))
  await signIn(page)
  await openCard(page, '今天的作业')
  await openCard(page, '加法')
  const releasePoster = await pauseRequests(page, '**/allResult-*.js')
  const posterReply = page.waitForResponse('**/allResult-*.js')
  const finishHomework = async () => {
    await answerQuestions(page, '3')
    await expect(overlay(page)).toBeHidden()
    await page.clock.runFor(3000)
    await expect(posterSpinner).toBeVisible()
  }

  await finishHomework()
  await clickButtons(page, '显示所有错题')
  await expect(posterSpinner).toBeHidden()
  await expect(heading(page, '我的错题')).toBeVisible()

  await clickButtons(page, '重做一次')
  await finishHomework()
  await page.getByRole('button', { name: /1 \+2=/ }).click()
  releasePoster()
  await (await posterReply).finished()
  await expect(button(page, '查看珠算演示')).toBeVisible()
  await clickButtons(page, '返回上一页')
  await expect(heading(page, '我的做题')).toBeVisible()

  // But a screen that the child has requested opens, even if the child uses the result while this screen is loading.
  const releaseStages = await pauseRequests(page, '**/oneLessonOnePractice-*.js')
  await clickButtons(page, '心算闯关', '显示所有错题')
  releaseStages()
  await expect(page).toHaveURL(/oneLessonOnePractice$/)
})

test('an unsent result is submitted after the next one, and a late poster doesn\'t replace another screen', async ({ page }) => {
  await publishHomework(page, '今天的作业', createAddSubtractTask('加法', ['1', '2']), oralTask)
  await signIn(page)
  await openCard(page, '今天的作业')
  await openCard(page, '加法')
  await simulateFailure(page, '/homework/save', { loseRequest: true })
  await answerQuestions(page, '3')
  await expectMessage(page, '提交用户数据失败!')
  await expectScreenReady(page)
  // Closing the result screen submits the result again. This request fails too.
  await simulateFailure(page, '/homework/save', { loseRequest: true })
  const secondFailure = page.waitForEvent('requestfailed', request => request.url().includes('/homework/save'))
  await closeResult(page)
  await secondFailure
  await expect(card(page, '加法')).toContainText('未完成')
  await openCard(page, '口述作业')
  await simulateFailure(page, '/homework/save', { status: 503 })
  await clickButtons(page, '完成')
  await expectMessage(page, '提交用户数据失败')
  await clickButtons(page, '完成')
  await expect(page.getByText('把口诀背给家长听')).toBeHidden()
  await expect(card(page, '加法')).toContainText('已完成')
  expect(await getSubmissions(page)).toMatchObject([{ task: 1 }, { task: 0, right: 1, wrong: 0 }])

  // The poster must not open automatically after the child has closed the result.
  await openCard(page, '加法')
  await answerQuestions(page, '3')
  await expect(overlay(page)).toBeHidden()
  await closeResult(page)
  await page.clock.runFor(5000)
  await expect(card(page, '加法')).toContainText('已完成')

  // The data of the poster arrives only after the child has left this screen.
  await simulateFailure(page, '/user/getUserData', { delay: 1500 })
  await openCard(page, '口述作业')
  const posterReply = page.waitForResponse(/getUserData/)
  await clickButtons(page, '完成')
  await expect(page.getByText('分享到')).toBeVisible()
  await clickButtons(page, '返回上一页')
  await posterReply
  await expect(heading(page, '我的错题')).toBeVisible()
  await clickButtons(page, '返回')
  await simulateFailure(page, '/setting/getPersonal', { status: 503 })
  await clickButtons(page, '炫耀一下')
  await expectMessage(page, '获取分享数据失败，请稍后再试！')
  await expectScreenReady(page)
  // The child taps on a menu entry, but wants the poster before the other screen has loaded.
  const releaseStages = await pauseRequests(page, '**/oneLessonOnePractice-*.js')
  await clickButtons(page, '心算闯关', '炫耀一下')
  await expect(page.getByRole('img', { name: '分享海报' })).toBeVisible()
  await clickButtons(page, '返回上一页')
  await expect(button(page, '查看错题')).toBeVisible()

  // The result appears even if the child has already requested another screen.
  const [resultAddress] = page.url().split('?')
  await simulateFailure(page, '/homework/detail', { delay: 1500 })
  await page.goto('about:blank')
  await page.goto(resultAddress!)
  await clickButtons(page, '心算闯关')
  await expect(button(page, '查看错题')).toBeVisible()
  releaseStages()
  await expect(page).toHaveURL(/oneLessonOnePractice$/)
  expect(await getSubmissions(page)).toMatchObject([{ task: 1 }, { task: 0 }, { task: 0 }, { task: 1 }])
})
