import type { Page } from '@playwright/test'
import { holdBack } from '../line'
import { expect, mishap, test, told } from '../site'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const menu = (page: Page) => page.getByRole('button', { name: '珠算应用' })
const cards = (page: Page) => page.getByRole('button', { name: /答案：/ })

async function press(page: Page, ...names: string[]) {
  for (const name of names)
    await button(page, name).click()
}

/** Answers one question of each of the two tasks, and lets the time run out. */
const doHomework = (page: Page) => press(page, '答对', '时间到', '答错', '时间到')

/** What the service keeps of a student's runs. */
async function kept(page: Page) {
  const { studentHomework, stageRuns } = await (await page.request.get('/api/_state')).json()
  return { homework: studentHomework.flatMap((one: { submissions: unknown[] }) => one.submissions), stages: stageRuns }
}

/** What happens to the next homework that is handed in. */
const mishaps = { refused: { code: 1 }, lost: { lost: true } } as const
const handingIn = (page: Page, what: keyof typeof mishaps) => mishap(page, '/student/homework/save', mishaps[what])

test.beforeEach(async ({ page }) => {
  await page.clock.install()
  await page.goto('/tests/practice/index.html#/set')
  await page.evaluate(() => location.hash = '#/host')
})

test('a child sees what was wrong, looks at it, and does it again', async ({ page }) => {
  await press(page, '练习')
  await expect(menu(page)).not.toBeInViewport()
  await press(page, '答对', '答错', '答对')
  await expect(page.getByRole('heading', { name: '第二项' })).toBeVisible()
  await press(page, '答对')

  await expect(menu(page)).toBeInViewport()
  await expect(page.getByRole('heading', { name: '继续加油哦！' })).toBeVisible()
  await expect(page.getByText('共 4 题，做对 3 题，做错 1题，正确率：75%，用时00时00分20秒')).toBeVisible()
  await expect(cards(page)).toHaveText([/12\+3=.*15.*正确/, /40-8=[^\n\r0\u2028\u2029]*0.*错误/, /5\+6\+7=.*正确/, /1\+1=.*正确/])

  await press(page, '显示所有错题')
  await cards(page).click()
  await expect(page.getByText('我的答案：')).toBeVisible()
  await press(page, '查看珠算演示')
  await expect(page.locator('canvas')).toBeVisible()
  await page.setViewportSize({ width: 667, height: 375 })
  await expect.poll(async () => {
    const [abacus, clear] = await Promise.all([page.locator('.canvas-abacus').boundingBox(), button(page, '清盘').boundingBox()])
    return abacus!.y + abacus!.height <= clear!.y
  }).toBe(true)
  await press(page, '指法演示')
  await expect(page.getByText('请等待算盘动画结束')).toBeVisible()
  await press(page, '返回上一页', '返回上一页')
  await expect(page.getByRole('heading', { name: '我的错题' })).toBeVisible()

  await press(page, '错题重做')
  await expect(page.getByText('第1题，共1题')).toBeVisible()
  await press(page, '答对')
  await expect(page.getByRole('heading', { name: '你太优秀了！' })).toBeVisible()
  await expect(cards(page)).toHaveCount(4)
  await expect(button(page, '错题重做')).toBeHidden()
})

test('leaving asks first, with or without a line; the menu comes back by every way out', async ({ page, context }) => {
  await press(page, '练习')
  await expect(button(page, '离开')).toBeVisible()
  await context.setOffline(true)
  await press(page, '离开', '取消')
  await press(page, '答对', '离开', '确认')
  await context.setOffline(false)
  await expect(page.getByText('半途而废')).toBeVisible()
  await expect(menu(page)).toBeInViewport()

  await press(page, '练习')
  await expect(menu(page)).not.toBeInViewport()
  await page.goBack()
  await press(page, '取消')
  await press(page, '离开')
  await expect(page.getByRole('dialog')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('dialog')).toBeHidden()
  await page.evaluate(() => location.hash = '#/personal')
  await press(page, '取消')
  await expect(page).toHaveURL(/host/)
  await press(page, '答对')
  await page.goBack()
  await press(page, '确认')
  await expect(button(page, '练习')).toBeVisible()
  await expect(menu(page)).toBeInViewport()

  // The drill may end while it is asked, and then there is nothing left to answer.
  await press(page, '练习', '离开')
  await expect(page.getByRole('dialog')).toBeVisible()
  await button(page, '时间到').dispatchEvent('click')
  await expect(page.getByText('第1题，共1题')).toBeVisible()
  await button(page, '时间到').dispatchEvent('click')
  await expect(button(page, '重做一次')).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden()
  await press(page, '返回', '确认')

  await page.goBack()
  await expect(page.getByText('别的页面')).toBeVisible()
})

test('a finished homework leads to its result, unless the child looks at the questions', async ({ page }) => {
  const before = (await kept(page)).homework.length
  await press(page, '作业')
  await doHomework(page)
  await expect(page.getByText('用时00时00分40秒')).toBeVisible()
  await press(page, '显示所有错题')
  await page.clock.fastForward(3500)

  await press(page, '重做一次')
  await doHomework(page)
  await page.locator('.result .cards button').first().click()
  await page.clock.fastForward(3500)
  await expect(page.getByText('我的答案')).toBeVisible()
  await press(page, '返回上一页')

  await press(page, '重做一次')
  await doHomework(page)
  // The earlier runs of both tasks count.
  await expect(page.getByText('用时00时02分00秒')).toBeVisible()
  // A question that is open is answered first.
  await press(page, '返回')
  await page.clock.fastForward(3000)
  await expect(page).toHaveURL(/host/)
  await press(page, '取消')
  await expect(page.getByText('别的页面')).toBeVisible()
  expect((await kept(page)).homework.slice(before)).toHaveLength(6)
})

for (const what of ['refused', 'lost'] as const) {
  test(`a ${what} homework is told, stays on show and is handed in with the next run`, async ({ page }) => {
    const before = (await kept(page)).homework.length
    await handingIn(page, what)
    await press(page, '作业')
    await doHomework(page)
    await expect(page.getByText('提交用户数据失败!')).toBeVisible()
    await expect(cards(page).filter({ hasText: '错误' })).toHaveCount(1)
    expect((await kept(page)).homework).toHaveLength(before)

    await press(page, '错题重做')
    await press(page, '时间到', '时间到')
    await expect(cards(page).filter({ hasText: '正确' })).toHaveCount(1)
    await expect.poll(async () => (await kept(page)).homework.length).toBe(before + 2)
  })
}

test('what was not taken is sent again, and nothing twice', async ({ page }) => {
  const before = (await kept(page)).homework.length
  await mishap(page, '/student/homework/save', {})
  await handingIn(page, 'refused')
  await press(page, '作业')
  await doHomework(page)
  await expect(page.getByText('成绩还没有提交')).toBeVisible()
  await page.clock.fastForward(3500)
  // The menu is there, but doesn't take the result away unasked.
  await menu(page).click()
  await expect(page.getByRole('dialog')).toContainText('成绩还没有提交')
  await press(page, '取消')

  // Now the reply is lost, not the result.
  await page.route('**/student/homework/save', async (route) => {
    await route.fetch()
    await route.abort()
  }, { times: 1 })
  await press(page, '重新提交')
  await expect.poll(async () => (await kept(page)).homework.length).toBe(before + 2)
  await expect(button(page, '重新提交')).toBeHidden()
  await expect(page.getByText('用时00时00分40秒')).toBeVisible()
  expect((await kept(page)).homework).toHaveLength(before + 2)
})

test('a late reply pulls nobody anywhere', async ({ page }) => {
  const arrive = await holdBack(page, '**/student/homework/save')
  const before = (await kept(page)).homework.length
  await press(page, '作业')
  await doHomework(page)
  await expect(page.getByRole('status')).toBeVisible()
  await page.goBack()
  await press(page, '确认')
  await expect(button(page, '作业')).toBeVisible()
  await expect(page.getByRole('status')).toBeHidden()
  arrive()
  await expect.poll(async () => (await kept(page)).homework.length).toBe(before + 2)
  await page.clock.fastForward(3500)
  await expect(page).toHaveURL(/host/)
})

test('a drill that can\'t begin says so and leads back', async ({ page }) => {
  await press(page, '坏了的练习')
  await told(page, '这个练习打不开，请告诉老师')
  await press(page, '练习', '答对')
  await expect(page.getByText('第2题，共3题')).toBeVisible()
})

test('a stage earns its stars', async ({ page }) => {
  await press(page, '闯关', '答对', '答对', '答对', '答错')
  await expect(page.getByText('正确率：75%')).toBeVisible()
  await expect.poll(async () => (await kept(page)).stages.at(-1)).toMatchObject({ correct_count: 3, incorrect_count: 1, duration: 20 })

  const before = (await kept(page)).stages.length
  for (const arrives of [true, false]) {
    await page.route('**/studentThrough/save', async (route) => {
      if (arrives)
        await route.fetch()
      await route.abort()
    }, { times: 1 })
    await press(page, '重做一次', '答对', '答对', '答对', '答对')
    // What became of it is looked up at once.
    await expect(page.getByRole('status')).toBeHidden()
    if (!arrives)
      await press(page, '重新提交')
    await expect(page.getByText('成绩还没有提交')).toBeHidden()
  }
  expect((await kept(page)).stages).toHaveLength(before + 2)
})
