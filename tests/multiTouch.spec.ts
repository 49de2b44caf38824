/** Tests the screens on which children use several fingers at the same time. */
import { abacusGeometries } from '../src/utils/abacus/canvasGeometry'
import { setRandomSource } from '../src/utils/random'
import { createFingers } from './fingers'
import { openGame } from './gameActions'
import { signIn } from './signIn'
import { button, expect, test, waitUntilTappable } from './testSite'

test.use({ viewport: { width: 1024, height: 768 }, hasTouch: true })
test.afterEach(() => setRandomSource())

test('a child plays 舒尔特方格 with two thumbs, also while another finger rests on the screen', async ({ page }) => {
  await openGame(page, '舒尔特方格')
  await button(page, '9个数').tap()
  const createFinger = await createFingers(page)
  const [leftThumb, rightThumb, restingFinger] = [createFinger(), createFinger(), createFinger()]
  const tapPair = async (leftNumber: string, rightNumber: string) => {
    await leftThumb.touch(button(page, leftNumber))
    await rightThumb.touch(button(page, rightNumber))
    await leftThumb.lift()
    await rightThumb.lift()
    await expect(button(page, leftNumber)).toBeHidden()
    await expect(button(page, rightNumber)).toBeHidden()
  }

  await tapPair('1', '2')
  // A finger that rests on a button doesn't press it when it is lifted.
  await restingFinger.touch(button(page, '关闭'))
  await page.clock.runFor(600)
  await leftThumb.touch(button(page, '3'))
  await leftThumb.lift()
  await restingFinger.lift()
  await expect(button(page, '3')).toBeHidden()
  await restingFinger.touch({ x: 20, y: 20 })
  await restingFinger.slide(0, 20)
  await tapPair('4', '5')
  // A finger that slides to another place taps nothing.
  await leftThumb.touch(button(page, '6'))
  await leftThumb.slide(0, 300)
  await leftThumb.lift()
  await restingFinger.lift()
  await tapPair('6', '7')
  // The fingers of small children slide a little while they tap.
  await leftThumb.touch(button(page, '8'))
  await leftThumb.slide(0, 20)
  await leftThumb.lift()
  await button(page, '9').tap()
  await expect(page.getByRole('dialog', { name: '胜利' })).toBeVisible()
})

test('two thumbs can play after the button below a resting finger was removed, and when both are lifted at the same moment', async ({ page }) => {
  await openGame(page, '舒尔特方格')
  await button(page, '9个数').tap()
  const createFinger = await createFingers(page)
  const [restingFinger, otherFinger] = [createFinger(), createFinger()]
  await restingFinger.touch(button(page, '9'))
  for (const name of ['1', '返回', '9个数']) {
    await otherFinger.touch(button(page, name))
    await otherFinger.lift()
  }
  await restingFinger.lift()

  const thumbs = [restingFinger, otherFinger]
  for (const [index, thumb] of thumbs.entries())
    await thumb.touch(button(page, `${index + 1}`))
  for (const thumb of thumbs)
    await thumb.lift()
  for (const name of ['1', '2'])
    await expect(button(page, name)).toBeHidden()

  // Chromium reports two lifted fingers one after the other. Safari can report both at once: then `touches` is empty.
  const [three, four] = await Promise.all(['3', '4'].map(name => button(page, name).elementHandle()))
  await page.evaluate((buttons) => {
    const touches = buttons.map((target, identifier) => {
      const { x, y, width, height } = target!.getBoundingClientRect()
      return new Touch({ identifier, target: target!, clientX: x + width / 2, clientY: y + height / 2 })
    })
    const fire = (type: string, touch: Touch, touches: Touch[]) =>
      touch.target.dispatchEvent(new TouchEvent(type, { touches, changedTouches: [touch], bubbles: true, cancelable: true }))
    touches.forEach((touch, index) => fire('touchstart', touch, touches.slice(0, index + 1)))
    touches.forEach(touch => fire('touchend', touch, []))
  }, [three, four])
  for (const name of ['3', '4'])
    await expect(button(page, name)).toBeHidden()
})

test('a pair of 影像连连看 disappears if a child touches both cards at the same time', async ({ page }) => {
  await signIn(page, 'student1', 'student/yxllk')
  const createFinger = await createFingers(page)
  const fingers = [createFinger(), createFinger()]
  // The level can be chosen while another finger rests on the screen.
  await fingers[0]!.touch({ x: 1000, y: 750 })
  await fingers[1]!.touch(button(page, '1位数'))
  for (const finger of fingers)
    await finger.lift()
  await page.locator('.board button').first().waitFor()
  const number = (await page.locator('.board button').allInnerTexts()).find(text => text.trim())!.trim()
  const cards = [button(page, number), button(page, `算珠${number}`)]
  for (const [index, finger] of fingers.entries())
    await finger.touch(cards[index]!)
  for (const finger of fingers.reverse())
    await finger.lift()
  for (const card of cards)
    await expect(card).toBeHidden()
})

test('a child can move the beads of 算盘 while the palm slides beside the abacus', async ({ page }) => {
  await signIn(page, 'student1', 'student/abacus')
  const abacus = page.locator('.canvas-abacus')
  await expect(abacus).toHaveAccessibleName('000000000')
  await waitUntilTappable(abacus)
  const createFinger = await createFingers(page)
  const [palm, finger] = [createFinger(), createFinger()]
  const canvas = (await abacus.locator('canvas').boundingBox())!
  const { width, firstRod, pitch } = abacusGeometries.nineColumn
  const pixelsPerUnit = canvas.width / width
  const [onMenu, besideMenu] = [{ x: 5, y: 500 }, { x: 105, y: 500 }]
  for (const [rod, palmPosition, digits] of [[0, onMenu, '500000000'], [1, besideMenu, '550000000']] as const) {
    await palm.touch(palmPosition)
    await palm.slide(0, 20)
    await finger.touch({ x: canvas.x + (firstRod + rod * pitch) * pixelsPerUnit, y: canvas.y + 140 * pixelsPerUnit })
    await finger.slide(0, 100 * pixelsPerUnit)
    await finger.lift()
    await palm.lift()
    await expect(abacus).toHaveAccessibleName(digits)
  }
  await palm.touch(besideMenu)
  await finger.touch(button(page, '清盘'))
  await finger.lift()
  await expect(abacus).toHaveAccessibleName('000000000')
})

test('a bead of 红包雨 moves if the finger slides a little to the side during the tap', async ({ page }) => {
  await signIn(page, 'student1', 'student/hby')
  const bead = button(page, '第1档上珠')
  const finger = (await createFingers(page))()
  await finger.touch(bead)
  await finger.slide(16, 0)
  await finger.lift()
  await expect(bead).toHaveAttribute('aria-pressed', 'true')
})

for (const [title, path] of [['舒尔特方格', 'gamemain/schulte'], ['影像连连看', 'student/yxllk'], ['过往作业', 'student/pastWork']] as const) {
  test(`two thumbs that slide apart don't zoom ${title}`, async ({ page }) => {
    await signIn(page, 'student1', 'student/myWork')
    await page.evaluate(path => location.hash = `#/${path}`, path)
    await expect(page.getByRole('heading', { name: title })).toBeAttached()
    const createFinger = await createFingers(page)
    const [leftThumb, rightThumb] = [createFinger(), createFinger()]
    await leftThumb.touch(page.getByRole('main').last())
    await rightThumb.touch({ x: 800, y: 400 })
    await leftThumb.slide(-100, 0)
    await rightThumb.slide(100, 0)
    expect(await page.evaluate(() => visualViewport!.scale)).toBe(1)
  })
}
