/** Tests the form fields and dialogs: long and repeated taps, typing, and dialogs that are closed during a request. */
import type { Page } from '@playwright/test'
import { Buffer } from 'node:buffer'
import { test as baseTest, expect } from '../testSite'

const test = baseTest.extend<{ open: () => Promise<void> }>({
  open: ({ page }, use) => use(async () => {
    await page.goto('/tests/widgets/forms.html')
    await page.getByRole('main').waitFor()
  }),
})
test.use({ hasTouch: true })

const getEventLog = (page: Page) => page.locator('output')
const clickButton = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

function getStepper(page: Page, name: string) {
  const widget = page.getByTestId(name)
  return { widget, field: widget.getByRole('spinbutton'), less: widget.getByLabel('减少'), more: widget.getByLabel('增加') }
}

/** Delays the replies of a service call. `answer` replies to the latest request. `asked` lists the data of each one. */
async function delayReplies(page: Page, path: string) {
  let answer = (_: object) => {}
  const asked: unknown[] = []
  await page.route(`**/api/${path}`, async (route) => {
    asked.push(route.request().postDataJSON())
    await route.fulfill({ json: await new Promise<object>(resolve => answer = resolve) })
  })
  return { asked, answer: (reply: object = { code: 0 }) => answer(reply) }
}

test('a stepper changes its number once per tap, and stops at its limit while a button is held down', async ({ page, open }) => {
  await page.clock.install()
  await open()
  // Stop the clock. Otherwise, a short click would count as a long click on a slow machine.
  await page.clock.pauseAt(Date.now() + 60_000)
  const { field, less, more } = getStepper(page, 'count')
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

  // After a touch, the browser also sends simulated mouse events, which must not count. A real mouse click after that
  // must count once, even if it is as slow as here (180 ms).
  await less.tap()
  await expect(field).toHaveValue('59')
  await less.hover()
  await page.mouse.down()
  await page.clock.runFor(180)
  await page.mouse.up()
  await expect(field).toHaveValue('58')
  await expect(getEventLog(page)).toHaveText('count 59 60 count 58 59 count 57 58 count 58 57 count 59 58 count 60 59 count 59 60 count 58 59')

  const orderStepper = getStepper(page, 'order')
  await expect(orderStepper.widget).toHaveText('横')
  await orderStepper.more.click()
  await expect(orderStepper.widget).toHaveText('竖')
  await orderStepper.more.click()
  await expect(orderStepper.widget).toHaveText('横')

  const disabledStepper = getStepper(page, 'off')
  await disabledStepper.more.click({ force: true })
  await expect(disabledStepper.field).toHaveValue('5')
})

test('a typed number is applied when the user leaves the field, also with a tap on the plus button', async ({ page, open }) => {
  await open()
  const { field, more } = getStepper(page, 'typed')
  await field.fill('2.5')
  await field.press('Enter')
  await expect(field).toHaveValue('3')
  // Chinese input methods type full-width characters.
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
  await expect(getEventLog(page)).toHaveText('typed 3 typed 4 typed none typed 1 typed 7 typed 8')
})

test('typing replaces the old number after the field gets the focus, by touch, mouse or keyboard', async ({ page, open }) => {
  await open()
  const { field } = getStepper(page, 'typed')
  for (const focusField of [() => field.tap(), () => field.click(), () => field.focus()]) {
    await focusField()
    await page.keyboard.type('5')
    await expect(field).toHaveValue('5')
    // If the field already has the focus, a click places the cursor, and typing inserts a digit.
    await field.click({ position: { x: 1, y: 5 } })
    await page.keyboard.type('4')
    await expect(field).toHaveValue('45')
    // After Enter, the field still has the focus, but the next click selects the number. This also works after the same
    // number was typed again, although there is no `change` event then.
    for (let count = 0; count < 3; count++) {
      await page.keyboard.press('Enter')
      await field.click()
      await page.keyboard.type('6')
      await expect(field).toHaveValue('6')
    }
    await field.blur()
  }
})

test('the arrow keys change a stepper that shows a number or a text', async ({ page, open }) => {
  await open()
  const pressKey = async (name: string, key: string) => {
    await getStepper(page, name).field.press(key)
    return getStepper(page, name).widget
  }
  await pressKey('count', 'ArrowDown')
  await expect(getStepper(page, 'count').field).toHaveValue('59')
  await expect(await pressKey('order', 'ArrowUp')).toHaveText('竖')
  await getStepper(page, 'typed').field.fill('7')
  await pressKey('typed', 'ArrowUp')
  await expect(getStepper(page, 'typed').field).toHaveValue('8')
})

test('the parent gets the selected row of a select box and the selected page of a pagination', async ({ page, open }) => {
  await open()
  await page.getByTestId('grade').click()
  await page.getByRole('option', { name: '一年级' }).click()
  await page.getByText('5', { exact: true }).click()
  await expect(getEventLog(page)).toHaveText('grade 0 {"id":0,"text":"一年级"} pagination {"page":5,"limit":20} 5')
})

test('remembered accounts that begin with the typed text are suggested, fill in both fields, and can be deleted', async ({ page, open }) => {
  await open()
  const suggestions = page.locator('.accounts .name')
  await page.getByLabel('用过的账号').click()
  await expect(suggestions).toHaveText(['anton', 'bo', 'Anna'])
  await page.mouse.click(5, 5)
  await expect(suggestions).toHaveCount(0)

  await clickButton(page, '请输入账号')
  await page.getByPlaceholder('请输入账号').fill('AN')
  await page.keyboard.press('Enter')
  await page.getByLabel('用过的账号').click()
  await expect(suggestions).toHaveText(['anton', 'Anna'])
  await page.getByLabel('删除账号 anton').click()
  await clickButton(page, '取消')
  await page.getByLabel('删除账号 anton').click()
  await clickButton(page, '确定')
  await expect(page.getByText('删除成功!')).toBeVisible()
  await expect(suggestions).toHaveCount(0)

  await page.getByLabel('用过的账号').click()
  await clickButton(page, 'Anna')
  await expect(page.getByLabel('请输入密码')).toHaveText('●●●●●●')
  await clickButton(page, '请输入密码')
  await page.keyboard.press('Enter')
  await expect(getEventLog(page)).toHaveText('enter "cherry"')
})

test('a click below the typing bar closes it, but selecting its text with the mouse doesn\'t', async ({ page, open }) => {
  await open()
  const input = page.getByPlaceholder('请输入账号')
  await clickButton(page, '请输入账号')
  await input.fill('anna')
  await input.hover({ position: { x: 5, y: 10 } })
  await page.mouse.down()
  await page.mouse.move(800, 500)
  await page.mouse.up()
  await page.keyboard.type('bo')
  await expect(input).toHaveValue('bo')
  await page.mouse.click(5, 500)
  await expect(input).toBeHidden()
})

test('the eye button shows a typed password, but never a remembered password', async ({ page, open }) => {
  await open()
  const passwordText = page.getByLabel('请输入密码')
  const passwordInput = page.getByPlaceholder('请输入密码')
  const eyeButton = page.getByLabel('显示密码')
  await clickButton(page, '请输入密码')
  await passwordInput.fill('mine')
  await expect(passwordInput).toHaveAttribute('type', 'password')
  await page.locator('form').getByLabel('显示密码').click()
  await expect(passwordInput).toHaveAttribute('type', 'text')
  await page.keyboard.press('Enter')
  await eyeButton.click()
  await expect(passwordText).toHaveText('mine')
  await expect(passwordText).toHaveAccessibleName('请输入密码')

  await page.getByLabel('用过的账号').click()
  await clickButton(page, 'Anna')
  await expect(passwordText).toHaveText('●●●●●●')
  await expect(page.getByLabel(/^(显示|隐藏)密码$/)).toHaveCount(0)
  await clickButton(page, '请输入密码')
  await expect(passwordInput).toHaveValue('')
  await passwordInput.fill('m')
  await page.keyboard.press('Enter')
  await expect(passwordText).toHaveText('m')
})

test('a typed report isn\'t lost if the service rejects it, or if an earlier report succeeds late', async ({ page, open }) => {
  await open()
  const reportCalls = await delayReplies(page, 'teacher/user/saveReport')
  const reason = page.getByLabel('举报理由')
  await clickButton(page, '举报')
  await reason.fill(' first ')
  await clickButton(page, '提交')
  await clickButton(page, '提交')
  await clickButton(page, '关闭')
  await clickButton(page, '举报')
  await reason.fill('second')
  reportCalls.answer()
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect(reason).toHaveValue('second')
  expect(reportCalls.asked).toEqual([{ selectText: '涉及未成年人', reason: ' first ' }])

  await clickButton(page, '提交')
  await expect.poll(() => reportCalls.asked.length).toBe(2)
  reportCalls.answer({ code: 1, msg: '今天不能再举报了' })
  await expect(page.getByText('今天不能再举报了')).toBeVisible()
  await expect(reason).toHaveValue('second')

  await clickButton(page, '提交')
  await expect.poll(() => reportCalls.asked.length).toBe(3)
  reportCalls.answer()
  await expect(reason).toHaveCount(0)
  await clickButton(page, '举报')
  await expect(reason).toHaveValue('')
})

test('a new password is checked and sent without spaces around it, and the dialog is empty when it opens again', async ({ page, open }) => {
  await open()
  const passwordCalls = await delayReplies(page, 'student/user/resetPassword')
  const getField = (name: string) => page.getByRole('textbox', { name })
  await clickButton(page, '修改密码')
  await getField('旧密码').fill('   ')
  await clickButton(page, '更改密码')
  await expect(page.getByText('请输入旧密码')).toBeVisible()
  await expect(getField('旧密码')).toHaveValue('')
  // A visible password must begin with the letter that the user types, also on the keyboard of a phone.
  for (const field of await page.getByRole('dialog').getByRole('textbox').all())
    await expect(field).toHaveJSProperty('autocapitalize', 'none')
  await getField('旧密码').fill('old')
  await getField('新密码').fill(' New')
  await getField('确认密码').fill('new')
  await clickButton(page, '更改密码')
  await expect(page.getByText('密码不一致！')).toBeVisible()
  await getField('确认密码').fill('New ')
  await clickButton(page, '更改密码')
  await expect.poll(() => passwordCalls.asked).toEqual([{ old_password: 'old', password: 'New', repassword: 'New' }])

  await clickButton(page, '关闭')
  await clickButton(page, '修改密码')
  await expect(getField('新密码')).toHaveValue('')
  await getField('旧密码').fill('again')
  passwordCalls.answer()
  await expect(page.getByText('修改成功')).toBeVisible()
  await expect(getField('旧密码')).toHaveValue('again')
})

test('the policy is shown without its scripts, pictures and forms, and can\'t cover the page', async ({ page, open }) => {
  await open()
  await clickButton(page, '隐私权政策')
  await expect(page.getByRole('cell', { name: '登录' })).toBeVisible()
  await page.getByText('链接').click()
  await expect(page).toHaveTitle('Fields and dialogs')
  await expect(page.locator('.policy').locator('img, form, input, .goButton')).toHaveCount(0)
  await expect(page.getByText('重要')).toHaveAttribute('style', 'color: red; text-align: center;')
  await expect(page.getByText('全文')).toHaveAttribute('target', '_blank')
  await clickButton(page, '不同意')
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('the user can choose a picture file, or a photo in the phone app', async ({ page, open }) => {
  await open()
  const chooseFile = async (name: string, size: number) => {
    const chooser = page.waitForEvent('filechooser')
    await clickButton(page, '更换头像')
    await (await chooser).setFiles({ name, mimeType: 'image/any', buffer: Buffer.alloc(size) })
  }
  await chooseFile('cat.gif', 10 * 1024 * 1024)
  await expect(page.getByText('上传文件大小不能超过10MB哦!')).toBeVisible()
  await chooseFile('cat.gif', 1)
  await expect(page.getByText('暂不支持上传该格式的文件')).toBeVisible()
  await chooseFile('cat.JPG', 2)
  await chooseFile('cat.JPG', 2)
  const expectedEvent = 'files [["cat.JPG","image/any",2]]'
  await expect(getEventLog(page)).toHaveText(`${expectedEvent} ${expectedEvent}`)

  await page.addInitScript(() => {
    Object.defineProperty(navigator, 'userAgent', { value: 'Android' })
    Object.assign(window, { phoneShell: { platform: 'android', getPicture: async (source: string) => source === 'camera' ? '***' : '/9j/AA==' } })
  })
  await open()
  await clickButton(page, '更换头像')
  await clickButton(page, '拍照')
  await expect(page.getByText('检测到拍照设备异常')).toBeVisible()
  await clickButton(page, '更换头像')
  await clickButton(page, '照片')
  await expect(getEventLog(page)).toHaveText('files [["unknown.jpg","image/jpeg",4]]')
})
