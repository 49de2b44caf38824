import type { Page } from '@playwright/test'
import { expect, test } from './site'

async function signIn(page: Page, account: string, password = '123456') {
  await page.getByRole('button', { name: '请输入账号' }).click()
  await page.getByPlaceholder('请输入账号').fill(account)
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: '请输入密码' }).click()
  await page.getByPlaceholder('请输入密码').fill(password)
  await page.keyboard.press('Enter')
}

test('a child reads the policy once, signs in, and is still signed in after a reload', async ({ page }) => {
  await page.goto('/student/')
  await page.getByRole('dialog').getByRole('button', { name: '同意', exact: true }).click()

  await signIn(page, ' student1 ')
  await expect(page.getByText('请先阅读并同意协议')).toBeVisible()
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: '登陆' }).click()
  await expect(page).toHaveURL(/#\/student\/myWork$/)

  await page.reload()
  await expect(page).toHaveURL(/#\/student\/myWork$/)
  await page.goto('/student/#/login')
  await expect(page).toHaveURL(/#\/student\/myWork$/)
})
