/** Tests 启智游戏 (the list of games) and how the games work in a browser. `canvas.test.ts` plays each game to its end. */
import type { Locator, Page } from '@playwright/test'
import type { Fish } from '../src/components/classroom/game/fish/rules'
import sharp from 'sharp'
import { isRightOption, pickRandomQuestions } from '../src/components/classroom/game/findlaw/rules'
import { colourNames, createRandomFish, hasTrait, pickWantedTrait, shapeNames } from '../src/components/classroom/game/fish/rules'
import { animalNames, dealCards } from '../src/components/classroom/game/flop/rules'
import { pickRandomPairs } from '../src/components/classroom/game/graphicscode/rules'
import { productNames, Purchase } from '../src/components/classroom/game/shop/rules'
import { createDefaultSettings, createRandomQuestion } from '../src/components/classroom/game/videogame/rules'
import { setRandomSource } from '../src/utils/random'
import { clickButtons } from './drillActions'
import { openGame, passTime, passTimeUntilVisible, setAnimationSpeed } from './gameActions'
import { pauseRequests, simulateAndroidApp } from './networkSimulation'
import { setPageHidden } from './pageVisibility'
import { button, expect, test } from './testSite'

// A small screen makes the tests faster, because fewer pixels are drawn.
test.use({ viewport: { width: 780, height: 360 } })

test.beforeEach(({ page }) => simulateAndroidApp(page))
// Restore the random numbers, because the training service of the next test runs in the same process.
test.afterEach(() => setRandomSource())

const findResult = (page: Page, name: '胜利' | '失败') => page.getByRole('dialog', { name })

/** Waits for the result of a game and starts the next game. */
const playAgainAfter = (page: Page, result: '胜利' | '失败') => findResult(page, result).getByRole('button', { name: '再来一次' }).click()

/**
 * Leaves a game with the back button of the device. Each press closes one room, and shows a button of the room below.
 */
async function leaveWithBackButton(page: Page, ...buttonsInRoomsBelow: string[]) {
  for (const name of buttonsInRoomsBelow) {
    await page.goBack()
    await expect(button(page, name)).toBeVisible()
  }
  await page.goBack()
  await expect(page.getByRole('heading', { name: '启智游戏' })).toBeVisible()
}

/** Lets `expectMusic` find out whether the page plays music. Call this before the page is opened. */
async function trackMusic(page: Page) {
  await page.addInitScript(() => {
    const playingMusic = new Set<AudioBufferSourceNode>()
    Object.assign(window, { playingMusic })
    const { start, stop } = AudioBufferSourceNode.prototype
    AudioBufferSourceNode.prototype.start = function (...times) {
      const isMusic = this.loop
      if (isMusic)
        playingMusic.add(this)
      start.apply(this, times)
    }
    AudioBufferSourceNode.prototype.stop = function (...times) {
      playingMusic.delete(this)
      stop.apply(this, times)
    }
  })
}

async function expectMusic(page: Page, isPlaying: boolean) {
  await expect.poll(async () => {
    await page.clock.fastForward(100)
    return page.evaluate(() => (window as unknown as { playingMusic: Set<AudioBufferSourceNode> }).playingMusic.size > 0)
  }).toBe(isPlaying)
}

test('a child catches a fish, and loses after tapping three wrong ones', async ({ page }) => {
  await trackMusic(page)
  await openGame(page, '钓鱼')
  await clickButtons(page, '开始游戏')
  const allFish = createRandomFish()
  const wantedTrait = pickWantedTrait(allFish)
  const wantedFish = allFish.find(fish => hasTrait(fish, wantedTrait))!
  const remainingFish = allFish.filter(fish => fish !== wantedFish)
  const nextWantedTrait = pickWantedTrait(remainingFish)
  const wrongFish = remainingFish.find(fish => !hasTrait(fish, nextWantedTrait))!
  const findFish = ({ colour, shape }: Fish) => button(page, colourNames[colour] + shapeNames[shape])

  // The fish swim into the picture. While the page is hidden, they don't move.
  await setPageHidden(page)
  await passTime(page, 7)
  await setPageHidden(page, false)
  await page.clock.fastForward(100)
  await expect(findFish(wrongFish)).toBeHidden()
  await passTime(page, 7)
  for (let lostHearts = 0; lostHearts < 2; lostHearts++) {
    // The second tap must not cost another heart.
    await findFish(wrongFish).dblclick()
    await passTime(page, 0.8)
  }
  await findFish(wantedFish).click()
  await expect(findFish(wantedFish)).toBeHidden()
  // The hook moves to the fish and back.
  await passTime(page, 3.2)
  await findFish(wrongFish).click()
  await playAgainAfter(page, '失败')
  // When the child goes back, the music plays again, even if it was switched off.
  await clickButtons(page, '音乐')
  await expectMusic(page, false)
  await page.goBack()
  await expectMusic(page, true)
  await leaveWithBackButton(page)
})

test('a child completes a row that follows a rule after a wrong choice, and then sees the next row', async ({ page }) => {
  await openGame(page, '找规律')
  await clickButtons(page, '图形', '图形1', '返回', '数字')
  const [question, nextQuestion] = pickRandomQuestions('numbers')
  const wrongOption = question!.options.find(option => !isRightOption(question!, option))!
  const rightOption = question!.options.find(option => isRightOption(question!, option))!
  await clickButtons(page, wrongOption, rightOption)
  await expect(button(page, rightOption)).toBeHidden()
  await passTime(page, 2.4)
  await expect(button(page, nextQuestion!.options[0]!)).toBeVisible()
  await leaveWithBackButton(page, '数字')
})

/** Returns how far an invisible button is from its picture on the canvas, which grows when the mouse is there. */
async function measureDistanceToPicture(page: Page, button: Locator): Promise<number> {
  await page.mouse.move(0, 0)
  await passTime(page, 0.4)
  const screenshotBefore = await page.screenshot()
  await button.hover()
  await passTime(page, 0.4)
  const screenshotAfter = await page.screenshot()
  const difference = await sharp(screenshotBefore).composite([{ input: screenshotAfter, blend: 'difference' }]).removeAlpha().toBuffer()
  const { info } = await sharp(difference).trim({ background: 'black' }).toBuffer({ resolveWithObject: true })
  const { x, y, width, height } = (await button.boundingBox())!
  const distanceX = info.width / 2 - info.trimOffsetLeft! - (x + width / 2)
  const distanceY = info.height / 2 - info.trimOffsetTop! - (y + height / 2)
  return Math.hypot(distanceX, distanceY)
}

test('a child finds all numbers in ascending order, while music plays until it is switched off', async ({ page }) => {
  await trackMusic(page)
  await openGame(page, '舒尔特方格')
  await expectMusic(page, true)
  await clickButtons(page, '音乐')
  await expectMusic(page, false)
  await clickButtons(page, '音乐')
  await expectMusic(page, true)
  // Measure again if another picture was still moving.
  await expect.poll(() => measureDistanceToPicture(page, button(page, '9个数'))).toBeLessThan(10)
  await clickButtons(page, '9个数', '2')
  for (let number = 1; number <= 9; number++) {
    await expect(findResult(page, '胜利')).toBeHidden()
    await clickButtons(page, String(number))
  }
  await playAgainAfter(page, '胜利')
  await expect(button(page, '9')).toBeVisible()
  await leaveWithBackButton(page, '9个数')
  await expectMusic(page, false)
})

test('a child learns the pairs of the selected level, and finds them', async ({ page }) => {
  const releaseAnimalPictures = await pauseRequests(page, '**/graphicscode/card_*.png')
  await openGame(page, '图形编码')
  // The animals of 高级 are still loading when the child selects 初级. They must not appear any more.
  await clickButtons(page, '开始游戏', '高级', '初级')
  releaseAnimalPictures()
  await passTime(page, 1)
  await clickButtons(page, '开始')

  const [firstPair, otherPair] = pickRandomPairs('primary')
  const { graphic, code } = firstPair!
  await clickButtons(page, graphic.label, otherPair!.code.label, graphic.label, code.label)
  await expect(button(page, code.label)).toBeHidden()
  await expect(button(page, otherPair!.code.label)).toBeVisible()
  await leaveWithBackButton(page, '开始', '开始游戏')
})

test('a child opens a shell after the shells have changed places, and plays again', async ({ page }) => {
  await openGame(page, '找珍珠')
  await clickButtons(page, '开始游戏', '第4关')
  const shell = button(page, '第1个贝壳')
  await passTimeUntilVisible(page, shell)
  await shell.click()
  await passTime(page, 2)
  await clickButtons(page, '再来一次')
  await passTimeUntilVisible(page, shell)
  await leaveWithBackButton(page, '第1关', '开始游戏')
})

test('a child opens the memory game, finds a pair after turning two different cards, and returns to the list of games', async ({ page }) => {
  await openGame(page, '翻翻乐')
  await clickButtons(page, '文字')
  await expect(button(page, '文字')).toHaveAttribute('aria-pressed', 'true')
  await clickButtons(page, '初级')

  const cards = dealCards('primary', 'word')
  const faceDownCards = button(page, '盖着的牌')
  await expect(faceDownCards).toHaveCount(8)
  const [firstCard, ...otherCards] = cards
  const firstLabel = `${firstCard!.face === 'word' ? '文字' : '图片'}：${animalNames[firstCard!.animal]}`
  for (const [isPair, remainingCount] of [[false, 8], [true, 6]] as const) {
    await faceDownCards.first().click()
    await passTime(page, 0.8)
    await expect(button(page, firstLabel)).toBeVisible()
    await faceDownCards.nth(otherCards.findIndex(({ animal }) => (animal === firstCard!.animal) === isPair)).click()
    await passTime(page, 2)
    await expect(faceDownCards).toHaveCount(remainingCount)
  }

  await page.goBack()
  await expect(button(page, '初级')).toBeVisible()
  await clickButtons(page, '关闭')
  await expect(button(page, '翻翻乐')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('heading', { name: '我的作业' })).toBeVisible()
})

test('a child finds all differences between two pictures, and gets new differences in the next game', async ({ page }) => {
  await openGame(page, '找不同')
  const differences = button(page, '不同的地方')
  await clickButtons(page, '高级，8处不同', '第1张图')
  await expect(differences).toHaveCount(8)
  await clickButtons(page, '返回', '初级，3处不同', '第1张图')
  await expect(differences).toHaveCount(3)
  // A second tap on the same difference must not count.
  await differences.first().dblclick()
  await expect(differences).toHaveCount(2)
  await differences.first().click()
  await expect(findResult(page, '胜利')).toBeHidden()

  // The buttons of the result ignore taps during their animation of 1 s, because the child may still be tapping on the
  // picture. Stop the animation after 0.7 s to test this.
  await setAnimationSpeed(page, 0.001)
  await differences.click()
  const playAgainButton = findResult(page, '胜利').getByRole('button', { name: '再来一次' })
  const { x, y, width, height } = (await playAgainButton.boundingBox())!
  await page.evaluate(() => document.getAnimations().forEach(animation => animation.currentTime = 700))
  await page.mouse.click(x + width / 2, y + height / 2)
  await expect(findResult(page, '胜利')).toBeVisible()
  await setAnimationSpeed(page, 20)

  await playAgainButton.click()
  await expect(differences).toHaveCount(3)
  // On a phone in portrait, the game is rotated, so that it is as large as in landscape.
  await page.setViewportSize({ width: 360, height: 780 })
  const gameBox = (await page.locator('.canvasGame').boundingBox())!
  expect(gameBox.height).toBeGreaterThan(1.7 * gameBox.width)
  await differences.first().click()
  await expect(differences).toHaveCount(2)
  await leaveWithBackButton(page, '高级，8处不同')
})

test('a child loses against the monster, and wrong answers from a cancelled game don\'t count in the next one', async ({ page }) => {
  // All speech requests fail. The game must continue without sound.
  await page.route('**/tts/**', route => route.abort())
  await openGame(page, '数字乐园')
  const { answer, choices } = createRandomQuestion(createDefaultSettings(), 4)
  const rightChoice = choices.indexOf(answer)
  const answerWith = async (choice: number) => {
    // Click twice. The second click must be ignored.
    await button(page, `算盘${choice + 1}`).dblclick()
    await page.clock.fastForward(2000)
  }

  await clickButtons(page, '小象打怪兽', '开始')
  await passTimeUntilVisible(page, page.getByText('没能读出题目'))
  await expect(button(page, '再听一遍')).toBeVisible()
  await answerWith(rightChoice)
  await answerWith(rightChoice + 1)
  await button(page, `算盘${rightChoice + 2}`).click()
  await clickButtons(page, '返回', '开始')
  await page.clock.fastForward(2000)
  for (let wrong = 0; wrong < 3; wrong++) {
    await expect(findResult(page, '失败')).toBeHidden()
    await answerWith(rightChoice + 1)
  }
  await findResult(page, '失败').getByRole('button', { name: '返回菜单' }).click()
  await clickButtons(page, '关闭', '迷宫')
  // After a room is closed with the keyboard, the focus is on the button that had opened this room.
  await expect(button(page, '开始')).toBeVisible()
  await button(page, '关闭').press('Enter')
  await expect(button(page, '迷宫')).toBeFocused()
  await clickButtons(page, '迷宫')

  // With 闪现, the child sees the number for only two seconds, and again after a wrong answer.
  const flickerSetting = page.getByRole('group', { name: '闪现' })
  await flickerSetting.getByRole('button').last().click()
  await expect(flickerSetting).toContainText('是')
  await clickButtons(page, '开始')
  const number = page.getByText(answer, { exact: true })
  const isNumberFading = () => number.evaluate(element => element.getAnimations().some(({ playState }) => playState === 'running'))
  await expect.poll(isNumberFading).toBe(false)
  await setAnimationSpeed(page, 0.01)
  await clickButtons(page, `算盘${rightChoice + 2}`)
  await passTime(page, 10)
  await expect.poll(isNumberFading).toBe(true)
  await leaveWithBackButton(page, '开始', '迷宫')
})

test('a child buys everything on the shopping list and sees the best time, and sees the list again after a mistake', async ({ page }) => {
  await openGame(page, '记忆超市')
  await clickButtons(page, '中级')
  const timer = page.getByRole('timer')
  await expect(timer).toHaveText('倒计时：25 S')
  // The countdown of the shopping list is paused while the page is hidden.
  await setPageHidden(page)
  await page.clock.runFor(60_000)
  await setPageHidden(page, false)
  await page.clock.runFor(2000)
  await expect(timer).toHaveText('倒计时：23 S')
  await clickButtons(page, '确定')

  const { shoppingList, shelf } = new Purchase('intermediate')
  await passTimeUntilVisible(page, button(page, '重选'))
  // If the clock of the device is changed, the measured time must stay correct.
  await page.clock.setSystemTime(0)
  // These taps together don't change the basket.
  const firstProduct = productNames[shelf[0]!]
  await clickButtons(page, firstProduct, '重选', firstProduct, `减少${firstProduct}`)
  for (const [product, count] of shoppingList) {
    for (let bought = 0; bought < count; bought++)
      await clickButtons(page, productNames[product])
  }
  await clickButtons(page, '确定')
  await expect(findResult(page, '胜利')).toContainText(/本次用时(\d+\.\d\d)s 最快用时 \1s/)

  await playAgainAfter(page, '胜利')
  await clickButtons(page, '确定')
  await passTimeUntilVisible(page, button(page, '重选'))
  await clickButtons(page, '确定')
  await expect(findResult(page, '失败')).toBeVisible()
  await expect(page.getByRole('heading', { name: '购物清单' })).toBeVisible()
  // The back button also closes the result.
  await page.goBack()
  await expect(findResult(page, '失败')).toBeHidden()
  await leaveWithBackButton(page)
})
