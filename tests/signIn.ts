import type { Page } from '@playwright/test'
import type { Call } from '../src/config/service'
import { studentCalls, teacherCalls } from '../src/config/service'
import { expect } from './site'

const password = '123456'
const isTeacher = (account: string) => account.startsWith('teacher')

/** Signs an account in by request; what it gives makes further calls as that account. */
export async function serviceAs(page: Page, account: string) {
  const headers: Record<string, string> = {}
  async function ask<Sent, Data>({ method, path }: Call<Sent, Data>, sent: Sent): Promise<Data> {
    const response = await page.request.fetch(`/api${path}`, { method, headers, [method === 'GET' ? 'params' : 'data']: sent })
    const { code, msg, data } = await response.json()
    expect(code, `${account} asks ${path}: ${msg}`).toBe(0)
    return data
  }
  const token = isTeacher(account)
    ? (await ask(teacherCalls.login, { account, password }))['Teacher-Token']
    : (await ask(studentCalls.login, { account, password }))['Student-Token']
  headers.Authorization = `Bearer ${token}`
  return { token, ask }
}

/**
 * Opens an address of the account's edition, such as "student/set", on a device where it signed in at an earlier
 * visit: nobody types, and no dialog of a first visit comes. Without an address it is the first screen.
 */
export async function signIn(page: Page, account = 'student1', address = '') {
  const edition = isTeacher(account) ? 'teacher' : 'student'
  const calls = isTeacher(account) ? teacherCalls : studentCalls
  const { token, ask } = await serviceAs(page, account)
  const [userInfo, institutions] = await Promise.all([ask(calls.getUserInfo, undefined), ask(calls.getPersonal, undefined)])
  const { avatar } = userInfo.userInfo
  userInfo.userInfo.avatar = avatar ? `/api${avatar}` : './pixi/teacher/head_portrait/head_portrait_boy.png'

  // Any page of the site reaches its storage; this one runs no program that could write there too.
  await page.goto('/api/_state')
  await page.evaluate(([key, kept]) => {
    localStorage.setItem(key, kept)
    sessionStorage.clear()
  }, [`beadwise-${edition}`, JSON.stringify({ token, userInfo, institutions, firstVisibleRules: false })] as const)
  await page.goto(`/${edition}/#/${address}`)
  // Until the router has found its first screen, another address would be lost on it.
  await page.locator('#app > :not(.spinner, .overlay, .slowStart)').first().waitFor()
}

/** Fills the sign-in form, field by field, as hands do. */
export async function fillIn(page: Page, account: string) {
  for (const [field, text] of [['请输入账号', account], ['请输入密码', password]] as const) {
    await page.getByRole('button', { name: field }).click()
    await page.getByPlaceholder(field).fill(text)
    await page.keyboard.press('Enter')
  }
}
