/** What a child does with its own account: settings, name and picture, certificates. */
import type { Page } from '@playwright/test'
import { readFileSync } from 'node:fs'
import { oral, publish, stateOf } from './givenHomework'
import { fillIn, signIn } from './signIn'
import { expect, mishap, saying, test, told } from './site'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** The size of a JPEG picture as the page itself reads it. */
function sizeOf(page: Page, picture: string) {
  expect(picture).toMatch(/^data:image\/jpeg;base64,/)
  return page.evaluate(async (src) => {
    const image = Object.assign(new Image(), { src })
    await image.decode()
    return [image.naturalWidth, image.naturalHeight]
  }, picture)
}

// A phone whose app notes what it was to share. It is ready only after the page.
test.beforeEach(({ page }) => page.addInitScript(() => {
  const shared: unknown[] = []
  Object.assign(window, { shared })
  addEventListener('load', () => {
    Object.assign(window, { phoneShell: { platform: 'ios', share: (picture: unknown) => shared.push(picture) } })
    document.dispatchEvent(new Event('deviceready'))
  })
}))

test('settings stay over a reload', async ({ page }) => {
  await signIn(page, 'student1', 'student/set')
  await expect(page.getByText('当前版本 1.1.149 - 已是最新版本')).toBeVisible()
  await page.getByRole('switch', { name: '明亮显示' }).uncheck()
  await page.getByRole('radio', { name: '不读' }).check()
  await page.getByRole('radio', { name: '读“一十”' }).check()
  // Whoever reloads the page calls off what is on its way.
  await expect.poll(async () => (await stateOf(page)).accounts.find(({ account }) => account === 'student1')).toMatchObject({ read_plus: 0, read_ten: 1 })

  await page.reload()
  await expect(page.getByRole('switch')).not.toBeChecked()
  await expect(page.getByRole('radio', { name: '不读' })).toBeChecked()
  await expect(page.getByRole('radio', { name: '读“一十”' })).toBeChecked()

  await mishap(page, '/student/user/save', { code: 1 })
  await page.getByRole('radio', { name: '读', exact: true }).click()
  await expect(page.getByText('测试：请求被拒绝')).toBeVisible()
  await expect(page.getByRole('radio', { name: '不读' })).toBeChecked()
})

test('what is missing is said no longer than it is', async ({ page }) => {
  await signIn(page, 'student1', 'student/set')
  await button(page, '修改密码').click()
  await button(page, '更改密码').click()
  await told(page, '请输入旧密码')
  await page.getByLabel('旧密码').fill('123456')
  await expect(saying(page, '请输入旧密码')).toBeHidden()
  await button(page, '更改密码').click()
  await told(page, '请输入新密码')
})

test('what the service says about an earlier child stays out of the next one\'s sight', async ({ page }) => {
  let answer = () => {}
  const released = new Promise<void>(resolve => answer = resolve)
  await page.route('**/student/user/getInfo', async (route) => {
    const response = await route.fetch()
    await released
    await route.fulfill({ response })
  }, { times: 1 })
  const late = page.waitForResponse('**/student/user/getInfo')
  await signIn(page, 'student1', 'student/set')
  await button(page, '退出登录').click()
  await fillIn(page, 'student2')
  await page.getByRole('checkbox').check()
  await button(page, '登陆').click()
  await expect(page).toHaveURL(/myWork$/)
  answer()
  await (await late).finished()
  // By the next picture the page has dealt with it.
  expect(await page.evaluate(() => new Promise(resolve => requestAnimationFrame(() => requestAnimationFrame(() =>
    resolve(JSON.parse(localStorage['beadwise-student']).userInfo.userInfo.account)))))).toBe('student2')
  // The sign-in is no place to go back to.
  await page.goBack()
  await expect(page).toHaveURL(/_state$/)
})

test('signing out happens once, and no step back undoes it', async ({ page }) => {
  await signIn(page)
  await button(page, '设置').click()
  const asked: string[] = []
  page.on('request', request => request.url().endsWith('/logout') && asked.push(request.url()))
  await mishap(page, '/student/login/logout', { delay: 300 })
  await button(page, '退出登录').evaluate((element: HTMLElement) => {
    element.click()
    element.click()
  })
  await expect(page).toHaveURL(/login$/)
  expect(asked).toHaveLength(1)
  await page.goBack()
  await expect(page).toHaveURL(/login$/)
})

test('a new version is offered once, where the child signs in', async ({ page }) => {
  const notice = page.getByRole('alert').filter({ hasText: '发现ios新版！ 点击下载9.0.0' })
  await page.route('**/getVersion', route => route.fulfill({ json: { code: 0, data: { ios: { version: '9.0.0', url: '' } } } }))
  await page.goto('/student/')
  await button(page, '同意').click()
  await page.getByRole('checkbox').check()
  for (let visit = 0; visit < 2; visit++) {
    await expect(notice).toHaveCount(1)
    await fillIn(page, 'student1')
    await expect(page).toHaveURL(/myWork$/)
    await expect(notice).toHaveCount(0)
    await button(page, '设置').click()
    await expect(notice).toHaveCount(1)
    await button(page, '退出登录').click()
    await page.getByRole('checkbox').check()
  }
})

test('a child changes its name and its picture', async ({ page }) => {
  const head = page.locator('aside .head')
  await signIn(page, 'student1', 'student/personal')

  await button(page, '更换姓名').click()
  const field = page.getByPlaceholder('请输入学生名字')
  await expect(field).toHaveValue((await head.textContent())!.trim())
  await field.fill('小新')
  await mishap(page, '/student/user/save', { status: 500 })
  await button(page, '确认').click()
  await expect(page.getByText('更新姓名失败，请稍后再试！')).toBeVisible()
  await expect(field).toHaveValue('小新')
  await button(page, '确认').click()
  await expect(field).toBeHidden()
  await expect(head).toHaveText('小新')

  const chooser = page.waitForEvent('filechooser')
  await button(page, '点击更换').click()
  await (await chooser).setFiles({ name: 'me.PNG', mimeType: 'image/png', buffer: readFileSync('public/pixi/edit.png') })
  await expect(head.locator('img')).toHaveAttribute('src', /\/api\/uploads\/.+\.webp$/)
  await expect(page.getByText('已替换头像')).toBeVisible()
})

test('a child opens an earned certificate and shares it', async ({ page }) => {
  await signIn(page)
  await page.locator('aside .head').click()
  await expect(page.locator('.diploma')).toHaveCount(12)
  await expect(button(page, '满月达人')).toBeDisabled()

  await button(page, '一周之星').click()
  await expect(page.getByRole('dialog').locator('.picture img')).toBeInViewport({ ratio: 1 })
  await button(page, '微信').click()
  const shared = await (await page.waitForFunction(() => (window as unknown as { shared: { message: string, subject: string, file: string }[] }).shared[0])).jsonValue()
  expect(shared).toMatchObject({ message: '分享', subject: '荣誉证书' })
  expect(await sizeOf(page, shared!.file)).toEqual([1760, 1001])

  await page.getByRole('dialog').getByRole('button', { name: '返回上一页' }).click()
  await page.getByText('2', { exact: true }).click()
  await expect(page.locator('.diploma')).toHaveCount(1)
  await button(page, '返回上一页').click()
  await expect(page).toHaveURL(/myWork$/)
})

test('without its certificates the page says so, and shows them when they come', async ({ page }) => {
  await mishap(page, '/student/user/awardList', { status: 503 })
  await signIn(page, 'student1', 'student/personal')
  await expect(page.getByText('获取奖状数据失败，请稍后再试！')).toBeVisible()
  await expect(page.getByText('登录天数')).toBeVisible()
})

test('a tab is always of the child who is signed in on the device', async ({ page, context }) => {
  await publish(page, '今天的作业', oral)
  await signIn(page)
  const name = page.locator('aside .head')
  const first = (await name.textContent())!
  const second = (await stateOf(page)).accounts.find(({ account }) => account === 'student2')!.name
  await page.getByRole('article').filter({ hasText: '今天的作业' }).getByRole('button').click()
  await page.getByRole('article').filter({ hasText: '口述作业' }).getByRole('button').click()
  await expect(page.getByRole('dialog')).toBeVisible()

  // Its sister signs in beside it.
  const other = await context.newPage()
  await other.goto('/student/#/student/set')
  await button(other, '退出登录').click()
  await expect(page).toHaveURL(/login$/)
  await fillIn(other, 'student2')
  await other.getByRole('checkbox').check()
  await button(other, '登陆').click()
  await told(page, `现在登录的是${second}`)
  await expect(page).toHaveURL(/myWork$/)
  await expect(name).not.toHaveText(first)
  await expect(page.getByRole('dialog')).toBeHidden()

  // A tablet puts a tab away, and loads it again when it is looked at.
  await other.goto('/student/#/student/set')
  await page.goto('about:blank')
  await button(other, '退出登录').click()
  await fillIn(other, 'student1')
  await other.getByRole('checkbox').check()
  await button(other, '登陆').click()
  await expect(other).toHaveURL(/myWork$/)
  await page.goto('/student/#/student/personal')
  await told(page, `现在登录的是${first.trim()}`)
  await expect(page).toHaveURL(/myWork$/)
  await page.reload()
  await expect(name).toHaveText(first)
  await expect(page.getByRole('alert')).toBeHidden()
})
