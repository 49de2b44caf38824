/** Tests 珠算应用 (the menu of drills and tools), the timer and the matching game. */
import type { Page } from '@playwright/test'
import { pauseRequests } from './networkSimulation'
import { fillSignInForm, signIn } from './signIn'
import { button, expect, test } from './testSite'

const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })
const cards = (page: Page) => page.getByRole('main').getByRole('button')
const pageSwitcher = (page: Page) => page.getByRole('navigation', { name: '翻页' })

test('a child opens a drill, returns with the back button, and wins the matching game', async ({ page }) => {
  await signIn(page)
  await button(page, '珠算应用').click()
  await expect(cards(page)).toHaveCount(10)
  await button(page, '下一页').click()
  await expect(cards(page)).toHaveCount(8)
  await button(page, '加减综合').click()
  await expect(heading(page, '加减综合')).toBeVisible()
  await page.goBack()
  await expect(heading(page, '珠算应用')).toBeVisible()
  await expect(pageSwitcher(page)).toHaveText('2 / 2')

  await button(page, '上一页').click()
  await button(page, '影像连连看').click()
  await button(page, '4位数').click()
  await expect(cards(page)).toHaveCount(12)
  await page.goBack()
  await button(page, '1位数').click()
  await expect(cards(page)).toHaveCount(12)
  const numbers = (await cards(page).allInnerTexts()).map(text => text.trim()).filter(Boolean)
  expect(numbers).toHaveLength(6)
  for (const [pairsFound, number] of numbers.entries()) {
    const card = button(page, number)
    await card.click()
    await expect(card).toHaveAttribute('aria-pressed', 'true')
    await button(page, `算珠${number}`).click()
    await expect(cards(page)).toHaveCount(10 - 2 * pairsFound)
  }
  const victoryDialog = page.getByRole('dialog', { name: '胜利' })
  const [elapsedTime] = /\d\d:\d\d\.\d{3}/.exec((await victoryDialog.textContent())!)!
  await expect(victoryDialog).toContainText(`最佳 ${elapsedTime}`)

  // The best time is stored on the device.
  await page.reload()
  expect(await page.evaluate(() => JSON.parse(localStorage['beadwise-student']).yxllkTime['1'])).toBeGreaterThan(0)
  await button(page, '返回上一页').click()
  await expect(heading(page, '珠算应用')).toBeVisible()
})

test('after a drill, the menu shows the same page as before, but the next child starts on page 1', async ({ page }) => {
  await signIn(page, 'student1', 'student/abacusApplication')
  await button(page, '下一页').click()
  // Open the settings and return. The menu stays mounted meanwhile, and must remember its page too.
  await button(page, '设置').click()
  await button(page, '珠算应用').click()
  await button(page, '加减综合').click()
  await button(page, '返回上一页').click()
  await expect(button(page, '加减综合')).toBeVisible()
  await expect(pageSwitcher(page)).toHaveText('2 / 2')

  await button(page, '设置').click()
  await button(page, '退出登录').click()
  await fillSignInForm(page, 'student2')
  await page.getByRole('checkbox').check()
  await button(page, '登陆').click()
  await expect(page).toHaveURL(/myWork$/)
  await page.goBack()
  await expect(heading(page, '珠算应用')).toBeVisible()
  await expect(pageSwitcher(page)).toHaveText('1 / 2')
})

test('the menu shows only what the institution allows, and if it couldn\'t be loaded, a tap on 珠算应用 loads it again', async ({ page }) => {
  let reply: object = { code: 1, msg: '测试' }
  await page.route('**/modular/list', route => route.fulfill({ json: reply }))
  const setReply = (...list: [name: string, is_show: boolean | number][]) => reply = { code: 0, data: { list: list.map(([name, is_show]) => ({ name, is_show })) } }
  await signIn(page, 'student1', 'student/abacusApplication')
  await expect(page.getByText('测试', { exact: true })).toBeVisible()
  await expect(pageSwitcher(page)).toHaveText('1 / 1')

  setReply(['时钟', 1], ['算盘', false], ['打百子', 0], ['算盘', true], ['别的', true])
  await button(page, '珠算应用').click()
  await expect(button(page, '算盘')).toBeVisible()
  await expect(cards(page)).toHaveCount(2)

  setReply()
  await page.reload()
  await expect(pageSwitcher(page)).toHaveText('0 / 0')
})

test('a child starts a countdown, pauses it, and then starts the stopwatch from zero', async ({ page }) => {
  await page.clock.install()
  // The buttons must also work while their pictures are still loading.
  await pauseRequests(page, '**/basic_btn_*.png')
  await signIn(page, 'student1', 'student/sz')
  const timer = page.getByRole('timer')
  await button(page, '5分钟').click()
  // The fifth click has no effect, because the shortest countdown is 1 minute.
  await button(page, '减少').click({ clickCount: 5 })
  await button(page, '开始限时').click()
  await expect(timer).toHaveAccessibleName(/00:00:5\d/)
  await page.clock.runFor(10_000)
  await expect(timer).toHaveAccessibleName(/00:00:4\d/)
  await button(page, '暂停').click()
  const pausedTime = await timer.getAttribute('aria-label')
  await page.clock.runFor(5000)
  await expect(timer).toHaveAccessibleName(pausedTime!)
  await page.goBack()
  await button(page, '开始计时').click()
  await expect(timer).toHaveAccessibleName(/00:00:0\d/)
  await button(page, '返回上一页').click()
  await button(page, '返回上一页').click()
  await expect(heading(page, '珠算应用')).toBeVisible()
})
