import type { Page } from '@playwright/test'
import { forgetStyle } from './line'
import { fillIn, signIn } from './signIn'
import { expect, mishap, test } from './site'

/** The page has fetched what it can say without a line: script and style. */
function canTell(page: Page) {
  return expect.poll(() => page.evaluate(() =>
    performance.getEntriesByType('resource').filter(({ name }) => name.includes('/message-')).length)).toBeGreaterThanOrEqual(2)
}

test('a child reads the policy once, signs in, stays signed in, and is remembered after signing out', async ({ page }) => {
  await page.goto('/student/')
  await page.getByRole('dialog').getByRole('button', { name: '同意', exact: true }).click()

  await fillIn(page, ' student1 ')
  await expect(page.getByText('请先阅读并同意协议')).toBeVisible()
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: '登陆' }).click()
  await expect(page).toHaveURL(/#\/student\/myWork$/)

  await page.reload()
  await expect(page).toHaveURL(/#\/student\/myWork$/)
  await page.goto('/student/#/login')
  await expect(page).toHaveURL(/#\/student\/myWork$/)

  await page.goto('/student/#/student/set')
  await page.getByRole('button', { name: '退出登录' }).click()
  await page.getByRole('button', { name: '用过的账号' }).click()
  await page.getByRole('button', { name: 'student1', exact: true }).click()
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: '登陆' }).click()
  await expect(page).toHaveURL(/#\/student\/myWork$/)
})

test('without signing in, every address leads to the sign-in, whatever an earlier run left', async ({ page }) => {
  await page.addInitScript(() => {
    localStorage.pageTheme = ''
    localStorage['beadwise-student'] = JSON.stringify({ token: 5, userInfo: null, accountList: [null, { value: 'damaged', password: '' }] })
  })
  for (const address of ['student/personal', 'no/such/screen']) {
    await page.goto(`/student/#/${address}`)
    await expect(page).toHaveURL(/#\/login$/)
  }
  await page.getByRole('dialog').getByRole('button', { name: '同意', exact: true }).click()
  await page.getByRole('button', { name: '用过的账号' }).click()
  await expect(page.getByRole('listitem')).toHaveCount(0)
  expect(await page.evaluate(() => localStorage.pageTheme)).toBe('light')
})

test('an address that nothing stands at leads home, also among the games', async ({ page }) => {
  for (const address of ['elsewhere', 'gamemain/elsewhere']) {
    await signIn(page, 'student1', address)
    await expect(page, address).toHaveURL(/myWork$/)
  }
})

test('a device that keeps nothing stops nobody', async ({ page }) => {
  await page.addInitScript(() => Object.defineProperty(window, 'localStorage', {
    get() {
      throw new DOMException('forbidden', 'SecurityError')
    },
  }))
  await page.goto('/student/')
  await page.getByRole('dialog').getByRole('button', { name: '同意', exact: true }).click()
  await fillIn(page, 'student1')
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: '登陆' }).click()
  await expect(page.locator('.student.lightTheme')).toBeVisible()
  await page.getByRole('button', { name: '设置' }).click()
  await page.getByRole('switch', { name: '明亮显示' }).uncheck()
  await page.getByRole('button', { name: '我的作业' }).click()
  await expect(page.locator('.student:not(.lightTheme)')).toBeVisible()
})

for (const [what, refusal, text] of [
  ['no longer knows', { status: 401 }, '401：未授权，请登录'],
  ['has signed out', { code: 50012 }, '你已被登出，可以取消继续留在该页面，或者重新登录'],
] as const) {
  test(`whom the service ${what} signs in again`, async ({ page }) => {
    await mishap(page, '/student/modular/list', refusal)
    await signIn(page)
    await expect(page.getByText(text)).toBeVisible()
    if ('code' in refusal)
      await page.getByRole('button', { name: '重新登录' }).click()
    await expect(page).toHaveURL(/#\/login$/)
    await page.reload()
    await expect(page.getByRole('button', { name: '登陆' })).toBeVisible()
  })
}

test('the page also has a height for browsers that don\'t know the visible one', async ({ page }) => {
  await forgetStyle(page, 'dvh')
  await page.goto('/student/')
  await expect(page.locator('#app')).toHaveCSS('height', `${page.viewportSize()!.height}px`)
})

test('a question that went away with its screen is asked again', async ({ page }) => {
  const question = page.getByText('你已被登出，可以取消继续留在该页面，或者重新登录')
  await signIn(page, 'student1', 'student/set')
  for (let time = 0; time < 2; time++) {
    await mishap(page, '/homework/list', { code: 50012 })
    await page.getByRole('button', { name: '我的作业' }).click()
    await expect(question).toBeVisible()
    await page.goBack()
    await expect(question).toBeHidden()
    // The list, which the page reads again by itself, mustn't meet the next refusal before the click.
    await expect(page.getByRole('button', { name: '开始做题' }).first()).toBeVisible()
  }
})

test('a teacher is asked before a homework in the making is left', async ({ page }) => {
  const entry = (name: string) => page.locator('aside').getByRole('button', { name })
  await signIn(page, 'teacher1', 'teacher/publishWork')
  for (const [answer, address] of [['取消', /publishWork$/], ['确认', /home$/]] as const) {
    await entry('首页').click()
    await expect(page.getByText('请确认是否离开？')).toBeVisible()
    await page.getByRole('button', { name: answer, exact: true }).click()
    await expect(page.getByText('请确认是否离开？')).toBeHidden()
    await expect(page).toHaveURL(address)
  }
})

test('the menu leads everywhere, and marks where the child is', async ({ page }) => {
  const entry = (name: string) => page.locator('aside').getByRole('button', { name })
  // The institution has switched the games off.
  await page.route('**/student/modular/list', route => route.fulfill({ json: { code: 0, data: { list: [{ name: '启智游戏', is_show: 0 }] } } }))
  await signIn(page)
  await expect(entry('启智游戏')).toHaveCount(0)
  await expect(entry('我的作业')).toHaveClass('current')

  // Settings and applications stay alive beside each other; any other screen ends them.
  const asked: string[] = []
  page.on('request', request => request.url().endsWith('/getVersion') && asked.push(request.url()))
  for (const [name, times] of [['设置', 1], ['珠算应用', 1], ['设置', 1], ['我的作业', 1], ['设置', 2]] as const) {
    await entry(name).click()
    await expect(entry(name)).toHaveClass('current')
    await expect.poll(() => asked.length).toBe(times)
  }
})

test('a screen that can\'t be fetched says so, and comes at the next tap', async ({ page, context }) => {
  const unhandled: Error[] = []
  page.on('pageerror', error => unhandled.push(error))
  await signIn(page)
  const settings = page.locator('aside').getByRole('button', { name: '设置' })
  await canTell(page)
  await context.setOffline(true)
  await settings.click()
  await expect(page.getByText('网络连接失败，请检查网络')).toBeVisible()
  await context.setOffline(false)
  await settings.click()
  await expect(page.getByRole('switch', { name: '明亮显示' })).toBeVisible()
  expect(unhandled).toEqual([])
})

test('a kept screen asks again for what didn\'t come, and covers no other screen while it waits', async ({ page }) => {
  const entry = (name: string) => page.locator('aside').getByRole('button', { name })
  await signIn(page)
  let release = () => {}
  const waits = new Promise<void>(resolve => release = resolve)
  await page.route(/modular\/list|setting\/getInfo/, async (route) => {
    await waits
    await route.abort()
  })
  await entry('珠算应用').click()
  await expect(page.getByRole('status', { name: '加载中' })).toBeVisible()
  await page.evaluate(() => location.hash = '#/student/set')
  await expect(page.getByRole('status', { name: '加载中' })).toBeHidden()
  await expect(entry('设置')).toHaveClass('current')
  release()
  await expect(page.getByRole('alert').filter({ hasText: '网络连接失败，请检查网络' })).toBeVisible()

  await page.unroute(/modular\/list|setting\/getInfo/)
  await entry('珠算应用').click()
  await expect(page.getByRole('img', { name: '加减算' })).toBeVisible()
  await entry('设置').click()
  await page.getByRole('button', { name: '《隐私权政策》' }).click()
  await expect(page.getByRole('dialog')).toContainText('这里保存什么')
})

test('the dialogs of the settings open without a line, or say so and open at the next tap', async ({ page, context }) => {
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  await signIn(page, 'student1', 'student/set')
  await canTell(page)
  await context.setOffline(true)
  for (const name of ['修改密码', '算盘样式']) {
    await press(name)
    await expect(page.getByRole('dialog')).toBeVisible()
    await press('关闭')
  }
  await press('举报')
  await expect(page.getByText('网络连接失败，请检查网络')).toBeVisible()
  await context.setOffline(false)
  await press('举报')
  await expect(page.getByRole('dialog', { name: '举报' })).toBeVisible()
})

test('pictures that could not come without a line come when it is back', async ({ page }) => {
  // One of the page, one of an element's own style, one of a stylesheet.
  const pictures = ['set_ic.png', 'bg_winter.jpg', 'MyWork_title_bg.png']
  const seen = { requestfailed: new Set<string>(), requestfinished: new Set<string>() }
  page.on('requestfailed', request => seen.requestfailed.add(request.url().split('/').at(-1)!))
  page.on('requestfinished', request => seen.requestfinished.add(request.url().split('/').at(-1)!))
  const all = (event: keyof typeof seen) => expect.poll(() => pictures.filter(name => seen[event].has(name))).toEqual(pictures)
  await page.route('**/pixi/**', route => route.abort())
  await signIn(page)
  await all('requestfailed')
  await page.unroute('**/pixi/**')
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await all('requestfinished')
})
