import type { Page } from '@playwright/test'
import { expect } from './site'

/** Fills the sign-in form, field by field, as hands do. */
export async function fillIn(page: Page, account: string, password = '123456') {
  for (const [field, text] of [['请输入账号', account], ['请输入密码', password]] as const) {
    await page.getByRole('button', { name: field }).click()
    await page.getByPlaceholder(field).fill(text)
    await page.keyboard.press('Enter')
  }
}

/** Opens the edition that an account is named after for the first time on this device, and signs in. */
export async function signIn(page: Page, account = 'student1') {
  const edition = account.replace(/\d/g, '')
  await page.goto(`/${edition}/`)
  await page.getByRole('dialog').getByRole('button', { name: '同意', exact: true }).click()
  await fillIn(page, account)
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: '登陆' }).click()
  await expect(page).toHaveURL(edition === 'teacher' ? /#\/teacher\/home$/ : /#\/student\/myWork$/)
}
