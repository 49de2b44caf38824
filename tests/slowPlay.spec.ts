/** Games and drills whose pictures or sounds come late, or never. */
import type { Page } from '@playwright/test'
import { setTimeout as wait } from 'node:timers/promises'
import { chains, publish } from './givenHomework'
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

test('whoever waits for a game can still go elsewhere by the menu', async ({ page }) => {
  await holdBack(page, '**/gamemain-*.js')
  await signIn(page, 'student1', 'student/intellectGame')
  await button(page, '翻翻乐').click()
  await expect(page.locator('.spinner')).toBeVisible()
  await button(page, '设置').click()
  await expect(page).toHaveURL(/set$/)
})

test('a room that a child has turned away from never opens', async ({ page }) => {
  const release = await holdBack(page, '**/fisherman/img/colours.jpg')
  await page.route('**/fisherman/img/forms.jpg', route => route.abort())
  await signIn(page, 'student1', 'gamemain/fish')
  await button(page, '认识颜色').click()
  await button(page, '认识图形').click()
  // What can't come leaves the child where it can choose.
  await expect(page.getByText('有内容没能加载出来，请稍后再试')).toBeVisible()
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

test('the beads of a question are there as long as it stands, however long they take', async ({ page, context }) => {
  const task = chains('看珠写数', ['35'])
  Object.assign(task.data!, { calcType: 'kanzhuxieshu', options: { duration: 2, graph: 'bead', isFlicker: false } })
  await publish(page, '今天的作业', task)
  // Also what the browser itself asks for, such as the page's icon.
  await context.route('**/zhuzi/*.png', async (route) => {
    await wait(2500)
    await route.fallback().catch(() => {})
  })
  await signIn(page)
  for (const title of ['今天的作业', '看珠写数'])
    await page.getByRole('article').filter({ hasText: title }).getByRole('button').click()
  const shown = await page.waitForFunction(() => {
    const beads = [...document.querySelectorAll<HTMLImageElement>('.abacus img')]
    return beads.length && { missing: beads.filter(({ complete, naturalWidth }) => !complete || !naturalWidth).length }
  })
  expect(await shown.jsonValue()).toEqual({ missing: 0 })
})

test('a device is sent a picture once, and told later that it hasn\'t changed', async ({ page }) => {
  for (const picture of ['/student/pixi/student/bg_sz.png', '/api/pictures/qrcode.svg']) {
    const { etag } = (await page.request.get(picture)).headers()
    const again = await page.request.get(picture, { headers: { 'If-None-Match': etag! } })
    expect(again.status()).toBe(304)
  }
})
