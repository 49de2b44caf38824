import type { Page } from '@playwright/test'
import { signIn } from './signIn'
import { button, expect, test } from './testSite'

const countMissingPictures = (page: Page) => page.evaluate(() => [...document.images].filter(({ naturalWidth }) => !naturalWidth).length)

test('homework, pictures and games are there again after a child has signed in to a public Wi-Fi', async ({ page, wifi }) => {
  // The browser has already saved the scripts of the games when the child opens the page again.
  await signIn(page, 'student1', 'student/intellectGame')
  await button(page, '翻翻乐').click()
  await expect(button(page, '初级')).toBeVisible()
  await signIn(page)
  wifi.isSignedIn = false
  await button(page, '启智游戏').click()
  await expect.poll(() => countMissingPictures(page)).toBeGreaterThan(7)
  await page.evaluate(() => Promise.all(['json', 'png'].map(type => fetch(`./pixi/flop/img/a0.${type}`))))
  await button(page, '我的作业').click()
  await expect(page.getByText('暂时没有读到，会自动再试')).toBeVisible()

  wifi.isSignedIn = true
  await expect(page.getByRole('article')).toHaveCount(3)
  await page.reload()
  await expect(page.getByRole('article')).toHaveCount(3)
  await button(page, '启智游戏').click()
  await expect(button(page, '翻翻乐')).toBeVisible()
  await expect.poll(() => countMissingPictures(page)).toBe(0)
  await expect.poll(() => page.evaluate(() => fetch('./pixi/bg_card.png').then(({ headers }) => headers.get('Content-Type')))).toBe('image/png')
  await button(page, '翻翻乐').click()
  await expect(button(page, '初级')).toBeVisible()
})
