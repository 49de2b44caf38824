import type { Page } from '@playwright/test'
import { correctPassword, createServiceClient, isTeacher } from '../service/testing'
import { studentCalls, teacherCalls } from '../src/config/service'

/** Signs in to the training service with a request, without opening a page. */
export function signInToService(page: Page, account: string): ReturnType<typeof createServiceClient> {
  return createServiceClient(async ({ method, path }, requestData, token) => {
    const headers = { Authorization: `Bearer ${token}` }
    const response = await page.request.fetch(`/api${path}`, { method, headers, [method === 'GET' ? 'params' : 'data']: requestData })
    return response.json()
  }, account)
}

/**
 * Opens a screen as a user who is already signed in. Doesn't use the sign-in form, and no first-visit dialog appears.
 * `screenPath` is the path of the screen, such as "student/set". Without `screenPath`, the start screen opens.
 */
export async function signIn(page: Page, account = 'student1', screenPath = ''): Promise<void> {
  const edition = isTeacher(account) ? 'teacher' : 'student'
  const calls = isTeacher(account) ? teacherCalls : studentCalls
  const { token, callService } = await signInToService(page, account)
  const [userInfo, institutions] = await Promise.all([callService(calls.getUserInfo), callService(calls.getPersonal)])
  const { avatar } = userInfo.userInfo
  userInfo.userInfo.avatar = avatar ? `/api${avatar}` : './pixi/teacher/head_portrait/head_portrait_boy.png'

  // Open an address without scripts to write into localStorage. A script of the application could overwrite the data.
  await page.goto('/api/_state')
  await page.evaluate(([key, storedData]) => {
    localStorage.setItem(key, storedData)
    sessionStorage.clear()
  }, [`beadwise-${edition}`, JSON.stringify({ token, userInfo, institutions, firstVisibleRules: false })] as const)
  await page.goto(`/${edition}/#/${screenPath}`)
  // Wait for the first screen. Until then, the router ignores a new address, so the test couldn't navigate.
  await page.locator('#app > :not(.spinner, .overlay, .slowStart)').first().waitFor()
}

/**
 * Types the account and the password into the sign-in form, and presses Enter after each. The last Enter submits the
 * form if the policy is accepted.
 */
export async function fillSignInForm(page: Page, account: string, password = correctPassword): Promise<void> {
  for (const [placeholder, text] of [['请输入账号', account], ['请输入密码', password]] as const) {
    await page.getByRole('button', { name: placeholder }).click()
    await page.getByPlaceholder(placeholder).fill(text)
    await page.keyboard.press('Enter')
  }
}
