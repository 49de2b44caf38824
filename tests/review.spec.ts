/** A teacher looks through the homework that was given. */
import type { Page } from '@playwright/test'
import { studentCalls } from '../src/config/service'
import { chains, publish, stateOf } from './givenHomework'
import { serviceAs, signIn } from './signIn'
import { expect, mishap, test, told } from './site'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const row = (page: Page, title: string) => page.getByRole('row').filter({ hasText: title })

test('a teacher opens the latest homework, sees who has done it, and reads its questions', async ({ page }) => {
  await signIn(page, 'teacher1')
  const cards = page.getByRole('article')
  await expect(cards).toHaveCount(3)
  await button(page, '下一页').click()
  await expect(page.getByRole('navigation', { name: '翻页' })).toHaveText(/^2 \//)
  const [title] = await cards.first().getByRole('heading').allTextContents()
  await cards.first().getByRole('button').click()
  await expect(page.getByRole('columnheader')).toHaveText(['学生', '完成时间', '错题数', '正确率', '作业点评'])
  const child = page.getByRole('row').nth(1)
  await child.getByText('未评').click()
  await expect(page.getByRole('tab', { name: '全部题目' })).toHaveAttribute('aria-selected', 'true')
  await expect(page.getByRole('textbox', { name: '老师评语' })).toBeInViewport({ ratio: 1 })
  await page.getByRole('tab', { name: '全部题目' }).press('Tab')
  await expect(page.getByRole('textbox', { name: '老师评语' })).toBeFocused()
  await page.getByRole('textbox', { name: '老师评语' }).fill('继续加油')
  await button(page, '发送评语').click()
  await expect(page.getByRole('alert').filter({ hasText: '点评成功' })).toBeVisible()
  await page.goBack()
  await expect(child).toContainText('已评')
  await button(page, '查看题目').click()
  await page.getByRole('button', { name: /^1 / }).first().click()
  await expect(page.getByRole('term')).toHaveText('答案：')

  // The phone's own key leads back one view at a time.
  for (const seen of [/题数：\d+ 题/, '完成时间', '最近作业']) {
    await page.goBack()
    await expect(page.getByText(seen).locator('visible=true').first()).toBeVisible()
  }
  await expect(cards.first()).toContainText(title!)
})

test('a comment that was begun keeps nobody who has been signed out beside it', async ({ page, context }) => {
  await signIn(page, 'teacher1')
  await page.getByRole('article').first().getByRole('button').click()
  await page.getByRole('row').nth(1).getByText(/未评|已评/).click()
  await page.getByRole('textbox', { name: '老师评语' }).fill('继续加油')
  const other = await context.newPage()
  await other.goto('/teacher/#/teacher/set')
  await button(other, '退出登陆').click()
  await expect(page).toHaveURL(/login$/)
})

test('a child that has got its comment no longer waits for one', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/chakanzuoye')
  const waiting = page.getByRole('row').filter({ hasText: /人[1-9]人/ }).first()
  const figure = waiting.getByRole('cell').nth(5)
  const before = Number.parseInt((await figure.textContent())!)
  await waiting.getByText('查看').click()
  await page.getByRole('row').filter({ hasText: '%' }).getByText('未评').first().click()
  await page.getByRole('textbox', { name: '老师评语' }).fill('继续加油')
  await button(page, '发送评语').click()
  await told(page, '点评成功')
  for (const seen of ['完成时间', '待评价']) {
    await page.goBack()
    await expect(page.getByText(seen).locator('visible=true').first()).toBeVisible()
  }
  await expect(figure).toHaveText(`${before - 1}人`)
})

test('a teacher finds homework by its state and by a name, gives one again and takes one back', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/chakanzuoye')
  await expect(page.getByRole('row')).toHaveCount(9)
  await button(page, '过期作业').click()
  await page.getByPlaceholder('请输入班级或学生姓名').fill('　没有这个人 ')
  await button(page, '搜索').click()
  await expect(page.getByRole('row')).toHaveCount(1)
  await page.getByPlaceholder('请输入班级或学生姓名').fill('')
  await button(page, '搜索').click()
  const title = '第7周 听数与写数'
  await mishap(page, '/homework/redoHomework', { code: 1 })
  await row(page, title).getByText('重做').click()
  await expect(page.getByRole('alert').filter({ hasText: '测试：请求被拒绝' })).toBeVisible()
  await row(page, title).getByText('重做').click()
  await expect(page.getByRole('alert').filter({ hasText: '已重新发布' })).toBeVisible()
  await row(page, title).first().getByText('撤销').click()
  await expect(page.getByRole('alert').filter({ hasText: '撤销成功' })).toBeVisible()
  await expect(page.getByRole('row').nth(1)).not.toContainText(title!)
})

/** Cards whose short answer is torn, or whose last line stands on the verdict. */
function clumsy(page: Page) {
  return page.getByRole('button', { name: /1,234,568/ }).evaluateAll(cards => cards.filter((card) => {
    const short = [...card.querySelectorAll('span')].filter(text => text.textContent!.trim() === '1,234,568')
    const [last, verdict] = [...card.children].slice(-2).map(line => line.getBoundingClientRect())
    return !short.length || short.some(text => text.offsetHeight > 2 * Number.parseFloat(getComputedStyle(text).fontSize)) || verdict!.top - last!.bottom < 2
  }).map(card => card.textContent))
}

/** Texts of a card that are cut where they stand. */
function cut(page: Page) {
  return page.getByRole('button', { name: /答案：/ }).locator('span:visible').evaluateAll(texts => texts
    .filter(text => text.scrollWidth > text.clientWidth + 1 || text.getBoundingClientRect().right > text.parentElement!.getBoundingClientRect().right)
    .map(text => text.textContent))
}

test('however long an answer is, both editions show it whole, and the question with it', async ({ page }) => {
  const drawn = Array.from({ length: 30 }, () => '123456')
  const total = (count: number) => `${123456 * count}`
  const drawing = chains('画珠训练', drawn)
  drawing.data = { exerciseMode: 'drawbead', calcType: 'drawbead', gameType: 'practice', numberOfQuestion: 1, options: { duration: 0 } }
  await publish(page, '很长的作业', chains('加法', ['987654321012', '1.2345'], ['1234567', '2']), drawing)
  const { homework, studentHomework } = await stateOf(page)
  const { id } = studentHomework.at(-1)!
  const answers = [['987654321013.2345', '1234568'], [drawn.map((_, at) => `${at < 29 ? 't' : 'f'}_${total(at + 1)}`).join('__')]]
  const child = await serviceAs(page, 'student1')
  for (const [at, task] of homework.at(-1)!.subHomework.entries()) {
    await child.ask(studentCalls.postStudentHomework, {
      duration: 9,
      correct_count: '0',
      incorrect_count: '1',
      sub_homework_id: `${task.id}`,
      student_homework_id: `${id}`,
      student_homework_content: { userAnswers: answers[at]!, userAnswers1: [] },
    })
  }

  for (const size of [{ width: 780, height: 360 }, { width: 1366, height: 768 }]) {
    await page.setViewportSize(size)
    await signIn(page, 'student1', `student/allResult/${id}`)
    await button(page, '查看错题').click()
    await button(page, '显示所有题目').click()
    await expect(page.getByRole('button', { name: /987,654,321,013.2345/ })).toBeVisible()
    expect(await cut(page)).toEqual([])
    expect(await clumsy(page)).toEqual([])

    await signIn(page, 'teacher1')
    await page.getByRole('article').first().getByRole('button').click()
    await page.getByRole('row').filter({ hasText: '未评' }).first().getByText('未评').click()
    await expect(page.getByRole('button', { name: /987,654,321,013.2345/ })).toBeVisible()
    expect(await cut(page)).toEqual([])
    expect(await clumsy(page)).toEqual([])
    await page.getByRole('button', { name: /123,456 \+/ }).click()
    const question = page.getByRole('main').getByText('123,456', { exact: true })
    await expect(question).toBeInViewport({ ratio: 0.99 })
  }
})

test('a child sees twelve digits on one line each, and below them how it went', async ({ page }) => {
  const numbers = ['987654321012', '-876543210987', '765432109876', '654321098765']
  await publish(page, '十二位的数', chains('加减法', numbers, numbers))
  const { homework, studentHomework } = await stateOf(page)
  const { id } = studentHomework.at(-1)!
  const child = await serviceAs(page, 'student1')
  await child.ask(studentCalls.postStudentHomework, {
    duration: 9,
    correct_count: '0',
    incorrect_count: '1',
    sub_homework_id: `${homework.at(-1)!.subHomework[0]!.id}`,
    student_homework_id: `${id}`,
    student_homework_content: { userAnswers: ['1531975318667'], userAnswers1: [] },
  })

  for (const size of [{ width: 568, height: 320 }, { width: 844, height: 390 }, { width: 1366, height: 768 }]) {
    await page.setViewportSize(size)
    await signIn(page, 'student1', `student/allResult/${id}`)
    await button(page, '查看错题').click()
    await button(page, '显示所有题目').click()
    for (const verdict of ['错误', '未做答'])
      await expect(page.getByText(verdict, { exact: true })).toBeInViewport({ ratio: 0.99 })
    expect(await page.getByText(/^[+-]?[\d,]+$/).evaluateAll(numbers => numbers
      .filter(number => number.clientHeight > 2 * Number.parseFloat(getComputedStyle(number).fontSize))
      .map(number => number.textContent))).toEqual([])
  }
  // What wasn't answered has no answer of the child's.
  await page.getByText('未做答', { exact: true }).click()
  await expect(page.getByText('答案：', { exact: true })).toBeVisible()
})
