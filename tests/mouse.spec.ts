/**
 * Tests that a mouse can turn and drag the lists that a finger can swipe: the date picker and the stages (闯关). Also
 * tests what the browser itself lets the mouse drag.
 */
import type { Locator } from '@playwright/test'
import { waitForDrill } from './drillActions'
import { signIn } from './signIn'
import { button, expect, test } from './testSite'

async function getCentre(element: Locator) {
  const { x, y, width, height } = (await element.boundingBox())!
  return { x: x + width / 2, y: y + height / 2 }
}

test('the mouse wheel turns the columns of the date picker, and the last day of a month stays the last day', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/chakanxuesheng')
  await button(page, '最近一星期').click()
  await page.getByRole('button', { name: '开始时间' }).click()
  const turnColumn = async (unit: string, distance: number, count: number) => {
    await page.locator('.van-picker-column').filter({ hasText: unit }).hover()
    for (let turn = 0; turn < count; turn++)
      await page.mouse.wheel(0, distance)
  }
  const selectedItems = page.locator('.van-picker-column__item--selected')
  await turnColumn('月', 100, 12)
  await turnColumn('日', 100, 31)
  await expect(selectedItems).toHaveText([/年/, '12月', '31日'])
  await turnColumn('月', -100, 1)
  await expect(selectedItems).toHaveText([/年/, '11月', '30日'])
  await turnColumn('日', -120, 20)
  await expect(selectedItems).toHaveText([/年/, '11月', '10日'])
  // A touchpad sends many short distances.
  await turnColumn('日', 10, 8)
  await expect(selectedItems).toHaveText([/年/, '11月', '12日'])
  await button(page, '确认').click()
  await expect(page.getByRole('button', { name: /^(开始|结束)时间 \d+-11-12$/ })).toBeVisible()
})

test('the browser drags the text of a text field, but no pictures', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/chakanxuesheng')
  const canBeDragged = (element: Locator) => element.evaluate(target => target.dispatchEvent(new DragEvent('dragstart', { bubbles: true, cancelable: true })))
  expect(await canBeDragged(page.getByRole('searchbox'))).toBe(true)
  expect(await canBeDragged(page.locator('img').first())).toBe(false)
})

test('a child moves the stages with the mouse wheel or by dragging them, and dragging opens no stage', async ({ page }) => {
  await signIn(page, 'student10', 'student/oneLessonOnePractice')
  const list = page.getByRole('list').filter({ visible: true })
  const expectInCentre = (name: string) => expect.poll(async () => {
    const [stageCentre, listCentre] = await Promise.all([getCentre(button(page, name)), getCentre(list)])
    return Math.abs(stageCentre.x - listCentre.x)
  }).toBeLessThan(2)
  const drag = async (name: string, distance: { x: number, y: number }) => {
    const { x, y } = await getCentre(button(page, name))
    await page.mouse.move(x, y)
    await page.mouse.down()
    await page.mouse.move(x + distance.x / 2, y)
    await page.mouse.move(x + distance.x, y + distance.y)
    await page.mouse.up()
  }

  await expectInCentre('认识算珠')
  await list.hover()
  await page.mouse.wheel(0, 100)
  await expectInCentre('一位加法')
  // The wheel of some mice also scrolls sideways.
  await page.mouse.wheel(-100, 0)
  await expectInCentre('认识算珠')
  // A sideways swipe on a touchpad scrolls as far as the fingers move, not by one stage for each event.
  const browserSession = await page.context().newCDPSession(page)
  const swipeOnTouchpad = async (xDistance: number) =>
    browserSession.send('Input.synthesizeScrollGesture', { ...await getCentre(list), xDistance, gestureSourceType: 'mouse', speed: 250 })
  await swipeOnTouchpad(-250)
  await expectInCentre('一位加法')
  await swipeOnTouchpad(250)
  await expectInCentre('认识算珠')

  const { x: firstX } = await getCentre(button(page, '认识算珠'))
  const { x: secondX } = await getCentre(button(page, '一位加法'))
  // The mouse button is released outside the list.
  await drag('一位加法', { x: firstX - secondX, y: -200 })
  await expectInCentre('一位加法')
  await drag('一位加法', { x: -40, y: 0 })
  await expectInCentre('一位加法')
  // A pen drags the list in the same way.
  const { x: penX, y: penY } = await getCentre(button(page, '一位加法'))
  for (const [type, distance] of [['mousePressed', 0], ['mouseMoved', 20], ['mouseMoved', 40], ['mouseReleased', 40]] as const)
    await browserSession.send('Input.dispatchMouseEvent', { type, x: penX - distance, y: penY, button: 'left', buttons: 1, clickCount: 1, pointerType: 'pen' })
  await expect(page.getByRole('heading', { name: '心算闯关' })).toBeVisible()
  await expectInCentre('一位加法')

  // After Firefox has dragged something else, it first reports the released mouse button as still pressed.
  await list.dispatchEvent('pointermove', { pointerId: 1, pointerType: 'mouse', buttons: 1, clientX: penX - 100, clientY: penY })
  // A click with an unsteady hand still opens the stage.
  await drag('一位加法', { x: 3, y: -2 })
  await expect(page.getByRole('heading', { name: '一位加法' })).toBeVisible()
  await drag('边看边算', { x: -40, y: 0 })
  await button(page, '边看边算').click()
  await waitForDrill(page)
})
