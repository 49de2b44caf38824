/** Tests how a teacher views published homework and the answers of the children. */
import type { Page } from '@playwright/test'
import { pauseRequests } from './networkSimulation'
import { signIn } from './signIn'
import { createAddSubtractTask, oralTask, publishHomework, submitTask } from './testHomework'
import { button, expect, expectMessage, simulateFailure, test } from './testSite'

const row = (page: Page, title: string) => page.getByRole('row').filter({ hasText: title })
const pageNumber = (page: Page, number: number) => page.getByRole('listitem', { name: `第 ${number} 页`, exact: true })

test('a teacher opens a homework, comments on the answers of a child and looks at the questions', async ({ page }) => {
  await publishHomework(page, '今天的作业', oralTask)
  await signIn(page, 'teacher1')
  const cards = page.getByRole('article')
  await expect(cards).toHaveCount(3)
  // This homework ends at midnight on 1 January, so the card shows 31 December as its last day.
  await expect(cards.filter({ hasText: '今天的作业' })).toContainText('31 23:59:59结束')
  await button(page, '下一页').click()
  await expect(page.getByRole('navigation', { name: '翻页' })).toHaveText(/^2 \//)
  const card = cards.filter({ hasText: '口算热身' })
  await expect(card).toContainText(/提高二班\(9\).*2人未完成/s)
  await simulateFailure(page, '/homework/detail', { status: 503 })
  await card.getByRole('button').click()
  await expectMessage(page, '获取作业详情失败，请稍后再试！')
  await card.getByRole('button').click()
  await expect(page.getByRole('columnheader')).toHaveText(['学生', '完成时间', '错题数', '正确率', '作业点评'])
  await expect(page.getByRole('heading', { name: '口算热身' })).toBeVisible()
  await expect(page.getByText('班级：提高二班（9人）')).toBeVisible()
  await pageNumber(page, 2).click()
  await expect(page.getByRole('row')).toHaveCount(4)
  const studentRow = page.getByRole('row').nth(1)
  await studentRow.getByText('未评').click()
  await expect(page.getByRole('tab', { name: '全部题目' })).toHaveAttribute('aria-selected', 'true')
  await expect(page.getByRole('textbox', { name: '老师评语' })).toBeInViewport({ ratio: 1 })
  await page.getByRole('tab', { name: '全部题目' }).press('Tab')
  await expect(page.getByRole('textbox', { name: '老师评语' })).toBeFocused()
  await page.getByRole('textbox', { name: '老师评语' }).fill('继续加油')
  await button(page, '发送评语').click()
  await expect(page.getByRole('alert').filter({ hasText: '点评成功' })).toBeVisible()
  await page.goBack()
  await studentRow.getByText('已评').click()
  await expect(page.getByRole('textbox', { name: '老师评语' })).toHaveValue('继续加油')
  await page.goBack()
  await button(page, '查看题目').click()
  const questionCard = page.getByRole('button', { name: /^1 / }).first()
  const [, answer] = (await questionCard.textContent())!.split('答案：')
  const questionCount = await page.getByRole('button', { name: /答案：/ }).count()
  await expect(page.getByText(`题数：${questionCount} 题`)).toBeVisible()
  await questionCard.click()
  await expect(page.getByRole('term')).toHaveText('答案：')
  await expect(page.getByRole('definition')).toHaveText(answer!)

  // The phone's back button closes one view at a time.
  for (const expectedText of [/题数：\d+ 题/, '完成时间', '最近作业']) {
    await page.goBack()
    await expect(page.getByText(expectedText).locator('visible=true').first()).toBeVisible()
  }
  await expect(card).toBeVisible()

  // If the class was deleted, some services return null instead of the class.
  await page.route(/\/teacher\/homework\/(list|detail)\?/, async (route) => {
    const response = await route.fetch()
    const reply = await response.json()
    for (const homework of reply.data.list?.data ?? [reply.data])
      homework.classes = null
    await route.fulfill({ response, json: reply })
  })
  await page.reload()
  await expect(cards.first()).toContainText('班级：-')
  await cards.first().getByRole('button').click()
  await expect(page.getByText('班级：-').locator('visible=true')).toHaveCount(1)
  await page.getByRole('complementary').getByRole('button', { name: '查看作业' }).click()
  await expect(page.getByRole('row').nth(1).getByRole('cell').first()).toHaveText('-')
})

test('after signing out in another tab, a teacher is signed out here too, even with an unsent comment', async ({ page, context }) => {
  await signIn(page, 'teacher1')
  await page.getByRole('article').first().getByRole('button').click()
  await page.getByRole('row').nth(1).getByText(/未评|已评/).click()
  await page.getByRole('textbox', { name: '老师评语' }).fill('继续加油')
  const otherTab = await context.newPage()
  await otherTab.goto('/teacher/#/teacher/set')
  await button(otherTab, '退出登陆').click()
  await expect(page).toHaveURL(/login$/)
})

test('after a teacher has commented on a child\'s homework, one child fewer is waiting for a comment', async ({ page }) => {
  await publishHomework(page, '今天的作业', oralTask)
  await signIn(page, 'teacher1', 'teacher/chakanzuoye')
  await expect(row(page, '今天的作业')).toContainText('2098-12-31 23:59:59')
  const homeworkRow = page.getByRole('row').filter({ hasText: /人[1-9]人/ }).first()
  const waitingCount = homeworkRow.getByRole('cell').nth(5)
  const initialCount = Number.parseInt((await waitingCount.textContent())!)
  await homeworkRow.getByText('查看').click()
  await page.getByRole('row').filter({ hasText: '%' }).getByText('未评').first().click()
  await page.getByRole('textbox', { name: '老师评语' }).fill('继续加油')
  await button(page, '发送评语').click()
  await expectMessage(page, '点评成功')
  for (const expectedText of ['完成时间', '待评价']) {
    await page.goBack()
    await expect(page.getByText(expectedText).locator('visible=true').first()).toBeVisible()
  }
  await expect(waitingCount).toHaveText(`${initialCount - 1}人`)
})

test('if a child submits answers while the teacher looks at the list, the figures above the answers are up to date', async ({ page }) => {
  await publishHomework(page, '今天的作业', createAddSubtractTask('加减综合', ['1', '1']))
  await signIn(page, 'teacher1', 'teacher/chakanzuoye')
  await row(page, '今天的作业').getByText('查看').click()
  await expect(page.getByText('未评')).toBeVisible()

  await submitTask(page, 0, [], { correct_count: '0', incorrect_count: '1' })
  await page.getByText('未评').click()
  const figures = page.getByText('错 1 题，正确率 0%')
  await expect(figures).toBeVisible()

  await button(page, '返回上一页').click()
  await expect(figures).toBeHidden()
  // Wait until the list has been reloaded. It must not contain the next answers yet.
  await expect(page.getByRole('status')).toBeHidden()
  // The answers don't wait until the request for the list times out after 50 s.
  const releaseList = await pauseRequests(page, '**/getStudentList?*')
  await submitTask(page, 0, [], { correct_count: '1', incorrect_count: '0' })
  await page.getByText('未评').click()
  await expect(figures).toBeVisible({ timeout: 30_000 })
  const commentField = page.getByRole('textbox', { name: '老师评语' })
  await commentField.fill('继续加油')
  releaseList()
  await expect(page.getByText('错 0 题，正确率 100%')).toBeVisible()
  await expect(commentField).toHaveValue('继续加油')
})

test('the homework list stays on its page when new homework appears', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/chakanzuoye')
  const rows = page.getByRole('row')
  await expect(rows).toHaveCount(9)
  const lastRowOfFirstPage = (await rows.last().textContent())!
  await pageNumber(page, 2).click()
  await expect(rows.nth(1)).not.toHaveText(lastRowOfFirstPage)
  await publishHomework(page, '今天的作业', oralTask)
  // A click on the selected entry of the menu refreshes the list.
  await button(page, '查看作业').click()
  // The new homework is on the first page. Its last row has moved to this page.
  await expect(rows.nth(1)).toHaveText(lastRowOfFirstPage)
})

test('a teacher filters the homework list, publishes a homework again and withdraws one', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/chakanzuoye')
  await expect(page.getByRole('row')).toHaveCount(9)
  await button(page, '预发布作业').click()
  await expect(page.getByRole('row')).toHaveText([/班级/, /下周预习/, /下周预习/])
  await button(page, '进行中作业').click()
  await expect(row(page, '珠算看算')).toHaveCount(2)
  // Two children haven't finished this homework, and seven are waiting for a comment.
  await expect(row(page, '口算热身').first()).toContainText('2人7人')
  await button(page, '过期作业').click()
  await pageNumber(page, 3).click()
  await expect(row(page, '第1周')).toBeVisible()
  // Page 3 was open, but the search shows the first page of its results: 8 rows and the header.
  await page.getByPlaceholder('请输入班级或学生姓名').fill('启蒙一班')
  await button(page, '搜索').click()
  await expect(page.getByRole('row')).toHaveCount(9)
  await page.getByPlaceholder('请输入班级或学生姓名').fill('　没有这个人 ')
  await button(page, '搜索').click()
  await expect(page.getByRole('row')).toHaveCount(1)
  await page.getByPlaceholder('请输入班级或学生姓名').fill('')
  await button(page, '搜索').click()
  const title = '第7周 听数与写数'
  await simulateFailure(page, '/homework/redoHomework', { code: 1 })
  await row(page, title).getByText('重做').click()
  await expect(page.getByRole('alert').filter({ hasText: '测试：请求被拒绝' })).toBeVisible()
  await row(page, title).getByText('重做').click()
  await expect(page.getByRole('alert').filter({ hasText: '已重新发布' })).toBeVisible()
  await expect(page.getByRole('row').nth(1)).toContainText(title)
  await row(page, title).first().getByText('撤销').click()
  await expect(page.getByRole('alert').filter({ hasText: '撤销成功' })).toBeVisible()
  await expect(page.getByRole('row').nth(1)).not.toContainText(title)
})

/**
 * Returns the text of each card with a layout error: its short answer is wrapped or missing, or the right-or-wrong mark
 * touches the line above it.
 */
function findBadlyLaidOutCards(page: Page) {
  return page.getByRole('button', { name: /1,234,568/ }).evaluateAll(cards => cards.filter((card) => {
    const shortAnswers = [...card.querySelectorAll('span')].filter(text => text.textContent.trim() === '1,234,568')
    const [lastLine, mark] = [...card.children].slice(-2).map(line => line.getBoundingClientRect())
    return !shortAnswers.length || shortAnswers.some(text => text.offsetHeight > 2 * Number.parseFloat(getComputedStyle(text).fontSize)) || mark!.top - lastLine!.bottom < 2
  }).map(card => card.textContent))
}

/** Returns the texts on the question cards that are cut off. */
function findCutOffTexts(page: Page) {
  return page.getByRole('button', { name: /答案：/ }).locator('span:visible').evaluateAll(texts => texts
    .filter(text => text.scrollWidth > text.clientWidth + 1 || text.getBoundingClientRect().right > text.parentElement!.getBoundingClientRect().right)
    .map(text => text.textContent))
}

test('very long answers and questions are shown completely in both editions', async ({ page }) => {
  const drawnNumbers = Array.from({ length: 30 }, () => '123456')
  const sumOfFirst = (count: number) => `${123456 * count}`
  const drawingTask = createAddSubtractTask('画珠训练', drawnNumbers)
  drawingTask.data = { exerciseMode: 'drawbead', calcType: 'drawbead', gameType: 'practice', numberOfQuestion: 1, options: { duration: 0 } }
  await publishHomework(page, '很长的作业', createAddSubtractTask('加法', ['987654321012', '1.2345'], ['1234567', '2'], ['8', '5']), drawingTask)
  const longAnswer = '1,234,567,890,123,456,789,012,345'
  const isWrong = { correct_count: '0', incorrect_count: '1' }
  await submitTask(page, 0, [longAnswer.replaceAll(',', ''), '1234568', '2272137995......1320137995'], isWrong)
  const id = await submitTask(page, 1, [drawnNumbers.map((_, index) => `${index < 29 ? 't' : 'f'}_${sumOfFirst(index + 1)}`).join('__')], isWrong)

  for (const size of [{ width: 780, height: 360 }, { width: 1366, height: 768 }]) {
    await page.setViewportSize(size)
    await signIn(page, 'student1', `student/allResult/${id}`)
    await button(page, '查看错题').click()
    await button(page, '显示所有题目').click()
    await expect(page.getByRole('button', { name: longAnswer })).toBeVisible()
    expect(await findCutOffTexts(page)).toEqual([])
    expect(await findBadlyLaidOutCards(page)).toEqual([])

    await signIn(page, 'teacher1')
    await page.getByRole('article').first().getByRole('button').click()
    // "昨天" (yesterday) is right too, if the test runs at midnight.
    await expect(page.getByRole('cell')).toHaveText([/./, /今天|昨天/, '2', '0%', '未评'])
    await button(page, '未评').click()
    await expect(page.getByRole('button', { name: longAnswer })).toBeVisible()
    expect(await findCutOffTexts(page)).toEqual([])
    expect(await findBadlyLaidOutCards(page)).toEqual([])
    await page.getByRole('button', { name: longAnswer }).click()
    await expect(page.getByRole('definition').getByText(longAnswer)).toBeInViewport({ ratio: 0.99 })
    await button(page, '返回上一页').click()
    await page.getByRole('button', { name: /123,456 \+/ }).click()
    const question = page.getByRole('main').getByText('123,456', { exact: true })
    await expect(question).toBeInViewport({ ratio: 0.99 })
  }
})

test('a child sees each 12-digit number on one line, and the right-or-wrong mark below the numbers', async ({ page }) => {
  const numbers = ['987654321012', '-876543210987', '765432109876', '654321098765']
  await publishHomework(page, '十二位的数', createAddSubtractTask('加减法', numbers, numbers))
  const id = await submitTask(page, 0, ['1531975318667'], { correct_count: '0', incorrect_count: '1' })

  for (const size of [{ width: 568, height: 320 }, { width: 844, height: 390 }, { width: 1366, height: 768 }]) {
    await page.setViewportSize(size)
    await signIn(page, 'student1', `student/allResult/${id}`)
    await button(page, '查看错题').click()
    await button(page, '显示所有题目').click()
    for (const mark of ['错误', '未做答'])
      await expect(page.getByText(mark, { exact: true })).toBeInViewport({ ratio: 0.99 })
    expect(await page.getByText(/^[+-]?[\d,]+$/).evaluateAll(numbers => numbers
      .filter(number => number.clientHeight > 2 * Number.parseFloat(getComputedStyle(number).fontSize))
      .map(number => number.textContent))).toEqual([])
  }
  // For a question without an answer, the label is "答案" (answer) instead of "我的答案" (my answer).
  await page.getByText('未做答', { exact: true }).click()
  await expect(page.getByText('答案：', { exact: true })).toBeVisible()
})
