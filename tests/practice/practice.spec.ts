import type { Page } from '@playwright/test'
import { clickButtons } from '../drillActions'
import { pauseRequests } from '../networkSimulation'
import { getServiceData } from '../testHomework'
import { button, expect, expectMessage, simulateFailure, test } from '../testSite'

const getMenu = (page: Page) => page.getByRole('button', { name: '珠算应用' })
const getQuestionCards = (page: Page) => page.getByRole('button', { name: /答案：/ })

/** Completes both tasks of the homework. In each task, answers one question and then lets the time run out. */
const completeHomework = (page: Page) => clickButtons(page, '答对', '时间到', '答错', '时间到')

/** Reads from the service which results of homework and stages it has stored. */
async function fetchStoredResults(page: Page) {
  const { studentHomework, stageRuns } = await getServiceData(page)
  return { homework: studentHomework.flatMap(homework => homework.submissions), stages: stageRuns }
}

/** Simulated failures of a submission: the service replies with an error, or the request doesn't reach the service. */
const failures = { refused: { code: 1 }, lost: { loseRequest: true } } as const
const failNextSubmission = (page: Page, failure: keyof typeof failures) => simulateFailure(page, '/student/homework/save', failures[failure])

test.beforeEach(async ({ page }) => {
  await page.clock.install()
  await page.goto('/tests/practice/index.html#/set')
  await page.evaluate(() => location.hash = '#/host')
})

test('the child sees the result, opens a wrong answer, and repeats the wrong questions', async ({ page }) => {
  await clickButtons(page, '练习')
  await expect(getMenu(page)).not.toBeInViewport()
  await clickButtons(page, '答对', '答错', '答对')
  await expect(page.getByRole('heading', { name: '第二项' })).toBeVisible()
  await clickButtons(page, '答对')

  await expect(getMenu(page)).toBeInViewport()
  await expect(page.getByRole('heading', { name: '继续加油哦！' })).toBeVisible()
  await expect(page.getByText('共 4 题，做对 3 题，做错 1题，正确率：75%，用时00时00分20秒')).toBeVisible()
  await expect(getQuestionCards(page)).toHaveText([/12\+3=.*15.*正确/, /40-8=[^\n\r0\u2028\u2029]*0.*错误/, /5\+6\+7=.*正确/, /1\+1=.*正确/])

  await page.setViewportSize({ width: 390, height: 844 })
  await expect.poll(async () => {
    const buttons = await Promise.all(['显示所有错题', '重做一次', '错题重做', '返回'].map(name => button(page, name).boundingBox()))
    const count = (side: 'x' | 'y' | 'width') => new Set(buttons.map(button => Math.round(button![side]))).size
    return { columns: count('x'), rows: count('y'), widths: count('width') }
  }).toEqual({ columns: 2, rows: 2, widths: 1 })

  await clickButtons(page, '显示所有错题')
  await getQuestionCards(page).click()
  await expect(page.getByText('我的答案：')).toBeVisible()
  await expect(page.locator('.detail')).toContainText('40-8')
  await clickButtons(page, '查看珠算演示')
  await expect(page.locator('canvas')).toBeVisible()
  await page.setViewportSize({ width: 667, height: 375 })
  await expect.poll(async () => {
    const [abacus, clear] = await Promise.all([page.locator('.canvas-abacus').boundingBox(), button(page, '清盘').boundingBox()])
    return abacus!.y + abacus!.height <= clear!.y
  }).toBe(true)
  await clickButtons(page, '指法演示')
  await expect(page.getByText('请等待算盘动画结束')).toBeVisible()
  // The phone's back button closes only the demonstration, so it can be opened again.
  await page.goBack()
  await clickButtons(page, '查看珠算演示', '返回上一页', '返回上一页')
  await expect(page.getByRole('heading', { name: '我的错题' })).toBeVisible()

  await clickButtons(page, '错题重做')
  await expect(page.getByText('第1题，共1题')).toBeVisible()
  await clickButtons(page, '答对')
  await expect(page.getByRole('heading', { name: '你太优秀了！' })).toBeVisible()
  await expect(getQuestionCards(page)).toHaveCount(4)
  await expect(button(page, '错题重做')).toBeHidden()
})

test('leaving a drill needs a confirmation, also offline, and then the menu is visible again', async ({ page, context }) => {
  await clickButtons(page, '练习')
  await expect(button(page, '离开')).toBeVisible()
  await context.setOffline(true)
  await clickButtons(page, '离开', '取消')
  await clickButtons(page, '答对', '离开', '确认')
  await context.setOffline(false)
  await expect(page.getByText('半途而废')).toBeVisible()
  await expect(getMenu(page)).toBeInViewport()

  await clickButtons(page, '练习')
  await expect(getMenu(page)).not.toBeInViewport()
  await page.goBack()
  await clickButtons(page, '取消')
  await clickButtons(page, '离开')
  await expect(page.getByRole('dialog')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('dialog')).toBeHidden()
  await page.evaluate(() => location.hash = '#/personal')
  await clickButtons(page, '取消')
  await expect(page).toHaveURL(/host/)
  await clickButtons(page, '答对')
  await page.goBack()
  await clickButtons(page, '确认')
  await expect(button(page, '练习')).toBeVisible()
  await expect(getMenu(page)).toBeInViewport()

  // If the last drill ends while the confirm dialog is open, the dialog closes automatically.
  await clickButtons(page, '练习', '离开')
  await expect(page.getByRole('dialog')).toBeVisible()
  await button(page, '时间到').dispatchEvent('click')
  await expect(page.getByText('第1题，共1题')).toBeVisible()
  await button(page, '时间到').dispatchEvent('click')
  await expect(button(page, '重做一次')).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden()
  await clickButtons(page, '返回', '确认')

  await page.goBack()
  await expect(page.getByText('别的页面')).toBeVisible()
})

test('after a homework is submitted, the next screen opens automatically, unless the child is still using the result', async ({ page }) => {
  const countBefore = (await fetchStoredResults(page)).homework.length
  await clickButtons(page, '作业')
  await completeHomework(page)
  await expect(page.getByText('用时00时00分40秒')).toBeVisible()
  await clickButtons(page, '显示所有错题')
  await page.clock.fastForward(3500)

  await clickButtons(page, '重做一次')
  await completeHomework(page)
  await page.locator('.result .cards button').first().click()
  await page.clock.fastForward(3500)
  await expect(page.getByText('我的答案')).toBeVisible()
  await clickButtons(page, '返回上一页')

  await clickButtons(page, '重做一次')
  await completeHomework(page)
  // The total time includes the earlier attempts at both tasks.
  await expect(page.getByText('用时00时02分00秒')).toBeVisible()
  // While the confirm dialog is open, the next screen must not open.
  await clickButtons(page, '返回')
  await page.clock.fastForward(3000)
  await expect(page).toHaveURL(/host/)
  await clickButtons(page, '取消')
  await expect(page.getByText('别的页面')).toBeVisible()
  expect((await fetchStoredResults(page)).homework.slice(countBefore)).toHaveLength(6)
})

for (const failure of ['refused', 'lost'] as const) {
  test(`after a ${failure} submission, an error and the result are shown, and the next attempt is submitted`, async ({ page }) => {
    const countBefore = (await fetchStoredResults(page)).homework.length
    await failNextSubmission(page, failure)
    await clickButtons(page, '作业')
    await completeHomework(page)
    await expect(page.getByText('提交用户数据失败!')).toBeVisible()
    await expect(getQuestionCards(page).filter({ hasText: '错误' })).toHaveCount(1)
    expect((await fetchStoredResults(page)).homework).toHaveLength(countBefore)

    await clickButtons(page, '错题重做')
    await clickButtons(page, '时间到', '时间到')
    await expect(getQuestionCards(page).filter({ hasText: '正确' })).toHaveCount(1)
    await expect.poll(async () => (await fetchStoredResults(page)).homework.length).toBe(countBefore + 2)
  })
}

test('results that couldn\'t be submitted can be submitted again, and no result is stored twice', async ({ page }) => {
  const countBefore = (await fetchStoredResults(page)).homework.length
  // The result of the first task is submitted. Only the result of the second task is refused.
  await simulateFailure(page, '/student/homework/save', {})
  await failNextSubmission(page, 'refused')
  await clickButtons(page, '作业')
  await completeHomework(page)
  await expect(page.getByText('成绩还没有提交')).toBeVisible()
  await page.clock.fastForward(3500)
  // The menu and 重做一次 (repeat) ask for confirmation before they close a result that isn't submitted yet.
  for (const leavingButton of [getMenu(page), button(page, '重做一次')]) {
    await leavingButton.click()
    await expect(page.getByRole('dialog')).toContainText('成绩还没有提交')
    await clickButtons(page, '取消')
  }

  // This time, the service stores the result, but its reply is lost.
  await page.route('**/student/homework/save*', async (route) => {
    await route.fetch()
    await route.abort()
  }, { times: 1 })
  await clickButtons(page, '重新提交')
  await expect.poll(async () => (await fetchStoredResults(page)).homework.length).toBe(countBefore + 2)
  await expect(button(page, '重新提交')).toBeHidden()
  await expect(page.getByText('用时00时00分40秒')).toBeVisible()
  expect((await fetchStoredResults(page)).homework).toHaveLength(countBefore + 2)
})

test('a late reply doesn\'t open another screen after the child has left the result', async ({ page }) => {
  const releaseReply = await pauseRequests(page, '**/student/homework/save*')
  const countBefore = (await fetchStoredResults(page)).homework.length
  await clickButtons(page, '作业')
  await completeHomework(page)
  await expect(page.getByRole('status')).toBeVisible()
  await page.goBack()
  await clickButtons(page, '确认')
  await expect(button(page, '作业')).toBeVisible()
  await expect(page.getByRole('status')).toBeHidden()
  releaseReply()
  await expect.poll(async () => (await fetchStoredResults(page)).homework.length).toBe(countBefore + 2)
  await page.clock.fastForward(3500)
  await expect(page).toHaveURL(/host/)
})

test('if a drill can\'t start, an error is shown and the child can start another drill', async ({ page }) => {
  await clickButtons(page, '坏了的练习')
  await expectMessage(page, '这个练习打不开，请告诉老师')
  await clickButtons(page, '练习', '答对')
  await expect(page.getByText('第2题，共3题')).toBeVisible()
})

test('the result of a stage is submitted, even if a request or a reply is lost', async ({ page }) => {
  const submission = page.waitForRequest('**/studentThrough/save*')
  await clickButtons(page, '闯关', '答对', '答对', '答对', '答错')
  // Some services reject a body with additional fields.
  expect(Object.keys((await submission).postDataJSON()).sort()).toEqual(['correct_count', 'duration', 'incorrect_count', 'star', 'student_through_content', 'sub_through_id', 'through_id'])
  await expect(page.getByText('正确率：75%')).toBeVisible()
  await expect.poll(async () => (await fetchStoredResults(page)).stages.at(-1)).toMatchObject({ correct_count: 3, incorrect_count: 1, duration: 20 })

  const countBefore = (await fetchStoredResults(page)).stages.length
  for (const isReceived of [true, false]) {
    await page.route('**/studentThrough/save*', async (route) => {
      if (isReceived)
        await route.fetch()
      await route.abort()
    }, { times: 1 })
    await clickButtons(page, '重做一次', '答对', '答对', '答对', '答对')
    // The application immediately asks the service whether the result was stored.
    await expect(page.getByRole('status')).toBeHidden()
    if (!isReceived)
      await clickButtons(page, '重新提交')
    await expect(page.getByText('成绩还没有提交')).toBeHidden()
  }
  expect((await fetchStoredResults(page)).stages).toHaveLength(countBefore + 2)
})
