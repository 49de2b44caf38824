/** Tests games and drills whose pictures or sounds load late or not at all. */
import { setTimeout as wait } from 'node:timers/promises'
import { pauseRequests } from './networkSimulation'
import { signIn } from './signIn'
import { createAddSubtractTask, publishHomework } from './testHomework'
import { button, expect, test } from './testSite'

test.use({ viewport: { width: 780, height: 360 } })

test('a child can leave a game that is still loading, and the game opens without waiting for its sounds', async ({ page }) => {
  await pauseRequests(page, '**/pixi/gamesound/**')
  const release = await pauseRequests(page, '**/pixi/flop/img/**')
  await signIn(page, 'student1', 'student/intellectGame')
  await button(page, '翻翻乐').click()
  await button(page, '返回上一页').click()
  await button(page, '翻翻乐').click()
  await expect(button(page, '返回上一页')).toBeVisible()
  release()
  await expect(button(page, '初级')).toBeVisible()
  await expect(button(page, '返回上一页')).toBeHidden()
})

test('while a game is loading, the child can open another screen from the menu', async ({ page }) => {
  await pauseRequests(page, '**/gamemain-*.js')
  await signIn(page, 'student1', 'student/intellectGame')
  await button(page, '翻翻乐').click()
  await expect(page.locator('.spinner')).toBeVisible()
  await button(page, '设置').click()
  await expect(page).toHaveURL(/set$/)
})

test('a game room doesn\'t open if it finishes loading after the child has chosen another room', async ({ page }) => {
  const release = await pauseRequests(page, '**/fisherman/img/colours.jpg')
  await page.route('**/fisherman/img/forms.jpg', route => route.abort())
  await signIn(page, 'student1', 'gamemain/fish')
  await button(page, '认识颜色').click()
  await button(page, '认识图形').click()
  // The second room fails to load, so the child stays on the screen with all rooms.
  await expect(page.getByText('有内容没能加载出来，请稍后再试')).toBeVisible()
  const pictureResponse = page.waitForResponse('**/fisherman/img/colours.jpg')
  release()
  await (await pictureResponse).finished()
  await expect(button(page, '认识图形')).toBeVisible()
  await button(page, '认识颜色').click()
  await button(page, '返回').click()
  // The failed room opens as soon as its picture can be loaded.
  await page.unroute('**/fisherman/img/forms.jpg')
  await button(page, '认识图形').click()
  await expect(button(page, '返回')).toBeVisible()
})

test('a game with beads starts only after the pictures of the beads are loaded', async ({ page }) => {
  const release = await pauseRequests(page, '**/zizhuchuti_tingxinsuan_ic_cyanBead.png')
  await signIn(page, 'student1', 'student/yxllk')
  await button(page, '2位数').click()
  await expect(page.locator('main .spinner')).toBeVisible()
  await expect(button(page, '2位数')).toBeHidden()
  await expect(page.getByRole('main').getByRole('button')).toHaveCount(0)
  release()
  await expect(page.getByRole('main').getByRole('button')).toHaveCount(12)
})

test('a question with beads is shown only after the pictures of the beads are loaded', async ({ page, context }) => {
  const task = createAddSubtractTask('看珠写数', ['35'])
  Object.assign(task.data, { calcType: 'kanzhuxieshu', options: { duration: 2, graph: 'bead', isFlicker: false } })
  await publishHomework(page, '今天的作业', task)
  // Delay the pictures by more than 2 s, because the question is shown for 2 s.
  await context.route('**/zhuzi/*.png', async (route) => {
    await wait(2500)
    await route.fallback().catch(() => {})
  })
  await signIn(page)
  for (const title of ['今天的作业', '看珠写数'])
    await page.getByRole('article').filter({ hasText: title }).getByRole('button').click()
  const beadState = await page.waitForFunction(() => {
    const beads = [...document.querySelectorAll<HTMLImageElement>('.abacus img')]
    return beads.length && { missing: beads.filter(({ complete, naturalWidth }) => !complete || !naturalWidth).length }
  })
  expect(await beadState.jsonValue()).toEqual({ missing: 0 })
})

test('a picture is sent only once: later the server replies that it hasn\'t changed', async ({ page }) => {
  for (const picture of ['/student/pixi/student/bg_sz.png', '/api/pictures/qrcode.svg']) {
    const { etag } = (await page.request.get(picture)).headers()
    const secondReply = await page.request.get(picture, { headers: { 'If-None-Match': etag! } })
    expect(secondReply.status()).toBe(304)
  }
})
