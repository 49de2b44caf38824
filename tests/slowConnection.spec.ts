/** Tests that the user can always continue, even if files and replies arrive late or never. */
import type { Page } from '@playwright/test'
import { pauseRequests, simulateNewVersion, simulateSafariPictures, webFilterReply } from './networkSimulation'
import { fillSignInForm, signIn } from './signIn'
import { createAddSubtractTask, publishHomework } from './testHomework'
import { button, expect, test } from './testSite'

const menuEntry = (page: Page, name: string) => page.locator('aside').getByRole('button', { name })

for (const [account, menuItem, failure] of [['student1', '心算闯关', 'fails to load'], ['teacher1', '首页', 'is blocked by a filter']] as const) {
  test(`${account} sees the first screen, even if each of its files ${failure} once`, async ({ page }) => {
    const failedUrls = new Set<string>()
    await simulateSafariPictures(page)
    await page.route(/\/(?:assets|pixi)\//, (route) => {
      const url = route.request().url()
      if (failedUrls.size === failedUrls.add(url).size)
        return route.fallback()
      return failure === 'is blocked by a filter' ? route.fulfill(webFilterReply) : route.abort()
    })
    await signIn(page, account)
    await expect(menuEntry(page, menuItem)).toBeVisible()
    // The style sheets and pictures must be loaded too.
    await expect(page.locator('#app')).toHaveCSS('overflow', 'hidden')
    await expect.poll(() => page.evaluate(() => [...document.images].filter(({ naturalWidth }) => !naturalWidth).map(({ src }) => src))).toEqual([])
    expect([...failedUrls].filter(url => /start-.*\.(?:js|css)$/.test(url))).toHaveLength(2)
  })
}

test('a missing file is requested less and less often, so the user has time to tap the reload button', async ({ page }) => {
  await signIn(page)
  for (const file of ['start', 'myWork']) {
    let requestCount = 0
    await page.route(`**/${file}-*.js`, (route) => {
      requestCount++
      return route.fulfill(webFilterReply)
    })
    await page.reload()
    await expect(button(page, '重新打开')).toBeVisible()
    expect(requestCount).toBeLessThan(6)
    await page.unroute(`**/${file}-*.js`)
    await expect(page.getByRole('article')).toHaveCount(3)
  }
})

test('while the first screen is loading, the user sees a button and can reload the page', async ({ page }) => {
  let release = await pauseRequests(page, '**/myWork-*.js')
  const signInEnd = signIn(page)
  await button(page, '重新打开').click()
  release()
  await page.unroute('**/myWork-*.js')
  release = await pauseRequests(page, '**/*.css')
  await button(page, '重新打开').click()
  release()
  await signInEnd
  await expect(page.getByRole('article')).toHaveCount(3)
})

test('the policy dialog doesn\'t interrupt typing, and the loading overlay stays until the first screen is loaded', async ({ page }) => {
  const releasePolicy = await pauseRequests(page, '**/getInfo?name=stu_privacy_policy')
  await page.goto('/student/')
  await button(page, '请输入账号').click()
  await page.keyboard.type('stu')
  const policyReply = page.waitForResponse('**/getInfo?name=stu_privacy_policy')
  releasePolicy()
  await (await policyReply).finished()
  await page.keyboard.type('dent1')
  await expect(page.getByPlaceholder('请输入账号')).toHaveValue('student1')
  await page.keyboard.press('Enter')
  await fillSignInForm(page, 'student1')
  await page.getByRole('checkbox').check()

  const releaseScreen = await pauseRequests(page, '**/myWork-*.js')
  const screenRequest = page.waitForRequest('**/myWork-*.js')
  await button(page, '登陆').click()
  await screenRequest
  await expect(page.getByRole('status', { name: '加载中' })).toBeVisible()
  releaseScreen()
  await expect(page.getByRole('article')).toHaveCount(3)
})

test('a screen that loads too late doesn\'t replace what the child has opened in the meantime', async ({ page }) => {
  await signIn(page)
  const releaseStages = await pauseRequests(page, '**/oneLessonOnePractice-*.js')
  const releaseHomework = await pauseRequests(page, '**/homework/detail?*')
  const stagesRequest = page.waitForRequest('**/oneLessonOnePractice-*.js')
  await menuEntry(page, '心算闯关').click()
  await stagesRequest
  await expect(page.locator('.spinner')).toBeVisible()
  await page.getByRole('article').first().getByRole('button').click()
  await expect(page.getByRole('status', { name: '加载中' })).toBeVisible()
  const stagesReply = page.waitForResponse('**/oneLessonOnePractice-*.js')
  releaseStages()
  await (await stagesReply).finished()
  releaseHomework()
  await expect(button(page, '返回上一页')).toBeVisible()
  await expect(page.locator('.spinner')).toBeHidden()

  // A tap on the current menu entry also cancels the navigation to another screen.
  const releaseSettings = await pauseRequests(page, '**/set-*.js')
  await menuEntry(page, '设置').click()
  await expect(page.locator('.spinner')).toBeVisible()
  await menuEntry(page, '我的作业').click()
  await expect(page.locator('.spinner')).toBeHidden()
  const settingsReply = page.waitForResponse('**/set-*.js')
  releaseSettings()
  await (await settingsReply).finished()
  await expect(button(page, '返回上一页')).toBeVisible()
  await menuEntry(page, '设置').click()
  await expect(page).toHaveURL(/set$/)

  // The child presses the back button, and opens a dialog while the previous screen is loading.
  await page.reload()
  const releasePreviousScreen = await pauseRequests(page, '**/myWork-*.js')
  await expect(button(page, '修改密码')).toBeVisible()
  await page.goBack()
  await expect(page.locator('.spinner')).toBeVisible()
  await button(page, '修改密码').click()
  await expect(page.getByRole('dialog')).toBeVisible()
  releasePreviousScreen()
  await page.goBack()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(page).toHaveURL(/set$/)

  // After a reload, the child presses the back button while the first screen is still loading.
  await pauseRequests(page, '**/set-*.js')
  const firstScreenRequest = page.waitForRequest('**/set-*.js')
  await page.reload({ waitUntil: 'commit' })
  await firstScreenRequest
  await page.goBack()
  await expect(page).toHaveURL(/myWork$/)
  await expect(page.getByRole('article')).toHaveCount(3)
})

test('links still work if the child pressed the back button at the moment when a stage opened', async ({ page }) => {
  await signIn(page)
  await menuEntry(page, '心算闯关').click()
  const stage = page.getByRole('listitem').getByRole('button').first()
  await expect(stage).toBeVisible()
  await page.reload()
  await pauseRequests(page, '**/myWork-*.js')
  await stage.evaluate((element: HTMLElement) => {
    history.back()
    element.click()
  })
  await expect(page.locator('.spinner')).toBeVisible()
  await menuEntry(page, '设置').click()
  await expect(page).toHaveURL(/set$/)
})

test('certificates are complete when a child returns to them, even if their background or font has loaded in the meantime', async ({ page }) => {
  const countDrawnCertificates = () => page.locator('.diploma canvas').evaluateAll((canvases: HTMLCanvasElement[]) =>
    canvases.filter(canvas => canvas.getContext('2d')!.getImageData(9, 9, 1, 1).data[3]).length)
  const openPage = (number: string) => page.getByRole('listitem').getByText(number, { exact: true }).click()
  const releaseBackground = await pauseRequests(page, '**/share2_bg.png')
  const releaseFonts = await pauseRequests(page, '**/*.woff2')
  await page.clock.install()
  await signIn(page, 'student1', 'student/personal')
  await expect(page.locator('.diploma')).toHaveCount(12)
  await openPage('2')
  releaseBackground()
  // After this time, certificates are drawn with the system's font.
  await page.clock.fastForward(4000)
  await expect.poll(countDrawnCertificates).toBe(1)
  await openPage('1')
  await expect.poll(countDrawnCertificates).toBe(12)

  await openPage('2')
  releaseFonts()
  await page.waitForFunction(() => document.fonts.check('16px BeadwiseDisplay', '林小满荣获UNIT'))
  await openPage('1')
  await expect.poll(countDrawnCertificates).toBe(12)
})

test('a confirm dialog that loads slowly doesn\'t block the teacher, and only the latest one opens', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/rewardManage')
  const deleteButtons = page.getByRole('button', { name: /^删除/ })
  await expect(deleteButtons).toHaveCount(5)
  const releaseDialog = await pauseRequests(page, '**/phoneDialog-*.js')
  await deleteButtons.first().click()
  await expect(page.locator('.spinner')).toBeVisible()
  await deleteButtons.nth(1).click()
  await menuEntry(page, '首页').click()
  await expect(page).toHaveURL(/home$/)
  await expect(page.locator('.spinner')).toBeHidden()

  await menuEntry(page, '发布作业').click()
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  await menuEntry(page, '首页').click()
  releaseDialog()
  await button(page, '取消').click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(page.getByPlaceholder('请输入标题')).toHaveValue('周末练习')
})

test.describe('on a page that was open while a newer version was deployed', () => {
  test('the page reloads automatically when a child opens a drill or a game', async ({ page }) => {
    const startDrill = async () => {
      for (const title of ['今天的作业', '加法'])
        await page.getByRole('article').filter({ hasText: title }).getByRole('button').click()
    }
    await publishHomework(page, '今天的作业', createAddSubtractTask('加法', ['1', '2']))
    await signIn(page)
    await page.waitForLoadState('networkidle')
    await simulateNewVersion(page)
    const pageReload = page.waitForEvent('load')
    await startDrill()
    await pageReload
    await startDrill()
    await expect(page.getByRole('main')).toHaveText(/^\s*[123]\s*$/)

    await signIn(page, 'student1', 'student/intellectGame')
    await page.waitForLoadState('networkidle')
    await simulateNewVersion(page)
    await button(page, '翻翻乐').click()
    await expect(button(page, '初级')).toBeVisible()
  })

  test('the page doesn\'t reload while a teacher has an unfinished homework, but shows a message', async ({ page }) => {
    await signIn(page, 'teacher1', 'teacher/publishWork')
    await page.getByPlaceholder('请输入标题').fill('周末练习')
    await page.locator('.selectBox').click()
    await page.getByRole('option', { name: '启蒙一班' }).click()
    await button(page, '全选').click()
    await button(page, '下一步').click()
    await page.getByRole('tab', { name: '基本功' }).click()
    await button(page, '添加作业').click()
    await expect(page.getByRole('article')).toHaveCount(1)
    await button(page, '下一步').click()
    await page.waitForLoadState('networkidle')
    await simulateNewVersion(page)
    await button(page, '预览').click()
    await expect(page.getByText('程序已经更新，请重新打开页面')).toBeVisible()
    await expect(page.locator('[aria-current=step]')).toContainText('预览')
  })
})
