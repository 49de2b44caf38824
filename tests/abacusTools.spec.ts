/** Tests the two abacus screens: the finger demonstration of a calculation, and the abacus for free use. */
import type { Page } from '@playwright/test'
import { simulateAndroidApp } from './networkSimulation'
import { signIn } from './signIn'
import { button, expect, test, waitUntilTappable } from './testSite'

const expectDigits = (page: Page, digits: string) => expect(page.locator('.canvas-abacus')).toHaveAccessibleName(digits)

test.beforeEach(({ page }) => simulateAndroidApp(page))

async function typeExpression(page: Page, expression: string) {
  await button(page, '自选例题').click()
  for (const key of [...expression, '确定'])
    await button(page, key).click()
}

test('a child types a calculation, watches the finger demonstration, and repeats it', async ({ page }) => {
  const handPicture = page.waitForResponse('**/finger/*_tex.png')
  await signIn(page, 'student1', 'student/ltjj')
  await handPicture
  await button(page, '指法演示').click()
  await expect(page.getByText('请先选择题目')).toBeVisible()

  await typeExpression(page, '3-')
  await page.goBack()
  await expect(page.getByRole('dialog')).toBeHidden()
  await typeExpression(page, '3-')
  await expect(page.getByRole('dialog')).toBeVisible()
  for (const key of ['5', '确定'])
    await button(page, key).click()
  await expect(page.getByText('运算过程中存在结果小于0')).toBeVisible()
  await expect(page.getByText('3-5=')).toBeVisible()

  await typeExpression(page, '2x3')
  await expect(page.getByText('2×3=')).toBeVisible()
  await expectDigits(page, '06000000000')
  await button(page, '清盘').click()
  await expectDigits(page, '00000000000')
  await button(page, '指法演示').click()
  await expectDigits(page, '06000000000')

  await button(page, '返回上一页').click()
  await expect(page).toHaveURL(/abacusApplication/)
})

test('a long calculation is readable on a small phone, and 清盘 (clear) has no effect before the demonstration has started', async ({ page }) => {
  await page.setViewportSize({ width: 780, height: 360 })
  await signIn(page, 'student1', 'student/ltjj')
  const longExpression = `7${'+654321-54321'.repeat(6)}`
  await typeExpression(page, longExpression)
  await button(page, '清盘').click()
  await button(page, '指法演示').click()
  await expect(page.getByText('请等待算盘动画结束')).toBeVisible()
  const equation = page.getByText(`${longExpression}=`)
  await expect(equation).toBeInViewport({ ratio: 0.999 })
  const displayedFontSize = await equation.evaluate(element => Number.parseFloat(getComputedStyle(element).fontSize) * element.getBoundingClientRect().width / (element as HTMLElement).offsetWidth)
  expect(displayedFontSize).toBeGreaterThanOrEqual(20)
  await expectDigits(page, '00000000700')
})

test('a child moves a bead, changes the number of rods, and clears the abacus', async ({ page }) => {
  const sizeOption = (name: string) => page.getByRole('radio', { name, exact: true })
  await signIn(page, 'student1', 'student/abacus')
  await expectDigits(page, '000000000')
  /** Drags a heaven bead down to the beam. All numbers are pixels of the unscaled abacus drawing. */
  const dragHeavenBead = async (drawing: { width: number, height: number }, rodX: number, restY: number) => {
    await waitUntilTappable(page.locator('.canvas-abacus'))
    const canvas = (await page.locator('.canvas-abacus canvas').boundingBox())!
    const x = canvas.x + canvas.width * rodX / drawing.width
    const moveTo = (y: number) => page.mouse.move(x, canvas.y + canvas.height * y / drawing.height)
    await moveTo(restY)
    await page.mouse.down()
    await moveTo(restY + 100)
    await page.mouse.up()
  }
  await dragHeavenBead({ width: 1633, height: 789 }, 190, 140)
  await expectDigits(page, '500000000')
  await sizeOption('9档').click()
  await expectDigits(page, '500000000')
  await button(page, '清盘').click()
  await expectDigits(page, '000000000')
  await sizeOption('11档').click()
  await expectDigits(page, '00000000000')
  await dragHeavenBead({ width: 1626, height: 660 }, 1467, 120)
  await expectDigits(page, '00000000005')
})
