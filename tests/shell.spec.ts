import { fillIn, signIn } from './signIn'
import { expect, test } from './site'

test('a child reads the policy once, signs in, and is still signed in after a reload', async ({ page }) => {
  await page.goto('/student/')
  await page.getByRole('dialog').getByRole('button', { name: '同意', exact: true }).click()

  await fillIn(page, ' student1 ')
  await expect(page.getByText('请先阅读并同意协议')).toBeVisible()
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: '登陆' }).click()
  await expect(page).toHaveURL(/#\/student\/myWork$/)

  await page.reload()
  await expect(page).toHaveURL(/#\/student\/myWork$/)
  await page.goto('/student/#/login')
  await expect(page).toHaveURL(/#\/student\/myWork$/)
})

test('without signing in, every address leads to the sign-in', async ({ page }) => {
  await page.goto('/student/#/student/personal')
  await expect(page).toHaveURL(/#\/login$/)
})

test('the menu leads everywhere, and marks where the child is', async ({ page }) => {
  const entry = (name: string) => page.locator('aside').getByRole('button', { name })
  // The institution has switched the games off.
  await page.route('**/student/modular/list', route => route.fulfill({ json: { code: 0, data: { list: [{ name: '启智游戏', is_show: 0 }] } } }))
  await signIn(page)
  await expect(entry('启智游戏')).toHaveCount(0)
  await expect(entry('我的作业')).toHaveClass('current')

  // Settings and applications stay alive beside each other; any other screen ends them.
  const asked: string[] = []
  page.on('request', request => request.url().endsWith('/getVersion') && asked.push(request.url()))
  for (const [name, times] of [['设置', 1], ['珠算应用', 1], ['设置', 1], ['我的作业', 1], ['设置', 2]] as const) {
    await entry(name).click()
    await expect(entry(name)).toHaveClass('current')
    await page.waitForLoadState('networkidle')
    expect(asked).toHaveLength(times)
  }
})
