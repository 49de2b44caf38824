/** What day it is, on tablets whose clock is wrong and on those that lie on the table overnight. */
import { oral, publish } from './givenHomework'
import { signIn } from './signIn'
import { expect, test } from './site'

const day = 24 * 3600 * 1000
const dayOf = (time: number) => new Date(time + 8 * 3600 * 1000).toISOString().slice(0, 10)

for (const [off, days] of [['a day ahead', 1], ['a year behind', -365]] as const) {
  test(`the service says what day it is on a tablet that is ${off}`, async ({ page }) => {
    await page.clock.install({ time: Date.now() + days * day })
    await signIn(page, 'teacher1', 'teacher/chakanxuesheng')
    await page.getByRole('button', { name: '班级管理' }).click()
    await page.getByRole('button', { name: '查看学生' }).click()
    await expect(page.getByRole('button', { name: `结束时间 ${dayOf(Date.now())}` })).toBeVisible()
    await page.getByRole('button', { name: '发布作业' }).click()
    await expect(page.getByRole('button', { name: `开始时间 ${dayOf(Date.now())}` })).toBeVisible()
  })
}

test('a child finds new homework in the morning on a tablet that was left on the old', async ({ page }) => {
  await page.clock.install()
  await publish(page, '昨天的作业', oral)
  await signIn(page)
  const heading = (name: string) => page.getByRole('heading', { name })
  await expect(heading('昨天的作业')).toBeVisible()
  await publish(page, '今天的作业', oral)
  const wake = () => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))

  await wake()
  await page.clock.fastForward(9 * 3600 * 1000)
  await wake()
  await expect(heading('今天的作业')).toBeVisible()

  await publish(page, '刚刚布置的作业', oral)
  // In the browser's next frame. One of the page's clock comes later on a busy machine.
  const underFinger = page.evaluate(() => new Promise(resolve => new MutationObserver(() =>
    new ResizeObserver(() => resolve(document.elementFromPoint(innerWidth / 2, innerHeight / 2)?.localName)).observe(document.body)).observe(document.querySelector('.cards')!, { childList: true })))
  await page.getByRole('button', { name: '我的作业' }).click()
  await expect(heading('刚刚布置的作业')).toBeVisible()
  // A tap at the moment at which they come is meant for what was there.
  expect(await underFinger).toBe('html')
})

test('the tasks that a child left open overnight give way to the list when their time is over', async ({ page }) => {
  await page.clock.install()
  await publish(page, '昨天的作业', oral)
  await signIn(page)
  await page.getByRole('article').filter({ hasText: '昨天的作业' }).getByRole('button').click()
  const task = page.getByRole('article').filter({ hasText: '口述作业' })
  await task.getByRole('button').click()
  const dialog = page.getByRole('dialog')
  await expect(dialog).toBeVisible()

  // What the service says of it in the morning.
  let asked = 0
  await page.route('**/student/homework/detail?*', async (route) => {
    asked++
    const reply = await route.fetch()
    const body = await reply.json()
    body.data.homework.end_time = '2024-01-02 00:00:00'
    await route.fulfill({ response: reply, json: body })
  })
  async function morningComes() {
    const read = page.waitForResponse('**/student/homework/list?*')
    await page.clock.fastForward(9 * 3600 * 1000)
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    await read
  }
  await morningComes()
  await expect(dialog).toBeVisible()
  expect(asked).toBe(0)

  await page.keyboard.press('Escape')
  await expect(dialog).toBeHidden()
  await morningComes()
  await expect(page.getByRole('heading', { name: '我的作业' })).toBeVisible()
  await expect(task).toBeHidden()
})
