import type { Page } from '@playwright/test'
import { signIn } from './signIn'
import { expect, test } from './testSite'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

test('homework is there again after a child has signed in to a public Wi-Fi', async ({ page, wifi }) => {
  await signIn(page)
  await button(page, '设置').click()
  await expect(page).toHaveURL(/set$/)
  wifi.isSignedIn = false
  await button(page, '我的作业').click()
  await expect(page.getByText('暂时没有读到，会自动再试')).toBeVisible()

  wifi.isSignedIn = true
  await expect(page.getByRole('article')).toHaveCount(3)
  await page.reload()
  await expect(page.getByRole('article')).toHaveCount(3)
})
