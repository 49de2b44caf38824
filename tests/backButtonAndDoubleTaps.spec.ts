/** Tests the back button and double taps on screens that consist of several views. */
import type { Page } from '@playwright/test'
import { teacherCalls } from '../src/config/service'
import { pauseRequests, simulateNewVersion } from './networkSimulation'
import { signIn, signInToService } from './signIn'
import { createAddSubtractTask, publishHomework } from './testHomework'
import { button, expect, simulateFailure, test } from './testSite'

const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })

test('the back button and the back arrow close one view, and a second tap on the arrow does nothing', async ({ page }) => {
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
  // The child leaves by the menu. Then the back button skips the history entry of the closed view.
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
  await button(page, '查看错题').click()
  await expect(heading(page, '我的错题')).toBeVisible()
  await button(page, '返回上一页').dblclick()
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
  test(`screens of ${account} show a notice instead of data that failed to load, and load the data again automatically`, async ({ page }) => {
    const loadingFailedNotice = page.getByText('暂时没有读到，会自动再试')
    const edition = account.slice(0, -1)
    await signIn(page, account, `${edition}/set`)
    for (const [screen, endpoint, content] of screens) {
      await page.route(`**/*${endpoint}*`, route => route.abort())
      await page.evaluate(address => location.hash = address, `/${edition}/${screen}`)
      await expect(loadingFailedNotice.first()).toBeVisible()
      await expect(page.getByText('最近没有作业哦 ~')).toBeHidden()
      await page.unroute(`**/*${endpoint}*`)
      await expect(page.getByText(content).or(page.getByLabel(content)).first()).toBeVisible()
      await expect(loadingFailedNotice).toHaveCount(0)
    }
  })
}

test('a tap on the current menu entry reloads a list that failed to load, without waiting for the automatic retry', async ({ page }) => {
  const releaseReply = await pauseRequests(page, '**/homework/list?*')
  await page.route('**/homework/list?*', route => route.abort(), { times: 1 })
  await signIn(page)
  await expect(page.getByRole('alert').getByText('获取我的作业失败，请稍后再试！')).toBeVisible()
  await expect(page.getByRole('status', { name: '加载中' })).toBeHidden()
  await button(page, '我的作业').click()
  // The loading overlay is shown only if the user has requested the data. The automatic retry has no overlay.
  await expect(page.getByRole('status', { name: '加载中' })).toBeVisible()
  releaseReply()
  await expect(page.getByRole('article')).toHaveCount(3)
})

test.describe('on a touch screen', () => {
  test.use({ viewport: { width: 1366, height: 768 }, hasTouch: true })

  test('a double tap changes only one row and sends only one request', async ({ page }) => {
    const { callService } = await signInToService(page, 'teacher1')
    const countHomework = async () => (await callService(teacherCalls.homeworkList, { page: 1, limit: 100 })).list.total
    const touchInput = await page.context().newCDPSession(page)
    await signIn(page, 'teacher1', 'teacher/chakanzuoye')

    for (const [name, change] of [['重做', 1], ['撤销', -1]] as const) {
      for (const gap of [80, 200, 400]) {
        const before = await countHomework()
        const target = page.getByRole('row').nth(1).getByRole('button', { name })
        await target.hover()
        const { x, y } = (await target.boundingBox())!
        // Send the time of each touch to the browser, because a busy machine dispatches the events late.
        const now = Date.now()
        for (const time of [now, now + gap]) {
          await touchInput.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 5, y: y + 5 }], timestamp: time / 1000 })
          await touchInput.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp: time / 1000 })
        }
        await expect.poll(countHomework, `${name}, ${gap} ms`).toBe(before + change)
        // Leave enough time for a second request, so that the test would notice it.
        await page.waitForTimeout(1000)
        expect(await countHomework(), `${name}, ${gap} ms`).toBe(before + change)
      }
    }
  })

  test('quick repeated taps on a button open its view, and quick taps on two cards both count', async ({ page }) => {
    await signIn(page)
    const { x, y } = (await page.getByRole('article').first().getByRole('button').boundingBox())!
    for (const gap of [250, 330, 450]) {
      await button(page, '设置').tap()
      await expect(page).toHaveURL(/set$/)
      await page.waitForTimeout(500)

      await button(page, '我的作业').tap()
      const backArrow = button(page, '返回上一页')
      await expect(async () => {
        await page.touchscreen.tap(x + 5, y + 5)
        await page.waitForTimeout(gap)
        expect(await backArrow.isVisible(), `every ${gap} ms`).toBe(true)
      }).toPass({ intervals: [0], timeout: 60_000 })
    }

    await button(page, '珠算应用').tap()
    await button(page, '影像连连看').tap()
    await button(page, '1位数').tap()
    const cards = page.locator('.board button')
    await expect(cards).toHaveCount(12)
    await cards.first().tap()
    await expect(cards.first()).toHaveAttribute('aria-pressed', 'true')
    // Whether the second card matches or not, the first card must not stay selected.
    await cards.nth(1).tap()
    await expect(cards.first()).not.toHaveAttribute('aria-pressed', 'true')
  })
})

test.describe('on a small phone', () => {
  test.use({ viewport: { width: 780, height: 360 } })

  test('a list keeps its scroll position, can be reloaded after a failure, and shows its last page if it has become shorter', async ({ page }) => {
    const pageButton = (pageNumber: number) => page.getByRole('listitem', { name: `第 ${pageNumber} 页`, exact: true })
    const row = (title: string) => page.getByRole('row').filter({ hasText: title })
    await signIn(page)
    await expect(page.getByRole('article')).toHaveCount(3)
    await simulateFailure(page, '/homework/list', { status: 503 })
    await button(page, '过往作业').click()
    await expect(page.getByRole('alert').getByText('获取过往作业失败，请稍后再试！')).toBeVisible()
    await pageButton(1).click()
    await expect(row('第3周')).toHaveCount(1)
    // The user can open the next page before the current one is loaded.
    for (const pageNumber of [2, 1]) {
      await pageButton(pageNumber).click({ force: true })
      await expect(pageButton(pageNumber)).toHaveAttribute('aria-current', 'true')
    }

    await row('第3周').getByRole('button').click()
    await expect(button(page, '查看错题')).toBeVisible()
    await page.goBack()
    await expect(row('第3周')).toBeInViewport()

    const { callService } = await signInToService(page, 'teacher1')
    const { list } = await callService(teacherCalls.homeworkList, { page: 1, limit: 100 })
    for (const { id } of list.data.filter(({ title }) => title.startsWith('第1周')))
      await callService(teacherCalls.homeworkCancel, { id })
    await pageButton(2).click()
    await expect(pageButton(1)).toHaveAttribute('aria-current', 'true')
    await expect(pageButton(2)).toBeHidden()
    await expect(row('第3周')).toHaveCount(1)
  })
})

test('the back button closes only the dialog, not the screen below', async ({ page }) => {
  await signIn(page, 'student1', 'student/set')
  for (const name of ['修改密码', '《隐私权政策》']) {
    await button(page, name).click()
    await expect(page.getByRole('dialog')).toBeVisible()
    await page.goBack()
    await expect(page.getByRole('dialog')).toBeHidden()
    await expect(page).toHaveURL(/set$/)
  }
})

test('the back button affects only the top layer: a confirm dialog, a running request, or the view', async ({ page }) => {
  const confirmDialog = page.getByRole('dialog').filter({ hasText: '请确认' })
  const currentStep = page.locator('[aria-current=step]')
  await signIn(page, 'teacher1', 'teacher/home')
  await button(page, '奖状管理').click()
  const deleteButtons = page.getByRole('button', { name: /^删除/ })
  await expect(deleteButtons).toHaveCount(5)
  await deleteButtons.first().click()
  await expect(confirmDialog).toBeVisible()
  await page.goBack()
  await expect(confirmDialog).toBeHidden()
  await expect(page).toHaveURL(/rewardManage$/)
  await expect(deleteButtons).toHaveCount(5)

  await button(page, '发布作业').click()
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  for (const buttonName of ['', '取消']) {
    await page.goBack()
    await expect(confirmDialog).toBeVisible()
    await expect(page).toHaveURL(/publishWork$/)
    await (buttonName ? confirmDialog.getByRole('button', { name: buttonName }).click() : page.goBack())
    await expect(confirmDialog).toBeHidden()
    await expect(page.getByPlaceholder('请输入标题')).toHaveValue('周末练习')
  }
  // A tap on the current menu entry must not delete the typed title.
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
  const releaseReply = await pauseRequests(page, '**/homework/save*')
  await button(page, '确认布置').click()
  for (let press = 0; press < 3; press++) {
    await page.waitForTimeout(200)
    await page.goBack()
    await expect(currentStep).toContainText('预览')
  }
  releaseReply()
  await expect(page.getByText('布置成功')).toBeVisible()

  // After leaving the success message, the teacher must not come back to it with the back button.
  await button(page, '返回首页').click()
  await confirmDialog.getByRole('button', { name: '确认' }).click()
  await expect(page).toHaveURL(/home$/)
  await page.goBack()
  await expect(page).toHaveURL(/rewardManage$/)
  await page.goBack()
  await expect(page).toHaveURL(/home$/)
})

test('no navigation in the browser discards an unfinished homework without asking', async ({ page }) => {
  const confirmDialog = page.getByRole('dialog').filter({ hasText: '请确认是否离开？' })
  const titleField = page.getByPlaceholder('请输入标题')
  const openAddress = (address: string) => () => page.evaluate(to => void (location.hash = to), address)
  const goForward = () => page.evaluate(() => history.forward())
  const goBack = () => page.evaluate(() => history.back())
  await signIn(page, 'teacher1', 'teacher/home')
  await button(page, '奖状管理').click()
  // Wait until the screen is open. Otherwise the next tap would cancel this navigation, and the screen wouldn't be in
  // the history.
  await expect(page).toHaveURL(/rewardManage$/)
  await button(page, '发布作业').click()
  await titleField.fill('周末练习')
  // The address of a cancelled navigation stays in the history as the next entry, so `goForward` leads to this address.
  for (const navigate of [openAddress('/'), openAddress('/teacher/set'), goForward, goBack, goForward]) {
    await navigate()
    await confirmDialog.getByRole('button', { name: '取消' }).click()
    await expect(confirmDialog).toBeHidden()
    await expect(page).toHaveURL(/publishWork$/)
    await expect(titleField).toHaveValue('周末练习')
  }
  await goForward()
  await confirmDialog.getByRole('button', { name: '确认' }).click()
  await expect(titleField).toBeHidden()
  await expect(page).toHaveURL(/set$/)

  await goBack()
  await titleField.fill('再来一次')
  await page.goBack()
  await confirmDialog.getByRole('button', { name: '确认' }).click()
  await expect(page).toHaveURL(/rewardManage$/)
  await page.goBack()
  await expect(page).toHaveURL(/home$/)

  // Pressing the back button several times quickly must not discard the homework.
  await button(page, '奖状管理').click()
  await expect(page).toHaveURL(/rewardManage$/)
  await button(page, '发布作业').click()
  await titleField.fill('再来一次')
  await page.evaluate(() => [0, 20, 200].forEach(ms => setTimeout(() => history.back(), ms)))
  await page.waitForTimeout(1000)
  await expect(titleField).toHaveValue('再来一次')
  // The last press may have closed the confirm dialog, so open it again if necessary. Confirming goes back one screen.
  await expect(async () => {
    if (!await confirmDialog.isVisible())
      await page.goBack()
    await confirmDialog.getByRole('button', { name: '确认' }).click({ timeout: 5000 })
  }).toPass()
  await expect(page).toHaveURL(/rewardManage$/)
})

test('the browser asks for confirmation before a reload only if answers would be lost', async ({ page }) => {
  const browserDialogs: string[] = []
  page.on('dialog', (browserDialog) => {
    browserDialogs.push(browserDialog.type())
    void browserDialog.dismiss()
  })
  const startReload = () => page.evaluate(() => void setTimeout(() => location.reload()))
  async function reload() {
    await page.waitForLoadState()
    await Promise.all([page.waitForEvent('load'), startReload()])
  }
  const clickCards = async (...titles: string[]) => {
    for (const title of titles)
      await page.getByRole('article').filter({ hasText: title }).getByRole('button').click()
  }
  await publishHomework(page, '今天的作业', createAddSubtractTask('加法', ['1', '2'], ['3', '4']))
  await signIn(page)
  await clickCards('今天的作业')
  await reload()
  await clickCards('今天的作业', '加法')
  for (const key of ['3', '确定'])
    await button(page, key).click()
  await startReload()
  await expect.poll(() => browserDialogs).toEqual(['beforeunload'])
  await expect(page.getByText('题数：2/2')).toBeVisible()
  for (const key of ['7', '确定'])
    await button(page, key).click()
  await expect(page.getByText('正确率：100%')).toBeVisible()
  await expect(page.getByRole('status')).toBeHidden()
  await reload()

  // The page must reload here, because a newer version was deployed. The child has already agreed to leave, so the
  // browser must not ask again.
  await clickCards('今天的作业', '加法')
  await button(page, '3').click()
  await page.waitForLoadState('networkidle')
  await simulateNewVersion(page)
  const pageReload = page.waitForEvent('load')
  await page.evaluate(() => void (location.hash = '#/student/personal'))
  await button(page, '确认').click()
  await pageReload
  await expect(page).toHaveURL(/personal$/)

  // An unfinished homework is stored on the device, so the browser doesn't ask before the reload.
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  await reload()
  await expect(page.getByPlaceholder('请输入标题')).toHaveValue('周末练习')
  expect(browserDialogs).toHaveLength(1)
})

test('the back button cancels a drill while its questions or its screen are loading', async ({ page }) => {
  const drill = page.getByText('加减综合 · 易错易混 · 看心算')
  const dialog = page.getByRole('dialog', { name: '竞技模式' })
  await signIn(page, 'student1', 'student/plminusV2')
  await page.getByRole('radio', { name: '易错易混' }).click()
  await button(page, '竞技').click()
  // Both clicks of a double click count on this button, because users click it several times quickly.
  const questionCount = dialog.getByRole('group', { name: '题数' })
  await questionCount.getByRole('button', { name: '+10' }).dblclick()
  await expect(questionCount.getByRole('spinbutton')).toHaveValue('30')

  const releaseReply = await pauseRequests(page, /easyWrongMix/)
  let questionReply = page.waitForResponse(/easyWrongMix/)
  await button(page, '开始').click()
  await page.goBack()
  await expect(page.locator('.overlay')).toBeHidden()
  releaseReply()
  await questionReply
  await expect(dialog).toBeVisible()

  const releaseScripts = await pauseRequests(page, '**/*.js')
  questionReply = page.waitForResponse(/easyWrongMix/)
  const scriptRequest = page.waitForRequest('**/*.js')
  await button(page, '开始').click()
  await questionReply
  await scriptRequest
  await page.goBack()
  await expect(page.locator('.overlay')).toBeHidden()
  releaseScripts()
  await page.waitForTimeout(500)
  await expect(drill).toBeHidden()
  await expect(dialog).toBeVisible()

  await button(page, '开始').click()
  await expect(drill).toBeVisible()
})
