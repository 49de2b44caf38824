/** The service has done what was asked, and nobody hears of it. */
import type { Page } from '@playwright/test'
import { teacherCalls } from '../src/config/service'
import { oral, publish, stateOf } from './givenHomework'
import { holdBack } from './line'
import { serviceAs, signIn } from './signIn'
import { expect, mishap, test, told } from './site'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/** What was asked for is done, or has failed. What is said of it may have been on show from before. */
const settled = (page: Page) => expect(page.getByRole('status')).toBeHidden()

test('nothing that a teacher does is done twice', async ({ page }) => {
  await page.clock.install()
  const { ask } = await serviceAs(page, 'teacher1')
  await ask(teacherCalls.userTaskSave, { content: oral })
  const works = async () => (await stateOf(page)).homework.filter(({ withdrawn }) => !withdrawn).length
  const before = await works()

  await signIn(page, 'teacher1', 'teacher/chakanzuoye')
  await button(page, '过期作业').click()
  const row = page.getByRole('row').nth(1)
  await settled(page)
  await mishap(page, '/homework/redoHomework', { unheard: true })
  await row.getByText('重做').click()
  // All homework is on show, the new one first.
  await told(page, '没有收到回复，可能已经成功，请先确认')
  await expect(row).toContainText((await stateOf(page)).homework.at(-1)!.start_time.slice(0, 10))
  expect(await works()).toBe(before + 1)

  // Whoever can't wait stays until it is known what has become of it.
  const send = await holdBack(page, '**/homework/redoHomework')
  await row.getByText('重做').click()
  await page.goBack()
  await expect(page).toHaveURL(/chakanzuoye$/)
  send()
  await told(page, '已重新发布')
  await row.getByText('撤销').click()
  await told(page, '撤销成功')
  // The list has been read again.
  await settled(page)
  expect(await works()).toBe(before + 1)

  // The list would soon be read again by itself, and another homework come under the finger.
  await page.clock.pauseAt(Date.now() + 60_000)
  // It can't be seen what became of it: the next tap looks before it does anything.
  await mishap(page, '/homework/cancel', { unheard: true })
  await mishap(page, '/homework/list', { lost: true })
  await row.getByText('撤销').click()
  await told(page, '撤销失败，请稍后再试！')
  await row.getByText('撤销').click()
  await settled(page)
  await told(page, '撤销成功')
  expect(await works()).toBe(before)

  // The one that isn't cleared up holds up no other.
  await mishap(page, '/homework/cancel', { lost: true })
  await mishap(page, '/homework/list', { lost: true })
  await row.getByText('撤销').click()
  await told(page, '撤销失败，请稍后再试！')
  await page.getByRole('row').nth(2).getByText('重做').click()
  await settled(page)
  await told(page, '已重新发布')
  expect(await works()).toBe(before + 1)
  await page.clock.resume()

  await button(page, '奖状管理').click()
  await button(page, '创建奖状').click()
  for (const [field, text] of [['奖项名称', '速算小明星'], ['获奖描述', '在比赛中荣获'], ['结束语', '特颁此证']] as const)
    await page.getByLabel(field).fill(text)
  await mishap(page, '/createReward', { unheard: true })
  await button(page, '创建').click()
  await told(page, '创建成功')
  await expect(page.getByRole('checkbox', { name: '选择速算小明星' })).toHaveCount(1)

  await page.getByRole('checkbox', { name: '选择速算小明星' }).click()
  await page.locator('.selectBox').click()
  await page.getByRole('option', { name: '启蒙一班' }).click()
  await button(page, '林小满').click()
  const { awards } = await stateOf(page)
  await mishap(page, '/student/awards', { unheard: true })
  await button(page, '发布').click()
  await told(page, '没有收到回复，可能已经成功，请先确认')
  await button(page, '发布').click()
  await told(page, '请选勾选奖状')
  expect((await stateOf(page)).awards).toHaveLength(awards.length + 1)

  // Another device has locked it meanwhile.
  await button(page, '发布作业').click()
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  await page.locator('.selectBox').click()
  await page.getByRole('option', { name: '启蒙一班' }).click()
  await button(page, '全选').click()
  await button(page, '下一步').click()
  await button(page, '收藏').click()
  const saved = page.getByRole('article').first()
  await mishap(page, '/userTask/lockTask', { unheard: true })
  await button(page, '锁定').first().click()
  await expect(saved.getByRole('button', { name: '解锁' })).toBeVisible()
  await ask(teacherCalls.lockTask, { id: (await stateOf(page)).tasks.at(-1)!.id })
  await saved.getByRole('button', { name: '解锁' }).click()
  await settled(page)
  await expect(saved.getByRole('button', { name: '解锁' })).toBeVisible()
})

test('nothing is done twice for a teacher who loads the page again because it takes long', async ({ page }) => {
  const works = async () => (await stateOf(page)).homework.length
  const rewards = async () => (await stateOf(page)).rewards.length
  const before = [await works(), await rewards()] as const
  /** The service does it, and its reply is long in coming. */
  const slow = (path: string) => page.route(path, async route => void await route.fetch(), { times: 1 })

  await signIn(page, 'teacher1', 'teacher/chakanzuoye')
  const redo = page.getByRole('row').nth(1).getByText('重做')
  await button(page, '过期作业').click()
  await expect(page.getByRole('status')).toBeHidden()
  await slow('**/homework/redoHomework')
  await redo.click()
  await expect.poll(works).toBe(before[0] + 1)
  await page.reload()
  await button(page, '过期作业').click()
  await expect(page.getByRole('status')).toBeHidden()
  await redo.click()
  await told(page, '没有收到回复，可能已经成功，请先确认')
  expect(await works()).toBe(before[0] + 1)

  await button(page, '奖状管理').click()
  async function create() {
    await button(page, '创建奖状').click()
    for (const [field, text] of [['奖项名称', '速算小明星'], ['获奖描述', '在比赛中荣获'], ['结束语', '特颁此证']] as const)
      await page.getByLabel(field).fill(text)
    await button(page, '创建').click()
  }
  await slow('**/createReward')
  await create()
  await expect.poll(rewards).toBe(before[1] + 1)
  await page.reload()
  await create()
  await told(page, '创建成功')
  expect(await rewards()).toBe(before[1] + 1)
})

test('an oral task is handed in once, and is seen to be done', async ({ page }) => {
  await publish(page, '今天的作业', oral, oral, oral)
  await signIn(page)
  await page.getByRole('article').filter({ hasText: '今天的作业' }).getByRole('button').click()
  for (const [at, fate] of [{ unheard: true }, {}].entries()) {
    const task = page.getByRole('article').nth(at)
    await task.getByRole('button').click()
    await mishap(page, '/homework/save', fate as { unheard?: true })
    await button(page, '完成').click()
    await expect(page.getByRole('dialog')).toBeHidden()
    await expect(task).toContainText('已完成')
    expect((await stateOf(page)).studentHomework.at(-1)!.submissions).toHaveLength(at + 1)
  }
})
