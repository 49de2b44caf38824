/** Going back, and a tap too many, on screens whose views take each other's place. */
import type { Page } from '@playwright/test'
import { teacherCalls } from '../src/config/service'
import { serviceAs, signIn } from './signIn'
import { expect, mishap, test } from './site'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })

test('the back key and the arrow lead one view back; a second tap leads nowhere', async ({ page }) => {
  await signIn(page)
  await button(page, '心算闯关').click()
  await page.getByRole('listitem').getByRole('button').first().dblclick()
  await expect(page.getByText('快速通关')).toBeVisible()
  await page.goBack()
  await expect(heading(page, '心算闯关')).toBeVisible()
  await page.goBack()

  await expect(page.getByRole('article')).toHaveCount(3)
  await button(page, '下一页').click()
  await page.getByRole('article').filter({ hasText: '口算热身' }).getByRole('button').dblclick()
  await expect(heading(page, '口算热身')).toBeVisible()
  // Whoever leaves by the menu doesn't find the entry of the view on the way back.
  await button(page, '设置').click()
  await expect(page).toHaveURL(/set$/)
  await page.goBack()
  await expect(page.getByRole('navigation', { name: '翻页' })).toHaveText('2 / 2')

  await button(page, '过往作业').click()
  const secondPage = page.getByRole('listitem').filter({ hasText: /^2$/ })
  await secondPage.click()
  await page.getByRole('row').filter({ hasText: '第1周' }).getByRole('button').click()
  await button(page, '查看错题').click()
  await expect(heading(page, '我的错题')).toBeVisible()
  await page.goBack()
  await expect(button(page, '查看错题')).toBeVisible()
  await button(page, '返回上一页').dblclick()
  await expect(secondPage).toHaveAttribute('aria-current', 'true')
  await page.goBack()
  await expect(page.getByRole('navigation', { name: '翻页' })).toHaveText('2 / 2')
})

test('a list that did not come is loaded by a tap on the marked menu entry', async ({ page }) => {
  await mishap(page, '/homework/list', { code: 1 })
  await signIn(page)
  await expect(page.getByRole('alert').getByText('获取我的作业失败，请稍后再试！')).toBeVisible()
  await button(page, '我的作业').click()
  await expect(page.getByRole('article')).toHaveCount(3)
})

test.describe('with a finger', () => {
  test.use({ viewport: { width: 1366, height: 768 }, hasTouch: true })

  test('the second tap of a double tap never meets the next row, and sends nothing twice', async ({ page }) => {
    const { ask } = await serviceAs(page, 'teacher1')
    const total = async () => (await ask(teacherCalls.homeworkList, { page: 1, limit: 100 })).list.total
    const touch = await page.context().newCDPSession(page)
    await signIn(page, 'teacher1', 'teacher/chakanzuoye')

    for (const [name, change] of [['重做', 1], ['撤销', -1]] as const) {
      for (const gap of [80, 200, 400]) {
        const before = await total()
        const target = page.getByRole('row').nth(1).getByRole('button', { name })
        await target.hover()
        const { x, y } = (await target.boundingBox())!
        // The browser is told when it happened, since a busy machine is late.
        const now = Date.now()
        for (const time of [now, now + gap]) {
          await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 5, y: y + 5 }], timestamp: time / 1000 })
          await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp: time / 1000 })
        }
        await expect.poll(total, `${name}, ${gap} ms`).toBe(before + change)
        // Long enough for another one to be sent.
        await page.waitForTimeout(1000)
        expect(await total(), `${name}, ${gap} ms`).toBe(before + change)
      }
    }
  })
})

test.describe('on a small phone', () => {
  test.use({ viewport: { width: 780, height: 360 } })

  test('a list is found again where it was left, asked for again, and ends on its last page when it has shrunk', async ({ page }) => {
    const pageNumber = (at: number) => page.getByRole('listitem', { name: `page ${at}`, exact: true })
    const row = (title: string) => page.getByRole('row').filter({ hasText: title })
    await signIn(page)
    await expect(page.getByRole('article')).toHaveCount(3)
    await mishap(page, '/homework/list', { code: 1 })
    await button(page, '过往作业').click()
    await expect(page.getByRole('alert').getByText('获取过往作业失败，请稍后再试！')).toBeVisible()
    await pageNumber(1).click()
    await expect(row('第3周')).toHaveCount(1)

    await row('第3周').getByRole('button').click()
    await expect(button(page, '查看错题')).toBeVisible()
    await page.goBack()
    await expect(row('第3周')).toBeInViewport()

    const { ask } = await serviceAs(page, 'teacher1')
    const { list } = await ask(teacherCalls.homeworkList, { page: 1, limit: 100 })
    for (const { id } of list.data.filter(({ title }) => title.startsWith('第1周')))
      await ask(teacherCalls.homeworkCancel, { id })
    await pageNumber(2).click()
    await expect(pageNumber(1)).toHaveAttribute('aria-current', 'true')
    await expect(pageNumber(2)).toBeHidden()
    await expect(row('第3周')).toHaveCount(1)
  })
})

test('the back key closes a dialog, and leaves what is below', async ({ page }) => {
  await signIn(page, 'student1', 'student/set')
  for (const name of ['修改密码', '《隐私权政策》']) {
    await button(page, name).click()
    await expect(page.getByRole('dialog')).toBeVisible()
    await page.goBack()
    await expect(page.getByRole('dialog')).toBeHidden()
    await expect(page).toHaveURL(/set$/)
  }
})
