/** Tests that nothing is done twice if the service has handled a request but its reply got lost. */
import type { Page } from '@playwright/test'
import { teacherCalls } from '../src/config/service'
import { pauseRequests } from './networkSimulation'
import { signIn, signInToService } from './signIn'
import { getServiceData, oralTask, publishHomework } from './testHomework'
import { button, expect, expectMessage, simulateFailure, test } from './testSite'

/**
 * Waits until the current request has ended. Waiting for its message isn't enough, because the same message may still
 * be visible from an earlier request.
 */
const waitForRequestEnd = (page: Page) => expect(page.getByRole('status')).toBeHidden()

test('after a lost reply, nothing that a teacher does is done twice', async ({ page }) => {
  await page.clock.install()
  const { callService } = await signInToService(page, 'teacher1')
  await callService(teacherCalls.userTaskSave, { content: oralTask })
  const countHomework = async () => (await getServiceData(page)).homework.filter(({ withdrawn }) => !withdrawn).length
  const initialCount = await countHomework()

  await signIn(page, 'teacher1', 'teacher/chakanzuoye')
  await button(page, '过期作业').click()
  const row = page.getByRole('row').nth(1)
  await waitForRequestEnd(page)
  await simulateFailure(page, '/homework/redoHomework', { loseReply: true })
  await row.getByText('重做').click()
  // The list now shows all homework, the new one first.
  await expectMessage(page, '没有收到回复，可能已经成功，请先确认')
  await expect(row).toContainText((await getServiceData(page)).homework.at(-1)!.start_time.slice(0, 10))
  expect(await countHomework()).toBe(initialCount + 1)

  // While the request is running, the back button doesn't leave the screen.
  const releaseRequest = await pauseRequests(page, '**/homework/redoHomework')
  await row.getByText('重做').click()
  await page.goBack()
  await expect(page).toHaveURL(/chakanzuoye$/)
  releaseRequest()
  await expectMessage(page, '已重新发布')
  await row.getByText('撤销').click()
  await expectMessage(page, '撤销成功')
  // Wait until the list has been reloaded.
  await waitForRequestEnd(page)
  expect(await countHomework()).toBe(initialCount + 1)

  // Stop the clock. Otherwise the list would be reloaded automatically, and another homework could move to this row.
  await page.clock.pauseAt(Date.now() + 60_000)
  // The reply gets lost, and the list can't be loaded to check the result. So the next tap first loads the list. There
  // the homework is already withdrawn, so the request isn't sent again.
  await simulateFailure(page, '/homework/cancel', { loseReply: true })
  await simulateFailure(page, '/homework/list', { loseRequest: true })
  await row.getByText('撤销').click()
  await expectMessage(page, '撤销失败，请稍后再试！')
  await row.getByText('撤销').click()
  await waitForRequestEnd(page)
  await expectMessage(page, '撤销成功')
  expect(await countHomework()).toBe(initialCount)

  // A change that got no reply doesn't block changes of other homework.
  await simulateFailure(page, '/homework/cancel', { loseRequest: true })
  await simulateFailure(page, '/homework/list', { loseRequest: true })
  await row.getByText('撤销').click()
  await expectMessage(page, '撤销失败，请稍后再试！')
  await page.getByRole('row').nth(2).getByText('重做').click()
  await waitForRequestEnd(page)
  await expectMessage(page, '已重新发布')
  expect(await countHomework()).toBe(initialCount + 1)
  await page.clock.resume()

  await button(page, '奖状管理').click()
  await button(page, '创建奖状').click()
  for (const [field, text] of [['奖项名称', '速算小明星'], ['获奖描述', '在比赛中荣获'], ['结束语', '特颁此证']] as const)
    await page.getByLabel(field).fill(text)
  await simulateFailure(page, '/createReward', { loseReply: true })
  await button(page, '创建').click()
  await expectMessage(page, '创建成功')
  await expect(page.getByRole('checkbox', { name: '选择速算小明星' })).toHaveCount(1)

  await page.getByRole('checkbox', { name: '选择速算小明星' }).click()
  await page.locator('.selectBox').click()
  await page.getByRole('option', { name: '启蒙一班' }).click()
  await button(page, '林小满').click()
  const { awards } = await getServiceData(page)
  await simulateFailure(page, '/student/awards', { loseReply: true })
  await button(page, '发布').click()
  await expectMessage(page, '没有收到回复，可能已经成功，请先确认')
  await button(page, '发布').click()
  await expectMessage(page, '请选勾选奖状')
  expect((await getServiceData(page)).awards).toHaveLength(awards.length + 1)

  await button(page, '发布作业').click()
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  await page.locator('.selectBox').click()
  await page.getByRole('option', { name: '启蒙一班' }).click()
  await button(page, '全选').click()
  await button(page, '下一步').click()
  await button(page, '收藏').click()
  const savedTask = page.getByRole('article').first()
  await simulateFailure(page, '/userTask/lockTask', { loseReply: true })
  await savedTask.getByRole('button', { name: '锁定' }).click()
  await expect(savedTask.getByRole('button', { name: '解锁' })).toBeVisible()
  // Another device unlocks the task now. So the next tap locks the task again, and the button must show this.
  await callService(teacherCalls.lockTask, { id: (await getServiceData(page)).tasks.at(-1)!.id })
  await savedTask.getByRole('button', { name: '解锁' }).click()
  await waitForRequestEnd(page)
  await expect(savedTask.getByRole('button', { name: '解锁' })).toBeVisible()
})

test('nothing is done twice if a teacher reloads the page while a request is running', async ({ page }) => {
  const countHomework = async () => (await getServiceData(page)).homework.length
  const countCertificates = async () => (await getServiceData(page)).rewards.length
  const initialCount = [await countHomework(), await countCertificates()] as const
  /** The service handles the next request to this URL, but the page never gets the reply. */
  const withholdReply = (urlPattern: string) => page.route(urlPattern, async route => void await route.fetch(), { times: 1 })

  await signIn(page, 'teacher1', 'teacher/chakanzuoye')
  const republishButton = page.getByRole('row').nth(1).getByText('重做')
  await button(page, '过期作业').click()
  await expect(page.getByRole('status')).toBeHidden()
  await withholdReply('**/homework/redoHomework')
  await republishButton.click()
  await expect.poll(countHomework).toBe(initialCount[0] + 1)
  await page.reload()
  await button(page, '过期作业').click()
  await expect(page.getByRole('status')).toBeHidden()
  await republishButton.click()
  await expectMessage(page, '没有收到回复，可能已经成功，请先确认')
  expect(await countHomework()).toBe(initialCount[0] + 1)

  await button(page, '奖状管理').click()
  async function createCertificate() {
    await button(page, '创建奖状').click()
    for (const [field, text] of [['奖项名称', '速算小明星'], ['获奖描述', '在比赛中荣获'], ['结束语', '特颁此证']] as const)
      await page.getByLabel(field).fill(text)
    await button(page, '创建').click()
  }
  await withholdReply('**/createReward')
  await createCertificate()
  await expect.poll(countCertificates).toBe(initialCount[1] + 1)
  await page.reload()
  await createCertificate()
  await expectMessage(page, '创建成功')
  expect(await countCertificates()).toBe(initialCount[1] + 1)
})

test('an oral task is submitted only once and then shown as done, even if the reply gets lost', async ({ page }) => {
  await publishHomework(page, '今天的作业', oralTask, oralTask, oralTask)
  await signIn(page)
  await page.getByRole('article').filter({ hasText: '今天的作业' }).getByRole('button').click()
  for (const [index, failure] of [{ loseReply: true }, {}].entries()) {
    const task = page.getByRole('article').nth(index)
    await task.getByRole('button').click()
    await simulateFailure(page, '/homework/save', failure as { loseReply?: true })
    await button(page, '完成').click()
    await expect(page.getByRole('dialog')).toBeHidden()
    await expect(task).toContainText('已完成')
    expect((await getServiceData(page)).studentHomework.at(-1)!.submissions).toHaveLength(index + 1)
  }
})
