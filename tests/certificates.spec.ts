/** Tests 奖状管理, where a teacher creates, awards and deletes certificates. */
import type { Locator, Page } from '@playwright/test'
import { teacherCalls } from '../src/config/service'
import { recordDrawnText } from './drawnText'
import { findTooSmallElements } from './layoutProblems'
import { pauseRequests } from './networkSimulation'
import { signIn, signInToService } from './signIn'
import { getServiceData } from './testHomework'
import { button, expect, expectMessage, simulateFailure, test } from './testSite'

const checkboxes = (page: Page) => page.getByRole('checkbox')
const message = (page: Page, text: string) => page.getByRole('alert').getByText(text)

async function chooseClass(page: Page, name: string) {
  await page.locator('.selectBox').click()
  await page.getByRole('option', { name }).click()
  await expect(page.getByRole('option')).toHaveCount(0)
}

/** Matches the texts of the new certificate, as `recordDrawnText` returns them. */
function createCertificatePattern(childName: string, day: string) {
  const texts = [childName, '在新年比赛中荣获', '“速算小明星”', '，特颁此证', '小算珠珠心算学校', day.replaceAll('-', '/')]
  return new RegExp(texts.map(text => `: ${text}\n`).join('.*'))
}

test('a teacher creates a certificate and awards it to two students, and one of them opens it', async ({ page, browser, baseURL }) => {
  const getDrawnText = await recordDrawnText(page)
  const releaseBackground = await pauseRequests(page, '**/share2_bg.png')
  await signIn(page, 'teacher1', 'teacher/rewardManage')
  await expect(checkboxes(page)).toHaveCount(5)
  // A certificate that is clicked too early opens as soon as it can be drawn.
  await page.locator('.diploma').first().click()
  releaseBackground()
  await expect(page.getByRole('dialog', { name: '奖状' })).toBeVisible()
  await page.goBack()

  await button(page, '创建奖状').click()
  await page.getByLabel('奖项名称').fill('  ')
  await button(page, '创建').click()
  await expect(message(page, '请输入奖项名称')).toBeVisible()
  await page.getByLabel('奖项名称').fill('速算小明星')
  await page.getByLabel('获奖描述').fill('在新年比赛中荣获')
  await page.getByLabel('结束语').fill('特颁此证')
  await simulateFailure(page, '/createReward', { code: 1 })
  await button(page, '创建').click()
  await expect(message(page, '测试：请求被拒绝')).toBeVisible()
  // After a failure, the typed texts are still in the form, so the teacher can simply try again.
  const releaseRequest = await pauseRequests(page, '**/createReward')
  await button(page, '创建').click()
  // The next certificate can be created only after this one has been sent.
  await button(page, '关闭').click()
  await button(page, '创建奖状').click()
  await expect(button(page, '创建')).toBeDisabled()
  releaseRequest()
  await expect(message(page, '创建成功')).toBeVisible()
  await expect(button(page, '创建')).toBeEnabled()
  await button(page, '关闭').click()
  await expect(checkboxes(page)).toHaveCount(6)

  await button(page, '速算小明星').click()
  await expect(page.getByRole('dialog', { name: '奖状' }).locator('img')).toHaveAttribute('src', /^data:image\/jpeg/)
  await page.goBack()
  await expect(page.getByRole('dialog')).toHaveCount(0)

  await button(page, '发布').click()
  await expect(message(page, '请选勾选奖状')).toBeVisible()
  await checkboxes(page).nth(3).click()
  await page.getByRole('checkbox', { name: '选择速算小明星' }).click()
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(1)
  await button(page, '发布').click()
  await expect(message(page, '请选择班级')).toBeVisible()
  await chooseClass(page, '启蒙一班')
  await button(page, '发布').click()
  await expect(message(page, '请选勾选学生')).toBeVisible()
  for (const name of ['林小满', '李思涵', '王子轩'])
    await button(page, name).click()
  // The second tap deselects the student.
  await button(page, '李思涵').click()
  await button(page, '发布').click()
  await expect(message(page, '颁发成功')).toBeVisible()
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(0)
  await expect(page.getByRole('button', { pressed: true })).toHaveText(['林小满', '王子轩'])

  const childPage = await browser.newPage({ baseURL })
  const getDrawnTextOfChild = await recordDrawnText(childPage)
  await signIn(childPage, 'student2', 'student/personal')
  await button(childPage, '速算小明星').click()
  // On a phone, the certificate is as large as possible, so that its text is readable.
  await childPage.setViewportSize({ width: 780, height: 360 })
  const openedCertificate = childPage.getByRole('dialog', { name: '奖状' }).locator('.picture img')
  await expect.poll(async () => (await openedCertificate.boundingBox())?.width).toBeGreaterThan(450)
  // After a long press, the browser opens a menu only on the certificate, where the child can save it.
  const opensMenuAfterLongPress = (target: Locator) => target.evaluate(element =>
    element.dispatchEvent(new PointerEvent('contextmenu', { pointerType: 'touch', bubbles: true, cancelable: true })))
  expect(await opensMenuAfterLongPress(openedCertificate)).toBe(true)
  expect(await opensMenuAfterLongPress(childPage.locator('.avatar'))).toBe(false)
  // In portrait orientation, the certificates in the list are larger. They are drawn again, so that they aren't blurred.
  await childPage.setViewportSize({ width: 430, height: 932 })
  await expect.poll(() => childPage.locator('.diploma canvas').first().evaluate((canvas: HTMLCanvasElement) => canvas.width / canvas.clientWidth)).toBe(1)
  const today = (await getServiceData(page)).awards.at(-1)!.create_time.slice(0, 10)
  expect(await getDrawnText()).toMatch(createCertificatePattern('XXX', today))
  expect(await getDrawnTextOfChild()).toMatch(createCertificatePattern('王子轩', today))
})

test('a text that is too long for a certificate is shortened, but not while an input method (IME) is composing a word', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/rewardManage')
  await button(page, '创建奖状').click()
  const descriptionField = page.getByLabel('获奖描述')
  await descriptionField.fill('在全市珠心算比赛中荣获一等奖')
  await expect(descriptionField).toHaveValue('在全市珠心算比赛中荣获一')
  await expect(message(page, '获奖描述不能超过12个字')).toBeVisible()

  await descriptionField.fill('在全市珠心算比赛中荣获')
  await descriptionField.press('Home')
  // Firefox fires another `input` event after a composition. This event must not close the warning.
  await descriptionField.evaluate(field => field.addEventListener('compositionend', () => field.dispatchEvent(new Event('input', { bubbles: true }))))
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Input.imeSetComposition', { text: 'chun\'ji', selectionStart: 7, selectionEnd: 7 })
  await expect(descriptionField).toHaveValue('chun\'ji在全市珠心算比赛中荣获')
  await devtools.send('Input.insertText', { text: '春季' })
  await expect(descriptionField).toHaveValue('春在全市珠心算比赛中荣获')
  await expectMessage(page, '获奖描述不能超过12个字')

  // The `input` events of Safari 15 don't say that a word is being composed.
  const conclusionField = page.getByLabel('结束语')
  await conclusionField.dispatchEvent('compositionstart')
  await conclusionField.fill('te\'ban\'ci\'zheng')
  await expect(conclusionField).toHaveValue('te\'ban\'ci\'zheng')
  await conclusionField.fill('特颁此证')
  await conclusionField.dispatchEvent('compositionend')
  // Escape cancels a word. In Safari, the event of this key comes after the composition. The dialog stays open.
  await conclusionField.dispatchEvent('keydown', { key: 'Escape', keyCode: 229 })

  await page.getByLabel('奖项名称').fill('小能手')
  const createRequest = page.waitForRequest(request => request.method() === 'POST')
  await button(page, '创建').click()
  // The service gets the shortened text.
  expect((await createRequest).postDataJSON()).toMatchObject({ description: '春在全市珠心算比赛中荣获', conclusion: '特颁此证' })
})

test('after a teacher selects another class, the students of the previous class are never shown', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/rewardManage')
  await chooseClass(page, '启蒙一班')
  await button(page, '全选').click()
  await expect(page.getByRole('button', { pressed: true })).toHaveCount(13)

  // Pause the automatic retry, because after a successful retry the button 重新加载 (reload) would disappear.
  const releaseRequests = await pauseRequests(page, '**/classes/detail*')
  await page.route('**/classes/detail*', route => route.fulfill({ status: 503 }), { times: 1 })
  await chooseClass(page, '提高二班')
  await expect(message(page, '获取学生列表，请稍后再试！')).toBeVisible()
  await expect(button(page, '林小满')).toHaveCount(0)
  await expect(button(page, '全选')).toHaveCount(0)
  await button(page, '重新加载').click()
  releaseRequests()
  await expect(button(page, '全选')).toBeVisible()
  for (const student of await page.locator('.students button:not(.all)').all())
    await student.click()
  await expect(button(page, '全选')).toHaveAttribute('aria-pressed', 'true')
})

test('without students or classes, a teacher sees a hint what to do, but only after the lists are loaded', async ({ page }) => {
  const { callService } = await signInToService(page, 'teacher1')
  await callService(teacherCalls.addClass, { name: '空班' })
  await signIn(page, 'teacher1', 'teacher/rewardManage')
  await checkboxes(page).first().click()
  const hint = (text: string) => page.locator('.targets').getByText(text)
  const releaseRequests = await pauseRequests(page, '**/classes/detail*')
  await chooseClass(page, '空班')
  await expect(hint('选好班级')).toBeHidden()
  await expect(hint('还没有')).toBeHidden()
  releaseRequests()
  await expect(hint('班里还没有学生')).toBeVisible()
  await button(page, '发布').click()
  await expect(message(page, '班里还没有学生')).toBeVisible()
  await chooseClass(page, '启蒙一班')
  await button(page, '发布').click()
  await expect(message(page, '请选勾选学生')).toBeVisible()

  const { lists } = await callService(teacherCalls.getClassLists, undefined)
  await callService(teacherCalls.delClass, { id: lists.data.map(({ id }) => id) })
  await simulateFailure(page, '/classes/index', { status: 503 })
  await page.reload()
  await expect(hint('暂时没有读到')).toBeVisible()
  await expect(hint('还没有班级')).toBeVisible()
  await checkboxes(page).first().click()
  await button(page, '发布').click()
  await expect(message(page, '还没有班级')).toBeVisible()
})

test('a student who has left the class gets no certificate, but the other selected student does', async ({ page }) => {
  const { callService } = await signInToService(page, 'teacher1')
  await signIn(page, 'teacher1', 'teacher/rewardManage')
  await chooseClass(page, '启蒙一班')
  await button(page, '林小满').click()
  await button(page, '王子轩').click()
  await page.getByRole('checkbox', { name: '选择进步之星' }).click()
  const { accounts, awards } = await getServiceData(page)
  const [leavingStudent, remainingStudent] = ['林小满', '王子轩'].map(studentName => accounts.find(({ name }) => name === studentName)!)
  await callService(teacherCalls.delStudent, { id: [leavingStudent!.id] })

  await button(page, '发布').click()
  await expect(button(page, '林小满')).toHaveCount(0)
  await expect(page.getByRole('button', { pressed: true })).toHaveText('王子轩')
  await button(page, '发布').click()
  await expect(message(page, '颁发成功')).toBeVisible()
  expect((await getServiceData(page)).awards.slice(awards.length)).toMatchObject([{ student_id: remainingStudent!.id, title: '进步之星' }])

  // The student joins the class again. A click on the selected menu entry updates the list and keeps the selection.
  await callService(teacherCalls.addStudent, { account: leavingStudent!.account, classes_id: String(leavingStudent!.classes_id) })
  await button(page, '奖状管理').click()
  await expect(button(page, '林小满')).toBeVisible()
  await expect(page.getByRole('button', { pressed: true })).toHaveText('王子轩')
})

test('deleting the only certificate on the last page opens the previous page, and an empty list shows a message', async ({ page }) => {
  const { callService } = await signInToService(page, 'teacher1')
  for (let number = 1; number <= 8; number++)
    await callService(teacherCalls.createReward, { title: `新星${number}`, description: '在比赛中荣获', conclusion: '特颁此证' })
  await signIn(page, 'teacher1', 'teacher/rewardManage')
  await expect(checkboxes(page)).toHaveCount(12)
  await page.getByRole('listitem').filter({ hasText: /^2$/ }).click()
  await expect(checkboxes(page)).toHaveCount(1)
  await page.getByRole('button', { name: /^删除/ }).click()
  await button(page, '取消').click()
  await page.getByRole('button', { name: /^删除/ }).click()
  await button(page, '确认').click()
  await expect(checkboxes(page)).toHaveCount(12)
  await expect(page.getByRole('listitem')).toHaveCount(0)

  const { list } = await callService(teacherCalls.getRewardList, { page: 1, limit: 12 })
  for (const { id } of list.data)
    await callService(teacherCalls.deleteReward, { id })
  await page.reload()
  await expect(page.getByText('还没有奖状')).toBeVisible()
})

test.describe('on a small phone', () => {
  test.use({ viewport: { width: 780, height: 360 } })

  test('all texts are large enough to read, and all controls are large enough to tap', async ({ page }) => {
    await signIn(page, 'teacher1', 'teacher/rewardManage')
    await chooseClass(page, '启蒙一班')
    await expect(button(page, '全选')).toBeVisible()
    expect(await findTooSmallElements(page)).toEqual([])
    await button(page, '创建奖状').click()
    expect(await findTooSmallElements(page)).toEqual([])
  })
})
