/** A teacher looks after one child, on the smallest phone that is still sold and on a bad line. */
import type { Page } from '@playwright/test'
import { studentCalls } from '../src/config/service'
import { tooSmall } from './fingers'
import { chains, oral, publish, stateOf } from './givenHomework'
import { serviceAs, signIn } from './signIn'
import { expect, mishap, test, told } from './site'

test.use({ viewport: { width: 780, height: 360 } })

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true')
const comment = (page: Page) => page.getByRole('textbox', { name: '老师评语' })

/** The child answers the first two of three questions, the second one wrongly, and gives its talk. */
async function handIn(page: Page) {
  await publish(page, '今天的作业', chains('加法', ['1', '2'], ['30', '4'], ['5', '6']), oral)
  const { homework, studentHomework } = await stateOf(page)
  const { id } = studentHomework.at(-1)!
  const { ask } = await serviceAs(page, 'student1')
  for (const [at, task] of homework.at(-1)!.subHomework.entries()) {
    await ask(studentCalls.postStudentHomework, {
      duration: 65,
      correct_count: '1',
      incorrect_count: at ? '0' : '2',
      sub_homework_id: String(task.id),
      student_homework_id: String(id),
      student_homework_content: { userAnswers: at ? [] : ['3', '35'], userAnswers1: [] },
    })
  }
  return id
}

test('a teacher finds what a child has handed in and comments with a kept phrase, and the child reads it', async ({ page }) => {
  const id = await handIn(page)
  const { accounts } = await stateOf(page)
  const { name } = accounts.find(({ account }) => account === 'student1')!
  await signIn(page, 'teacher1', 'teacher/chakanxuesheng')
  await expect(page.getByRole('row')).toHaveCount(7)
  await page.getByPlaceholder('请输入班级或学生姓名').fill(`\u3000${name} `)
  await button(page, '搜索').click()
  await expect(page.getByRole('row')).toHaveCount(2)
  expect(await tooSmall(page)).toEqual([])

  await mishap(page, '/student/detail', { status: 503 })
  await button(page, '查看').click()
  await told(page, '获取作业信息失败，请稍后再试！')
  await button(page, '查看').click()
  await expect(page.getByRole('heading', { name: `${name}作业情况` })).toBeVisible()
  expect(await tooSmall(page)).toEqual([])

  const work = page.getByRole('row').filter({ hasText: '今天的作业' })
  // Midnight may have come since then.
  await expect(work).toContainText(/今天的作业\s*4\s*50%\s*(?:今天|昨天)/)
  const long = '好'.repeat(120)
  await page.route('**/getCommonPhrasesList*', route => route.fulfill({ json: { code: 0, data: { list: [{ id: 1, content: long }] } } }), { times: 1 })
  await work.getByText('查看').click()
  await expect(page.getByText('共做题 2 题，错 2 题，正确率 50%，用时 00时02分10秒')).toBeVisible()
  const cards = page.getByRole('button', { name: /学生答案/ })
  await expect(cards).toHaveText([/学生答案：3.*参考答案：3.*重做：1.*正确/, /学生答案：35.*参考答案：34.*重做：1.*错误/, /学生答案：-.*参考答案：11.*重做：0.*未做答/])
  expect(await tooSmall(page)).toEqual([])
  await cards.nth(1).click()
  await expect(page.getByRole('definition')).toHaveText('35')
  await page.goBack()
  await page.getByRole('tab', { name: '作业点评' }).click()
  expect(await tooSmall(page)).toEqual([])
  await page.keyboard.press('Tab')
  await expect(comment(page)).toBeFocused()

  // What is too long is refused aloud. A longer one that is there already stays whole, and can be made shorter.
  await comment(page).fill(`${long}棒`)
  await told(page, '评语不能超过100个字')
  await expect(comment(page)).toHaveValue('好'.repeat(100))
  await button(page, '使用').click()
  await comment(page).press('End')
  await comment(page).pressSequentially('棒')
  await expect(comment(page)).toHaveValue(long)
  await comment(page).press('Backspace')
  await expect(comment(page)).toHaveValue(long.slice(1))

  await comment(page).fill(' 第二题再想一想 ')
  await button(page, '保存本条评语').click()
  await told(page, '保存成功')
  await expect(page.getByRole('listitem').filter({ hasText: '第二题再想一想' })).toBeInViewport({ ratio: 0.9 })
  await comment(page).fill('')
  await page.getByRole('listitem').filter({ hasText: '第二题再想一想' }).getByText('使用').click()
  await mishap(page, '/studentHomework/submitComment', { code: 1 })
  await button(page, '发送评语').click()
  await told(page, '测试：请求被拒绝')

  // Nobody leaves a comment behind unasked, by whatever way.
  for (const leave of [() => button(page, '返回上一页').click(), () => button(page, '首页').click(), () => page.goBack()]) {
    await leave()
    await button(page, '取消').click()
    await expect(comment(page)).toHaveValue('第二题再想一想')
  }
  await button(page, '发送评语').click()
  await told(page, '点评成功')
  await button(page, '返回上一页').click()
  await expect(work).toContainText('已评')

  await signIn(page, 'student1', `student/allResult/${id}`)
  await expect(page.getByText('老师评语：第二题再想一想')).toBeVisible()
})

test('only the rows of the days and the state that were chosen last are on show', async ({ page }) => {
  await handIn(page)
  await signIn(page, 'teacher1', 'teacher/chakanxuesheng')
  await button(page, '查看').first().click()
  await expect(page.getByRole('row').filter({ hasText: '今天的作业' })).toBeVisible()
  await mishap(page, '/studentHomework/list', { status: 503 })
  await page.getByText('全部', { exact: true }).locator('visible=true').click()
  await page.getByRole('option', { name: '已评' }).click()
  await told(page, '获取作业信息失败，请稍后再试！')
  await expect(page.getByText('今天的作业')).toBeHidden()

  // A first day after the last one changes places with it.
  const day = (name: string) => page.getByRole('button', { name }).locator('visible=true')
  const [first, last] = await Promise.all(['开始时间', '结束时间'].map(async name => (await day(name).textContent())!.trim())) as [string, string]
  await day('开始时间').click()
  const nextYear = Number(first.slice(0, 4)) + 1
  await page.getByText(`${nextYear}年`).click()
  await button(page, '确认').click()
  await expect(day('开始时间')).toHaveText(last)
  await expect(day('结束时间')).toHaveText(`${nextYear}${first.slice(4)}`)
  await expect(page.getByText('这段时间没有作业')).toBeVisible()
})
