/** Tests that the date is correct on tablets with a wrong clock, and on tablets that are left switched on overnight. */
import { setPageHidden } from './pageVisibility'
import { signIn } from './signIn'
import { oralTask, publishHomework } from './testHomework'
import { expect, test } from './testSite'

const millisecondsPerDay = 24 * 3600 * 1000
/** Returns the date at the school, which is in the time zone UTC+8. */
const formatSchoolDate = (time: number) => new Date(time + 8 * 3600 * 1000).toISOString().slice(0, 10)

for (const [clockError, days] of [['a day ahead', 1], ['a year behind', -365]] as const) {
  test(`on a tablet whose clock is ${clockError}, the date comes from the service`, async ({ page }) => {
    await page.clock.install({ time: Date.now() + days * millisecondsPerDay })
    await signIn(page, 'teacher1', 'teacher/chakanxuesheng')
    await page.getByRole('button', { name: '班级管理' }).click()
    await page.getByRole('button', { name: '查看学生' }).click()
    await expect(page.getByRole('button', { name: `结束时间 ${formatSchoolDate(Date.now())}` })).toBeVisible()
    await page.getByRole('button', { name: '发布作业' }).click()
    await expect(page.getByRole('button', { name: `开始时间 ${formatSchoolDate(Date.now())}` })).toBeVisible()
  })
}

test('a tablet that shows the homework list overnight shows new homework in the morning', async ({ page }) => {
  await page.clock.install()
  await publishHomework(page, '昨天的作业', oralTask)
  await signIn(page)
  const heading = (name: string) => page.getByRole('heading', { name })
  await expect(heading('昨天的作业')).toBeVisible()
  await publishHomework(page, '今天的作业', oralTask)
  const simulateReturnToPage = () => setPageHidden(page, false)

  await simulateReturnToPage()
  // In the morning, the tablet is used before the service runs. So the list is requested again and again.
  let failedRequestCount = 0
  await page.route('**/student/homework/list?*', (route) => {
    failedRequestCount++
    return route.abort()
  })
  await page.clock.fastForward(9 * 3600 * 1000)
  await simulateReturnToPage()
  await expect.poll(() => failedRequestCount).toBeGreaterThan(2)
  await page.unrouteAll()
  await expect(heading('今天的作业')).toBeVisible()

  await publishHomework(page, '刚刚布置的作业', oralTask)
  // Finds the element that a tap would hit just after the new cards appear. `requestAnimationFrame` would be too late,
  // because it depends on the simulated clock of the page.
  const tappedElement = page.evaluate(() => new Promise(resolve => new MutationObserver(() =>
    new ResizeObserver(() => resolve(document.elementFromPoint(innerWidth / 2, innerHeight / 2)?.localName)).observe(document.body)).observe(document.querySelector('.cards')!, { childList: true })))
  await page.getByRole('button', { name: '我的作业' }).click()
  await expect(heading('刚刚布置的作业')).toBeVisible()
  // The tap hits no card. The page ignores taps while new cards appear, because the child wanted to tap an old card.
  expect(await tappedElement).toBe('html')
})

test('a homework that was left open overnight is closed if it has expired, but not while a dialog is open', async ({ page }) => {
  await page.clock.install()
  await publishHomework(page, '昨天的作业', oralTask)
  await signIn(page)
  await page.getByRole('article').filter({ hasText: '昨天的作业' }).getByRole('button').click()
  const task = page.getByRole('article').filter({ hasText: '口述作业' })
  await task.getByRole('button').click()
  const dialog = page.getByRole('dialog')
  await expect(dialog).toBeVisible()

  // From now on, the service replies that the homework has expired.
  let requestCount = 0
  await page.route('**/student/homework/detail?*', async (route) => {
    requestCount++
    const reply = await route.fetch()
    const body = await reply.json()
    body.data.homework.end_time = '2024-01-02 00:00:00'
    await route.fulfill({ response: reply, json: body })
  })
  async function simulateNextMorning() {
    const listReply = page.waitForResponse('**/student/homework/list?*')
    await page.clock.fastForward(9 * 3600 * 1000)
    await setPageHidden(page, false)
    await listReply
  }
  await simulateNextMorning()
  await expect(dialog).toBeVisible()
  expect(requestCount).toBe(0)

  await page.keyboard.press('Escape')
  await expect(dialog).toBeHidden()
  await simulateNextMorning()
  await expect(page.getByRole('heading', { name: '我的作业' })).toBeVisible()
  await expect(task).toBeHidden()
})
