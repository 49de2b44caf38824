/** Tests that a mouse can turn the columns of the date picker, as a finger can. */
import type { Page } from '@playwright/test'
import { signIn } from './signIn'
import { expect, test } from './testSite'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

test('the mouse wheel turns the columns of the date picker, and the last day of a month stays the last day', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/chakanxuesheng')
  await button(page, '最近一星期').click()
  await page.getByRole('button', { name: '开始时间' }).click()
  const turnColumn = async (unit: string, distance: number, count: number) => {
    await page.locator('.van-picker-column').filter({ hasText: unit }).hover()
    for (let turn = 0; turn < count; turn++)
      await page.mouse.wheel(0, distance)
  }
  const selectedItems = page.locator('.van-picker-column__item--selected')
  await turnColumn('月', 100, 12)
  await turnColumn('日', 100, 31)
  await expect(selectedItems).toHaveText([/年/, '12月', '31日'])
  await turnColumn('月', -100, 1)
  await expect(selectedItems).toHaveText([/年/, '11月', '30日'])
  await turnColumn('日', -120, 20)
  await expect(selectedItems).toHaveText([/年/, '11月', '10日'])
  // A touchpad sends many short distances.
  await turnColumn('日', 10, 8)
  await expect(selectedItems).toHaveText([/年/, '11月', '12日'])
  await button(page, '确认').click()
  await expect(page.getByRole('button', { name: /^(开始|结束)时间 \d+-11-12$/ })).toBeVisible()
})
