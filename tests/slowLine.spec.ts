/** Whoever goes on while something is on its way, or never gets it, is never left with a dead page. */
import type { Page } from '@playwright/test'
import { chains, publish } from './givenHomework'
import { filtered, holdBack, replaceProgram } from './line'
import { fillIn, signIn } from './signIn'
import { expect, test } from './site'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const entry = (page: Page, name: string) => page.locator('aside').getByRole('button', { name })

for (const [account, stands, fate] of [['student1', '心算闯关', 'gets lost'], ['teacher1', '首页', 'is filtered']] as const) {
  test(`the first screen of ${account} stands though each of its files ${fate} once`, async ({ page }) => {
    const lost = new Set<string>()
    await page.route(/\/(?:assets|pixi)\//, (route) => {
      const url = route.request().url()
      if (lost.size === lost.add(url).size)
        return route.fallback()
      return fate === 'is filtered' ? route.fulfill(filtered) : route.abort()
    })
    await signIn(page, account)
    await expect(entry(page, stands)).toBeVisible()
    // With its own styles and pictures.
    await expect(page.locator('#app')).toHaveCSS('overflow', 'hidden')
    await expect.poll(() => page.evaluate(() => [...document.images].filter(({ naturalWidth }) => !naturalWidth).map(({ src }) => src))).toEqual([])
    expect([...lost].filter(url => /start-.*\.(?:js|css)$/.test(url))).toHaveLength(2)
  })
}

test('a file that can\'t be had is asked for ever more seldom, and there is time to read and to tap', async ({ page }) => {
  await signIn(page)
  for (const file of ['start', 'myWork']) {
    let asked = 0
    await page.route(`**/${file}-*.js`, (route) => {
      asked++
      return route.fulfill(filtered)
    })
    await page.reload()
    await expect(button(page, '重新打开')).toBeVisible()
    expect(asked).toBeLessThan(6)
    await page.unroute(`**/${file}-*.js`)
    await expect(page.getByRole('article')).toHaveCount(3)
  }
})

test('whoever waits for the first screen can read why, and try again', async ({ page }) => {
  let release = await holdBack(page, '**/myWork-*.js')
  const signedIn = signIn(page)
  await button(page, '重新打开').click()
  release()
  await page.unroute('**/myWork-*.js')
  release = await holdBack(page, '**/*.css')
  await button(page, '重新打开').click()
  release()
  await signedIn
  await expect(page.getByRole('article')).toHaveCount(3)
})

test('the policy doesn\'t come while somebody types, and one sign-in goes on until the first screen is there', async ({ page }) => {
  const sendPolicy = await holdBack(page, '**/getInfo?name=stu_privacy_policy')
  await page.goto('/student/')
  await button(page, '请输入账号').click()
  await page.keyboard.type('stu')
  const policy = page.waitForResponse('**/getInfo?name=stu_privacy_policy')
  sendPolicy()
  await (await policy).finished()
  await page.keyboard.type('dent1')
  await expect(page.getByPlaceholder('请输入账号')).toHaveValue('student1')
  await page.keyboard.press('Enter')
  await fillIn(page, 'student1')
  await page.getByRole('checkbox').check()

  const sendScreen = await holdBack(page, '**/myWork-*.js')
  const asked = page.waitForRequest('**/myWork-*.js')
  await button(page, '登陆').click()
  await asked
  await expect(page.getByRole('status', { name: '加载中' })).toBeVisible()
  sendScreen()
  await expect(page.getByRole('article')).toHaveCount(3)
})

test('a screen that comes late ends nothing that has begun meanwhile', async ({ page }) => {
  await signIn(page)
  const sendStages = await holdBack(page, '**/oneLessonOnePractice-*.js')
  const sendWork = await holdBack(page, '**/homework/detail?*')
  const stagesAsked = page.waitForRequest('**/oneLessonOnePractice-*.js')
  await entry(page, '心算闯关').click()
  await stagesAsked
  await expect(page.locator('.spinner')).toBeVisible()
  await page.getByRole('article').first().getByRole('button').click()
  await expect(page.getByRole('status', { name: '加载中' })).toBeVisible()
  const stages = page.waitForResponse('**/oneLessonOnePractice-*.js')
  sendStages()
  await (await stages).finished()
  sendWork()
  await expect(button(page, '返回上一页')).toBeVisible()
  await expect(page.locator('.spinner')).toBeHidden()

  // Whoever taps the marked entry stays as well.
  const send = await holdBack(page, '**/set-*.js')
  await entry(page, '设置').click()
  await expect(page.locator('.spinner')).toBeVisible()
  await entry(page, '我的作业').click()
  await expect(page.locator('.spinner')).toBeHidden()
  const arrived = page.waitForResponse('**/set-*.js')
  send()
  await (await arrived).finished()
  await expect(button(page, '返回上一页')).toBeVisible()
  await entry(page, '设置').click()
  await expect(page).toHaveURL(/set$/)
})

test('a question that is slow to come keeps nobody waiting, and the latest counts', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/rewardManage')
  const certificates = page.getByRole('button', { name: /^删除/ })
  await expect(certificates).toHaveCount(5)
  const send = await holdBack(page, '**/phoneDialog-*.js')
  await certificates.first().click()
  await expect(page.locator('.spinner')).toBeVisible()
  await certificates.nth(1).click()
  await entry(page, '首页').click()
  await expect(page).toHaveURL(/home$/)
  await expect(page.locator('.spinner')).toBeHidden()

  await entry(page, '发布作业').click()
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  await entry(page, '首页').click()
  send()
  await button(page, '取消').click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(page.getByPlaceholder('请输入标题')).toHaveValue('周末练习')
})

test.describe('in a page that was left open while a newer program came out', () => {
  test('a child finds drills, games and dialogs again by itself', async ({ page }) => {
    const begin = async () => {
      for (const title of ['今天的作业', '加法'])
        await page.getByRole('article').filter({ hasText: title }).getByRole('button').click()
    }
    await publish(page, '今天的作业', chains('加法', ['1', '2']))
    await signIn(page)
    await page.waitForLoadState('networkidle')
    await replaceProgram(page)
    const opened = page.waitForEvent('load')
    await begin()
    await opened
    await begin()
    await expect(page.getByRole('main')).toHaveText(/^\s*[123]\s*$/)

    await signIn(page, 'student1', 'student/intellectGame')
    await page.waitForLoadState('networkidle')
    await replaceProgram(page)
    await button(page, '翻翻乐').click()
    await expect(button(page, '初级')).toBeVisible()
  })

  test('a teacher who would lose something is told, and chooses the time', async ({ page }) => {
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
    await replaceProgram(page)
    await button(page, '预览').click()
    await expect(page.getByText('程序已经更新，请重新打开页面')).toBeVisible()
    await expect(page.locator('[aria-current=step]')).toContainText('预览')
  })
})
