/** Tests the application with the keyboard only. Tab must never reach controls behind an open dialog. */
import type { Locator, Page } from '@playwright/test'
import { waitForDrill } from './drillActions'
import { signIn } from './signIn'
import { createAddSubtractTask, oralTask, publishHomework } from './testHomework'
import { button, expect, test } from './testSite'

const dialog = (page: Page, name?: string) => page.getByRole('dialog', { name })

/** Retries until the control has the focus, because controls can't be focused while the page is loading. */
async function focusAndPressEnter(element: Locator) {
  await expect.poll(() => element.evaluate((control: HTMLElement) => {
    control.focus()
    return control === document.activeElement
  })).toBe(true)
  await element.press('Enter')
}

async function pressKeys(page: Page, ...keys: string[]) {
  for (const key of keys)
    await page.keyboard.press(key)
}

/** Waits until the page is loaded. Then checks that each press of Tab focuses the next one of these controls. */
async function expectTabOrder(page: Page, ...names: (string | RegExp)[]) {
  await expect(page.getByRole('status')).toHaveCount(0)
  for (const name of names) {
    await pressKeys(page, 'Tab')
    await expect(page.locator(':focus')).toHaveAccessibleName(name)
  }
}

/** Holds a key down for half a second. The browser gets repeated keydown events, like from a real keyboard. */
async function holdKey(page: Page, key: string) {
  for (let time = 0; time < 10; time++) {
    await page.keyboard.down(key)
    await page.waitForTimeout(50)
  }
  await page.keyboard.up(key)
}

/** Returns whether the page prevents what the browser itself would do when a key is pressed. */
function isKeyPrevented(page: Page, key: string) {
  return page.evaluate((key) => {
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true })
    return !document.activeElement!.dispatchEvent(event)
  }, key)
}

test('a teacher creates a class with the keyboard, and nothing is saved when a dialog is closed with Escape', async ({ page }) => {
  const studentAccounts = page.getByText(/^账号：/)
  await signIn(page, 'teacher1', 'teacher/banjiguanli')
  await focusAndPressEnter(button(page, '创建班级'))
  await expect(dialog(page, '创建班级')).toBeVisible()
  await pressKeys(page, 'Tab')
  await page.keyboard.type('新班')
  await pressKeys(page, 'Enter')
  await expect(page.getByRole('heading', { name: '新班' })).toBeVisible()
  await expect(button(page, '创建班级')).toBeFocused()

  await focusAndPressEnter(button(page, '管理').first())
  await expect(studentAccounts.first()).toHaveText('账号：student1')

  await focusAndPressEnter(button(page, '添加学生'))
  await expect(dialog(page, '添加学生')).toBeVisible()
  await pressKeys(page, 'Tab')
  await page.keyboard.type('student99')
  await expect(page.locator(':focus')).toHaveAccessibleName('学生账号')
  await pressKeys(page, 'Enter')
  await expect(page.getByRole('alert').first()).toBeVisible()
  // After the error the dialog stays open, so that the text can be corrected. Tab moves only between the controls of
  // the dialog and the browser's own controls.
  for (let tabs = 0; tabs < 8; tabs++) {
    await pressKeys(page, 'Tab')
    expect(await page.evaluate(() => !document.activeElement!.closest('#app') || !!document.activeElement!.closest('[role=dialog]'))).toBe(true)
  }
  await expect(page.getByLabel('学生账号')).toHaveValue('student99')
  await pressKeys(page, 'Escape')
  await expect(dialog(page)).toBeHidden()
  await expect(button(page, '添加学生')).toBeFocused()
  await expect(studentAccounts.first()).toHaveText('账号：student1')

  // When the dialog is opened again, the text that was typed before is still there.
  for (const [currentName, newName] of [['启蒙一班', '随便写写'], ['随便写写', '']] as const) {
    await focusAndPressEnter(button(page, '编辑班级'))
    await expect(page.getByLabel('班级名称')).toHaveValue(currentName)
    await focusAndPressEnter(button(page, '清空'))
    await expect(page.locator(':focus')).toHaveAccessibleName('班级名称')
    await page.keyboard.type(newName)
    await pressKeys(page, 'Escape')
    await expect(dialog(page)).toBeHidden()
  }
})

test('with the keyboard, a teacher selects a date, sees which control has the focus, and can cancel leaving the page', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/publishWork')
  const startDateButton = page.getByRole('button', { name: /^开始时间/ })
  const initialDate = await startDateButton.textContent()
  await focusAndPressEnter(startDateButton)
  await expect(dialog(page)).toBeVisible()
  // Tab stops once at each wheel of the date picker, at the selected value.
  const [year, month, date] = initialDate!.trim().split('-')
  const nextYear = `${Number(year) + 1}`
  await expectTabOrder(page, '取消', '确认', `${year}年`)
  await pressKeys(page, 'ArrowDown', 'ArrowDown', 'ArrowUp')
  await expect(page.locator(':focus')).toHaveText(`${nextYear}年`)
  await expectTabOrder(page, `${month}月`, `${date}日`)
  expect(await page.locator('.van-picker-column').evaluateAll(wheels => wheels.map(({ scrollTop }) => scrollTop))).toEqual([0, 0, 0])
  await dialog(page).getByRole('button', { name: '确认' }).press('Enter')
  await expect(startDateButton).not.toHaveText(initialDate!)
  // The new start date is later than the end date, so the two dates are swapped.
  await expect(page.getByRole('button', { name: /^结束时间/ })).toHaveText(`${nextYear}-${month}-${date}`)
  await expect(startDateButton).toBeFocused()
  expect(await startDateButton.evaluate(element => getComputedStyle(element).outlineStyle)).toBe('solid')

  await expect(dialog(page)).toHaveCount(0)
  await button(page, '奖状管理').focus()
  await holdKey(page, 'Enter')
  await expect(dialog(page, '请确认是否离开？')).toBeVisible()
  await pressKeys(page, 'Tab', 'Tab')
  await expect(dialog(page).getByRole('button', { name: '确认' })).toBeFocused()
  await pressKeys(page, 'Escape')
  await expect(dialog(page)).toBeHidden()
  await expect(button(page, '奖状管理')).toBeFocused()
  await expect(page).toHaveURL(/publishWork$/)
})

test('Tab doesn\'t leave a dialog, even on a laptop where the dialog is enlarged', async ({ page }) => {
  await page.setViewportSize({ width: 1366, height: 768 })
  await signIn(page, 'teacher1', 'teacher/set')
  await focusAndPressEnter(button(page, '修改密码'))
  await expect(dialog(page, '修改密码')).toBeVisible()
  await expectTabOrder(page, '旧密码', '显示密码', '新密码')
  for (let tabs = 0; tabs < 12; tabs++) {
    await pressKeys(page, 'Tab')
    expect(await page.evaluate(() => !document.activeElement!.closest('#app') || !!document.activeElement!.closest('[role=dialog]'))).toBe(true)
  }
})

test('a child signs in with the keyboard', async ({ page }) => {
  await page.goto('/student/')
  await expect(dialog(page, '用户信息保护及隐私政策')).toBeVisible()
  await pressKeys(page, 'Escape')
  await dialog(page).getByRole('button', { name: '同意', exact: true }).press('Enter')
  await expect(dialog(page)).toBeHidden()
  await focusAndPressEnter(button(page, '请输入账号'))
  await expect(page.getByPlaceholder('请输入账号')).toBeFocused()
  await pressKeys(page, 'Escape')
  await expect(page.getByPlaceholder('请输入账号')).toBeHidden()
  for (const [field, text] of [['请输入账号', 'student1'], ['请输入密码', '123456']] as const) {
    await focusAndPressEnter(button(page, field))
    await expect(page.getByPlaceholder(field)).toBeFocused()
    expect(await isKeyPrevented(page, '/')).toBe(false)
    await page.keyboard.type(text)
    await pressKeys(page, 'Enter')
  }
  await expect(button(page, '请输入账号 student1')).toBeVisible()
  await page.getByRole('checkbox').press('Space')
  await focusAndPressEnter(button(page, '登陆'))
  await expect(page).toHaveURL(/myWork$/)
})

test('with the keyboard, a child does a task of a homework and looks at a question of the result', async ({ page }) => {
  const startButton = (title: string) => page.getByRole('article').filter({ hasText: title }).getByRole('button')
  const questionButton = page.getByRole('button', { name: /题目：看珠算/ })
  // Browsers before Chromium 102 don't have this property.
  await page.addInitScript(() => Reflect.deleteProperty(HTMLElement.prototype, 'inert'))
  await page.clock.install()
  await publishHomework(page, '今天的作业', createAddSubtractTask('加法', ['1', '2']), oralTask)
  await signIn(page)
  await focusAndPressEnter(startButton('今天的作业'))
  await expect(startButton('加法')).toBeVisible()
  await expectTabOrder(page, '返回上一页', '开始做题')
  await pressKeys(page, 'Enter')

  await waitForDrill(page)
  // Otherwise Firefox would open its search bar, which would receive the answer.
  expect(await isKeyPrevented(page, '/')).toBe(true)
  expect(await isKeyPrevented(page, '\'')).toBe(true)
  await expect(async () => {
    await page.clock.runFor(1000)
    await expect(button(page, '确定')).toBeVisible({ timeout: 200 })
  }).toPass()
  // While a dialog is open, no digit reaches the answer behind it.
  await focusAndPressEnter(button(page, '返回上一页'))
  await expect(dialog(page)).toBeVisible()
  await pressKeys(page, '7', 'Escape')
  await expect(dialog(page)).toBeHidden()
  await pressKeys(page, '4')
  await expect(page.locator('output')).toHaveText('4')
  await pressKeys(page, 'Enter')
  await page.clock.runFor(1000)
  await expect(page.getByText('正确率：0%')).toBeVisible()
  await expectTabOrder(page, '返回上一页', /题目：看珠算/)
  await pressKeys(page, 'Enter')
  await expect(button(page, '查看珠算演示')).toBeVisible()
  await expectTabOrder(page, '返回上一页', '查看珠算演示')
  await pressKeys(page, 'Enter')
  await expect(button(page, '指法演示')).toBeVisible()
  await expectTabOrder(page, '返回上一页')
  await pressKeys(page, 'Enter')
  await expect(button(page, '查看珠算演示')).toBeVisible()
  await expectTabOrder(page, '返回上一页', '查看珠算演示')
  await page.goBack()
  await expect(questionButton).toBeVisible()
  await expectTabOrder(page, /题目：看珠算/)

  await focusAndPressEnter(button(page, '返回'))
  await dialog(page).getByRole('button', { name: '确认' }).press('Enter')
  await expect(startButton('加法')).toBeVisible()
  await expectTabOrder(page, '开始做题')
  await expect(startButton('加法')).toBeFocused()
})

test('with the keyboard, a teacher looks at the questions of a homework and at the answers of a child', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/chakanzuoye')
  const homeworkButton = button(page, '查看').nth(1)
  const questionButton = page.getByRole('button', { name: /答案：/ }).first()
  await focusAndPressEnter(homeworkButton)
  await expect(button(page, '查看题目')).toBeVisible()
  await expectTabOrder(page, '返回上一页', '查看题目')
  await pressKeys(page, 'Enter')
  await expect(questionButton).toBeVisible()
  await expectTabOrder(page, '返回上一页', /答案：/)
  await pressKeys(page, 'Enter')
  await expect(questionButton).toBeHidden()
  await expectTabOrder(page, '返回上一页')
  await pressKeys(page, 'Enter')
  await expect(questionButton).toBeVisible()
  await expectTabOrder(page, /答案：/)
  await focusAndPressEnter(button(page, '返回上一页'))
  await expect(button(page, '查看题目')).toBeVisible()
  await expectTabOrder(page, '查看题目')

  const studentButton = page.getByRole('button', { name: /^[已未]评$/ }).nth(1)
  await focusAndPressEnter(studentButton)
  await expect(page.getByRole('tablist')).toBeVisible()
  await expectTabOrder(page, '返回上一页')
  await pressKeys(page, 'Enter')
  await expect(studentButton).toBeVisible()
  await expectTabOrder(page, /^[已未]评$/)
  await expect(studentButton).toBeFocused()
  await focusAndPressEnter(button(page, '返回上一页'))
  await expect(homeworkButton).toBeVisible()
  await expectTabOrder(page, '查看')
  await expect(homeworkButton).toBeFocused()

  // After a homework is revoked, Tab continues in the next row.
  const rows = page.getByRole('row')
  const nextHomework = (await rows.nth(4).textContent())!
  await focusAndPressEnter(rows.nth(3).getByRole('button', { name: '撤销' }))
  await expect(rows.nth(3)).toHaveText(nextHomework)
  await expectTabOrder(page, '查看')
  await expect(rows.nth(3).getByRole('button', { name: '查看' })).toBeFocused()
})

test('a teacher publishes a homework with the keyboard', async ({ page }) => {
  /** For each text, presses Tab until the control with this text or placeholder has the focus, then presses Enter. */
  async function tabToAndPressEnter(...names: string[]) {
    for (const name of names) {
      await expect(async () => {
        await pressKeys(page, 'Tab')
        expect(await page.evaluate(() => [document.activeElement!.textContent, document.activeElement!.getAttribute('placeholder')].join('').trim())).toBe(name)
      }).toPass({ intervals: [0] })
      await pressKeys(page, 'Enter')
    }
  }

  await page.clock.install()
  await signIn(page, 'teacher1', 'teacher/publishWork')
  await tabToAndPressEnter('请输入标题')
  await page.keyboard.type('周末练习')
  await page.getByRole('combobox').focus()
  await pressKeys(page, 'Enter')
  await expect(page.getByRole('option').first()).toBeVisible()
  await pressKeys(page, 'ArrowDown', 'Enter')
  await expect(page.getByRole('combobox')).toHaveAccessibleName(/^班级 .+班$/)
  await expect(button(page, '全选')).toBeVisible()
  await tabToAndPressEnter('全选', '下一步', '基本功', '添加作业')
  await holdKey(page, 'Enter')
  await expect(page.getByRole('article')).toHaveCount(2)
  await tabToAndPressEnter('下一步')
  await expect(button(page, '确认布置')).toBeVisible()
  await expectTabOrder(page, '设置算盘样式', '换一份', '预览')
  // Stop the clock during the countdown of the drill. After the countdown, the drill would take the key presses.
  await page.clock.pauseAt(Date.now() + 60_000)
  await pressKeys(page, 'Enter')
  await waitForDrill(page)
  await expectTabOrder(page, '返回上一页')
  await page.clock.resume()
  await pressKeys(page, 'Enter')
  await dialog(page).getByRole('button', { name: '确认' }).press('Enter')
  await expect(button(page, '确认布置')).toBeVisible()
  await expectTabOrder(page, '预览')
  await tabToAndPressEnter('确认布置')
  await expect(page.getByText('布置成功')).toBeVisible()
  await expectTabOrder(page, '返回首页')
})
