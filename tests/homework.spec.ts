/** A student's whole road: homework, its overall result and the stage challenge, on a smooth line and on a bad one. */
import type { Page } from '@playwright/test'
import type { TaskRow } from '../src/config/exercise'
import { teacherCalls } from '../src/config/service'
import { answer, drillBegins, press } from './answering'
import { chains, oral, publish, stateOf } from './givenHomework'
import { holdBack } from './line'
import { fillIn, serviceAs, signIn } from './signIn'
import { expect, mishap, test, told } from './site'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const card = (page: Page, title: string) => page.getByRole('article').filter({ hasText: title })
const start = (page: Page, title: string) => card(page, title).getByRole('button').click()
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })
const overlay = (page: Page) => page.getByRole('status')

/** What the service holds of the latest homework that was given. */
async function handedIn(page: Page) {
  const { homework, studentHomework } = await stateOf(page)
  const tasks = homework.at(-1)!.subHomework.map(({ id }) => id)
  return studentHomework.at(-1)!.submissions.map(run => ({
    task: tasks.indexOf(run.sub_homework_id),
    right: run.correct_count,
    wrong: run.incorrect_count,
    answers: run.student_homework_content.userAnswers,
    seconds: run.duration,
  }))
}

const backFromResult = (page: Page) => press(page, '返回', '确认')

/** Nothing covers the screen, and no figure on it is none. */
async function atRest(page: Page) {
  await expect(overlay(page)).toBeHidden()
  await expect(page.locator('body')).not.toContainText(/NaN|undefined|null|Infinity/)
}

test.beforeEach(({ page }) => page.clock.install())

test('a child does its homework, mends its mistake and gets its poster', async ({ page }) => {
  await publish(page, '今天的作业', chains('加法', ['1', '2'], ['30', '4']), chains('减法', ['9', '-5']), oral)
  await signIn(page)
  await expect(card(page, '今天的作业')).toContainText('未完成')
  await start(page, '今天的作业')
  await expect(card(page, '加法')).toContainText(/未完成.*类型：看珠算.*题数：共2题/)

  await start(page, '加法')
  const addition = await answer(page, '3', '35')
  await expect(page.getByText('正确率：50%')).toBeVisible()
  await backFromResult(page)
  await expect(card(page, '加法')).toContainText('已完成')
  await start(page, '减法')
  const subtraction = await answer(page, '5')
  await expect(page.getByText('正确率：0%')).toBeVisible()
  await backFromResult(page)
  await start(page, '减法')
  const secondSubtraction = await answer(page, '4')
  await expect(page.getByText('正确率：100%')).toBeVisible()
  await backFromResult(page)

  await start(page, '口述作业')
  await expect(page.getByText('把口诀背给家长听')).toBeVisible()
  await press(page, '完成')
  await expect(page).toHaveURL(/allResult\/\d+\?share=1$/)
  await expect(page.getByRole('img', { name: '分享海报' })).toBeVisible()

  await press(page, '返回上一页')
  await expect(heading(page, '我的错题')).toBeVisible()
  await expect(page.getByText('共 4 题，做对 3 题，做错 1题，正确率：75%')).toBeVisible()
  await expect(page.getByRole('button', { name: /30 \+4=/ })).toContainText('35')
  await press(page, '错题重做')
  const mending = await answer(page, '34')
  await expect(heading(page, '你太优秀了！')).toBeVisible()
  await expect(overlay(page)).toBeHidden()
  await page.clock.runFor(3000)
  await expect(page.getByRole('img', { name: '分享海报' })).toBeVisible()

  await press(page, '返回上一页', '返回')
  const runs = await handedIn(page)
  expect(runs).toMatchObject([
    { task: 0, right: 1, wrong: 1, answers: ['3', '35'] },
    { task: 1, right: 0, wrong: 1, answers: ['5'] },
    { task: 1, right: 1, wrong: 0, answers: ['4'] },
    { task: 2, right: 1, wrong: 0, answers: [] },
    { task: 0, right: 2, wrong: 0, answers: ['3', '34'] },
    { task: 1, right: 1, wrong: 0, answers: ['4'] },
  ])
  for (const [at, spent] of [addition, subtraction, secondSubtraction, 0, mending, 0].entries())
    expect(Math.abs(runs[at]!.seconds - spent), `${runs[at]!.seconds} s for ${spent} s`).toBeLessThan(spent ? 1.5 : 0.1)
  const total = Math.floor(runs.reduce((sum, run) => sum + run.seconds, 0))
  const [minutes, seconds] = [total / 60, total % 60].map(part => `${Math.floor(part)}`.padStart(2, '0'))
  await expect(page.getByText(`共 4 题，做对 4 题，做错 0 题，正确率：100%，用时00时${minutes}分${seconds}秒`)).toBeVisible()
  await expect(page.getByRole('img', { name: '加法 随机题型：100%；减法 随机题型：100%；口述作业：100%' })).toBeVisible()
  await button(page, '返回上一页').dblclick()
  await expect(card(page, '今天的作业')).toContainText('已完成')
})

test('a task of former days runs, and one that can\'t says so where it was begun', async ({ page }) => {
  const { exercise: { questions1, answers1, ...exercise }, ...task } = chains('加法', ['1', '2'])
  const older = { ...task, exercise, data: { ...task.data, options: undefined } } as unknown as TaskRow
  await publish(page, '旧作业', older, { ...older, title: '没有选项', data: { ...older.data, calcType: 'dbz', options: {} } } as TaskRow)
  await signIn(page)
  await start(page, '旧作业')
  await start(page, '没有选项')
  await told(page, '这个练习打不开，请告诉老师')
  await atRest(page)
  await start(page, '加法')
  await answer(page, '3')
  await expect(page.getByText('正确率：100%')).toBeVisible()
})

test('a result outlives its session, for the child that earned it', async ({ page }) => {
  const signInAgain = async (account: string) => {
    await fillIn(page, account)
    await page.getByRole('checkbox').check()
    await press(page, '登陆')
    await expect(page).toHaveURL(/myWork$/)
    await atRest(page)
  }
  await publish(page, '今天的作业', chains('加法', ['1', '2']), chains('减法', ['9', '-5']))
  await signIn(page)
  await start(page, '今天的作业')
  await start(page, '加法')
  await drillBegins(page)
  const token = await page.evaluate(() => JSON.parse(localStorage['beadwise-student']).token)
  await page.request.post('/api/student/login/logout', { headers: { Authorization: `Bearer ${token}` }, data: {} })
  await answer(page, '3')
  await told(page, '重新登录后，成绩会自动提交')
  await expect(page).toHaveURL(/login$/)

  await page.reload()
  await signInAgain('student2')
  expect(await handedIn(page)).toEqual([])
  await press(page, '设置', '退出登录')
  await signInAgain('student1')
  await told(page, '“加法”的成绩已经提交')
  expect(await handedIn(page)).toMatchObject([{ task: 0, right: 1, wrong: 0, answers: ['3'] }])

  // The page goes away before the line is back, and the teacher takes the homework back.
  await start(page, '今天的作业')
  await start(page, '减法')
  await mishap(page, '/homework/save', { lost: true })
  await answer(page, '4')
  await told(page, '提交用户数据失败!')
  await page.goto('about:blank')
  const { ask } = await serviceAs(page, 'teacher1')
  await ask(teacherCalls.homeworkCancel, { id: (await stateOf(page)).homework.at(-1)!.id })
  for (const waits of [true, false]) {
    await page.goto('/student/')
    await expect(page.getByRole('article')).toHaveCount(3)
    await expect(page.getByText('“减法”已经过期或被老师撤销，成绩不能提交了')).toBeVisible({ visible: waits })
  }
  expect(await handedIn(page)).toHaveLength(1)
})

test('stages that are served in pages are all there, in their order', async ({ page }) => {
  await page.route('**/through/list*', async (route) => {
    const reply = await (await route.fetch()).json()
    const at = Number(new URL(route.request().url()).searchParams.get('page') ?? 1)
    const { data } = reply.data.list
    reply.data.list = { ...reply.data.list, last_page: data.length, data: [data.at(-at)] }
    await route.fulfill({ json: reply })
  })
  await signIn(page)
  await press(page, '心算闯关')
  const titles = (await stateOf(page)).stages.map(({ title }) => title)
  await expect(page.getByRole('listitem').getByRole('button')).toHaveText(titles)
})

test('a child climbs a stage and earns its stars', async ({ page }) => {
  await signIn(page, 'student10')
  await press(page, '心算闯关', '一位加法')
  const step = (name: string) => page.getByRole('listitem').filter({ hasText: name })
  await expect(step('边看边算').getByRole('img')).toHaveAccessibleName('0颗星')
  await expect(button(page, '听算')).toBeDisabled()

  // Stars and names answer like the circle between them.
  await step('边看边算').getByRole('img').click()
  await drillBegins(page)
  for (let question = 0; question < 5; question++) {
    await page.clock.runFor(question ? 1500 : 5000)
    await expect(button(page, '确定')).toBeVisible()
    const [chain] = await page.getByRole('main').allInnerTexts()
    const result = chain!.split('\n').slice(0, 5).reduce((sum, operand) => sum + Number(operand), 0)
    await press(page, ...`${question ? result : result + 1}`, '确定')
  }
  await page.clock.runFor(1000)
  await expect(page.getByText('共 5 题，做对 4 题，做错 1题，正确率：80%')).toBeVisible()
  // Whoever begins again and gives up keeps what was earned before.
  await press(page, '重做一次')
  await drillBegins(page)
  await press(page, '返回上一页', '确认')

  await expect(step('边看边算').getByRole('img')).toHaveAccessibleName('2颗星')
  await expect(button(page, '听算')).toBeEnabled()
  expect((await stateOf(page)).stageRuns.at(-1)).toMatchObject({ star: 2, correct_count: 4, incorrect_count: 1 })
})

test('a stage that was passed without a line opens the next one once the line is back, and the best run counts', async ({ page, context }) => {
  await signIn(page, 'student10')
  await press(page, '心算闯关', '一位加法')
  const step = (name: string) => page.getByRole('listitem').filter({ hasText: name })
  await step('边看边算').getByRole('img').click()
  for (const right of [5, 0]) {
    await drillBegins(page)
    await context.setOffline(true)
    for (let question = 0; question < 5; question++) {
      await page.clock.runFor(question ? 1500 : 5000)
      await expect(button(page, '确定')).toBeVisible()
      const [chain] = await page.getByRole('main').allInnerTexts()
      const result = chain!.split('\n').slice(0, 5).reduce((sum, operand) => sum + Number(operand), 0)
      await press(page, ...`${question < right ? result : result + 1}`, '确定')
    }
    await page.clock.runFor(1000)
    await told(page, '提交用户数据失败!')
    if (right)
      await press(page, '重做一次', '确认')
  }
  await press(page, '返回上一页', '确认')
  await expect(step('边看边算').getByRole('img')).toHaveAccessibleName('0颗星')

  await context.setOffline(false)
  await expect(step('边看边算').getByRole('img')).toHaveAccessibleName('3颗星')
  await expect(button(page, '听算')).toBeEnabled()
  await expect.poll(async () => (await stateOf(page)).stageRuns.slice(-2).map(({ star }) => star)).toEqual([3, 0])
})

test('lists of homework open again at the page that was left', async ({ page }) => {
  const secondPage = page.getByRole('listitem').filter({ hasText: /^2$/ })
  await signIn(page)
  await press(page, '下一页')
  await start(page, '口算热身')
  await press(page, '返回上一页')
  await expect(page.getByRole('navigation', { name: '翻页' })).toHaveText('2 / 2')
  await expect(page.getByRole('article')).toHaveText([/口算热身/])

  await press(page, '过往作业')
  await secondPage.click()
  await page.getByRole('row').filter({ hasText: '第1周' }).getByRole('button').click()
  await expect(page.getByText('按时完成了作业：第1周 一位数加减')).toBeVisible()
  await press(page, '返回上一页')
  await expect(secondPage).toHaveAttribute('aria-current', 'true')
  await expect(page.getByRole('row')).toHaveText([/^结束时间/, /第1周 一位数加减/])

  // Unfinished work leads back in the same way, also when it can't be opened.
  const { studentHomework, accounts } = await stateOf(page)
  const someoneElse = studentHomework.find(({ student_id }) => student_id !== accounts.find(({ account }) => account === 'student1')!.id)!
  await page.goto(`/student/#/student/myWork/${someoneElse.id}?page=2`)
  await told(page, '未知异常')
  await expect(secondPage).toHaveAttribute('aria-current', 'true')
})

test('a list or a homework that does not come leaves a child free to go on', async ({ page }) => {
  await mishap(page, '/homework/list', { status: 503 })
  await signIn(page)
  await told(page, '获取我的作业失败，请稍后再试！')
  await expect(page.getByRole('article')).toHaveCount(3)
  await mishap(page, '/homework/list', { status: 503 })
  await press(page, '过往作业')
  await told(page, '获取过往作业失败，请稍后再试！')
  await atRest(page)
  await mishap(page, '/through/list', { status: 503 })
  await press(page, '心算闯关')
  await told(page, '获取心算闯关列表失败，请稍后再试！')
  await atRest(page)
  await press(page, '我的作业')

  await expect(page.getByRole('article')).toHaveCount(3)
  await mishap(page, '/homework/detail', { status: 503 })
  await start(page, '综合练习')
  await told(page, '获取我的作业详情失败，请稍后再试！')
  const send = await holdBack(page, /homework.detail/)
  await start(page, '综合练习')
  await expect(overlay(page)).toBeVisible()
  const late = page.waitForResponse(/homework.detail/)
  // As the phone's own key does.
  await page.goBack()
  send()
  await late
  await expect(heading(page, '心算闯关')).toBeVisible()
  await atRest(page)
})

test('a result that is lost counts for nothing until another one arrives; a late poster carries nobody off', async ({ page }) => {
  await publish(page, '今天的作业', chains('加法', ['1', '2']), oral)
  await signIn(page)
  await start(page, '今天的作业')
  await start(page, '加法')
  await mishap(page, '/homework/save', { lost: true })
  await answer(page, '3')
  await told(page, '提交用户数据失败!')
  await atRest(page)
  // It is sent once more when the child leaves it.
  await mishap(page, '/homework/save', { lost: true })
  const lostAgain = page.waitForEvent('requestfailed', request => request.url().endsWith('/homework/save'))
  await backFromResult(page)
  await lostAgain
  await expect(card(page, '加法')).toContainText('未完成')
  await start(page, '口述作业')
  await mishap(page, '/homework/save', { status: 503 })
  await press(page, '完成')
  await told(page, '提交用户数据失败')
  await press(page, '完成')
  await expect(page.getByText('把口诀背给家长听')).toBeHidden()
  await expect(card(page, '加法')).toContainText('已完成')
  expect(await handedIn(page)).toMatchObject([{ task: 1 }, { task: 0, right: 1, wrong: 0 }])

  // Whoever leaves the last result isn't taken to the poster.
  await start(page, '加法')
  await answer(page, '3')
  await expect(overlay(page)).toBeHidden()
  await backFromResult(page)
  await page.clock.runFor(5000)
  await expect(card(page, '加法')).toContainText('已完成')

  // The poster comes too late, then not at all.
  await mishap(page, '/user/getUserData', { delay: 1500 })
  await start(page, '口述作业')
  const poster = page.waitForResponse(/getUserData/)
  await press(page, '完成')
  await expect(page.getByText('分享到')).toBeVisible()
  await press(page, '返回上一页')
  await poster
  await expect(heading(page, '我的错题')).toBeVisible()
  await press(page, '返回')
  await mishap(page, '/setting/getPersonal', { status: 503 })
  await press(page, '炫耀一下')
  await told(page, '获取分享数据失败，请稍后再试！')
  await atRest(page)
  await press(page, '炫耀一下')
  await expect(page.getByRole('img', { name: '分享海报' })).toBeVisible()
  expect(await handedIn(page)).toMatchObject([{ task: 1 }, { task: 0 }, { task: 0 }, { task: 1 }])
})
