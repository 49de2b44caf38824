/** Tests how a teacher creates and publishes homework, on a phone and with failing requests. */
import type { Page } from '@playwright/test'
import type { OralCfg, TaskRow } from '../src/config/exercise'
import { teacherCalls } from '../src/config/service'
import { setConfigList } from '../src/utils/abacus/abacusSettings'
import { answerQuestions, clickButtons } from './drillActions'
import { findTooSmallElements } from './layoutProblems'
import { pauseRequests } from './networkSimulation'
import { setPageHidden } from './pageVisibility'
import { fillSignInForm, signIn, signInToService } from './signIn'
import { getServiceData, oralTask } from './testHomework'
import { button, expect, expectMessage, findMessage, simulateFailure, test } from './testSite'

test.use({ viewport: { width: 780, height: 360 } })

const currentStep = (page: Page) => page.locator('[aria-current=step]')
const taskCards = (page: Page) => page.getByRole('article')

async function chooseWholeClass(page: Page) {
  await page.locator('.selectBox').click()
  await page.getByRole('option', { name: '启蒙一班' }).click()
  await expect(page.getByRole('option')).toHaveCount(0)
  await button(page, '全选').click()
}

/** Enters the title and the students of a homework, and continues to its tasks. */
async function completeFirstStep(page: Page) {
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  await chooseWholeClass(page)
  await button(page, '下一步').click()
}

test('a teacher publishes a homework with three tasks, and a child does the tasks', async ({ page, browser, baseURL }) => {
  // The test needs more time, because the child answers all questions of two drills.
  test.slow()
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await button(page, '下一步').click()
  await expectMessage(page, '请输入作业标题')
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  await button(page, '下一步').click()
  await expectMessage(page, '请选择班级')
  await chooseWholeClass(page)
  await button(page, '王子轩').click()
  const lastDay = (await page.getByRole('button', { name: /^结束时间/ }).textContent())!.trim()
  await expect(currentStep(page)).toContainText('填写信息')
  expect(await findTooSmallElements(page)).toEqual([])
  await button(page, '下一步').click()

  await button(page, '下一步').click()
  await expectMessage(page, '请先添加作业，才可进行下一步')
  expect(await findTooSmallElements(page)).toEqual([])
  await button(page, '添加作业').click()
  await expectMessage(page, '不能生成零个n位数，请重新配置')
  const digits = page.getByRole('group', { name: '2位', exact: true })
  await digits.getByRole('button', { name: '增加' }).click()
  await digits.getByRole('button', { name: '增加' }).click()
  await button(page, '添加作业').click()
  await page.getByRole('tab', { name: '基本功' }).click()
  for (let clicks = 0; clicks < 5; clicks++)
    await page.getByRole('group', { name: '题数' }).getByRole('button', { name: '减少' }).click()
  await button(page, '添加作业').click()
  await page.getByRole('tab', { name: '口述作业' }).click()
  await button(page, '添加作业').click()
  await expectMessage(page, '请输入作业内容才可添加作业')
  await page.getByPlaceholder('请输入家庭作业').fill('把口诀背给家长听')
  await button(page, '添加作业').click()
  await expect(taskCards(page)).toHaveCount(3)
  await page.getByRole('tab', { name: '加减综合' }).click()
  await expect(digits.getByRole('spinbutton')).toHaveValue('2')

  // If the questions of a task can't be generated, the teacher stays at this step, and sees this task in red.
  await button(page, '收藏').click()
  await simulateFailure(page, '/comprehensive', { code: 1 })
  await button(page, '下一步').click()
  await expectMessage(page, '测试：请求被拒绝')
  await expect(taskCards(page)).toHaveClass([/error/, '', ''])
  await expect(taskCards(page).first()).toBeInViewport({ ratio: 0.99 })
  await button(page, '下一步').click()
  await expect(page.getByText('（一） 加减综合')).toBeVisible()
  await expect(page.getByText('把口诀背给家长听')).toBeVisible()
  await expect(page.getByText('林小满')).toBeVisible()
  await expect(page.getByText('王子轩')).toBeHidden()
  await expect(page.getByText(`-${lastDay.replaceAll('-', '.')}`)).toBeVisible()
  expect(await findTooSmallElements(page)).toEqual([])
  await clickButtons(page, '设置算盘样式', setConfigList[2]!.text, '黄色', '快', '后乘', '关闭')

  // A failed attempt to publish changes nothing on the screen or in the service.
  await simulateFailure(page, '/homework/save', { loseRequest: true })
  const initialCount = (await getServiceData(page)).homework.length
  await button(page, '确认布置').click()
  await expectMessage(page, '发布失败，请稍后再试！')
  expect(await findMessage(page, '网络连接失败，请检查网络').count()).toBe(0)
  const releasePicture = await pauseRequests(page, '**/publishComplete.png')
  await button(page, '确认布置').click()
  // The texts don't move when the picture above them has loaded.
  const successText = page.getByText('布置成功')
  const initialPosition = await successText.boundingBox()
  releasePicture()
  await expect.poll(() => page.locator('[src*=publishComplete]').evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
  expect(await successText.boundingBox()).toEqual(initialPosition)
  const { homework } = await getServiceData(page)
  expect(homework.length).toBe(initialCount + 1)
  const [addSubtractTask, basicTask] = homework.at(-1)!.subHomework.map(({ homework_content }) => homework_content)
  const abacusConfig = { abacusFinger: '3', abacusStyle: 'yellow', abacusSpeed: 'fast', abacusMulti: 'lastMulti' }
  expect([addSubtractTask!.data, basicTask!.data]).toMatchObject([{ abacusConfig }, { abacusConfig }])
  expect(basicTask!.exercise.questions).toHaveLength(5)
  await clickButtons(page, '返回首页', '确认')
  await expect(page.getByRole('article').filter({ hasText: '周末练习' })).toBeVisible()

  const studentPage = await browser.newPage({ baseURL })
  await studentPage.clock.install()
  await signIn(studentPage)
  await studentPage.getByRole('article').filter({ hasText: '周末练习' }).getByRole('button').click()
  await expect(taskCards(studentPage)).toHaveText([/加减综合/, /基本功/, /口述作业/])
  for (const [index, { homework_content: task }] of (await getServiceData(page)).homework.at(-1)!.subHomework.entries()) {
    await taskCards(studentPage).nth(index).getByRole('button').click()
    if (task.mode === 'kszy') {
      await clickButtons(studentPage, '完成')
      continue
    }
    await answerQuestions(studentPage, ...task.exercise.answers as string[])
    await expect(studentPage.getByText('正确率：100%')).toBeVisible()
    await clickButtons(studentPage, '返回', '确认')
    await expect(taskCards(studentPage).nth(index)).toContainText('已完成')
  }
  await expect(studentPage.getByRole('img', { name: '分享海报' })).toBeVisible()
})

test('after a failure, a teacher can publish only the missing days or all days again', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await chooseWholeClass(page)
  await page.getByText('每天自动布置一次').click()
  const titleField = page.getByPlaceholder('请输入标题')
  const confirmDialog = page.getByRole('dialog', { name: '提示' })
  /** Goes through the first two steps to the preview. Without `newTitle`, the title stays the same. */
  async function goToPreview(newTitle?: string) {
    if (newTitle)
      await titleField.fill(newTitle)
    await button(page, '下一步').click()
    if (!await taskCards(page).count()) {
      await page.getByRole('tab', { name: '口述作业' }).click()
      await expect(page.getByPlaceholder('请输入家庭作业')).toHaveValue('')
      await page.getByPlaceholder('请输入家庭作业').fill('把口诀背给家长听')
      await button(page, '添加作业').click()
    }
    await button(page, '下一步').click()
    await expect(button(page, '确认布置')).toBeVisible()
  }

  // Each case publishes a homework for today and one for tomorrow. In the first attempt, one of the two requests fails.
  type Failure = Parameters<typeof simulateFailure>[2]
  const noFailure: Failure = {}
  const cases: { homeworkTitle: string, saveFailures: Failure[], listFailures?: Failure[], changedTitle?: string, confirmButtonName?: string, expectedHomework: string[] }[] = [
    { homeworkTitle: '不改动', saveFailures: [noFailure, { code: 1 }], expectedHomework: ['不改动 今天', '不改动 明天'] },
    { homeworkTitle: '只丢回复', saveFailures: [noFailure, { loseReply: true }], listFailures: [{ loseRequest: true }], expectedHomework: ['只丢回复 今天', '只丢回复 明天'] },
    { homeworkTitle: '没布置', saveFailures: [{ status: 502 }], changedTitle: '改了标题', expectedHomework: ['改了标题 今天', '改了标题 明天'] },
    { homeworkTitle: '布置其余', saveFailures: [noFailure, { code: 1 }], changedTitle: '其余', confirmButtonName: '只布置其余', expectedHomework: ['布置其余 今天', '其余 明天'] },
    { homeworkTitle: '布置一半', saveFailures: [noFailure, { loseReply: true }], listFailures: [{ loseRequest: true }], changedTitle: '全部', confirmButtonName: '全部重新布置', expectedHomework: ['布置一半 今天', '布置一半 明天', '全部 今天', '全部 明天'] },
    { homeworkTitle: '读不到', saveFailures: [noFailure, { loseRequest: true }], listFailures: [{ loseRequest: true }, { code: 1 }], confirmButtonName: '再布置一次', expectedHomework: ['读不到 今天', '读不到 明天'] },
  ]
  for (const { homeworkTitle, saveFailures, listFailures = [], changedTitle, confirmButtonName, expectedHomework } of cases) {
    await goToPreview(homeworkTitle)
    const initialCount = (await getServiceData(page)).homework.length
    for (const failure of saveFailures)
      await simulateFailure(page, '/homework/save', failure)
    for (const failure of listFailures)
      await simulateFailure(page, '/homework/list', failure)
    await button(page, '确认布置').click()
    // If the service sends a reason, this reason is shown instead of the general error message.
    await expectMessage(page, saveFailures.at(-1)!.code ? '测试：请求被拒绝' : '发布失败，请稍后再试！')
    if (changedTitle) {
      await button(page, '上一步').click()
      await button(page, '上一步').click()
      await goToPreview(changedTitle)
    }
    await button(page, '确认布置').click()
    if (confirmButtonName) {
      await expect(confirmDialog).toContainText(`“${homeworkTitle}”`)
      await confirmDialog.getByRole('button', { name: confirmButtonName }).click()
    }
    await expect(page.getByRole('heading', { name: '布置成功' })).toBeVisible()
    const [today] = (await getServiceData(page)).homework.slice(initialCount).map(({ start_time }) => start_time)
    expect((await getServiceData(page)).homework.slice(initialCount).map(work => `${work.title} ${work.start_time === today ? '今天' : '明天'}`)).toEqual(expectedHomework)
    await button(page, '布置新作业').click()
  }
})

test('an unfinished homework is still there after the page was reloaded or the session has expired, but not after it was published', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await completeFirstStep(page)
  await page.getByRole('tab', { name: '基本功' }).click()
  await button(page, '添加作业').click()
  await button(page, '下一步').click()
  await expect(page.getByRole('heading', { name: '周末练习' })).toBeVisible()
  const initialCount = (await getServiceData(page)).homework.length

  // A tablet may unload a page in the background, and reload it when the user comes back.
  await page.reload()
  await expect(page.getByRole('heading', { name: '周末练习' })).toBeVisible()

  // The session has expired. The service reports this with HTTP status 401 or with error code 50008.
  for (const failure of [{ status: 401 }, { code: 50008 }]) {
    await simulateFailure(page, '/homework/save', failure)
    await button(page, '确认布置').click()
    if (failure.code)
      await button(page, '重新登录').click()
    await expect(page).toHaveURL(/login$/)
    await fillSignInForm(page, 'teacher1')
    await page.getByRole('checkbox').check()
    await button(page, '登陆').click()
    await button(page, '发布作业').click()
    await expect(page.getByRole('heading', { name: '周末练习' })).toBeVisible()
  }
  await button(page, '确认布置').click()
  // Until this message appears, the tasks are being saved and the back button does nothing.
  await expectMessage(page, '发布成功')
  expect((await getServiceData(page)).homework).toHaveLength(initialCount + 1)
  // The back button must not lead to the preview, where the teacher could publish the homework again.
  await page.goBack()
  await button(page, '确认').click()
  await expect(page).toHaveURL(/home$/)
})

test('a homework is published completely and only once, even if the page is reloaded or closed in the meantime', async ({ page, browser, baseURL }) => {
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  await chooseWholeClass(page)
  await page.getByText('每周自动布置').click()
  // Select only the weekdays of the two days, so that a wrong weekday would be noticed.
  for (const day of await page.getByRole('button', { name: /^(开始|结束)时间/ }).allTextContents())
    await page.getByText(`周${'日一二三四五六'[new Date(day).getDay()]}`, { exact: true }).click()
  await button(page, '下一步').click()
  await page.getByRole('tab', { name: '口述作业' }).click()
  const taskText = page.getByPlaceholder('请输入家庭作业')
  await taskText.fill('把口诀背给家长听')
  await button(page, '添加作业').click()
  await taskText.fill('背两遍')
  // The typed text must be kept after a reload, even if the teacher hasn't added the task yet.
  await page.reload()
  await expect(taskText).toHaveValue('背两遍')
  await button(page, '添加作业').click()
  await expect(taskCards(page)).toHaveCount(2)
  await button(page, '下一步').click()

  // The service publishes both days, but the page gets no reply for the second day.
  const getPublishedHomework = async () => (await getServiceData(page)).homework.filter(({ title }) => title === '周末练习')
  await page.route('**/homework/save*', async route => void await ((await getPublishedHomework()).length ? route.fetch() : route.fallback()))
  await button(page, '确认布置').click()
  await expect.poll(getPublishedHomework).toHaveLength(2)
  await page.reload()
  await expect(button(page, '确认布置')).toBeVisible()

  // Opens the browser again: the local storage is still there, but the session storage of the tab is gone.
  const reopenedPage = await browser.newPage({ storageState: await page.context().storageState(), baseURL })
  await reopenedPage.goto('/teacher/#/teacher/publishWork')
  await reopenedPage.getByText('林小满').waitFor()
  await button(reopenedPage, '确认布置').click()
  await expect(reopenedPage.getByText('布置成功')).toBeVisible()
  const taskTexts = ['把口诀背给家长听', '背两遍']
  expect((await getPublishedHomework()).map(({ subHomework }) => subHomework.map(task => (task.homework_content.data as OralCfg).options.text))).toEqual([taskTexts, taskTexts])
})

test('a homework is published only once, even if a delayed first request arrives after the repeated one', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await completeFirstStep(page)
  await page.getByRole('tab', { name: '口述作业' }).click()
  await page.getByPlaceholder('请输入家庭作业').fill('把口诀背给家长听')
  await button(page, '添加作业').click()
  await button(page, '下一步').click()

  const firstRequest = page.waitForRequest('**/homework/save*')
  await page.route('**/homework/save*', () => {}, { times: 1 })
  await button(page, '确认布置').click()
  const request = await firstRequest
  const [data, headers] = [request.postDataJSON(), await request.allHeaders()]
  // Some services reject a body with additional fields.
  expect(Object.keys(data)).toEqual(['title', 'target_student', 'start_time', 'end_time', 'ruls', 'arrange_week', 'selected_task_list'])
  await page.reload()
  await button(page, '确认布置').click()
  await expect(page.getByText('布置成功')).toBeVisible()
  await page.request.post(request.url(), { data, headers })
  expect((await getServiceData(page)).homework.filter(({ title }) => title === '周末练习')).toHaveLength(1)
})

test('a homework that was started before the teacher\'s account data arrived is kept', async ({ page }) => {
  await signIn(page, 'teacher1')
  // The device has a valid session but no account data, like after a reload during the sign-in.
  await page.goto('/api/_state')
  await page.evaluate(() => localStorage.setItem('beadwise-teacher', JSON.stringify({ ...JSON.parse(localStorage.getItem('beadwise-teacher')!), userInfo: {} })))
  const releaseReply = await pauseRequests(page, '**/user/getInfo')
  await simulateFailure(page, '/user/getInfo', { status: 503 })
  await page.goto('/teacher/#/teacher/publishWork')
  const titleField = page.getByPlaceholder('请输入标题')
  await titleField.fill('周末练习')
  releaseReply()
  await expect(page.getByText('周敏老师')).toBeVisible()
  await expect(titleField).toHaveValue('周末练习')
  await page.reload()
  await expect(titleField).toHaveValue('周末练习')
})

test('an unfinished homework belongs to only one tab, even over plain HTTP, where browsers have no Web Locks', async ({ context, page }) => {
  await context.addInitScript(() => {
    Object.defineProperty(Navigator.prototype, 'locks', { value: undefined })
    // Simulates a suspended page: while a page is hidden, it gets no storage events and its timers wait.
    addEventListener('storage', event => document.hidden && event.stopImmediatePropagation())
    const { setTimeout } = window
    const activeTimers = new Set<number>()
    function startTimer(action: () => void, ms: number): number {
      const timer = setTimeout(runWhenVisible, ms)
      function runWhenVisible() {
        if (document.hidden)
          setTimeout(runWhenVisible, 100)
        else if (activeTimers.delete(timer))
          action()
      }
      activeTimers.add(timer)
      return timer
    }
    Object.assign(window, { setTimeout: startTimer, clearTimeout: (timer: number) => activeTimers.delete(timer) })
  })
  const getTitleField = (tab: Page) => tab.getByPlaceholder('请输入标题')
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await getTitleField(page).fill('周末练习')

  const otherTab = await context.newPage()
  // Browsers run the timers of a hidden tab only once a minute, so its lock may look expired. To simulate this, the
  // clock of the other tab is 1 min ahead. Its timers run slower, because the first tab may answer late on a busy
  // machine.
  await otherTab.addInitScript(() => {
    const { now } = Date
    const { setTimeout } = window
    Date.now = () => now() + 60_000
    Object.assign(window, { setTimeout: (action: () => void, ms = 0) => setTimeout(action, 5 * ms) })
  })
  await otherTab.goto('/teacher/#/teacher/publishWork')
  await getTitleField(otherTab).waitFor()
  await expect(otherTab.getByRole('status')).toBeHidden()
  await expect(getTitleField(otherTab)).toHaveValue('')

  await setPageHidden(page)
  await otherTab.reload()
  await expect(getTitleField(otherTab)).toHaveValue('周末练习')
  await getTitleField(otherTab).fill('下周练习')
  await setPageHidden(page, false)
  await expect(getTitleField(page)).toHaveValue('')
  await getTitleField(page).fill('口算练习')
  await otherTab.reload()
  await expect(getTitleField(otherTab)).toHaveValue('下周练习')

  // Reload the tab while it requests the lock of the homework. The "?" marks such a request in the storage.
  await otherTab.addInitScript(() => {
    const { setItem } = Storage.prototype
    Storage.prototype.setItem = function (key, value) {
      setItem.call(this, key, value)
      if (!value.endsWith('?') || sessionStorage.left)
        return
      sessionStorage.left = 'once'
      location.reload()
    }
  })
  await otherTab.reload()
  await otherTab.waitForFunction(() => sessionStorage.left)
  await expect(getTitleField(otherTab)).toHaveValue('下周练习')
})

test('a task that is added to a long list is scrolled into view, and the message is shown again each time', async ({ page }) => {
  const { callService } = await signInToService(page, 'teacher1')
  // The service sends the saved tasks on pages of 25 tasks. So the older tasks are on the second page.
  await Promise.all(Array.from({ length: 26 }, () => callService(teacherCalls.userTaskSave, { content: oralTask })))
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await completeFirstStep(page)
  await page.getByRole('tab', { name: '基本功' }).click()
  const successMessage = page.getByRole('alert').getByText('添加成功')
  await button(page, '添加作业').click()
  for (let count = 2; count <= 6; count++) {
    const previousMessage = await successMessage.elementHandle()
    await button(page, '添加作业').click()
    await expect(taskCards(page)).toHaveCount(count)
    await expect(taskCards(page).last()).toBeInViewport({ ratio: 0.99 })
    // The old message is removed, and a new one with the same text takes its place.
    await expect.poll(() => previousMessage.evaluate(message => message.isConnected)).toBe(false)
    await expect(successMessage).toHaveCount(1)
  }

  await button(page, '收藏').click()
  await taskCards(page).first().getByRole('button', { name: '添加作业' }).click()
  await taskCards(page).nth(24).scrollIntoViewIfNeeded()
  await expect(taskCards(page).filter({ hasText: '加减综合' }).first()).toBeAttached()
  await button(page, '自选').click()
  await expect(taskCards(page)).toHaveCount(7)
  await expect(taskCards(page).last()).toBeInViewport({ ratio: 0.99 })
})

test('a teacher adds a saved task to a new homework, unchanged or edited', async ({ page }) => {
  const { callService } = await signInToService(page, 'teacher1')
  // If the teacher has used a saved task again, the new record also contains the id of the old record.
  const reusedTask: TaskRow & { id: number } = { ...oralTask, id: 1 }
  await callService(teacherCalls.userTaskSave, { content: reusedTask })
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await completeFirstStep(page)

  const releaseSavedTasks = await pauseRequests(page, '**/userTask/list*')
  await button(page, '收藏').click()
  await expect(page.locator('.spinner')).toBeVisible()
  releaseSavedTasks()
  await expect(taskCards(page)).not.toHaveCount(0)
  await expect(page.locator('.spinner')).toBeHidden()
  await button(page, '自选').click()
  await simulateFailure(page, '/userTask/list', { status: 503 })
  await button(page, '收藏').click()
  await expectMessage(page, '获取作业记录列表失败，请稍后再试！')
  await expect(page.getByText('布置过的作业会留在这里')).toBeHidden()
  await button(page, '自选').click()
  // The second tap of a double tap doesn't switch back to the other list.
  await button(page, '收藏').dblclick()
  const savedTask = taskCards(page).first()
  await savedTask.getByRole('button', { name: '修改标题' }).click()
  const titleDialog = page.getByRole('dialog', { name: '修改标题' })
  await titleDialog.getByLabel('标题').fill(' ')
  await titleDialog.getByRole('button', { name: '确认' }).click()
  await expectMessage(page, '标题不能为空')
  await titleDialog.getByLabel('标题').fill('背口诀')
  await simulateFailure(page, '/userTask/update', { code: 1 })
  await titleDialog.getByRole('button', { name: '确认' }).click()
  await expect(titleDialog.getByLabel('标题')).toHaveValue('背口诀')
  await titleDialog.getByRole('button', { name: '确认' }).click()
  await expectMessage(page, '修改成功')
  await expect(savedTask).toContainText('背口诀')

  // A new title also changes the task that is already in the homework.
  await savedTask.getByRole('button', { name: '添加作业' }).click()
  await savedTask.getByRole('button', { name: '修改标题' }).click()
  await titleDialog.getByLabel('标题').fill('背口诀表')
  await titleDialog.getByRole('button', { name: '确认' }).click()
  await savedTask.getByRole('button', { name: /背口诀/ }).click()
  await page.getByPlaceholder('请输入家庭作业').fill('背两遍')
  await page.locator('footer').getByRole('button', { name: '添加作业' }).click()
  await button(page, '自选').click()
  await expect(taskCards(page)).toHaveCount(2)
  await expect(taskCards(page).last()).toContainText('背两遍')
  await expect(taskCards(page).first()).toContainText(/背口诀表.*把口诀背给家长听/)
  await button(page, '添加作业').click()
  await expect(taskCards(page)).toHaveCount(3)
  await taskCards(page).first().getByRole('button', { name: '删除' }).dblclick()
  await expect(taskCards(page)).toHaveText([/背两遍/, /背两遍/])

  // A damaged task can't be used, but it can be deleted.
  const secondSavedTask = taskCards(page).nth(1)
  await page.route('**/userTask/list?*', async (route) => {
    const reply = await (await route.fetch()).json()
    reply.data.list.data[1].content = null
    await route.fulfill({ json: reply })
  }, { times: 1 })
  await button(page, '收藏').click()
  await secondSavedTask.getByRole('button', { name: '添加作业' }).click()
  await expectMessage(page, '此数据异常，无法使用')
  await secondSavedTask.getByRole('button', { name: '删除' }).click()
  const deleteDialog = page.getByRole('dialog', { name: '删除作业' })
  await simulateFailure(page, '/userTask/delete', { code: 1 })
  await deleteDialog.getByRole('button', { name: '确认' }).click()
  await expectMessage(page, '测试：请求被拒绝')
  await deleteDialog.getByRole('button', { name: '确认' }).click()
  await expect(deleteDialog).toBeHidden()
  await expect(secondSavedTask).not.toContainText('数据异常')
  await expect(savedTask).toContainText('背口诀')

  // A saved task that is added twice has the same questions both times.
  await secondSavedTask.getByRole('button', { name: '添加作业' }).click()
  await secondSavedTask.getByRole('button', { name: '添加作业' }).click()

  // The teacher goes to the preview and back. The same tab must still be selected.
  await page.getByRole('tab', { name: '基本功' }).click()
  await button(page, '下一步').click()
  await expect(button(page, '换一份')).toHaveCount(2)
  const readAnswers = async () => (await taskCards(page).allInnerTexts()).slice(2).map(text => text.match(/答案：.*/g))
  const [oldAnswers, answersOfSameTask] = await readAnswers()
  expect(answersOfSameTask).toEqual(oldAnswers)
  await button(page, '换一份').last().click()
  await expect.poll(async () => (await readAnswers())[1]).not.toEqual(oldAnswers)
  const [newAnswers, newAnswersOfSameTask] = await readAnswers()
  expect(newAnswersOfSameTask).toEqual(newAnswers)
  const lastQuestion = taskCards(page).last().getByRole('button', { name: /答案/ }).last()
  const lastAnswer = (await lastQuestion.textContent())!.split('答案：')[1]!
  await lastQuestion.click()
  await expect(page.getByRole('definition')).toHaveText(lastAnswer)
  await button(page, '返回上一页').click()
  await button(page, '上一步').click()
  await expect(page.getByRole('tab', { name: '基本功' })).toHaveAttribute('aria-selected', 'true')
  await button(page, '自选').click()

  await button(page, '首页').click()
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  await expect(taskCards(page)).toHaveCount(4)
  await button(page, '首页').click()
  await page.getByRole('dialog').getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('最近作业')).toBeVisible()
})

test('while a phone\'s on-screen keyboard is open, a teacher sees only the form of the task', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/publishWork')
  const titleField = page.getByPlaceholder('请输入标题')
  await titleField.fill('周末练习')
  await page.setViewportSize({ width: 780, height: 140 })
  await expect(titleField).toBeInViewport({ ratio: 1 })
  await page.setViewportSize({ width: 780, height: 360 })
  await chooseWholeClass(page)
  await button(page, '下一步').click()
  const buttons = [page.getByRole('tab', { name: '口述作业' }), button(page, '添加作业')]
  const numberField = page.getByRole('group', { name: '12位' }).getByRole('spinbutton')
  const phones = [[360, 780, 430], [360, 776, 496], [412, 915, 500], [412, 891, 560], [390, 844, 400], [780, 360, 200]] as const
  const phonesWithAddressBar = [[360, 512, 262], [780, 280, 200]] as const
  for (const [width, height, heightAboveKeyboard] of [...phones, ...phonesWithAddressBar]) {
    await page.setViewportSize({ width, height })
    for (const [tab, field] of [['口述作业', page.getByPlaceholder('请输入家庭作业')], ['加减综合', numberField]] as const) {
      await page.getByRole('tab', { name: tab }).click()
      // Scroll the field to the lower end of the form, where the keyboard covers it.
      await field.evaluate(element => element.scrollIntoView({ block: 'end' }))
      await field.click()
      await page.setViewportSize({ width, height: heightAboveKeyboard })
      for (const hiddenButton of buttons)
        await expect(hiddenButton).toBeHidden()
      await expect(field).toBeFocused()
      await expect(field).toBeInViewport({ ratio: 0.9 })
      await page.setViewportSize({ width, height })
      for (const visibleButton of buttons)
        await expect(visibleButton).toBeVisible()
      await expect(field).toBeInViewport({ ratio: 0.9 })
    }
  }

  // A keyboard that leaves very little space
  await numberField.click()
  await page.setViewportSize({ width: 780, height: 80 })
  await expect(numberField).toBeInViewport({ ratio: 0.9 })

  // The width may change while the keyboard is open: a navigation bar appears at the side, or the phone is turned.
  await page.setViewportSize({ width: 891, height: 412 })
  await numberField.click()
  for (const [width, height] of [[843, 190], [412, 400], [891, 190]] as const) {
    await page.setViewportSize({ width, height })
    await page.waitForFunction(width => innerWidth === width, width)
    await expect(buttons[1]!).toBeHidden()
  }

  // The keyboard closes only after the click. Until then, the clicked button must not move.
  await page.setViewportSize({ width: 360, height: 780 })
  await numberField.click()
  await page.setViewportSize({ width: 360, height: 430 })
  await expect(buttons[1]!).toBeHidden()
  const radioButton = page.getByRole('radio', { name: '竞技' })
  await radioButton.click()
  await expect(radioButton).toBeChecked()
  await expect(buttons[1]!).toBeVisible()

  // A small phone without a keyboard
  await page.setViewportSize({ width: 320, height: 480 })
  await numberField.click()
  await page.setViewportSize({ width: 320, height: 479 })
  await page.waitForFunction(() => innerHeight === 479)
  await expect(numberField).toBeFocused()
  await expect(buttons[1]!).toBeVisible()

  // Half of a small laptop's screen
  await page.getByRole('tab', { name: '乘算训练' }).click()
  await page.setViewportSize({ width: 455, height: 400 })
  await expect.poll(async () => (await page.locator('.pane').boundingBox())!.height).toBeGreaterThan(100)
})

test.describe('after typing a number', () => {
  test.use({ hasTouch: true })

  test('a click or tap hits its target, although the typed number adds or removes rows of the form', async ({ page }) => {
    await signIn(page, 'teacher1', 'teacher/publishWork')
    await completeFirstStep(page)
    const radioButton = (name: string) => page.getByRole('radio', { name, exact: true })
    const stepper = (name: string) => page.getByRole('group', { name, exact: true })
    const maximumField = stepper('最大').getByRole('spinbutton')
    await radioButton('小数训练').click()

    await maximumField.fill('3')
    await radioButton('竞技').click()
    await expect(radioButton('竞技')).toBeChecked()
    await expect(stepper('3位')).toBeVisible()
    await maximumField.fill('')
    await radioButton('闯关').tap()
    await expect(radioButton('闯关')).toBeChecked()
    await expect(stepper('3位')).toBeHidden()

    // A tap on "+" first applies the typed number, which adds rows to the form. The tap must not hit the element that
    // has moved to the position of the button.
    await maximumField.fill('3')
    await stepper('展示时长').getByLabel('增加').tap()
    await expect(stepper('展示时长').getByRole('spinbutton')).toHaveValue('6.1')
    await expect(stepper('3位')).toBeVisible()
    await expect(page.getByRole('option')).toHaveCount(0)
    await stepper('最小').getByRole('spinbutton').fill('4')
    await stepper('最大').getByLabel('增加').tap()
    await expect(maximumField).toHaveValue('5')

    // The new maximum raises the minimum too. The digit that is typed next must still replace the minimum.
    await maximumField.fill('9')
    await stepper('最小').getByRole('spinbutton').click()
    await page.keyboard.type('8')
    await expect(stepper('最小').getByRole('spinbutton')).toHaveValue('8')

    const [minutesField, secondsField] = [0, 1].map(index => page.locator('.time').getByRole('spinbutton').nth(index))
    await secondsField!.fill('30')
    await minutesField!.fill('4')
    await stepper('题数').getByLabel('增加').tap()
    const livesField = page.locator('.line').filter({ hasText: '生命数量' })
    await livesField.getByLabel('增加').tap()
    await maximumField.fill('6')
    await button(page, '添加作业').click()
    await maximumField.fill('8')
    await minutesField!.fill('5')
    await taskCards(page).getByRole('button').first().click()
    await expect(maximumField).toHaveValue('6')
    await expect(minutesField!).toHaveValue('4')
    await expect(secondsField!).toHaveValue('30')
    await expect(stepper('题数').getByRole('spinbutton')).toHaveValue('11')
    await expect(livesField.getByRole('spinbutton')).toHaveValue('4')

    // The selected training mode applies to new tasks, until the teacher selects questions without this mode.
    const modeList = page.locator('label').filter({ hasText: '训练模式' }).locator('.selectBox')
    await modeList.click()
    await page.getByRole('option', { name: '闪电算' }).click()
    await button(page, '添加作业').click()
    await expect(taskCards(page).last()).toContainText('闪电算')
    await radioButton('扩位提速').click()
    await expect(modeList).toContainText('看心算')
  })
})
