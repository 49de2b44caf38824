/** Tests that texts and controls are large enough and can be reached, on small screens and after turning the device. */
import type { Locator, Page } from '@playwright/test'
import { AxeBuilder } from '@axe-core/playwright'
import { teacherCalls } from '../src/config/service'
import { findScrollAreasWithoutShadow, findTooSmallElements, findUnreachableControls, simulateCutOut } from './layoutProblems'
import { disableCssFeature } from './networkSimulation'
import { signIn, signInToService } from './signIn'
import { createAddSubtractTask, getServiceData, oralTask, publishHomework } from './testHomework'
import { expect, test } from './testSite'

test.use({ viewport: { width: 780, height: 360 }, hasTouch: true })

/** Returns how many pixels the content can be scrolled. With several scrollable areas, the largest value counts. */
const getMaxScrollDistance = (page: Page) => page.locator('.scrolls').evaluateAll(areas => Math.max(...areas.map(area => area.scrollHeight - area.clientHeight)))

for (const [address, ...dialogs] of [
  ['myWork', '开始做题'],
  ['pastWork', '查看'],
  ['oneLessonOnePractice'],
  ['set', '修改密码', '举报', '算盘样式', '《隐私权政策》'],
  ['personal', '更换姓名'],
  ['ltjj', '自选例题'],
  ['abacus'],
  ['abacusApplication'],
  ['sz', '开始计时'],
  ['yxllk', '4位数'],
] as const) {
  test(`texts and controls are large enough on a small phone: ${address}`, async ({ page }) => {
    await signIn(page, 'student1', `student/${address}`)
    for (const name of [undefined, ...dialogs]) {
      if (name)
        await page.getByRole('button', { name, exact: true }).first().click()
      await page.waitForLoadState('networkidle')
      expect(await findTooSmallElements(page), name).toEqual([])
      if (name && dialogs.length > 1)
        await page.getByRole('dialog').getByRole('button', { name: /关闭|确认/ }).click()
    }
  })
}

/** Returns what makes the page hard to use with a screen reader, for example a field without a name. */
async function findAccessibilityProblems(page: Page): Promise<string[]> {
  // The application sets the zoom itself. Titles are outside of landmarks.
  const { violations } = await new AxeBuilder({ page }).disableRules(['meta-viewport', 'region']).analyze()
  return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
}

test('on a small phone, every form shows its start button, names its fields for screen readers, and has a shadow if more content follows below', async ({ page }) => {
  const form = page.locator('main.scrolls')
  /** Returns whether the lower edge of the form has a shadow: a pixel there differs from a pixel further up. */
  async function isShaded() {
    const { x, y, height } = (await form.boundingBox())!
    const [edgePixel, backgroundPixel] = await Promise.all([2, 40].map(distance => page.screenshot({ clip: { x: x + 2, y: y + height - distance, width: 1, height: 1 } })))
    return !edgePixel!.equals(backgroundPixel!)
  }
  await signIn(page, 'student1', 'student/formulasV2')
  for (const [address, startButtonName] of [
    ...['formulasV2', 'plminusV2', 'multidrillV2', 'dividedrillV2', 'leveldrillV2', 'plminCalc', 'multiDivisCalc', 'levelSpecial', 'expertSpecial', 'levelIdentify'].map(address => [address, '闯关']),
    ...['dsjj', 'dbz', 'twins', 'drawBead'].map(address => [address, '开始']),
  ]) {
    await page.evaluate(address => location.hash = `#/student/${address}`, address)
    await expect(page, address).toHaveURL(new RegExp(`${address}$`))
    await expect(page.getByRole('button', { name: startButtonName, exact: true }), address).toBeInViewport({ ratio: 1 })
    expect(await findScrollAreasWithoutShadow(page), address).toEqual([])
    expect(await findAccessibilityProblems(page), address).toEqual([])
    if (address === 'formulasV2') {
      await expect.poll(isShaded).toBe(true)
      await page.getByRole('region', { name: '训练模式' }).getByRole('group').last().scrollIntoViewIfNeeded()
      await form.evaluate(form => form.scrollTo(0, form.scrollHeight))
      await expect.poll(isShaded).toBe(false)
    }
  }
})

for (const [address, maxScrollDistance] of [
  // 均匀题型 and 随机题型 have so many fields that the form must scroll by 17 px. A second line of question types would
  // need much more space.
  ['plminusV2', 20],
  ...['multidrillV2', 'dividedrillV2', 'leveldrillV2', 'levelIdentify', 'plminCalc'].map(address => [address, 1] as const),
] as const) {
  test(`on a laptop, a form keeps its size for all choices and fits without scrolling: ${address}`, async ({ page }) => {
    await page.setViewportSize({ width: 1366, height: 768 })
    await signIn(page, 'student1', `student/${address}`)
    const getButtonHeight = async () => (await page.getByRole('button', { name: '练习' }).boundingBox())!.height
    const modeButtons = page.getByRole('region', { name: '训练模式' }).getByRole('radio')
    await modeButtons.first().waitFor()
    await page.waitForLoadState('networkidle')
    const initialHeight = await getButtonHeight()
    // The first group contains the question types or the levels.
    const [firstGroup] = await page.getByRole('radiogroup').all()
    for (const typeButton of address === 'plminCalc' ? [] : await firstGroup!.getByRole('radio').all()) {
      await typeButton.click()
      for (const modeButton of await modeButtons.all()) {
        await modeButton.click()
        const choices = `${await typeButton.textContent()} ${await modeButton.textContent()}`
        expect(Math.abs(await getButtonHeight() / initialHeight - 1), choices).toBeLessThan(0.1)
        expect(await getMaxScrollDistance(page), `${choices}: pixels to scroll`).toBeLessThan(maxScrollDistance)
      }
    }
  })
}

for (const [width, height] of [[1366, 768], [820, 1180], [844, 390], [390, 844]] as const) {
  test(`a control of a form doesn't move when it is tapped: ${width} × ${height}`, async ({ page }) => {
    test.slow()
    await page.setViewportSize({ width, height })
    await signIn(page)
    const form = page.locator('main.scrolls')
    /** Opens a form without loading the whole page again. */
    async function openForm(address: string) {
      const previousForm = await form.elementHandles()
      await page.evaluate(address => location.hash = `#/student/${address}`, address)
      await previousForm[0]?.waitForElementState('hidden')
      await form.waitFor()
      // A font that loads later would move the controls, too.
      await page.waitForFunction(() => document.fonts.status === 'loaded')
    }
    async function tap(name: string, button: Locator) {
      if (!await button.isVisible())
        return
      // Click inside the page. Playwright's own click needs several times as long, and there are hundreds of clicks.
      const distance = await button.evaluate(async (control: HTMLElement) => {
        control.scrollIntoView({ block: 'nearest' })
        const before = control.getBoundingClientRect()
        control.click()
        // Wait until the frame is complete, because a `ResizeObserver` runs after `requestAnimationFrame`.
        await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
        const after = control.getBoundingClientRect()
        return Math.max(Math.abs(after.x - before.x), Math.abs(after.y - before.y))
      })
      expect.soft(distance, name).toBeLessThan(2)
    }
    for (const address of ['levelSpecial', 'expertSpecial', 'dividedrillV2', 'plminusV2', 'leveldrillV2', 'drawBead']) {
      await openForm(address)
      const radioButton = (name: string) => form.getByRole('radio', { name, exact: true })
      const tapSteppers = async (modeName: string) => {
        for (const name of ['小数点', '算式类型', '干扰模式'])
          await tap(`${address} ${modeName} ${name}`, form.getByRole('group', { name, exact: true }).getByRole('button', { name: '减少' }))
      }
      await tapSteppers('')
      const typeNames = address === 'drawBead' ? [] : await form.getByRole('radiogroup').first().getByRole('radio').allTextContents()
      for (const typeName of typeNames) {
        await tap(`${address} ${typeName}`, radioButton(typeName))
        for (const name of await form.getByRole('radio').allTextContents()) {
          if (typeNames.includes(name))
            continue
          await tap(`${address} ${typeName} ${name}`, radioButton(name))
          if (typeName === typeNames[0])
            await tapSteppers(name)
        }
      }
    }
  })
}

test('on a tablet in portrait, a form grows downwards when a choice makes it taller than estimated', async ({ page }) => {
  await page.setViewportSize({ width: 820, height: 1180 })
  await signIn(page, 'student1', 'student/multiDivisCalc')
  const modeButton = page.getByRole('radio', { name: '听心算' })
  await page.getByRole('radio', { name: '一口清' }).click()
  await page.waitForLoadState('networkidle')
  const { y } = (await modeButton.boundingBox())!
  await modeButton.click()
  await expect(modeButton).toBeChecked()
  expect(Math.abs((await modeButton.boundingBox())!.y - y)).toBeLessThan(2)
})

test('a form has its original size again after a phone was turned to portrait and back', async ({ page }) => {
  const resizePhone = async (width: number, height: number) => {
    await page.setViewportSize({ width, height })
    // The page updates its scale shortly after the resize.
    await expect.poll(() => page.evaluate(() => Number(document.body.style.getPropertyValue('--base-yh')))).toBe(height / 100)
  }
  for (const [address, name] of [['levelSpecial', '练习'], ['drawBead', '开始'], ['levelIdentify', '练习']] as const) {
    await page.setViewportSize({ width: 844, height: 390 })
    await signIn(page, 'student1', `student/${address}`)
    await page.waitForLoadState('networkidle')
    const getButtonHeight = async () => (await page.getByRole('button', { name, exact: true }).boundingBox())!.height
    const initialHeight = await getButtonHeight()
    await resizePhone(390, 844)
    await resizePhone(844, 390)
    expect(await getButtonHeight(), address).toBe(initialHeight)
  }
})

test('on the smallest phone in landscape, the menu is visible and the tiles are large enough', async ({ page }) => {
  await page.setViewportSize({ width: 568, height: 320 })
  await signIn(page, 'student1', 'student/abacusApplication')
  const tile = page.getByRole('button', { name: '例题讲解' })
  await expect.poll(async () => (await tile.boundingBox())!.width).toBeGreaterThan(60)
  for (const name of ['设置', '下一页'])
    await expect(page.getByRole('button', { name })).toBeInViewport({ ratio: 1 })
})

test('in half of a small laptop\'s screen, a child sees all columns of games', async ({ page }) => {
  await page.setViewportSize({ width: 546, height: 500 })
  await signIn(page, 'student1', 'student/intellectGame')
  await expect(page.getByRole('main').getByRole('button').nth(3)).toBeInViewport({ ratio: 1 })
})

test('a long question has some space on both sides', async ({ page }) => {
  await signIn(page, 'student1', 'student/pastWork')
  for (const name of ['查看', '查看错题', '显示所有题目'])
    await page.getByRole('button', { name, exact: true }).first().click()
  await page.getByRole('button', { name: '题目：打百子' }).click()
  const [question, screen] = [page.locator('.question .fitted'), page.locator('.content').first()]
  await expect(question).toContainText('+30=')
  await expect.poll(async () => {
    const [text, area] = await Promise.all([question.boundingBox(), screen.boundingBox()])
    return Math.min(text!.x - area!.x, area!.x + area!.width - text!.x - text!.width)
  }).toBeGreaterThan(8)
})

test('on a phone in portrait, the buttons that change the numbers of a form are visible', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 780 })
  for (const address of ['dsjj', 'dbz', 'twins']) {
    await signIn(page, 'student1', `student/${address}`)
    await expect(page.getByRole('button', { name: '+100', exact: true }).first(), address).toBeInViewport({ ratio: 1 })
  }
})

test('on a phone in portrait, a child can go through a long list page by page', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 640 })
  await page.route('**/student/homework/list*', async (route) => {
    const reply = await (await route.fetch()).json()
    reply.data.list.total = 960
    await route.fulfill({ json: reply })
  })
  await signIn(page, 'student1', 'student/pastWork')
  // The child taps at the same place each time, so the button must not move. In the middle of the list, there is one
  // more "…" than at the beginning.
  const nextButton = page.getByRole('button', { name: '下一页' })
  await expect(nextButton).toBeEnabled()
  const { x, y, height } = (await nextButton.boundingBox())!
  for (const number of ['2', '3', '4', '5']) {
    await page.mouse.click(x + 3, y + height / 2)
    await expect(page.locator('.number.is-active')).toHaveText(number)
  }
  for (const name of ['上一页', '下一页'])
    await expect(page.getByRole('button', { name, exact: true })).toBeInViewport({ ratio: 1 })
  expect(await findTooSmallElements(page)).toEqual([])
})

/** Returns how many cards are lower than their content, so that their first button extends beyond the lower edge. */
const countTooLowCards = (cards: Locator) => cards.evaluateAll(cards => cards.filter(card => card.querySelector('button')!.getBoundingClientRect().bottom > card.getBoundingClientRect().bottom).length)

test('on the smallest phones, the start button of a homework can be reached even if the title is long', async ({ page }) => {
  await publishHomework(page, '第三单元二十以内的进位加法和退位减法综合练习', oralTask)
  await signIn(page)
  const cards = page.getByRole('article')
  await cards.first().waitFor()
  for (const viewport of [{ width: 667, height: 375 }, { width: 568, height: 320 }]) {
    await page.setViewportSize(viewport)
    await expect.poll(() => countTooLowCards(cards)).toBe(0)
    await cards.last().getByRole('button').scrollIntoViewIfNeeded()
    await expect(cards.last().getByRole('button')).toBeInViewport({ ratio: 1 })
  }
})

test('in a browser without the CSS unit cqw, a game is as large as possible, also after the device is turned', async ({ page }) => {
  await disableCssFeature(page, '1cqw')
  await signIn(page, 'student1', 'gamemain/shop')
  for (const [width, height] of [[360, 780], [780, 360], [1280, 800], [800, 1280]] as const) {
    await page.setViewportSize({ width, height })
    await expect(page.locator('.canvasGame')).toBeInViewport({ ratio: 1 })
    await expect.poll(async () => {
      const game = (await page.locator('.canvasGame').boundingBox())!
      return Math.max(game.width / width, game.height / height)
    }, `${width} × ${height}`).toBeGreaterThan(0.9)
  }
})

test('long titles of homework are shown completely, so that a teacher can tell similar ones apart, and class names use few lines', async ({ page }) => {
  for (const part of ['一', '二'])
    await publishHomework(page, `第三单元二十以内的进位加法和退位减法综合练习（${part}）`, oralTask)
  await signIn(page, 'teacher1', 'teacher/home')
  const cards = page.getByRole('article')
  for (const viewport of [{ width: 667, height: 375 }, { width: 844, height: 390 }, { width: 1366, height: 768 }]) {
    await page.setViewportSize(viewport)
    await expect(cards.filter({ hasText: '第三单元' })).toHaveCount(2)
    await expect.poll(() => cards.getByRole('heading').evaluateAll(titles => titles.filter(title => title.scrollHeight > title.clientHeight * 1.1).length)).toBe(0)
    for (const button of await cards.getByRole('button').all())
      await expect(button).toBeInViewport({ ratio: 1 })
  }

  const classNameLines = await page.locator('dd').nth(1).evaluate((className) => {
    className.textContent = '三年级 (2) 班珠心算周末提高训练营(9)'
    return className.clientHeight / Number.parseFloat(getComputedStyle(className).lineHeight)
  })
  expect(Math.round(classNameLines)).toBe(2)
})

test('with long class names, a teacher can read all cards on the smallest phones and in half of a small laptop\'s screen', async ({ page }) => {
  const { callService } = await signInToService(page, 'teacher1')
  for (const { id, name } of (await callService(teacherCalls.getClassLists)).lists.data)
    await callService(teacherCalls.editClass, { id: `${id}`, name: name.padEnd(30, '周六上午珠心算') })
  for (const address of ['home', 'banjiguanli']) {
    await signIn(page, 'teacher1', `teacher/${address}`)
    const cards = page.getByRole('article')
    await cards.first().waitFor()
    for (const [width, height] of [[667, 375], [568, 320], [546, 500], [455, 400]] as const) {
      await page.setViewportSize({ width, height })
      const getDistanceToTitle = async () => (await cards.first().boundingBox())!.y - (await page.locator('.titleBar').boundingBox())!.height
      await expect.poll(getDistanceToTitle, `${address} ${width} × ${height}`).toBeGreaterThan(-1)
      await expect.poll(() => countTooLowCards(cards), `${address} ${width} × ${height}`).toBe(0)
    }
  }
})

test('on a phone in landscape, a child sees six tasks and the button for the next page', async ({ page }) => {
  const title = '第三单元二十以内的进位加法和退位减法综合练习'
  await publishHomework(page, title, ...Array.from({ length: 7 }, () => createAddSubtractTask(title, ['1', '2'])))
  const { studentHomework } = await getServiceData(page)
  await signIn(page, 'student1', `student/myWork/${studentHomework.at(-1)!.id}`)
  const next = page.getByRole('button', { name: '下一页' })
  for (const [width, height] of [[1170, 540], [844, 390], [780, 360], [740, 360], [667, 375]] as const) {
    await page.setViewportSize({ width, height })
    await expect(next).toBeInViewport({ ratio: 1 })
    for (const button of await page.getByRole('article').getByRole('button').all())
      await expect(button, `${width} × ${height}`).toBeInViewport({ ratio: 1 })
    expect(await findTooSmallElements(page), `${width} × ${height}`).toEqual([])
  }
  // Only three tasks fit on this screen, so a shadow must show that more tasks follow below.
  await page.setViewportSize({ width: 568, height: 320 })
  await expect(next).toBeInViewport({ ratio: 1 })
  expect(await findScrollAreasWithoutShadow(page)).toEqual([])
})

test('on the smallest phones, there is enough space for the rows of a list and for the chart of a result', async ({ page }) => {
  await page.setViewportSize({ width: 568, height: 320 })
  const viewButton = page.getByRole('button', { name: '查看', exact: true }).first()
  for (const [account, address] of [['teacher1', 'chakanxuesheng'], ['teacher1', 'chakanzuoye'], ['student1', 'pastWork']] as const) {
    await signIn(page, account, `${account.slice(0, -1)}/${address}`)
    await viewButton.scrollIntoViewIfNeeded()
    await expect(viewButton, address).toBeInViewport({ ratio: 0.9 })
  }
  await viewButton.click()
  await expect.poll(async () => (await page.getByRole('img', { name: /%/ }).boundingBox())?.height).toBeGreaterThan(150)
})

test('on the smallest phones, a teacher can scroll to questions and answers, and a list with one class doesn\'t scroll', async ({ page }) => {
  await page.setViewportSize({ width: 568, height: 320 })
  await page.route('**/classes/index*', async (route) => {
    const reply = await (await route.fetch()).json()
    reply.data.lists.data.splice(1)
    await route.fulfill({ json: reply })
  })
  await signIn(page, 'teacher1', 'teacher/banjiguanli')
  await expect(page.getByRole('button', { name: '管理', exact: true })).toHaveCount(1)
  expect(await getMaxScrollDistance(page)).toBeLessThan(1)

  await page.getByRole('button', { name: '查看作业' }).click()
  await page.getByRole('row').filter({ hasText: /人[1-9]人/ }).first().getByText('查看').click()
  await page.getByRole('button', { name: '查看题目' }).click()
  const lastQuestion = page.getByRole('button', { name: /答案：/ }).last()
  await lastQuestion.click()
  await page.getByRole('button', { name: '返回上一页' }).click()
  // The list keeps its scroll position.
  await expect(lastQuestion).toBeInViewport({ ratio: 1 })
  await page.getByRole('button', { name: '返回上一页' }).click()

  await page.getByText('未评').first().click()
  await page.getByRole('tab', { name: '全部题目' }).click()
  const answer = page.getByText('参考答案').first()
  await answer.scrollIntoViewIfNeeded()
  await expect(answer).toBeInViewport({ ratio: 1 })
})

test('on a 16:10 laptop and on a large monitor, a full page of a homework list fits without scrolling', async ({ page }) => {
  for (const [account, address] of [['teacher1', 'teacher/chakanzuoye'], ['student1', 'student/pastWork']] as const) {
    for (const [width, height] of [[1280, 800], [1920, 950]] as const) {
      await page.setViewportSize({ width, height })
      await signIn(page, account, address)
      await expect(page.getByRole('row')).toHaveCount(9)
      await page.waitForLoadState('networkidle')
      expect(await getMaxScrollDistance(page), `${address} ${width} × ${height}`).toBeLessThan(1)
    }
  }
})

test('on the smallest phones, a teacher can create a homework, and the shadow disappears at the end of each form', async ({ page }) => {
  await page.setViewportSize({ width: 568, height: 320 })
  // A teacher who hasn't published any homework yet finds a button for this on the home screen.
  await page.route('**/homework/list?*', route => route.fulfill({ json: { code: 0, data: { list: { data: [], total: 0, per_page: 3 } } } }), { times: 1 })
  await signIn(page, 'teacher1')
  await page.getByRole('main').getByRole('button', { name: '发布作业' }).click()
  const nextStepButton = page.getByRole('button', { name: '下一步' })
  const scrollToEnd = async () => {
    await nextStepButton.scrollIntoViewIfNeeded()
    await expect(nextStepButton).toBeInViewport({ ratio: 0.9 })
    await page.locator('.scrolls').evaluateAll(forms => forms.forEach(form => form.scrollTo(0, form.scrollHeight)))
    await expect(page.locator('.shaded')).toHaveCount(0)
  }
  await page.getByPlaceholder('请输入标题').fill('周末练习')
  await page.locator('.selectBox').click()
  await page.getByRole('option').first().click()
  await page.getByRole('button', { name: '全选' }).click()
  await scrollToEnd()
  // In portrait, the teacher must be able to reach all students of the class.
  await page.setViewportSize({ width: 360, height: 640 })
  expect(await findScrollAreasWithoutShadow(page)).toEqual([])
  await page.setViewportSize({ width: 568, height: 320 })
  await nextStepButton.click()
  await page.getByRole('button', { name: '添加作业' }).waitFor()
  await scrollToEnd()
})

test('on a small phone, the buttons for the next step stay visible after a teacher has made choices', async ({ page }) => {
  const expectVisible = async (...names: string[]) => {
    for (const name of names)
      await expect(page.getByRole('button', { name, exact: true })).toBeInViewport({ ratio: 1 })
    expect(await findScrollAreasWithoutShadow(page)).toEqual([])
  }
  const selectWholeClass = async () => {
    await page.locator('.selectBox').click()
    await page.getByRole('option').first().click()
    await page.getByRole('button', { name: '全选' }).click()
  }
  await signIn(page, 'teacher1', 'teacher/rewardManage')
  await selectWholeClass()
  await expectVisible('发布', '全选')
  // Half of a small laptop's screen
  await page.setViewportSize({ width: 455, height: 400 })
  await expect(page.getByRole('checkbox', { name: '选择听算达人' })).toBeInViewport({ ratio: 1 })
  await page.setViewportSize({ width: 780, height: 360 })

  await page.getByRole('button', { name: '发布作业' }).click()
  await page.getByPlaceholder('请输入标题').fill('第九周')
  await selectWholeClass()
  await expectVisible('下一步')
  await page.getByRole('button', { name: '下一步' }).click()
  await page.getByRole('tab', { name: '级别训练' }).click()
  await expectVisible('上一步', '添加作业', '下一步')
  await page.getByRole('button', { name: '添加作业' }).click()
  await page.getByRole('button', { name: '下一步' }).click()
  await expectVisible('上一步', '确认布置')
})

for (const edition of ['student', 'teacher']) {
  test(`on a small phone, the sign-in of the ${edition} edition is readable, and messages don't cover the input field`, async ({ page }) => {
    const statusBarHeight = 24
    await simulateCutOut(page, { top: statusBarHeight })
    await page.goto(`/${edition}/`)
    const agreeButton = page.getByRole('dialog').getByRole('button', { name: '同意', exact: true })
    await agreeButton.waitFor()
    expect(await findTooSmallElements(page)).toEqual([])
    await agreeButton.click()
    await page.getByRole('button', { name: '登陆' }).click()
    const message = page.getByText('请输入账号').and(page.locator('.el-message *'))
    await expect(message).toBeVisible()
    expect(await findTooSmallElements(page)).toEqual([])
    expect((await message.boundingBox())!.y).toBeGreaterThan(statusBarHeight)

    await page.getByRole('button', { name: '请输入账号' }).click()
    const field = (await page.getByPlaceholder('请输入账号').boundingBox())!
    expect(field.y).toBeGreaterThan(statusBarHeight)
    await expect.poll(async () => (await message.boundingBox())!.y).toBeGreaterThan(field.y + field.height)
    expect(await findTooSmallElements(page)).toEqual([])
  })
}

/** Opens another screen without loading the whole page again. */
async function switchScreen(page: Page, address: string) {
  const previousScreen = await page.$('.content > *') ?? await page.$('#app > *')
  await page.evaluate(address => location.hash = `#/${address}`, address)
  await previousScreen!.waitForElementState('hidden')
}

/** The screens of each account, and the buttons that the test clicks there one after the other to open more views. */
const screensByAccount = {
  student1: {
    myWork: ['开始做题'],
    pastWork: ['查看', '查看错题', '显示所有题目'],
    oneLessonOnePractice: [],
    abacusApplication: [],
    intellectGame: [],
    set: ['算盘样式'],
    personal: ['更换姓名'],
    ltjj: ['自选例题'],
    abacus: [],
    sz: ['开始计时'],
    yxllk: ['4位数'],
    formulasV2: ['闯关'],
    plminusV2: [],
    leveldrillV2: [],
    multiDivisCalc: [],
    levelIdentify: [],
    dbz: [],
    twins: [],
  },
  teacher1: {
    home: [],
    publishWork: [],
    chakanxuesheng: ['查看'],
    chakanzuoye: ['查看', '查看题目'],
    banjiguanli: ['管理', '添加学生'],
    rewardManage: ['创建奖状'],
    set: ['修改密码'],
  },
}
for (const [account, screens] of Object.entries(screensByAccount)) {
  test(`on a phone in portrait, ${account} can read all texts and reach all controls`, async ({ page }) => {
    test.slow()
    await page.setViewportSize({ width: 360, height: 780 })
    await simulateCutOut(page, { top: 47, bottom: 34 })
    const edition = account.slice(0, -1)
    /** False if the previous screen would open a confirm dialog, because the test has opened a view there. */
    let canLeaveScreen = false
    await signIn(page, account)
    for (const [address, buttons] of Object.entries(screens)) {
      if (canLeaveScreen) {
        await switchScreen(page, `${edition}/${address}`)
      }
      else {
        await page.goto('about:blank')
        await page.goto(`/${edition}/#/${edition}/${address}`)
      }
      canLeaveScreen = !buttons.length && address !== 'publishWork'
      for (const name of ['', ...buttons]) {
        if (name)
          await page.getByRole('button', { name, exact: true }).first().click()
        await page.waitForLoadState('networkidle')
        for (const findProblems of [findTooSmallElements, findScrollAreasWithoutShadow, findUnreachableControls])
          expect.soft(await findProblems(page), `${address} ${name}`).toEqual([])
      }
    }
  })
}

test('on a phone in landscape, the cut-out of the display covers neither controls nor questions', async ({ page }) => {
  const clickButton = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().click()
  await page.setViewportSize({ width: 844, height: 390 })
  await simulateCutOut(page, { left: 47, right: 47, bottom: 21 })
  await signIn(page, 'student1', 'student/levelIdentify')
  expect(await findUnreachableControls(page)).toEqual([])
  await clickButton('练习')
  await page.locator('.drill').waitFor()
  // This also waits until the side menu has disappeared.
  expect(await findUnreachableControls(page)).toEqual([])
  const { x, width } = (await page.locator('.drill main').boundingBox())!
  expect(x).toBeGreaterThanOrEqual(47)
  expect(x + width).toBeLessThanOrEqual(844 - 47)
  // The background picture of the previous screen isn't visible beside the drill.
  await expect(page.locator('.student')).toHaveCSS('background-image', 'none')

  for (const [address, buttonName] of [['publishWork', /开始时间/], ['rewardManage', '听算达人']] as const) {
    await signIn(page, 'teacher1', `teacher/${address}`)
    await clickButton(buttonName)
    await page.getByRole('dialog').waitFor()
    expect(await findUnreachableControls(page), address).toEqual([])
  }
})

test('a teacher sees the line that she is typing, even if the on-screen keyboard is open', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/chakanxuesheng')
  const viewButtons = page.getByRole('cell').getByRole('button', { name: '查看' })
  await viewButtons.first().click()
  await page.getByRole('columnheader', { name: '作业点评' }).waitFor()
  await viewButtons.locator('visible=true').first().click()
  await page.getByRole('tab', { name: '作业点评' }).click()
  const comment = page.getByRole('textbox', { name: '老师评语' })
  const isLastLineVisible = () => comment.evaluate((field) => {
    const { left, bottom } = field.getBoundingClientRect()
    return document.elementFromPoint(left + 20, bottom - 8) === field
  })
  await comment.click({ position: { x: 20, y: 10 } })
  await page.keyboard.type('计算又快又准\n书写工整\n看清符号\n下次更好\n')
  await expect.poll(isLastLineVisible).toBe(true)

  await page.setViewportSize({ width: 780, height: 180 })
  await expect(comment).toBeInViewport({ ratio: 1 })
  await page.keyboard.type('进步很大\n继续加油')
  await expect(comment).toBeInViewport({ ratio: 1 })
  expect(await isLastLineVisible()).toBe(true)
})

test('in a browser without balanced lines, a line break never separates the two characters of 结束 (end)', async ({ page }) => {
  await disableCssFeature(page, 'text-wrap')
  await signIn(page, 'teacher1', 'teacher/home')
  // Try many widths, because the position of the line break depends on the width of the card and on the font.
  const lineCounts = await page.locator('dd').filter({ hasText: '结束' }).first().evaluate((endTime) => {
    const range = document.createRange()
    range.selectNodeContents(endTime.lastChild!)
    return Array.from({ length: 44 }, (_, step) => {
      endTime.style.width = `${16 - step / 4}em`
      return range.getClientRects().length
    })
  })
  expect(new Set(lineCounts)).toEqual(new Set([1]))
})

test('in a browser without :has(), screens with a demonstration abacus don\'t scroll', async ({ page }) => {
  await disableCssFeature(page, ':has(')
  await signIn(page, 'student1', 'student/ltjj')
  await page.locator('canvas').waitFor()
  expect(await getMaxScrollDistance(page)).toBeLessThan(1)

  await signIn(page, 'student1', 'student/pastWork')
  for (const name of ['查看', '查看错题', '显示所有题目'])
    await page.getByRole('button', { name, exact: true }).first().click()
  await page.getByRole('button', { name: '题目：打百子' }).click()
  await page.getByRole('button', { name: '查看珠算演示' }).click()
  await page.locator('canvas').waitFor()
  expect(await getMaxScrollDistance(page)).toBeLessThan(1)
})

test('turning a tablet or leaving the full screen changes the scale, but opening the on-screen keyboard doesn\'t', async ({ page, browser, baseURL }) => {
  const laptop = await browser.newPage({ baseURL, hasTouch: false })
  const expectScale = async (page: Page, width: number, height: number, scale: string) => {
    await page.setViewportSize({ width, height })
    await page.waitForFunction(([width, height]) => innerWidth === width && innerHeight === height, [width, height])
    // The page may get the resize event a little later.
    await expect.poll(async () => {
      await page.clock.runFor(100)
      return page.evaluate(() => Number(document.body.style.getPropertyValue('--base-val')).toFixed(3))
    }).toBe(scale)
  }
  for (const device of [laptop, page]) {
    await device.clock.install()
    await signIn(device, 'teacher1', 'teacher/chakanzuoye')
    // With a mouse, also while a text field has the focus
    if (device === laptop)
      await device.getByRole('searchbox').click()
    await expectScale(device, 1920, 1200, '1.000')
    await expectScale(device, 1920, 1080, '0.900')
  }

  await page.getByRole('searchbox').click()
  await expectScale(page, 768, 1024, '0.400')
  await expectScale(page, 1024, 768, '0.533')
  await expectScale(page, 1024, 380, '0.533')
  // The icons and texts of the menu don't overlap.
  expect(await page.locator('aside button').evaluateAll(entries => entries.every(({ scrollHeight, clientHeight }) => scrollHeight <= clientHeight))).toBe(true)
  await expectScale(page, 768, 500, '0.400')
  await expectScale(page, 768, 1024, '0.400')
})
