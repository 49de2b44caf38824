/** Games and drills whose pictures or sounds come late, or never. */
import type { Page } from '@playwright/test'
import { holdBack } from './line'
import { signIn } from './signIn'
import { expect, test } from './site'

test.use({ viewport: { width: 780, height: 360 } })

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

test('a child leaves a game that doesn\'t come, and opens it without its sounds once it does', async ({ page }) => {
  await holdBack(page, '**/pixi/gamesound/**')
  const release = await holdBack(page, '**/pixi/flop/img/**')
  await signIn(page, 'student1', 'student/intellectGame')
  await button(page, '翻翻乐').click()
  await button(page, '返回上一页').click()
  await button(page, '翻翻乐').click()
  await expect(button(page, '返回上一页')).toBeVisible()
  release()
  await expect(button(page, '初级')).toBeVisible()
  await expect(button(page, '返回上一页')).toBeHidden()
})

test('a room that a child has turned away from never opens', async ({ page }) => {
  const release = await holdBack(page, '**/fisherman/img/colours.jpg')
  await page.route('**/fisherman/img/forms.jpg', route => route.abort())
  await signIn(page, 'student1', 'gamemain/fish')
  await button(page, '认识颜色').click()
  await button(page, '认识图形').click()
  // What can't come leaves the child where it can choose.
  await expect(page.getByText('游戏加载失败，请检查网络后再试！')).toBeVisible()
  const arrived = page.waitForResponse('**/fisherman/img/colours.jpg')
  release()
  await (await arrived).finished()
  await expect(button(page, '认识图形')).toBeVisible()
  await button(page, '认识颜色').click()
  await expect(button(page, '返回')).toBeVisible()
})

test('a game with beads begins when they can be seen', async ({ page }) => {
  const release = await holdBack(page, '**/zizhuchuti_tingxinsuan_ic_cyanBead.png')
  await signIn(page, 'student1', 'student/yxllk')
  await button(page, '2位数').click()
  await expect(page.locator('main .spinner')).toBeVisible()
  await expect(button(page, '2位数')).toBeHidden()
  await expect(page.getByRole('main').getByRole('button')).toHaveCount(0)
  release()
  await expect(page.getByRole('main').getByRole('button')).toHaveCount(12)
})

test('a device is sent a picture once, and told later that it hasn\'t changed', async ({ page }) => {
  for (const picture of ['/student/pixi/student/bg_sz.png', '/api/pictures/qrcode.svg']) {
    const { etag } = (await page.request.get(picture)).headers()
    const again = await page.request.get(picture, { headers: { 'If-None-Match': etag! } })
    expect(again.status()).toBe(304)
  }
})
