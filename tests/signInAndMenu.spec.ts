import type { Page } from '@playwright/test'
import { disableCssFeature, pauseRequests } from './networkSimulation'
import { fillSignInForm, signIn } from './signIn'
import { getServiceData, oralTask, publishHomework } from './testHomework'
import { button, expect, simulateFailure, test } from './testSite'

/**
 * Waits until the page has loaded the script and the style sheet of its messages. Then it can show messages offline.
 * Each file is first fetched, and then loaded from the cache, so there are four requests.
 */
function waitForMessageFiles(page: Page) {
  return expect.poll(() => page.evaluate(() =>
    performance.getEntriesByType('resource').filter(({ name }) => name.includes('/message-')).length)).toBeGreaterThanOrEqual(4)
}

test('a child accepts the policy once, stays signed in, and can select the account again after signing out', async ({ page }) => {
  // The policy also opens if it can't be loaded at first, for example because the phone is offline.
  await page.route('**/getInfo?name=stu_privacy_policy', route => route.abort(), { times: 2 })
  await page.goto('/student/')
  await page.getByRole('dialog').getByRole('button', { name: '同意', exact: true }).click()
  await page.getByRole('button', { name: '《隐私权政策》' }).click()
  await expect(page.getByRole('dialog')).toContainText('这里保存什么')
  await page.getByRole('dialog').getByRole('button', { name: '不同意' }).click()

  await fillSignInForm(page, ' student1 ')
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
  await page.getByRole('checkbox').check()
  await fillSignInForm(page, 'student1', 'wrong')
  await expect(page.getByText('账号或密码错误')).toBeVisible()
  await page.getByRole('button', { name: '用过的账号' }).click()
  await page.getByRole('listitem').getByRole('button', { name: 'student1', exact: true }).click()
  await page.getByRole('button', { name: '登陆' }).click()
  await expect(page).toHaveURL(/#\/student\/myWork$/)
})

test('the policy doesn\'t open again if the child has already read it while it was loading', async ({ page }) => {
  let releaseFirstRequest = () => {}
  const released = new Promise<void>(resolve => releaseFirstRequest = resolve)
  await page.route('**/getInfo?name=stu_privacy_policy', route => released.then(() => route.fallback()), { times: 1 })
  await page.goto('/student/')
  await page.getByRole('button', { name: '《隐私权政策》' }).click()
  await page.getByRole('dialog').getByRole('button', { name: '同意', exact: true }).click()
  // The page requests the latest version only after it has received the reply to the first request.
  const versionRequest = page.waitForRequest('**/getVersion')
  releaseFirstRequest()
  await versionRequest
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('without a sign-in, every address opens the sign-in screen, even if the stored data is corrupt', async ({ page }) => {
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

test('an unknown address opens the first screen, also if it begins like the address of a game', async ({ page }) => {
  for (const address of ['elsewhere', 'gamemain/elsewhere']) {
    await signIn(page, 'student1', address)
    await expect(page, address).toHaveURL(/myWork$/)
  }
})

test('a child can do a homework even if the browser blocks the data of websites', async ({ page }) => {
  await page.addInitScript(() => {
    const forbid = () => {
      throw new DOMException('forbidden', 'SecurityError')
    }
    Object.defineProperty(window, 'localStorage', { get: forbid })
    navigator.locks.request = async () => forbid()
  })
  await publishHomework(page, '今天的作业', oralTask)
  await page.goto('/student/')
  await page.getByRole('dialog').getByRole('button', { name: '同意', exact: true }).click()
  await fillSignInForm(page, 'student1')
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: '登陆' }).click()
  await expect(page.locator('.student.lightTheme')).toBeVisible()
  await page.getByRole('button', { name: '设置' }).click()
  await page.getByRole('switch', { name: '明亮显示' }).uncheck()
  await page.getByRole('button', { name: '我的作业' }).click()
  await expect(page.locator('.student:not(.lightTheme)')).toBeVisible()

  for (const title of ['今天的作业', '口述作业'])
    await page.getByRole('article').filter({ hasText: title }).getByRole('button').click()
  await page.getByRole('button', { name: '完成' }).click()
  await expect.poll(async () => (await getServiceData(page)).studentHomework.at(-1)?.submissions).toHaveLength(1)
})

for (const [reply, failure, message] of [
  ['status 401', { status: 401 }, '401：未授权，请登录'],
  ['code 50012', { code: 50012 }, '你已被登出，可以取消继续留在该页面，或者重新登录'],
] as const) {
  test(`if the service replies with ${reply}, the user has to sign in again`, async ({ page }) => {
    await simulateFailure(page, '/student/modular/list', failure)
    await signIn(page)
    await expect(page.getByText(message)).toBeVisible()
    if ('code' in failure)
      await page.getByRole('button', { name: '重新登录' }).click()
    await expect(page).toHaveURL(/#\/login$/)
    await page.reload()
    await expect(page.getByRole('button', { name: '登陆' })).toBeVisible()
  })
}

test('if the session ends while the date picker is open, the dialog for a new sign-in is in front of it', async ({ page }) => {
  let hasSessionEnded = false
  await page.route('**/teacher/student/list*', route => route.fulfill(hasSessionEnded ? { json: { code: 50012 } } : { status: 503 }))
  await signIn(page, 'teacher1', 'teacher/chakanxuesheng')
  const openDatePicker = () => page.getByRole('button', { name: '开始时间' }).click()
  // The z-index of the date picker grows each time.
  for (let count = 0; count < 5; count++) {
    await openDatePicker()
    await page.getByRole('button', { name: '取消' }).click()
  }
  await openDatePicker()
  hasSessionEnded = true
  // The page repeats the failed request in the background when the device is online again.
  await page.evaluate(() => dispatchEvent(new Event('online')))
  const signInButton = page.getByRole('button', { name: '重新登录' })
  await expect(signInButton).toBeVisible()
  await signInButton.click({ timeout: 10_000 })
  await expect(page).toHaveURL(/login$/)
})

test('the page fills the screen in browsers that don\'t support the CSS unit dvh', async ({ page }) => {
  await disableCssFeature(page, 'dvh')
  await page.goto('/student/')
  await expect(page.locator('#app')).toHaveCSS('height', `${page.viewportSize()!.height}px`)
})

test('phones change neither the colours of the page at night nor the size of its texts in landscape orientation', async ({ page }) => {
  await page.emulateMedia({ colorScheme: 'dark' })
  await signIn(page, 'student1', 'student/set')
  const devtools = await page.context().newCDPSession(page)
  const takePicture = async (isDarkened: boolean) => {
    await devtools.send('Emulation.setAutoDarkModeOverride', { enabled: isDarkened })
    return page.screenshot()
  }
  await expect.poll(async () => (await takePicture(true)).equals(await takePicture(false))).toBe(true)

  // Only Safari on iPhones uses this property.
  const styles = await page.evaluate(() => Promise.all(Array.from(document.querySelectorAll('link'), async ({ href }) => (await fetch(href)).text())))
  expect(styles.join()).toContain('-webkit-text-size-adjust:100%')
})

test('a confirm dialog that was closed together with its screen is shown again after the next failure', async ({ page }) => {
  const signedOutDialog = page.getByText('你已被登出，可以取消继续留在该页面，或者重新登录')
  await signIn(page, 'student1', 'student/set')
  for (let time = 0; time < 2; time++) {
    await simulateFailure(page, '/homework/list', { code: 50012 })
    await page.getByRole('button', { name: '我的作业' }).click()
    await expect(signedOutDialog).toBeVisible()
    await page.goBack()
    await expect(signedOutDialog).toBeHidden()
    // Wait until the page has automatically reloaded the list. Otherwise this reload would get the next simulated
    // failure, which is meant for the click.
    await expect(page.getByRole('button', { name: '开始做题' }).first()).toBeVisible()
  }
})

test('a teacher has to confirm before leaving an unfinished homework', async ({ page }) => {
  const menuEntry = (name: string) => page.locator('aside').getByRole('button', { name })
  await signIn(page, 'teacher1', 'teacher/publishWork')
  for (const [buttonName, expectedUrl] of [['取消', /publishWork$/], ['确认', /home$/]] as const) {
    await menuEntry('首页').click()
    await expect(page.getByText('请确认是否离开？')).toBeVisible()
    await page.getByRole('button', { name: buttonName, exact: true }).click()
    await expect(page.getByText('请确认是否离开？')).toBeHidden()
    await expect(page).toHaveURL(expectedUrl)
  }
})

test('the side menu opens the screens, marks the current one, and hides disabled entries', async ({ page }) => {
  const menuEntry = (name: string) => page.locator('aside').getByRole('button', { name })
  // The institution has disabled the games.
  await page.route('**/student/modular/list', route => route.fulfill({ json: { code: 0, data: { list: [{ name: '启智游戏', is_show: 0 }] } } }))
  await signIn(page)
  await expect(menuEntry('启智游戏')).toHaveCount(0)
  await expect(menuEntry('我的作业')).toHaveClass('current')

  // The settings screen stays in memory while the child visits 珠算应用 (applications). After any other screen, the
  // settings screen is created again, and requests the version again.
  const versionRequests: string[] = []
  page.on('request', request => request.url().endsWith('/getVersion') && versionRequests.push(request.url()))
  for (const [name, requestCount] of [['设置', 1], ['珠算应用', 1], ['设置', 1], ['我的作业', 1], ['设置', 2]] as const) {
    await menuEntry(name).click()
    await expect(menuEntry(name)).toHaveClass('current')
    await expect.poll(() => versionRequests.length).toBe(requestCount)
  }
})

test('if a screen can\'t be loaded, a message is shown, and the next tap opens the screen', async ({ page, context }) => {
  await signIn(page)
  const settings = page.locator('aside').getByRole('button', { name: '设置' })
  await waitForMessageFiles(page)
  await context.setOffline(true)
  await settings.click()
  await expect(page.getByText('网络连接失败，请检查网络')).toBeVisible()
  await context.setOffline(false)
  await settings.click()
  await expect(page.getByRole('switch', { name: '明亮显示' })).toBeVisible()
})

test('a screen that stays in memory loads missing data again, and its loading overlay doesn\'t cover other screens', async ({ page }) => {
  const menuEntry = (name: string) => page.locator('aside').getByRole('button', { name })
  await signIn(page)
  let releaseRequests = () => {}
  const released = new Promise<void>(resolve => releaseRequests = resolve)
  await page.route(/modular\/list|setting\/getInfo/, async (route) => {
    await released
    await route.abort()
  })
  await menuEntry('珠算应用').click()
  await expect(page.getByRole('status', { name: '加载中' })).toBeVisible()
  await page.evaluate(() => location.hash = '#/student/set')
  await expect(page.getByRole('status', { name: '加载中' })).toBeHidden()
  await expect(menuEntry('设置')).toHaveClass('current')
  releaseRequests()
  await expect(page.getByRole('alert').filter({ hasText: '网络连接失败，请检查网络' })).toBeVisible()

  await page.unroute(/modular\/list|setting\/getInfo/)
  await menuEntry('珠算应用').click()
  await expect(page.getByRole('img', { name: '加减算' })).toBeVisible()
  await menuEntry('设置').click()
  await page.getByRole('button', { name: '《隐私权政策》' }).click()
  await expect(page.getByRole('dialog')).toContainText('这里保存什么')
})

test('the dialogs of the settings open offline, or show a message and open when the device is online again', async ({ page, context }) => {
  const clickButton = (name: string) => page.getByRole('button', { name, exact: true }).click()
  await signIn(page, 'student1', 'student/set')
  await waitForMessageFiles(page)
  await context.setOffline(true)
  for (const name of ['修改密码', '算盘样式']) {
    await clickButton(name)
    await expect(page.getByRole('dialog')).toBeVisible()
    await clickButton('关闭')
  }
  await clickButton('举报')
  await expect(page.getByText('网络连接失败，请检查网络')).toBeVisible()
  await context.setOffline(false)
  await clickButton('举报')
  await expect(page.getByRole('dialog', { name: '举报' })).toBeVisible()
})

test('pictures that couldn\'t be loaded offline are loaded when the device is online again', async ({ page }) => {
  // An icon of the menu, and the background of the screen.
  const pictures = ['set_ic.png', 'bg_winter.jpg']
  const fileNames = { requestfailed: new Set<string>(), requestfinished: new Set<string>() }
  page.on('requestfailed', request => fileNames.requestfailed.add(request.url().split('/').at(-1)!))
  page.on('requestfinished', request => fileNames.requestfinished.add(request.url().split('/').at(-1)!))
  const expectAllPictures = (event: keyof typeof fileNames) => expect.poll(() => pictures.filter(name => fileNames[event].has(name))).toEqual(pictures)
  const avatar = page.locator('.head img')
  let retryCount = 0
  page.on('request', request => retryCount += Number(request.url().endsWith('/set_ic.png') && request.resourceType() === 'fetch'))
  const pictureUrls = /\/(?:pixi|pictures)\//
  await page.clock.install()
  await page.route(pictureUrls, route => route.abort())
  await signIn(page)
  await expectAllPictures('requestfailed')
  await expect(avatar).toHaveCSS('content', /head_portrait_boy/)
  // After ten retries, the page only waits for the network.
  await expect.poll(async () => {
    await page.clock.runFor(60_000)
    return retryCount
  }).toBeGreaterThanOrEqual(10)
  await page.unroute(pictureUrls)
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await expectAllPictures('requestfinished')
  await expect(avatar).toHaveCSS('content', 'normal')
})

test('after a game, the pictures of the menu and of the list of games appear at once', async ({ page }) => {
  const devtools = await page.context().newCDPSession(page)
  const requestedPictures: string[] = []
  page.on('request', request => request.resourceType() === 'image' && requestedPictures.push(request.url()))
  await signIn(page, 'student1', 'student/intellectGame')
  // Several attempts, because the page keeps its pictures in memory only after it has loaded other files.
  await expect.poll(async () => {
    // Not with a click, because the browser would keep the clicked element and all pictures around it.
    await page.evaluate(() => location.hash = '#/gamemain/flop')
    await button(page, '关闭').waitFor()
    await devtools.send('HeapProfiler.collectGarbage')
    requestedPictures.length = 0
    await page.goBack()
    await button(page, '翻翻乐').waitFor()
    await page.waitForFunction(() => Array.from(document.images).every(({ complete }) => complete))
    return requestedPictures
  }).toEqual([])
})

test('a background picture is displayed even if its first request fails', async ({ page }) => {
  // In this area, only the background is visible.
  const takeBackgroundScreenshot = () => page.screenshot({ clip: { x: 80, y: 200, width: 100, height: 300 } })
  await signIn(page, 'student1', 'student/set')
  await page.waitForLoadState('networkidle')
  const release = await pauseRequests(page, '**/bg_spring.png')
  await page.route('**/bg_spring.png', route => route.abort(), { times: 1 })
  await button(page, '启智游戏').click()
  await expect(button(page, '翻翻乐')).toBeVisible()
  const screenshotWithoutPicture = await takeBackgroundScreenshot()
  release()
  await expect.poll(async () => (await takeBackgroundScreenshot()).equals(screenshotWithoutPicture)).toBe(false)
})

test('a missing picture is retried only once for all places that show it, and when the device is online again, the other pictures stay', async ({ page }) => {
  await signIn(page)
  await expect(page.getByRole('article')).toHaveCount(3)
  await page.waitForLoadState('networkidle')
  const imageCount = 10
  let attemptCount = 0
  page.on('request', request => attemptCount += Number(request.url().endsWith('/missing.png') && request.resourceType() === 'fetch'))
  const reloadedPictures = await page.evaluateHandle(async (imageCount) => {
    for (let count = 0; count < imageCount; count++) {
      const image = document.body.appendChild(new Image())
      image.src = 'missing.png'
      await new Promise(resolve => image.onerror = resolve)
    }
    const addresses = new Set<string>()
    new MutationObserver(changes => changes.forEach(({ target }) => addresses.add((target as HTMLImageElement).src)))
      .observe(document, { subtree: true, attributeFilter: ['src'] })
    return addresses
  }, imageCount)
  await expect.poll(() => attemptCount).toBeGreaterThan(0)
  await page.route('**/missing.png', route => route.fulfill({ path: 'public/pixi/edit.png' }))
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await expect.poll(() => reloadedPictures.evaluate(addresses => [...addresses])).toEqual([expect.stringContaining('/missing.png')])
  expect(attemptCount).toBeLessThan(imageCount)
})

test('in the desktop application, the update notice is in front of an open dialog and shows the progress', async ({ page }) => {
  await page.setViewportSize({ width: 2560, height: 1440 })
  await page.addInitScript(() => {
    const listeners = new Map<string, (payload: unknown) => void>()
    const shell = { send() {}, on: (message: string, listener: (payload: unknown) => void) => listeners.set(message, listener) }
    Object.assign(window, { global: { shell }, listeners })
  })
  await page.goto('/student/')
  const policyButton = page.getByRole('dialog').getByRole('button', { name: '同意', exact: true })
  await expect(policyButton).toBeVisible()
  await expect.poll(() => page.evaluate(() => (window as any).listeners.size)).toBe(2)
  await page.evaluate(() => {
    const { listeners } = window as any
    listeners.get('downloadProgress')({ percent: '45.5' })
    listeners.get('message')('new_version')
  })
  const notice = page.getByRole('dialog', { name: '正在更新新版本,请稍候...' })
  await expect(notice.getByText('46%')).toBeVisible()
  // Measure both positions at the same moment, because the dialog may still be moving.
  const pixelsBelowBar = await notice.getByRole('progressbar').evaluate(bar =>
    bar.querySelector('span')!.getBoundingClientRect().bottom - bar.getBoundingClientRect().bottom)
  expect(pixelsBelowBar).toBeLessThanOrEqual(0)
  await expect(policyButton.click({ trial: true, timeout: 1000 })).rejects.toThrow('intercepts pointer events')
})
