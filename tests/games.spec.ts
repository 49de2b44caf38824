/** Tests 启智游戏 (the list of games) and four of the games. */
import { dealCards } from '../src/components/classroom/game/flop/rules'
import { productNames, Purchase } from '../src/components/classroom/game/shop/rules'
import { createDefaultSettings, createRandomQuestion, questionCount } from '../src/components/classroom/game/videogame/rules'
import { setRandomSource } from '../src/utils/random'
import { setPageHidden } from './pageVisibility'
import { signIn } from './signIn'
import { expect, test } from './testSite'

// A small screen makes the tests faster, because fewer pixels are drawn.
test.use({ viewport: { width: 780, height: 360 } })

// Restore the random numbers, because the training service of the next test runs in the same process.
test.afterEach(() => setRandomSource())

test('a child opens the memory game, finds all pairs, plays again, and returns to the list of games', async ({ page }) => {
  // The test and the page use the same random number, so the test knows the position of each card.
  const getFixedRandom = () => 0.4
  setRandomSource(getFixedRandom)
  const cards = dealCards('primary', 'word')
  await page.addInitScript(() => Math.random = () => 0.4)

  await signIn(page, 'student1', 'student/myWork')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  await button('启智游戏').click()
  await button('翻翻乐').click()
  await button('文字').click()
  await expect(button('文字')).toHaveAttribute('aria-pressed', 'true')
  await button('初级').click()

  const faceDownCards = button('盖着的牌')
  await expect(faceDownCards).toHaveCount(8)
  /** Positions of the cards that are still on the table. */
  const remainingPositions = cards.map((_, position) => position)
  for (const { animal } of cards.filter(({ face }) => face === 'word')) {
    const pair = remainingPositions.filter(position => cards[position]!.animal === animal)
    // The game ignores taps while it compares the previous pair. So repeat the tap until the card is turned.
    await expect(async () => {
      await faceDownCards.nth(remainingPositions.indexOf(pair[0]!)).click()
      await expect(faceDownCards).toHaveCount(remainingPositions.length - 1, { timeout: 3000 })
    }).toPass()
    await expect(async () => {
      await faceDownCards.nth(remainingPositions.indexOf(pair[1]!) - 1).click()
      await expect(faceDownCards).toHaveCount(remainingPositions.length - 2, { timeout: 3000 })
    }).toPass()
    pair.forEach(position => remainingPositions.splice(remainingPositions.indexOf(position), 1))
  }

  const victoryDialog = page.getByRole('dialog', { name: '胜利' })
  await victoryDialog.getByRole('button', { name: '再来一次' }).click()
  await expect(faceDownCards).toHaveCount(8)
  await page.goBack()
  await expect(button('初级')).toBeVisible()
  await button('关闭').click()
  await expect(button('翻翻乐')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('heading', { name: '我的作业' })).toBeVisible()
})

test('a child finds all differences between two pictures, and gets new differences in the next game', async ({ page }) => {
  await signIn(page, 'student1', 'gamemain/magicmirror')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  await button('初级，3处不同').click()
  await button('第1张图').click()

  const differences = button('不同的地方')
  const victoryDialog = page.getByRole('dialog', { name: '胜利' })
  await expect(differences).toHaveCount(3)
  // A second tap on the same difference must not count.
  await differences.first().dblclick()
  await expect(differences).toHaveCount(2)
  await differences.first().click()
  await expect(victoryDialog).toBeHidden()

  // The buttons of the result ignore taps during their animation of 1 s, because the child may still be tapping on the
  // picture. Stop the animation after 0.7 s to test this.
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Animation.enable')
  await devtools.send('Animation.setPlaybackRate', { playbackRate: 0.001 })
  await differences.click()
  const playAgainBox = (await victoryDialog.getByRole('button', { name: '再来一次' }).boundingBox())!
  await page.evaluate(() => document.getAnimations().forEach(animation => animation.currentTime = 700))
  await page.mouse.click(playAgainBox.x + playAgainBox.width / 2, playAgainBox.y + playAgainBox.height / 2)
  await expect(victoryDialog).toBeVisible()
  await devtools.send('Animation.setPlaybackRate', { playbackRate: 1 })

  await victoryDialog.getByRole('button', { name: '再来一次' }).click()
  await expect(differences).toHaveCount(3)
  // On a phone in portrait, the game is rotated, so that it is as large as in landscape.
  await page.setViewportSize({ width: 360, height: 780 })
  const { width, height } = (await page.locator('.canvasGame').boundingBox())!
  expect(height).toBeGreaterThan(1.7 * width)
  await differences.first().click()
  await expect(differences).toHaveCount(2)
  await button('返回').click()
  await expect(button('高级，8处不同')).toBeVisible()
})

test('a child wins and loses against the monster, and wrong answers from a cancelled game don\'t count in the next one', async ({ page }) => {
  const getFixedRandom = () => 0.4
  setRandomSource(getFixedRandom)
  const { answer, choices } = createRandomQuestion(createDefaultSettings(), 4)
  const rightChoice = choices.indexOf(answer)
  await page.addInitScript(() => Math.random = () => 0.4)
  // All speech requests fail. The game must continue without sound.
  await page.route('**/tts/**', route => route.abort())
  await page.clock.install()

  await signIn(page, 'student1', 'gamemain/videogame')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const answerWith = async (choice: number) => {
    // Click twice. The second click must be ignored.
    await button(`算盘${choice + 1}`).dblclick()
    await page.clock.fastForward(2000)
  }
  const resultDialog = (name: string) => page.getByRole('dialog', { name })
  await button('迷宫').click()
  await button('开始').waitFor()
  await button('关闭').click()
  await button('小象打怪兽').click()
  await button('开始').click()
  await expect(page.getByText('没能读出题目')).toBeVisible()
  await expect(button('再听一遍')).toBeVisible()

  for (let hits = 0; hits < questionCount; hits++) {
    await expect(resultDialog('胜利')).toBeHidden()
    await answerWith(rightChoice)
  }
  await resultDialog('胜利').getByRole('button', { name: '返回菜单' }).click()
  await button('开始').click()

  await answerWith(rightChoice + 1)
  await button(`算盘${rightChoice + 2}`).click()
  await button('返回').click()
  await button('开始').click()
  await page.clock.fastForward(2000)
  for (let wrong = 0; wrong < 3; wrong++) {
    await expect(resultDialog('失败')).toBeHidden()
    await answerWith(rightChoice + 1)
  }
  await resultDialog('失败').getByRole('button', { name: '再来一次' }).click()
  await expect(button('算盘1')).toBeVisible()
})

test('a child buys everything on the shopping list and sees the best time, and sees the list again after a mistake', async ({ page }) => {
  const getFixedRandom = () => 0.4
  setRandomSource(getFixedRandom)
  const { shoppingList } = new Purchase('primary')
  await page.addInitScript(() => Math.random = () => 0.4)
  await page.clock.install()
  await signIn(page, 'student1', 'gamemain/shop')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  await button('初级').click()
  // The countdown of the shopping list is paused while the page is hidden.
  await expect(page.getByRole('timer')).toHaveText(/倒计时：\d+ S/)
  await setPageHidden(page)
  await page.clock.fastForward(600_000)
  await setPageHidden(page, false)
  await button('确定').click()
  await expect(page.getByRole('timer')).toHaveText(/计时器/)
  // If the clock of the device is changed, the measured time must stay correct.
  await page.clock.setSystemTime(0)
  for (const [product, count] of shoppingList) {
    for (let bought = 0; bought < count; bought++)
      await button(productNames[product]).click()
  }
  await button('确定').click()
  const victoryDialog = page.getByRole('dialog', { name: '胜利' })
  await expect(victoryDialog).toContainText(/本次用时(\d+\.\d\d)s 最快用时 \1s/)

  await victoryDialog.getByRole('button', { name: '再来一次' }).click()
  await button('确定').click()
  await button('重选').waitFor()
  await button('确定').click()
  await expect(page.getByRole('dialog', { name: '失败' })).toBeVisible()
  await expect(page.getByRole('heading', { name: '购物清单' })).toBeVisible()
})
