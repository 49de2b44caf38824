/** Tests how a teacher reviews one child's homework and comments on it, on a small phone and with failing requests. */
import type { Page } from '@playwright/test'
import { findTooSmallElements } from './layoutProblems'
import { pauseRequests } from './networkSimulation'
import { signIn } from './signIn'
import { createAddSubtractTask, getServiceData, oralTask, publishHomework, submitTask } from './testHomework'
import { expect, expectMessage, simulateFailure, test } from './testSite'

test.use({ viewport: { width: 780, height: 360 } })

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true')
const comment = (page: Page) => page.getByRole('textbox', { name: '老师评语' })

/**
 * Publishes a homework and submits it as student1: first two wrong answers, then one right answer, one wrong answer,
 * one question without an answer, and two oral tasks. Returns the id of the student's homework.
 */
async function submitHomework(page: Page) {
  await publishHomework(page, '今天的作业', createAddSubtractTask('加法', ['1', '2'], ['30', '4'], ['5', '6']), oralTask, oralTask)
  await submitTask(page, 0, ['4', '35'], { duration: 65, correct_count: '0', incorrect_count: '3' })
  await submitTask(page, 0, ['3', '35'], { duration: 65, incorrect_count: '2' })
  await submitTask(page, 1, [], { duration: 65 })
  return submitTask(page, 2, [], { duration: 65 })
}

test('a teacher finds a child\'s homework and sends a saved comment, and the child can read the comment', async ({ page }) => {
  const id = await submitHomework(page)
  // The homework that the teacher opens isn't the newest.
  await publishHomework(page, '明天的作业', oralTask)
  const { accounts } = await getServiceData(page)
  const { name } = accounts.find(({ account }) => account === 'student1')!
  await signIn(page, 'teacher1', 'teacher/chakanxuesheng')
  await expect(page.getByRole('row')).toHaveCount(7)
  const startDate = page.getByRole('button', { name: '开始时间' })
  const lastWeek = (await startDate.textContent())!
  await button(page, '最近一个月').click()
  await page.getByRole('listitem', { name: '第 4 页' }).click()
  await expect(page.getByRole('row')).toHaveCount(4)
  await page.getByPlaceholder('请输入班级或学生姓名').fill(`\u3000${name} `)
  await button(page, '搜索').click()
  await expect(page.getByRole('row')).toHaveCount(2)
  // The selected period stays when the list changes.
  await expect(startDate).not.toHaveText(lastWeek)
  expect(await findTooSmallElements(page)).toEqual([])

  const [, , homeworkCount, unfinishedCount, questionCount, correctRate] = await page.getByRole('cell').allInnerTexts()
  const statistics = page.getByText(`共 ${homeworkCount} 份作业，${unfinishedCount} 份未完成，共做题 ${questionCount} 题，正确率 ${correctRate}，`)
  await simulateFailure(page, '/student/detail', { status: 503 })
  await button(page, '查看').click()
  await expectMessage(page, '获取作业信息失败，请稍后再试！')
  await button(page, '查看').click()
  await expect(page.getByRole('heading', { name: `${name}作业情况` })).toBeVisible()
  await expect(page.getByRole('heading', { name: '查看学生' })).toBeHidden()
  await expect(statistics).toBeVisible()
  await button(page, '最近一星期').click()
  await expect(statistics).toBeHidden()
  // The child has corrected an answer, so the rate of the first attempts is lower.
  const summary = (await page.getByText('第一次做题正确率').textContent())!
  const [, correctRateOfWeek, firstCorrectRateOfWeek] = summary.split('正确率 ').map(part => Number.parseInt(part))
  expect(firstCorrectRateOfWeek).toBeLessThan(correctRateOfWeek!)
  expect(await findTooSmallElements(page)).toEqual([])

  const homeworkRow = page.getByRole('row').filter({ hasText: '今天的作业' })
  // "昨天" (yesterday) is right too, if the test runs at midnight.
  await expect(homeworkRow.getByRole('cell')).toHaveText(['今天的作业', '5', '60%', /今天|昨天/, '00:03:15', '00:04:20', '40%', '待评价', '查看'])
  const longPhrase = '好'.repeat(120)
  await page.route('**/getCommonPhrasesList*', route => route.fulfill({ json: { code: 0, data: { list: [{ id: 1, content: longPhrase }] } } }), { times: 1 })
  await homeworkRow.getByText('查看').click()
  await expect(page.getByText('共做题 2 题，错 2 题，正确率 60%，用时 00时04分20秒')).toBeVisible()
  const questionCards = page.getByRole('button', { name: /学生答案/ })
  await expect(questionCards).toHaveText([/学生答案：3.*参考答案：3.*重做：2.*正确/, /学生答案：35.*参考答案：34.*重做：2.*错误/, /学生答案：-.*参考答案：11.*重做：0.*未做答/])
  expect(await findTooSmallElements(page)).toEqual([])
  // A wrong answer opens with the student's answer, and a question without an answer opens with the right answer.
  for (const [index, answer] of [[1, '35'], [2, '11']] as const) {
    await questionCards.nth(index).click()
    await expect(page.getByRole('definition')).toHaveText(answer)
    await page.goBack()
  }
  await page.getByRole('tab', { name: '作业点评' }).click()
  expect(await findTooSmallElements(page)).toEqual([])
  await page.keyboard.press('Tab')
  await expect(comment(page)).toBeFocused()

  // Typed text is cut at the limit, and a message is shown. A saved phrase that is longer than the limit isn't
  // cut, but it can only be made shorter.
  await comment(page).fill(`${longPhrase}棒`)
  await expectMessage(page, '评语不能超过100个字')
  await expect(comment(page)).toHaveValue('好'.repeat(100))
  await button(page, '使用').click()
  await comment(page).press('End')
  await comment(page).pressSequentially('棒')
  await expect(comment(page)).toHaveValue(longPhrase)
  await comment(page).press('Backspace')
  await expect(comment(page)).toHaveValue(longPhrase.slice(1))

  await comment(page).fill(' 第二题再想一想 ')
  await button(page, '保存本条评语').click()
  await expectMessage(page, '保存成功')
  const savedPhrase = page.getByRole('listitem').filter({ hasText: '第二题再想一想' })
  await expect(savedPhrase).toBeInViewport({ ratio: 0.9 })
  await comment(page).fill('')
  await savedPhrase.getByText('使用').click()
  await simulateFailure(page, '/studentHomework/submitComment', { code: 1 })
  await button(page, '发送评语').click()
  await expectMessage(page, '测试：请求被拒绝')

  // The comment isn't sent yet, so every way to leave the screen opens a confirm dialog.
  for (const leaveScreen of [() => button(page, '返回上一页').click(), () => button(page, '首页').click(), () => page.goBack()]) {
    await leaveScreen()
    await button(page, '取消').click()
    await expect(comment(page)).toHaveValue('第二题再想一想')
  }
  await button(page, '发送评语').click()
  await expectMessage(page, '点评成功')
  await savedPhrase.getByText('删除').click()
  await expect(savedPhrase).toHaveCount(0)
  await button(page, '返回上一页').click()
  // If the phrases moved the text field, a tap on the field could delete a phrase or send the comment.
  for (const phrases of [[], Array.from({ length: 9 }, (_, id) => ({ id, content: '很好' }))]) {
    await page.route('**/getCommonPhrasesList*', route => route.fulfill({ json: { code: 0, data: { list: phrases } } }))
    const releasePhrases = await pauseRequests(page, '**/getCommonPhrasesList*')
    await homeworkRow.getByText('已评').click()
    await expect(comment(page)).toHaveValue('第二题再想一想')
    const fieldPosition = await comment(page).boundingBox()
    releasePhrases()
    await expect(page.getByText(phrases.length ? '很好' : /^写好评语后/).first()).toBeVisible()
    expect(await comment(page).boundingBox()).toEqual(fieldPosition)
    await button(page, '返回上一页').click()
  }

  await signIn(page, 'student1', `student/allResult/${id}`)
  await expect(page.getByText('老师评语：第二题再想一想')).toBeVisible()
})

test('the homework list shows only rows that match the selected dates and status, even after a failed request', async ({ page }) => {
  await submitHomework(page)
  await signIn(page, 'teacher1', 'teacher/chakanxuesheng')
  const secondStudent = page.getByRole('row').nth(2)
  const name = (await secondStudent.getByRole('cell').first().textContent())!.trim()
  await secondStudent.getByText('查看').click()
  await expect(page.getByRole('heading', { name: `${name}作业情况` })).toBeVisible()
  await page.goBack()
  await button(page, '查看').first().click()
  const homeworkRow = page.getByRole('row').filter({ hasText: '今天的作业' })
  await expect(homeworkRow).toBeVisible()
  await page.getByRole('listitem', { name: '第 2 页' }).click()
  await expect(homeworkRow).toBeHidden()
  await page.getByRole('listitem', { name: '第 1 页' }).click()
  await expect(homeworkRow).toBeVisible()
  // The automatic retries must fail, too. Otherwise they would remove wrong rows before this test looks for them.
  const listRequests = '**/studentHomework/list?*'
  await page.route(listRequests, route => route.fulfill({ status: 503 }))
  await page.getByText('全部', { exact: true }).locator('visible=true').click()
  await page.getByRole('option', { name: '已评' }).click()
  await expectMessage(page, '获取作业信息失败，请稍后再试！')
  await expect(homeworkRow).toBeHidden()
  await page.unroute(listRequests)

  // If the start date is later than the end date, the two dates are swapped.
  const dateButton = (name: string) => page.getByRole('button', { name }).locator('visible=true')
  const [startDate, endDate] = await Promise.all(['开始时间', '结束时间'].map(async name => (await dateButton(name).textContent())!.trim())) as [string, string]
  await dateButton('开始时间').click()
  const nextYear = Number(startDate.slice(0, 4)) + 1
  await page.getByText(`${nextYear}年`).click()
  await button(page, '确认').click()
  await expect(dateButton('开始时间')).toHaveText(endDate)
  await expect(dateButton('结束时间')).toHaveText(`${nextYear}${startDate.slice(4)}`)
  await expect(page.getByText('这段时间没有作业')).toBeVisible()
})
