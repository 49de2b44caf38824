/** Going back, and a tap too many, on screens whose views take each other's place. */
import type { Page } from '@playwright/test'
import { teacherCalls } from '../src/config/service'
import { chains, publish } from './givenHomework'
import { holdBack, replaceProgram } from './line'
import { serviceAs, signIn } from './signIn'
import { expect, mishap, test } from './site'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })

test('the back key and the arrow lead one view back; a second tap leads nowhere', async ({ page }) => {
  await signIn(page)
  await button(page, '心算闯关').click()
  await page.getByRole('listitem').getByRole('button').first().dblclick()
  await expect(page.getByText('快速通关')).toBeVisible()
  await page.goBack()
  await expect(heading(page, '心算闯关')).toBeVisible()
  await page.goBack()

  await expect(page.getByRole('article')).toHaveCount(3)
  await button(page, '下一页').click()
  await page.getByRole('article').filter({ hasText: '口算热身' }).getByRole('button').dblclick()
  await expect(heading(page, '口算热身')).toBeVisible()
  // Whoever leaves by the menu doesn't find the entry of the view on the way back.
  await button(page, '设置').click()
  await expect(page).toHaveURL(/set$/)
  await page.goBack()
  await expect(page.getByRole('navigation', { name: '翻页' })).toHaveText('2 / 2')

  await button(page, '过往作业').click()
  const secondPage = page.getByRole('listitem').filter({ hasText: /^2$/ })
  await secondPage.click()
  await page.getByRole('row').filter({ hasText: '第1周' }).getByRole('button').click()
  await button(page, '查看错题').click()
  await expect(heading(page, '我的错题')).toBeVisible()
  await page.goBack()
  await expect(button(page, '查看错题')).toBeVisible()
  await button(page, '返回上一页').dblclick()
  await expect(secondPage).toHaveAttribute('aria-current', 'true')
  await page.goBack()
  await expect(page.getByRole('navigation', { name: '翻页' })).toHaveText('2 / 2')
})

for (const [account, screens] of [
  ['student1', [
    ['pastWork', 'homework/list', '第3周'],
    ['oneLessonOnePractice', 'through/list', '进度：'],
    ['personal', 'awardList', '登录天数'],
    ['myWork', 'homework/list', '截止时间'],
  ]],
  ['teacher1', [
    ['chakanxuesheng', 'student/list', '林小满'],
    ['banjiguanli', 'classes/index', '启蒙一班'],
    ['rewardManage', 'getRewardList', '删除'],
    ['chakanzuoye', 'homework/list', '撤销'],
    ['home', 'homework/list', '人未完成'],
    ['publishWork', 'classes/index', '选好班级，再勾选学生'],
  ]],
] as const) {
  test(`no screen of ${account} takes what didn't come for nothing, and it comes by itself`, async ({ page }) => {
    const unread = page.getByText('暂时没有读到，会自动再试')
    const edition = account.slice(0, -1)
    await signIn(page, account, `${edition}/set`)
    for (const [screen, call, content] of screens) {
      await page.route(`**/*${call}*`, route => route.abort())
      await page.evaluate(address => location.hash = address, `/${edition}/${screen}`)
      await expect(unread.first()).toBeVisible()
      await expect(page.getByText('最近没有作业哦 ~')).toBeHidden()
      await page.unroute(`**/*${call}*`)
      await expect(page.getByText(content).or(page.getByLabel(content)).first()).toBeVisible()
      await expect(unread).toHaveCount(0)
    }
  })
}

test('whoever taps the marked menu entry doesn\'t wait until a list is asked for by itself', async ({ page }) => {
  const send = await holdBack(page, '**/homework/list?*')
  await page.route('**/homework/list?*', route => route.abort(), { times: 1 })
  await signIn(page)
  await expect(page.getByRole('alert').getByText('获取我的作业失败，请稍后再试！')).toBeVisible()
  await expect(page.getByRole('status', { name: '加载中' })).toBeHidden()
  await button(page, '我的作业').click()
  // Only what somebody waits for covers the page.
  await expect(page.getByRole('status', { name: '加载中' })).toBeVisible()
  send()
  await expect(page.getByRole('article')).toHaveCount(3)
})

test.describe('with a finger', () => {
  test.use({ viewport: { width: 1366, height: 768 }, hasTouch: true })

  test('the second tap of a double tap never meets the next row, and sends nothing twice', async ({ page }) => {
    const { ask } = await serviceAs(page, 'teacher1')
    const total = async () => (await ask(teacherCalls.homeworkList, { page: 1, limit: 100 })).list.total
    const touch = await page.context().newCDPSession(page)
    await signIn(page, 'teacher1', 'teacher/chakanzuoye')

    for (const [name, change] of [['重做', 1], ['撤销', -1]] as const) {
      for (const gap of [80, 200, 400]) {
        const before = await total()
        const target = page.getByRole('row').nth(1).getByRole('button', { name })
        await target.hover()
        const { x, y } = (await target.boundingBox())!
        // The browser is told when it happened, since a busy machine is late.
        const now = Date.now()
        for (const time of [now, now + gap]) {
          await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 5, y: y + 5 }], timestamp: time / 1000 })
          await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp: time / 1000 })
        }
        await expect.poll(total, `${name}, ${gap} ms`).toBe(before + change)
        // Long enough for another one to be sent.
        await page.waitForTimeout(1000)
        expect(await total(), `${name}, ${gap} ms`).toBe(before + change)
      }
    }
  })

  test('whoever taps on and on is heard, and so is the next card', async ({ page }) => {
    await signIn(page)
    const { x, y } = (await page.getByRole('article').first().getByRole('button').boundingBox())!
    for (const gap of [250, 330, 450]) {
      await button(page, '设置').tap()
      await expect(page).toHaveURL(/set$/)
      await page.waitForTimeout(500)

      await button(page, '我的作业').tap()
      const opened = button(page, '返回上一页')
      await expect(async () => {
        await page.touchscreen.tap(x + 5, y + 5)
        await page.waitForTimeout(gap)
        expect(await opened.isVisible(), `every ${gap} ms`).toBe(true)
      }).toPass({ intervals: [0], timeout: 60_000 })
    }

    await button(page, '珠算应用').tap()
    await button(page, '影像连连看').tap()
    await button(page, '1位数').tap()
    const cards = page.locator('.board button')
    await expect(cards).toHaveCount(12)
    await cards.first().tap()
    await expect(cards.first()).toHaveAttribute('aria-pressed', 'true')
    // A wrong partner, or the right one: in both cases neither waits any more.
    await cards.nth(1).tap()
    await expect(cards.first()).not.toHaveAttribute('aria-pressed', 'true')
  })
})

test.describe('on a small phone', () => {
  test.use({ viewport: { width: 780, height: 360 } })

  test('a list is found again where it was left, asked for again, and ends on its last page when it has shrunk', async ({ page }) => {
    const pageNumber = (at: number) => page.getByRole('listitem', { name: `第 ${at} 页`, exact: true })
    const row = (title: string) => page.getByRole('row').filter({ hasText: title })
    await signIn(page)
    await expect(page.getByRole('article')).toHaveCount(3)
    await mishap(page, '/homework/list', { status: 503 })
    await button(page, '过往作业').click()
    await expect(page.getByRole('alert').getByText('获取过往作业失败，请稍后再试！')).toBeVisible()
    await pageNumber(1).click()
    await expect(row('第3周')).toHaveCount(1)
    // Pages can be turned faster than they are read.
    for (const at of [2, 1]) {
      await pageNumber(at).click({ force: true })
      await expect(pageNumber(at)).toHaveAttribute('aria-current', 'true')
    }

    await row('第3周').getByRole('button').click()
    await expect(button(page, '查看错题')).toBeVisible()
    await page.goBack()
    await expect(row('第3周')).toBeInViewport()

    const { ask } = await serviceAs(page, 'teacher1')
    const { list } = await ask(teacherCalls.homeworkList, { page: 1, limit: 100 })
    for (const { id } of list.data.filter(({ title }) => title.startsWith('第1周')))
      await ask(teacherCalls.homeworkCancel, { id })
    await pageNumber(2).click()
    await expect(pageNumber(1)).toHaveAttribute('aria-current', 'true')
    await expect(pageNumber(2)).toBeHidden()
    await expect(row('第3周')).toHaveCount(1)
  })
})

test('the back key closes a dialog, and leaves what is below', async ({ page }) => {
  await signIn(page, 'student1', 'student/set')
  for (const name of ['修改密码', '《隐私权政策》']) {
    await button(page, name).click()
    await expect(page.getByRole('dialog')).toBeVisible()
    await page.goBack()
    await expect(page.getByRole('dialog')).toBeHidden()
    await expect(page).toHaveURL(/set$/)
  }
})

test('the back key meets what lies on top: a question, what is being sent, and the view last', async ({ page }) => {
  const question = page.getByRole('dialog').filter({ hasText: '请确认' })
  const step = page.locator('[aria-current=step]')
  await signIn(page, 'teacher1', 'teacher/home')
  await button(page, '奖状管理').click()
  const certificates = page.getByRole('button', { name: /^删除/ })
  await expect(certificates).toHaveCount(5)
  await certificates.first().click()
  await expect(question).toBeVisible()
  await page.goBack()
  await expect(question).toBeHidden()
  await expect(page).toHaveURL(/rewardManage$/)
  await expect(certificates).toHaveCount(5)

  await button(page, '发布作业').click()
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  for (const answer of ['', '取消']) {
    await page.goBack()
    await expect(question).toBeVisible()
    await expect(page).toHaveURL(/publishWork$/)
    await (answer ? question.getByRole('button', { name: answer }).click() : page.goBack())
    await expect(question).toBeHidden()
    await expect(page.getByPlaceholder('请输入标题')).toHaveValue('周末练习')
  }
  // A tap on the marked entry of the menu wipes nothing either.
  await button(page, '发布作业').click()
  await expect(page.getByPlaceholder('请输入标题')).toHaveValue('周末练习')

  await page.locator('.selectBox').click()
  await page.getByRole('option', { name: '启蒙一班' }).click()
  await button(page, '全选').click()
  await button(page, '下一步').click()
  await page.getByRole('tab', { name: '基本功' }).click()
  await button(page, '添加作业').dblclick()
  await expect(page.getByRole('article')).toHaveCount(1)
  await button(page, '下一步').click()
  const send = await holdBack(page, '**/homework/save')
  await button(page, '确认布置').click()
  for (let press = 0; press < 3; press++) {
    await page.waitForTimeout(200)
    await page.goBack()
    await expect(step).toContainText('预览')
  }
  send()
  await expect(page.getByText('布置成功')).toBeVisible()

  // Whoever leaves what is done doesn't come back to it.
  await button(page, '返回首页').click()
  await question.getByRole('button', { name: '确认' }).click()
  await expect(page).toHaveURL(/home$/)
  await page.goBack()
  await expect(page).toHaveURL(/rewardManage$/)
  await page.goBack()
  await expect(page).toHaveURL(/home$/)
})

test('a homework in the making is lost by no way that a browser has', async ({ page }) => {
  const question = page.getByRole('dialog').filter({ hasText: '请确认是否离开？' })
  const title = page.getByPlaceholder('请输入标题')
  const type = (address: string) => () => page.evaluate(to => void (location.hash = to), address)
  const forward = () => page.evaluate(() => history.forward())
  const backward = () => page.evaluate(() => history.back())
  await signIn(page, 'teacher1', 'teacher/home')
  await button(page, '奖状管理').click()
  // Whoever taps on before a screen has come was never there.
  await expect(page).toHaveURL(/rewardManage$/)
  await button(page, '发布作业').click()
  await title.fill('周末练习')
  // What was typed first is found again by the way forward.
  for (const leave of [type('/'), type('/teacher/set'), forward, backward, forward]) {
    await leave()
    await question.getByRole('button', { name: '取消' }).click()
    await expect(question).toBeHidden()
    await expect(page).toHaveURL(/publishWork$/)
    await expect(title).toHaveValue('周末练习')
  }
  await forward()
  await question.getByRole('button', { name: '确认' }).click()
  await expect(title).toBeHidden()
  await expect(page).toHaveURL(/set$/)

  await backward()
  await title.fill('再来一次')
  await page.goBack()
  await question.getByRole('button', { name: '确认' }).click()
  await expect(page).toHaveURL(/rewardManage$/)
  await page.goBack()
  await expect(page).toHaveURL(/home$/)

  // A hurried hand takes nothing with it.
  await button(page, '奖状管理').click()
  await expect(page).toHaveURL(/rewardManage$/)
  await button(page, '发布作业').click()
  await title.fill('再来一次')
  await page.evaluate(() => [0, 20, 200].forEach(ms => setTimeout(() => history.back(), ms)))
  await page.waitForTimeout(1000)
  await expect(title).toHaveValue('再来一次')
  // Its last press may have taken the question back. Whoever agrees goes one screen back.
  await expect(async () => {
    if (!await question.isVisible())
      await page.goBack()
    await question.getByRole('button', { name: '确认' }).click({ timeout: 5000 })
  }).toPass()
  await expect(page).toHaveURL(/rewardManage$/)
})

test('the browser asks whoever loads the page anew while answers would be lost, and nobody else', async ({ page }) => {
  const questions: string[] = []
  page.on('dialog', (question) => {
    questions.push(question.type())
    void question.dismiss()
  })
  const press = () => page.evaluate(() => void setTimeout(() => location.reload()))
  async function reload() {
    await page.waitForLoadState()
    await Promise.all([page.waitForEvent('load'), press()])
  }
  const begin = async (...titles: string[]) => {
    for (const title of titles)
      await page.getByRole('article').filter({ hasText: title }).getByRole('button').click()
  }
  await publish(page, '今天的作业', chains('加法', ['1', '2'], ['3', '4']))
  await signIn(page)
  await begin('今天的作业')
  await reload()
  await begin('今天的作业', '加法')
  for (const key of ['3', '确定'])
    await button(page, key).click()
  await press()
  await expect.poll(() => questions).toEqual(['beforeunload'])
  await expect(page.getByText('题数：2/2')).toBeVisible()
  for (const key of ['7', '确定'])
    await button(page, key).click()
  await expect(page.getByText('正确率：100%')).toBeVisible()
  await expect(page.getByRole('status')).toBeHidden()
  await reload()

  // Whoever has agreed to leave isn't asked again by a page that has to be opened anew for the next screen.
  await begin('今天的作业', '加法')
  await button(page, '3').click()
  await page.waitForLoadState('networkidle')
  await replaceProgram(page)
  const opened = page.waitForEvent('load')
  await page.evaluate(() => void (location.hash = '#/student/personal'))
  await button(page, '确认').click()
  await opened
  await expect(page).toHaveURL(/personal$/)

  // A homework in the making is still there.
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  await reload()
  await expect(page.getByPlaceholder('请输入标题')).toHaveValue('周末练习')
  expect(questions).toHaveLength(1)
})

test('the back key calls off a drill whose questions or screen are on their way', async ({ page }) => {
  const drill = page.getByText('加减综合 · 易错易混 · 看心算')
  const dialog = page.getByRole('dialog', { name: '竞技模式' })
  await signIn(page, 'student1', 'student/plminusV2')
  await page.getByRole('radio', { name: '易错易混' }).click()
  await button(page, '竞技').click()
  // What is made for quick taps takes them all.
  const count = dialog.getByRole('group', { name: '题数' })
  await count.getByRole('button', { name: '+10' }).dblclick()
  await expect(count.getByRole('spinbutton')).toHaveValue('30')

  const send = await holdBack(page, /easyWrongMix/)
  let answered = page.waitForResponse(/easyWrongMix/)
  await button(page, '开始').click()
  await page.goBack()
  await expect(page.locator('.overlay')).toBeHidden()
  send()
  await answered
  await expect(dialog).toBeVisible()

  const open = await holdBack(page, '**/*.js')
  answered = page.waitForResponse(/easyWrongMix/)
  const fetched = page.waitForRequest('**/*.js')
  await button(page, '开始').click()
  await answered
  await fetched
  await page.goBack()
  await expect(page.locator('.overlay')).toBeHidden()
  open()
  await page.waitForTimeout(500)
  await expect(drill).toBeHidden()
  await expect(dialog).toBeVisible()

  await button(page, '开始').click()
  await expect(drill).toBeVisible()
})
