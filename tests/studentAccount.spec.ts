/** Tests a child's settings and profile page (name, avatar, own certificates), and changing between accounts. */
import type { Page } from '@playwright/test'
import { recordDrawnText } from './drawnText'
import { pauseRequests } from './networkSimulation'
import { setPageHidden } from './pageVisibility'
import { fillSignInForm, signIn } from './signIn'
import { getServiceData, oralTask, publishHomework } from './testHomework'
import { button, expect, expectMessage, findMessage, simulateFailure, test } from './testSite'

/** Checks that a data URL contains a JPEG picture, and returns the width and height of the picture. */
function readPictureSize(page: Page, dataUrl: string) {
  expect(dataUrl).toMatch(/^data:image\/jpeg;base64,/)
  return page.evaluate(async (src) => {
    const image = Object.assign(new Image(), { src })
    await image.decode()
    return [image.naturalWidth, image.naturalHeight]
  }, dataUrl)
}

// Simulates the native phone app around the page. It stores shared pictures in `window.shared`, and is ready only after
// the page has loaded.
test.beforeEach(({ page }) => page.addInitScript(() => {
  const sharedPictures: unknown[] = []
  Object.assign(window, { shared: sharedPictures })
  addEventListener('load', () => {
    Object.assign(window, { phoneShell: { platform: 'ios', share: (picture: unknown) => sharedPictures.push(picture) } })
    document.dispatchEvent(new Event('deviceready'))
  })
}))

test('changed settings are kept after a reload, and a change that can\'t be saved is undone', async ({ page }) => {
  await signIn(page, 'student1', 'student/set')
  await expect(page.getByText('当前版本 1.1.149 - 已是最新版本')).toBeVisible()
  const { expire_time } = (await getServiceData(page)).accounts.find(({ account }) => account === 'student1')!
  await expect(page.locator('.setting').filter({ hasText: '账号期限' })).toContainText(expire_time.slice(0, 10))
  await expect(page.locator('.setting').filter({ hasText: '联系客服' })).toContainText('400-000-0000')
  await page.getByRole('switch', { name: '明亮显示' }).uncheck()
  await page.getByRole('radio', { name: '不读' }).check()
  await page.getByRole('radio', { name: '读“一十”' }).check()
  // Wait until the settings are saved, because a reload would cancel the pending requests.
  await expect.poll(async () => (await getServiceData(page)).accounts.find(({ account }) => account === 'student1')).toMatchObject({ read_plus: 0, read_ten: 1 })

  await page.reload()
  await expect(page.getByRole('switch')).not.toBeChecked()
  await expect(page.getByRole('radio', { name: '不读' })).toBeChecked()
  await expect(page.getByRole('radio', { name: '读“一十”' })).toBeChecked()

  await simulateFailure(page, '/student/user/save', { code: 1 })
  await page.getByRole('radio', { name: '读', exact: true }).click()
  await expect(page.getByText('测试：请求被拒绝')).toBeVisible()
  await expect(page.getByRole('radio', { name: '不读' })).toBeChecked()
})

test('a warning about an empty field disappears once the field is filled in, and the dialog closes when the password is changed', async ({ page }) => {
  await signIn(page, 'student1', 'student/set')
  await button(page, '修改密码').click()
  await button(page, '更改密码').click()
  await expectMessage(page, '请输入旧密码')
  await page.getByLabel('旧密码').fill('123456')
  await expect(findMessage(page, '请输入旧密码')).toBeHidden()
  await button(page, '更改密码').click()
  await expectMessage(page, '请输入新密码')
  await page.getByLabel('新密码').fill('654321')
  await page.getByLabel('确认密码').fill('654321')
  await button(page, '更改密码').click()
  await expect(page.getByRole('dialog')).toBeHidden()
})

test('a late reply for the previous child doesn\'t replace the data of the child who is signed in now', async ({ page }) => {
  let releaseReply = () => {}
  const released = new Promise<void>(resolve => releaseReply = resolve)
  await page.route('**/student/user/getInfo', async (route) => {
    const response = await route.fetch()
    await released
    await route.fulfill({ response })
  }, { times: 1 })
  const lateReply = page.waitForResponse('**/student/user/getInfo')
  await signIn(page, 'student1', 'student/set')
  await button(page, '退出登录').click()
  await fillSignInForm(page, 'student2')
  await page.getByRole('checkbox').check()
  await button(page, '登陆').click()
  await expect(page).toHaveURL(/myWork$/)
  releaseReply()
  await (await lateReply).finished()
  // Wait for two animation frames, so that the page has processed the late reply.
  expect(await page.evaluate(() => new Promise(resolve => requestAnimationFrame(() => requestAnimationFrame(() =>
    resolve(JSON.parse(localStorage['beadwise-student']).userInfo.userInfo.account)))))).toBe('student2')
  // The back button skips the sign-in screen and leaves the application.
  await page.goBack()
  await expect(page).toHaveURL(/_state$/)
})

test('a double tap on the sign-out button signs out only once, and the back button then leaves the application', async ({ page }) => {
  await signIn(page)
  await button(page, '设置').click()
  const logoutUrls: string[] = []
  page.on('request', request => request.url().endsWith('/logout') && logoutUrls.push(request.url()))
  await simulateFailure(page, '/student/login/logout', { delay: 300 })
  await button(page, '退出登录').evaluate((element: HTMLElement) => {
    element.click()
    element.click()
  })
  await expect(page).toHaveURL(/login$/)
  expect(logoutUrls).toHaveLength(1)
  await page.goBack()
  await expect(page).toHaveURL(/_state$/)
})

test('only the sign-in screen and the settings show a notice about a new version, each time exactly one', async ({ page }) => {
  const notice = page.getByRole('alert').filter({ hasText: '发现ios新版！ 点击下载9.0.0' })
  await page.route('**/getVersion', route => route.fulfill({ json: { code: 0, data: { ios: { version: '9.0.0', url: 'itms-apps://example.com/app' } } } }))
  await page.goto('/student/')
  await button(page, '同意').click()
  await page.getByRole('checkbox').check()
  for (let visit = 0; visit < 2; visit++) {
    await expect(notice).toHaveCount(1)
    const releaseReply = await pauseRequests(page, '**/login/login')
    await fillSignInForm(page, 'student1')
    await expect(page.getByRole('status', { name: '加载中' })).toBeVisible()
    // The notice is in front of the loading overlay. Otherwise, a click would hit the overlay.
    await notice.click({ trial: true, timeout: 10_000 })
    releaseReply()
    await expect(page).toHaveURL(/myWork$/)
    await expect(notice).toHaveCount(0)
    await button(page, '设置').click()
    await expect(notice).toHaveCount(1)
    await notice.getByRole('link').click({ trial: true, timeout: 10_000 })
    await button(page, '退出登录').click()
    await page.getByRole('checkbox').check()
  }
})

test('a child changes the name, also on the certificates, and the avatar', async ({ page }) => {
  const profile = page.locator('aside .head')
  const getDrawnText = await recordDrawnText(page)
  const releaseBackground = await pauseRequests(page, '**/share2_bg.png')
  await signIn(page, 'student1', 'student/set')
  // In the settings, the child's picture and name open the profile page.
  await page.getByRole('button', { name: '你好！' }).click()

  // A certificate that the child taps before it is drawn doesn't open later, because the child does something else.
  await button(page, '一周之星').click()
  await button(page, '更换姓名').click()
  const nameField = page.getByPlaceholder('请输入学生名字')
  await expect(nameField).toHaveValue((await profile.textContent())!.trim())
  releaseBackground()
  await expect.poll(getDrawnText).toContain('一周之星')
  await nameField.fill('小新')
  await simulateFailure(page, '/student/user/save', { status: 500 })
  await button(page, '确认').click()
  await expect(page.getByText('更新姓名失败，请稍后再试！')).toBeVisible()
  await expect(nameField).toHaveValue('小新')
  await button(page, '确认').click()
  await expect(nameField).toBeHidden()
  await expect(profile).toHaveText('小新')
  await expect.poll(getDrawnText).toContain('小新')

  const selectPicture = async () => {
    const fileChooser = page.waitForEvent('filechooser')
    await button(page, '点击更换').click()
    // With a path instead of a buffer, the browser ignores a file that is already selected, as on a real device.
    await (await fileChooser).setFiles('public/pixi/edit.png')
  }
  await simulateFailure(page, '/student/user/save', { status: 500 })
  await selectPicture()
  await expectMessage(page, '上传文件失败，请稍后再试！')
  await selectPicture()
  await expect(profile.locator('img')).toHaveAttribute('src', /\/api\/uploads\/.+\.webp$/)
  await expect(page.getByText('已替换头像')).toBeVisible()
})

test('if the name of the school can\'t be loaded during the sign-in, it is loaded later and appears on the certificates', async ({ page }) => {
  const getDrawnText = await recordDrawnText(page)
  await page.goto('/student/')
  await button(page, '同意').click()
  await page.getByRole('checkbox').check()
  await simulateFailure(page, '/student/setting/getPersonal', { status: 503 })
  const failedReply = page.waitForResponse('**/student/setting/getPersonal')
  await fillSignInForm(page, 'student1')
  await (await failedReply).finished()
  await page.reload()
  await page.locator('aside .head').click()
  await expect.poll(getDrawnText).toContain('小算珠珠心算学校')
})

test('a child opens an earned certificate and shares it', async ({ page }) => {
  await signIn(page)
  await page.locator('aside .head').click()
  await expect(page.locator('.diploma')).toHaveCount(12)
  await expect(button(page, '满月达人')).toBeDisabled()

  await button(page, '一周之星').click()
  await expect(page.getByRole('dialog').locator('.picture img')).toBeInViewport({ ratio: 1 })
  await button(page, '微信').click()
  const sharedPicture = await (await page.waitForFunction(() => (window as unknown as { shared: { message: string, subject: string, file: string }[] }).shared[0])).jsonValue()
  expect(sharedPicture).toMatchObject({ message: '分享', subject: '荣誉证书' })
  expect(await readPictureSize(page, sharedPicture!.file)).toEqual([1760, 1001])

  await page.getByRole('dialog').getByRole('button', { name: '返回上一页' }).click()
  await page.getByText('2', { exact: true }).click()
  await expect(page.locator('.diploma')).toHaveCount(1)
  await button(page, '返回上一页').click()
  await expect(page).toHaveURL(/myWork$/)
})

test('if the certificates can\'t be loaded, the page shows a message and loads them again automatically', async ({ page }) => {
  await simulateFailure(page, '/student/user/awardList', { status: 503 })
  await signIn(page, 'student1', 'student/personal')
  await expect(page.getByText('获取奖状数据失败，请稍后再试！')).toBeVisible()
  await expect(page.getByText('登录天数')).toBeVisible()
})

test('when another child signs in, all open tabs switch to this child', async ({ page, context }) => {
  // Simulates that hidden tabs are suspended. A suspended tab gets no storage events.
  await page.addInitScript(() => addEventListener('storage', event => document.hidden && event.stopImmediatePropagation()))
  await publishHomework(page, '今天的作业', oralTask)
  await signIn(page)
  const profile = page.locator('aside .head')
  const firstName = (await profile.textContent())!
  const secondName = (await getServiceData(page)).accounts.find(({ account }) => account === 'student2')!.name
  await page.getByRole('article').filter({ hasText: '今天的作业' }).getByRole('button').click()
  await page.getByRole('article').filter({ hasText: '口述作业' }).getByRole('button').click()
  await expect(page.getByRole('dialog')).toBeVisible()

  // Another child uses a second tab to sign in.
  const otherTab = await context.newPage()
  await otherTab.goto('/student/#/student/set')
  await button(otherTab, '退出登录').click()
  await expect(page).toHaveURL(/login$/)
  await fillSignInForm(otherTab, 'student2')
  await otherTab.getByRole('checkbox').check()
  await button(otherTab, '登陆').click()
  await expectMessage(page, `现在登录的是${secondName}`)
  await expect(page).toHaveURL(/myWork$/)
  await expect(profile).not.toHaveText(firstName)
  await expect(page.getByRole('dialog')).toBeHidden()

  async function changeAccountInOtherTab(account: string) {
    await otherTab.goto('/student/#/student/set')
    await button(otherTab, '退出登录').click()
    await fillSignInForm(otherTab, account)
    await otherTab.getByRole('checkbox').check()
    await button(otherTab, '登陆').click()
    await expect(otherTab).toHaveURL(/myWork$/)
  }

  // Test the same while the first tab is unloaded. Tablets unload hidden tabs, and reload them when the user returns.
  await page.goto('about:blank')
  await changeAccountInOtherTab('student1')
  await page.goto('/student/#/student/personal')
  await expectMessage(page, `现在登录的是${firstName.trim()}`)
  await expect(page).toHaveURL(/myWork$/)
  await page.reload()
  await expect(profile).toHaveText(firstName)
  await expect(page.getByRole('alert')).toBeHidden()

  // Test the same while the first tab is suspended. Its requests must have ended, because the service would reject them
  // after the sign-out in the other tab, and then the first tab would be signed out too.
  await page.waitForLoadState('networkidle')
  await setPageHidden(page)
  await changeAccountInOtherTab('student2')
  await expect(profile).toHaveText(firstName)
  await setPageHidden(page, false)
  await expect(profile).toHaveText(secondName)
})
