/** A teacher's homework on its way to the children, on a phone and on a bad line. */
import type { Page } from '@playwright/test'
import { teacherCalls } from '../src/config/service'
import { answer, press } from './answering'
import { tooSmall } from './fingers'
import { oral, stateOf } from './givenHomework'
import { holdBack } from './line'
import { putAway } from './sight'
import { fillIn, serviceAs, signIn } from './signIn'
import { expect, mishap, saying, test, told } from './site'

test.use({ viewport: { width: 780, height: 360 } })

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const step = (page: Page) => page.locator('[aria-current=step]')
const gathered = (page: Page) => page.getByRole('article')

async function chooseWholeClass(page: Page) {
  await page.locator('.selectBox').click()
  await page.getByRole('option', { name: '启蒙一班' }).click()
  await expect(page.getByRole('option')).toHaveCount(0)
  await button(page, '全选').click()
}

test('a teacher puts three tasks together and publishes them; a child does them', async ({ page, browser, baseURL }) => {
  // The child answers every question of two drills.
  test.slow()
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await button(page, '下一步').click()
  await told(page, '请输入作业标题')
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  await button(page, '下一步').click()
  await told(page, '请选择班级')
  await chooseWholeClass(page)
  await expect(step(page)).toContainText('填写信息')
  expect(await tooSmall(page)).toEqual([])
  await button(page, '下一步').click()

  await button(page, '下一步').click()
  await told(page, '请先添加作业，才可进行下一步')
  expect(await tooSmall(page)).toEqual([])
  await button(page, '添加作业').click()
  await told(page, '不能生成零个n位数，请重新配置')
  const digits = page.getByRole('group', { name: '2位', exact: true })
  await digits.getByRole('button', { name: '增加' }).click()
  await digits.getByRole('button', { name: '增加' }).click()
  await button(page, '添加作业').click()
  await page.getByRole('tab', { name: '基本功' }).click()
  await button(page, '添加作业').click()
  await page.getByRole('tab', { name: '口述作业' }).click()
  await button(page, '添加作业').click()
  await told(page, '请输入作业内容才可添加作业')
  await page.getByPlaceholder('请输入家庭作业').fill('把口诀背给家长听')
  await button(page, '添加作业').click()
  await expect(gathered(page)).toHaveCount(3)

  // No questions, no next step; what was gathered stays.
  await mishap(page, '/comprehensive', { code: 1 })
  await button(page, '下一步').click()
  await told(page, '测试：请求被拒绝')
  await expect(gathered(page)).toHaveCount(3)
  await button(page, '下一步').click()
  await expect(page.getByText('（一） 加减综合')).toBeVisible()
  await expect(page.getByText('把口诀背给家长听')).toBeVisible()
  expect(await tooSmall(page)).toEqual([])

  // A try that fails leaves everything as it was.
  await mishap(page, '/homework/save', { lost: true })
  const before = (await stateOf(page)).homework.length
  await button(page, '确认布置').click()
  await told(page, '发布失败，请稍后再试！')
  expect(await saying(page, '网络连接失败，请检查网络').count()).toBe(0)
  await button(page, '确认布置').click()
  await expect(page.getByText('布置成功')).toBeVisible()
  expect((await stateOf(page)).homework.length).toBe(before + 1)

  const child = await browser.newPage({ baseURL })
  await child.clock.install()
  await signIn(child)
  await child.getByRole('article').filter({ hasText: '周末练习' }).getByRole('button').click()
  await expect(gathered(child)).toHaveText([/加减综合/, /基本功/, /口述作业/])
  for (const [at, { homework_content: task }] of (await stateOf(page)).homework.at(-1)!.subHomework.entries()) {
    await gathered(child).nth(at).getByRole('button').click()
    if (task.mode === 'kszy') {
      await press(child, '完成')
      continue
    }
    await answer(child, ...task.exercise.answers as string[])
    await expect(child.getByText('正确率：100%')).toBeVisible()
    await press(child, '返回', '确认')
    await expect(gathered(child).nth(at)).toContainText('已完成')
  }
  await expect(child.getByRole('img', { name: '分享海报' })).toBeVisible()
})

test('after a failure a teacher gives what is missing, or all of it anew', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await chooseWholeClass(page)
  await page.getByText('每天自动布置一次').click()
  const title = page.getByPlaceholder('请输入标题')
  const box = page.getByRole('dialog', { name: '提示' })
  /** Through the first two steps, with a new title or the old one. */
  async function toPreview(name?: string) {
    if (name)
      await title.fill(name)
    await button(page, '下一步').click()
    if (!await gathered(page).count()) {
      await page.getByRole('tab', { name: '口述作业' }).click()
      await page.getByPlaceholder('请输入家庭作业').fill('把口诀背给家长听')
      await button(page, '添加作业').click()
    }
    await button(page, '下一步').click()
    await expect(button(page, '确认布置')).toBeVisible()
  }

  // Today and tomorrow. In each row the first try fails at the second day, one way or another.
  type Fate = Parameters<typeof mishap>[2]
  const arrives: Fate = {}
  const rows: { name: string, fails: Fate[], list?: Fate[], change?: string, answer?: string, given: string[] }[] = [
    { name: '不改动', fails: [arrives, { code: 1 }], given: ['不改动 今天', '不改动 明天'] },
    { name: '只丢回复', fails: [arrives, { unheard: true }], list: [{ lost: true }], given: ['只丢回复 今天', '只丢回复 明天'] },
    { name: '没布置', fails: [{ status: 502 }], change: '改了标题', given: ['改了标题 今天', '改了标题 明天'] },
    { name: '布置其余', fails: [arrives, { code: 1 }], change: '其余', answer: '只布置其余', given: ['布置其余 今天', '其余 明天'] },
    { name: '布置一半', fails: [arrives, { unheard: true }], list: [{ lost: true }], change: '全部', answer: '全部重新布置', given: ['布置一半 今天', '布置一半 明天', '全部 今天', '全部 明天'] },
    { name: '读不到', fails: [arrives, { lost: true }], list: [{ lost: true }, { code: 1 }], answer: '再布置一次', given: ['读不到 今天', '读不到 明天'] },
  ]
  for (const { name, fails, list = [], change, answer, given } of rows) {
    await toPreview(name)
    const before = (await stateOf(page)).homework.length
    for (const fate of fails)
      await mishap(page, '/homework/save', fate)
    for (const fate of list)
      await mishap(page, '/homework/list', fate)
    await button(page, '确认布置').click()
    // Where the service names its reason, that is enough.
    await told(page, fails.at(-1)!.code ? '测试：请求被拒绝' : '发布失败，请稍后再试！')
    if (change) {
      await button(page, '上一步').click()
      await button(page, '上一步').click()
      await toPreview(change)
    }
    await button(page, '确认布置').click()
    if (answer) {
      await expect(box).toContainText(`“${name}”`)
      await box.getByRole('button', { name: answer }).click()
    }
    await expect(page.getByRole('heading', { name: '布置成功' })).toBeVisible()
    const [today] = (await stateOf(page)).homework.slice(before).map(({ start_time }) => start_time)
    expect((await stateOf(page)).homework.slice(before).map(work => `${work.title} ${work.start_time === today ? '今天' : '明天'}`)).toEqual(given)
    await button(page, '布置新作业').click()
  }
})

test('a homework in the making outlives its page and its teacher\'s session', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  await chooseWholeClass(page)
  await button(page, '下一步').click()
  await page.getByRole('tab', { name: '基本功' }).click()
  await button(page, '添加作业').click()
  await button(page, '下一步').click()
  await expect(page.getByRole('heading', { name: '周末练习' })).toBeVisible()
  const before = (await stateOf(page)).homework.length

  // A tablet has put the page away, and loads it again.
  await page.reload()
  await expect(page.getByRole('heading', { name: '周末练习' })).toBeVisible()

  // The service doesn't know her any more, and says so in two ways.
  for (const fate of [{ status: 401 }, { code: 50008 }]) {
    await mishap(page, '/homework/save', fate)
    await button(page, '确认布置').click()
    if (fate.code)
      await button(page, '重新登录').click()
    await expect(page).toHaveURL(/login$/)
    await fillIn(page, 'teacher1')
    await page.getByRole('checkbox').check()
    await button(page, '登陆').click()
    await button(page, '发布作业').click()
    await expect(page.getByRole('heading', { name: '周末练习' })).toBeVisible()
  }
  await button(page, '确认布置').click()
  await expect(page.getByRole('heading', { name: '布置成功' })).toBeVisible()
  expect((await stateOf(page)).homework).toHaveLength(before + 1)
})

test('a homework goes out whole and once, however its page ends meanwhile', async ({ page, browser, baseURL }) => {
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  await chooseWholeClass(page)
  await page.getByText('每天自动布置一次').click()
  await button(page, '下一步').click()
  await page.getByRole('tab', { name: '口述作业' }).click()
  const text = page.getByPlaceholder('请输入家庭作业')
  await text.fill('把口诀背给家长听')
  await button(page, '添加作业').click()
  await text.fill('背两遍')
  // What is typed is a part of it before it is added.
  await page.reload()
  await expect(text).toHaveValue('背两遍')
  await button(page, '添加作业').click()
  await expect(gathered(page)).toHaveCount(2)
  await button(page, '下一步').click()

  // The first day is answered. The second one arrives, and its reply is long in coming.
  const given = async () => (await stateOf(page)).homework.filter(({ title }) => title === '周末练习')
  await page.route('**/homework/save', async route => void await ((await given()).length ? route.fetch() : route.fallback()))
  await button(page, '确认布置').click()
  await expect.poll(given).toHaveLength(2)
  await page.reload()
  await expect(button(page, '确认布置')).toBeVisible()

  // What a tab has for itself goes with the browser.
  const next = await browser.newPage({ storageState: await page.context().storageState(), baseURL })
  await next.goto('/teacher/#/teacher/publishWork')
  await next.getByText('林小满').waitFor()
  await button(next, '确认布置').click()
  await expect(next.getByText('布置成功')).toBeVisible()
  expect((await given()).map(({ subHomework }) => subHomework.length)).toEqual([2, 2])
})

test('a homework is given once, though the service is still busy with it when its teacher confirms it again', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  await chooseWholeClass(page)
  await button(page, '下一步').click()
  await page.getByRole('tab', { name: '口述作业' }).click()
  await page.getByPlaceholder('请输入家庭作业').fill('把口诀背给家长听')
  await button(page, '添加作业').click()
  await button(page, '下一步').click()

  const first = page.waitForRequest('**/homework/save')
  await page.route('**/homework/save', () => {}, { times: 1 })
  await button(page, '确认布置').click()
  const request = await first
  const [data, headers] = [request.postDataJSON(), await request.allHeaders()]
  await page.reload()
  await button(page, '确认布置').click()
  await expect(page.getByText('布置成功')).toBeVisible()
  await page.request.post(request.url(), { data, headers })
  expect((await stateOf(page)).homework.filter(({ title }) => title === '周末练习')).toHaveLength(1)
})

test('a homework is kept that was begun before the service said whose it is', async ({ page }) => {
  await signIn(page, 'teacher1')
  // The page was loaded again while its teacher signed in.
  await page.goto('/api/_state')
  await page.evaluate(() => localStorage.setItem('beadwise-teacher', JSON.stringify({ ...JSON.parse(localStorage.getItem('beadwise-teacher')!), userInfo: {} })))
  const answer = await holdBack(page, '**/user/getInfo')
  await mishap(page, '/user/getInfo', { status: 503 })
  await page.goto('/teacher/#/teacher/publishWork')
  const title = page.getByPlaceholder('请输入标题')
  await title.fill('周末练习')
  answer()
  await expect(page.getByText('周敏老师')).toBeVisible()
  await expect(title).toHaveValue('周末练习')
  await page.reload()
  await expect(title).toHaveValue('周末练习')
})

test('also over plain http, where no page has locks, a homework in the making belongs to one tab', async ({ context, page }) => {
  await context.addInitScript(() => {
    Object.defineProperty(Navigator.prototype, 'locks', { value: undefined })
    // A page that sleeps hears nothing, and its timers wait.
    addEventListener('storage', event => document.hidden && event.stopImmediatePropagation())
    const { setTimeout } = window
    const later = (action: () => void, ms: number) => setTimeout(() => document.hidden ? later(action, 100) : action(), ms)
    Object.assign(window, { setTimeout: later })
  })
  const title = (tab: Page) => tab.getByPlaceholder('请输入标题')
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await title(page).fill('周末练习')

  const other = await context.newPage()
  // Out of sight, the timers of the first one run once a minute. On a busy machine it takes its time to answer.
  await other.addInitScript(() => {
    const { now } = Date
    const { setTimeout } = window
    Date.now = () => now() + 60_000
    Object.assign(window, { setTimeout: (action: () => void, ms = 0) => setTimeout(action, 5 * ms) })
  })
  await other.goto('/teacher/#/teacher/publishWork')
  await title(other).waitFor()
  await expect(other.getByRole('status')).toBeHidden()
  await expect(title(other)).toHaveValue('')

  await putAway(page)
  await other.reload()
  await expect(title(other)).toHaveValue('周末练习')
  await title(other).fill('下周练习')
  await putAway(page, false)
  await expect(title(page)).toHaveValue('')
  await title(page).fill('口算练习')
  await other.reload()
  await expect(title(other)).toHaveValue('下周练习')

  // It is left while it asks whose the homework is.
  await other.addInitScript(() => {
    const { setItem } = Storage.prototype
    Storage.prototype.setItem = function (key, text) {
      setItem.call(this, key, text)
      if (!text.endsWith('?') || sessionStorage.left)
        return
      sessionStorage.left = 'once'
      location.reload()
    }
  })
  await other.reload()
  await other.waitForFunction(() => sessionStorage.left)
  await expect(title(other)).toHaveValue('下周练习')
})

test('what is added to a full list is brought into sight, and said again each time', async ({ page }) => {
  const { ask } = await serviceAs(page, 'teacher1')
  await ask(teacherCalls.userTaskSave, { content: oral })
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  await chooseWholeClass(page)
  await button(page, '下一步').click()
  await page.getByRole('tab', { name: '基本功' }).click()
  const news = page.getByRole('alert').getByText('添加成功')
  await button(page, '添加作业').click()
  for (let count = 2; count <= 6; count++) {
    const before = await news.elementHandle()
    await button(page, '添加作业').click()
    await expect(gathered(page)).toHaveCount(count)
    await expect(gathered(page).last()).toBeInViewport({ ratio: 0.99 })
    // The words come again in the same place.
    await expect.poll(() => before!.evaluate(words => words.isConnected)).toBe(false)
    await expect(news).toHaveCount(1)
  }

  await button(page, '收藏').click()
  await gathered(page).first().getByRole('button', { name: '添加作业' }).click()
  await button(page, '自选').click()
  await expect(gathered(page)).toHaveCount(7)
  await expect(gathered(page).last()).toBeInViewport({ ratio: 0.99 })
})

test('a task that was given once is given again, as it was or changed', async ({ page }) => {
  const { ask } = await serviceAs(page, 'teacher1')
  await ask(teacherCalls.userTaskSave, { content: oral })
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  await chooseWholeClass(page)
  await button(page, '下一步').click()

  await mishap(page, '/userTask/list', { status: 503 })
  await button(page, '收藏').click()
  await told(page, '获取作业记录列表失败，请稍后再试！')
  await expect(page.getByText('布置过的作业会留在这里')).toBeHidden()
  await button(page, '自选').click()
  // The second tap of a hurried hand doesn't lead back.
  await button(page, '收藏').dblclick()
  const saved = gathered(page).first()
  await saved.getByRole('button', { name: '修改标题' }).click()
  const dialog = page.getByRole('dialog', { name: '修改标题' })
  await dialog.getByLabel('标题').fill(' ')
  await dialog.getByRole('button', { name: '确认' }).click()
  await told(page, '标题不能为空')
  await dialog.getByLabel('标题').fill('背口诀')
  await mishap(page, '/userTask/update', { code: 1 })
  await dialog.getByRole('button', { name: '确认' }).click()
  await expect(dialog.getByLabel('标题')).toHaveValue('背口诀')
  await dialog.getByRole('button', { name: '确认' }).click()
  await told(page, '修改成功')
  await expect(saved).toContainText('背口诀')

  await saved.getByRole('button', { name: '添加作业' }).click()
  await saved.getByRole('button', { name: /背口诀/ }).click()
  await page.getByPlaceholder('请输入家庭作业').fill('背两遍')
  await page.locator('footer').getByRole('button', { name: '添加作业' }).click()
  await button(page, '自选').click()
  await expect(gathered(page)).toHaveCount(2)
  await expect(gathered(page).last()).toContainText('背两遍')
  await expect(gathered(page).first()).toContainText('把口诀背给家长听')
  await button(page, '添加作业').click()
  await expect(gathered(page)).toHaveCount(3)
  await gathered(page).nth(1).getByRole('button', { name: '删除' }).dblclick()
  await expect(gathered(page)).toHaveCount(2)

  await button(page, '收藏').click()
  await saved.getByRole('button', { name: '删除' }).click()
  const question = page.getByRole('dialog', { name: '删除作业' })
  await mishap(page, '/userTask/delete', { code: 1 })
  await question.getByRole('button', { name: '确认' }).click()
  await told(page, '测试：请求被拒绝')
  await question.getByRole('button', { name: '确认' }).click()
  await expect(question).toBeHidden()
  await expect(saved).not.toContainText('背口诀')

  // Whoever looks at the questions and comes back finds the step as it was.
  await page.getByRole('tab', { name: '基本功' }).click()
  await button(page, '下一步').click()
  await button(page, '上一步').click()
  await expect(page.getByRole('tab', { name: '基本功' })).toHaveAttribute('aria-selected', 'true')
  await button(page, '自选').click()

  await button(page, '首页').click()
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  await expect(gathered(page)).toHaveCount(2)
  await button(page, '首页').click()
  await page.getByRole('dialog').getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('最近作业')).toBeVisible()
})

test.describe('after a number was typed', () => {
  test.use({ hasTouch: true })

  test('what is pressed is clicked, though the rows that the number brings move it', async ({ page }) => {
    await signIn(page, 'teacher1', 'teacher/publishWork')
    await page.getByPlaceholder('请输入标题').fill('周末练习')
    await chooseWholeClass(page)
    await button(page, '下一步').click()
    const choice = (name: string) => page.getByRole('radio', { name, exact: true })
    const stepper = (name: string) => page.getByRole('group', { name, exact: true })
    const longest = stepper('最大').getByRole('spinbutton')
    await choice('小数训练').click()

    await longest.fill('3')
    await choice('竞技').click()
    await expect(choice('竞技')).toBeChecked()
    await expect(stepper('3位')).toBeVisible()
    await longest.fill('')
    await choice('闯关').tap()
    await expect(choice('闯关')).toBeChecked()
    await expect(stepper('3位')).toBeHidden()

    // A finger's step comes before the field is left by itself, and nothing else is hit where the button was.
    await longest.fill('3')
    await stepper('展示时长').getByLabel('增加').tap()
    await expect(stepper('展示时长').getByRole('spinbutton')).toHaveValue('6.1')
    await expect(stepper('3位')).toBeVisible()
    await expect(page.getByRole('option')).toHaveCount(0)
    await stepper('最小').getByRole('spinbutton').fill('4')
    await stepper('最大').getByLabel('增加').tap()
    await expect(longest).toHaveValue('5')

    // The shortest goes up with the longest, and is typed over all the same.
    await longest.fill('9')
    await stepper('最小').getByRole('spinbutton').click()
    await page.keyboard.type('8')
    await expect(stepper('最小').getByRole('spinbutton')).toHaveValue('8')

    await longest.fill('6')
    await button(page, '添加作业').click()
    await longest.fill('8')
    await gathered(page).getByRole('button').first().click()
    await expect(longest).toHaveValue('6')
  })
})
