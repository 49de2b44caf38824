/** Fields and dialogs as hands use them: held, tapped twice, typed into, left half-way. */
import type { Page } from '@playwright/test'
import { Buffer } from 'node:buffer'
import { expect, test as site } from '../site'

const test = site.extend<{ open: () => Promise<void> }>({
  open: ({ page }, use) => use(async () => {
    await page.goto('/tests/widgets/forms.html')
    await page.getByRole('main').waitFor()
  }),
})
test.use({ hasTouch: true })

const said = (page: Page) => page.locator('output')
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

function stepper(page: Page, name: string) {
  const widget = page.getByTestId(name)
  return { widget, field: widget.getByRole('spinbutton'), less: widget.getByLabel('减少'), more: widget.getByLabel('增加') }
}

/** Holds the answer to a call back until it is let go. */
async function holdBack(page: Page, path: string) {
  let answer = (_: object) => {}
  const asked: unknown[] = []
  await page.route(`**/api/${path}`, async (route) => {
    asked.push(route.request().postDataJSON())
    await route.fulfill({ json: await new Promise<object>(resolve => answer = resolve) })
  })
  return { asked, answer: (reply: object = { code: 0 }) => answer(reply) }
}

test('a stepper steps once a tap and stops at its bound when held', async ({ page, open }) => {
  await page.clock.install()
  await open()
  // A busy machine would hold each press too long.
  await page.clock.pauseAt(Date.now() + 60_000)
  const { field, less, more } = stepper(page, 'count')
  await expect(field).toHaveValue('60')
  await less.click()
  await less.dblclick()
  await expect(field).toHaveValue('57')
  await more.hover()
  await page.mouse.down()
  await page.clock.runFor(500)
  await expect(field).toHaveValue('60')
  await page.clock.runFor(400)
  await page.mouse.up()
  await expect(field).toHaveValue('60')

  // The browser plays a mouse after every touch; a real one may follow, and its clicks are slow.
  await less.tap()
  await expect(field).toHaveValue('59')
  await less.hover()
  await page.mouse.down()
  await page.clock.runFor(180)
  await page.mouse.up()
  await expect(field).toHaveValue('58')
  await expect(said(page)).toHaveText('count 59 60 count 58 59 count 57 58 count 58 57 count 59 58 count 60 59 count 59 60 count 58 59')

  const order = stepper(page, 'order')
  await expect(order.widget).toHaveText('横')
  await order.more.click()
  await expect(order.widget).toHaveText('竖')
  await order.more.click()
  await expect(order.widget).toHaveText('横')

  const off = stepper(page, 'off')
  await off.more.click({ force: true })
  await expect(off.field).toHaveValue('5')
})

test('a typed number counts when the field is left, also by the button beside it', async ({ page, open }) => {
  await open()
  const { field, more } = stepper(page, 'typed')
  await field.fill('2.5')
  await field.press('Enter')
  await expect(field).toHaveValue('3')
  // So an input method writes it.
  await field.fill('３。６')
  await field.press('Enter')
  await expect(field).toHaveValue('4')
  await field.fill('many')
  await field.blur()
  await expect(field).toHaveValue('4')
  await field.fill('')
  await field.blur()
  await expect(field).toHaveValue('')
  await more.tap()
  await expect(field).toHaveValue('1')
  await field.fill('7')
  await more.tap()
  await expect(field).toHaveValue('8')
  await expect(said(page)).toHaveText('typed 3 typed 4 typed none typed 1 typed 7 typed 8')
})

test('whoever comes to a number types over it, with a finger, a mouse or the keyboard', async ({ page, open }) => {
  await open()
  const { field } = stepper(page, 'typed')
  for (const come of [() => field.tap(), () => field.click(), () => field.focus()]) {
    await come()
    await page.keyboard.type('5')
    await expect(field).toHaveValue('5')
    // Once there, a click puts the mark between two digits.
    await field.click({ position: { x: 1, y: 5 } })
    await page.keyboard.type('4')
    await expect(field).toHaveValue('45')
    await field.blur()
  }
})

test('the keyboard alone moves a stepper, whatever it shows', async ({ page, open }) => {
  await open()
  const press = async (name: string, key: string) => {
    await stepper(page, name).field.press(key)
    return stepper(page, name).widget
  }
  await press('count', 'ArrowDown')
  await expect(stepper(page, 'count').field).toHaveValue('59')
  await expect(await press('order', 'ArrowUp')).toHaveText('竖')
  await stepper(page, 'typed').field.fill('7')
  await press('typed', 'ArrowUp')
  await expect(stepper(page, 'typed').field).toHaveValue('8')
})

test('a picked row and a picked page reach the host', async ({ page, open }) => {
  await open()
  await page.getByTestId('grade').click()
  await page.getByRole('option', { name: '一年级' }).click()
  await page.getByText('5', { exact: true }).click()
  await expect(said(page)).toHaveText('grade 0 {"id":0,"text":"一年级"} pagination {"page":5,"limit":20} 5')
})

test('remembered accounts are offered by their beginning, fill both fields, and can be forgotten', async ({ page, open }) => {
  await open()
  const offered = page.locator('.accounts .name')
  await page.getByLabel('用过的账号').click()
  await expect(offered).toHaveText(['anton', 'bo', 'Anna'])
  await page.mouse.click(5, 5)
  await expect(offered).toHaveCount(0)

  await tap(page, '请输入账号')
  await page.getByPlaceholder('请输入账号').fill('AN')
  await page.keyboard.press('Enter')
  await page.getByLabel('用过的账号').click()
  await expect(offered).toHaveText(['anton', 'Anna'])
  await page.getByLabel('删除账号 anton').click()
  await tap(page, '取消')
  await page.getByLabel('删除账号 anton').click()
  await tap(page, '确定')
  await expect(page.getByText('删除成功!')).toBeVisible()
  await expect(offered).toHaveCount(0)

  await page.getByLabel('用过的账号').click()
  await tap(page, 'Anna')
  await expect(page.getByLabel('请输入密码')).toHaveText('●●●●●●')
  await tap(page, '请输入密码')
  await page.keyboard.press('Enter')
  await expect(said(page)).toHaveText('enter "cherry"')
})

test('the eye shows what was typed, never a remembered password', async ({ page, open }) => {
  await open()
  const field = page.getByLabel('请输入密码')
  const typing = page.getByPlaceholder('请输入密码')
  const eye = page.getByLabel('显示密码')
  await tap(page, '请输入密码')
  await typing.fill('mine')
  await expect(typing).toHaveAttribute('type', 'password')
  await page.locator('form').getByLabel('显示密码').click()
  await expect(typing).toHaveAttribute('type', 'text')
  await page.keyboard.press('Enter')
  await eye.click()
  await expect(field).toHaveText('mine')

  await page.getByLabel('用过的账号').click()
  await tap(page, 'Anna')
  await expect(field).toHaveText('●●●●●●')
  await expect(page.getByLabel(/^(显示|隐藏)密码$/)).toHaveCount(0)
  await tap(page, '请输入密码')
  await expect(typing).toHaveValue('')
  await typing.fill('m')
  await page.keyboard.press('Enter')
  await expect(field).toHaveText('m')
})

test('what was typed stays after a refusal, and when an earlier report succeeds late', async ({ page, open }) => {
  await open()
  const report = await holdBack(page, 'teacher/user/saveReport')
  const reason = page.getByLabel('举报理由')
  await tap(page, '举报')
  await reason.fill(' first ')
  await tap(page, '提交')
  await tap(page, '提交')
  await tap(page, '关闭')
  await tap(page, '举报')
  await reason.fill('second')
  report.answer()
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect(reason).toHaveValue('second')
  expect(report.asked).toEqual([{ selectText: '涉及未成年人', reason: ' first ' }])

  await tap(page, '提交')
  await expect.poll(() => report.asked.length).toBe(2)
  report.answer({ code: 1, msg: '今天不能再举报了' })
  await expect(page.getByText('今天不能再举报了')).toBeVisible()
  await expect(reason).toHaveValue('second')

  await tap(page, '提交')
  await expect.poll(() => report.asked.length).toBe(3)
  report.answer()
  await expect(reason).toHaveCount(0)
  await tap(page, '举报')
  await expect(reason).toHaveValue('')
})

test('a new password is checked, sent trimmed, and every opening starts empty', async ({ page, open }) => {
  await open()
  const change = await holdBack(page, 'student/user/resetPassword')
  const field = (name: string) => page.getByRole('textbox', { name })
  await tap(page, '修改密码')
  await field('旧密码').fill('   ')
  await tap(page, '更改密码')
  await expect(page.getByText('请输入旧密码')).toBeVisible()
  await expect(field('旧密码')).toHaveValue('')
  await field('旧密码').fill('old')
  await field('新密码').fill(' New')
  await field('确认密码').fill('new')
  await tap(page, '更改密码')
  await expect(page.getByText('密码不一致！')).toBeVisible()
  await field('确认密码').fill('New ')
  await tap(page, '更改密码')
  await expect.poll(() => change.asked).toEqual([{ old_password: 'old', password: 'New', repassword: 'New' }])

  await tap(page, '关闭')
  await tap(page, '修改密码')
  await expect(field('新密码')).toHaveValue('')
  await field('旧密码').fill('again')
  change.answer()
  await expect(page.getByText('修改成功')).toBeVisible()
  await expect(field('旧密码')).toHaveValue('again')
})

test('the policy is text, and nothing in it runs, asks or covers the page', async ({ page, open }) => {
  await open()
  await tap(page, '隐私权政策')
  await expect(page.getByRole('cell', { name: '登录' })).toBeVisible()
  await page.getByText('链接').click()
  await expect(page).toHaveTitle('Fields and dialogs')
  await expect(page.locator('.policy').locator('img, form, input, .goButton')).toHaveCount(0)
  await expect(page.getByText('重要')).toHaveAttribute('style', 'color: red; text-align: center;')
  await expect(page.getByText('全文')).toHaveAttribute('target', '_blank')
  await tap(page, '不同意')
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a picture is chosen from the files, or by the phone', async ({ page, open }) => {
  await open()
  const choose = async (name: string, size: number) => {
    const chooser = page.waitForEvent('filechooser')
    await tap(page, '更换头像')
    await (await chooser).setFiles({ name, mimeType: 'image/any', buffer: Buffer.alloc(size) })
  }
  await choose('cat.gif', 10 * 1024 * 1024)
  await expect(page.getByText('上传文件大小不能超过10MB哦!')).toBeVisible()
  await choose('cat.gif', 1)
  await expect(page.getByText('暂不支持上传该格式的文件')).toBeVisible()
  await choose('cat.JPG', 2)
  await choose('cat.JPG', 2)
  const picked = 'files [["cat.JPG","image/any",2]]'
  await expect(said(page)).toHaveText(`${picked} ${picked}`)

  await page.addInitScript(() => {
    Object.defineProperty(navigator, 'userAgent', { value: 'Android' })
    Object.assign(window, { phoneShell: { platform: 'android', getPicture: async (source: string) => source === 'camera' ? '***' : '/9j/AA==' } })
  })
  await open()
  await tap(page, '更换头像')
  await tap(page, '拍照')
  await expect(page.getByText('检测到拍照设备异常')).toBeVisible()
  await tap(page, '更换头像')
  await tap(page, '照片')
  await expect(said(page)).toHaveText('files [["unknown.jpg","image/jpeg",4]]')
})
