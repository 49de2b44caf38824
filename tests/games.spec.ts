/** 启智游戏: the list of games, and the games themselves. */
import { deal } from '../src/components/classroom/game/flop/rules'
import { goods, Purchase } from '../src/components/classroom/game/shop/rules'
import { drawQuestion, initial, questionCount } from '../src/components/classroom/game/videogame/rules'
import { drawFrom } from '../src/utils/random'
import { putAway } from './sight'
import { signIn } from './signIn'
import { expect, test } from './site'

// A small phone has the least to draw.
test.use({ viewport: { width: 780, height: 360 } })

// The service of the next test runs in this process too.
test.afterEach(() => drawFrom())

test('a child finds a game, turns all pairs, plays again, and comes back to the list', async ({ page }) => {
  // So it is known here too what lies where.
  const chance = () => 0.4
  drawFrom(chance)
  const cards = deal('primary', 'word')
  await page.addInitScript(() => Math.random = () => 0.4)

  await signIn(page, 'student1', 'student/myWork')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  await button('启智游戏').click()
  await button('翻翻乐').click()
  await button('文字').click()
  await expect(button('文字')).toHaveAttribute('aria-pressed', 'true')
  await button('初级').click()

  const down = button('盖着的牌')
  await expect(down).toHaveCount(8)
  /** Where a card lies among those that are still there. */
  const places = cards.map((_, at) => at)
  for (const { animal } of cards.filter(({ face }) => face === 'word')) {
    const pair = places.filter(at => cards[at]!.animal === animal)
    // A tap counts only once the last pair has been looked at.
    await expect(async () => {
      await down.nth(places.indexOf(pair[0]!)).click()
      await expect(down).toHaveCount(places.length - 1, { timeout: 3000 })
    }).toPass()
    await expect(async () => {
      await down.nth(places.indexOf(pair[1]!) - 1).click()
      await expect(down).toHaveCount(places.length - 2, { timeout: 3000 })
    }).toPass()
    pair.forEach(at => places.splice(places.indexOf(at), 1))
  }

  const victory = page.getByRole('dialog', { name: '胜利' })
  await victory.getByRole('button', { name: '再来一次' }).click()
  await expect(down).toHaveCount(8)
  await page.goBack()
  await expect(button('初级')).toBeVisible()
  await button('关闭').click()
  await expect(button('翻翻乐')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('heading', { name: '我的作业' })).toBeVisible()
})

test('a child finds what is different in two pictures, and is given new differences', async ({ page }) => {
  await signIn(page, 'student1', 'gamemain/magicmirror')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  await button('初级，3处不同').click()
  await button('第1张图').click()

  const differences = button('不同的地方')
  const victory = page.getByRole('dialog', { name: '胜利' })
  await expect(differences).toHaveCount(3)
  // One that has been found takes no second tap.
  await differences.first().dblclick()
  await expect(differences).toHaveCount(2)
  await differences.first().click()
  await expect(victory).toBeHidden()

  // Whoever goes on tapping for most of a second starts no new game.
  const client = await page.context().newCDPSession(page)
  await client.send('Animation.enable')
  await client.send('Animation.setPlaybackRate', { playbackRate: 0.001 })
  await differences.click()
  const again = (await victory.getByRole('button', { name: '再来一次' }).boundingBox())!
  await page.evaluate(() => document.getAnimations().forEach(animation => animation.currentTime = 700))
  await page.mouse.click(again.x + again.width / 2, again.y + again.height / 2)
  await expect(victory).toBeVisible()
  await client.send('Animation.setPlaybackRate', { playbackRate: 1 })

  await victory.getByRole('button', { name: '再来一次' }).click()
  await expect(differences).toHaveCount(3)
  // Held upright, the phone shows the game on its side, as large as before.
  await page.setViewportSize({ width: 360, height: 780 })
  const { width, height } = (await page.locator('.canvasGame').boundingBox())!
  expect(height).toBeGreaterThan(1.7 * width)
  await differences.first().click()
  await expect(differences).toHaveCount(2)
  await button('返回').click()
  await expect(button('高级，8处不同')).toBeVisible()
})

test('a child hits a monster with the right beads, loses to it, and takes nothing of a left game into the next', async ({ page }) => {
  const chance = () => 0.4
  drawFrom(chance)
  const { answer, choices } = drawQuestion(initial(), 4)
  const right = choices.indexOf(answer)
  await page.addInitScript(() => Math.random = () => 0.4)
  // A number that can't be heard is no reason to wait for ever.
  await page.route('**/tts/**', route => route.abort())
  await page.clock.install()

  await signIn(page, 'student1', 'gamemain/videogame')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const answerWith = async (choice: number) => {
    // Only the first tap counts.
    await button(`算盘${choice + 1}`).dblclick()
    await page.clock.fastForward(2000)
  }
  const result = (name: string) => page.getByRole('dialog', { name })
  await button('迷宫').click()
  await button('开始').waitFor()
  await button('关闭').click()
  await button('小象打怪兽').click()
  await button('开始').click()
  await expect(page.getByText('没能读出题目')).toBeVisible()
  await expect(button('再听一遍')).toBeVisible()

  for (let hits = 0; hits < questionCount; hits++) {
    await expect(result('胜利')).toBeHidden()
    await answerWith(right)
  }
  await result('胜利').getByRole('button', { name: '返回菜单' }).click()
  await button('开始').click()

  await answerWith(right + 1)
  await button(`算盘${right + 2}`).click()
  await button('返回').click()
  await button('开始').click()
  await page.clock.fastForward(2000)
  for (let wrong = 0; wrong < 3; wrong++) {
    await expect(result('失败')).toBeHidden()
    await answerWith(right + 1)
  }
  await result('失败').getByRole('button', { name: '再来一次' }).click()
  await expect(button('算盘1')).toBeVisible()
})

test('a child buys what was wanted, sees the fastest time, and is shown what went wrong', async ({ page }) => {
  const chance = () => 0.4
  drawFrom(chance)
  const { wanted } = new Purchase('primary')
  await page.addInitScript(() => Math.random = () => 0.4)
  await page.clock.install()
  await signIn(page, 'student1', 'gamemain/shop')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  await button('初级').click()
  // The list waits for a child that is called away.
  await expect(page.getByRole('timer')).toHaveText(/倒计时：\d+ S/)
  await putAway(page)
  await page.clock.fastForward(600_000)
  await putAway(page, false)
  await button('确定').click()
  await expect(page.getByRole('timer')).toHaveText(/计时器/)
  // Somebody sets the device's clock.
  await page.clock.setSystemTime(0)
  for (const [good, count] of wanted) {
    for (let taken = 0; taken < count; taken++)
      await button(goods[good]).click()
  }
  await button('确定').click()
  const victory = page.getByRole('dialog', { name: '胜利' })
  await expect(victory).toContainText(/本次用时(\d+\.\d\d)s 最快用时 \1s/)

  await victory.getByRole('button', { name: '再来一次' }).click()
  await button('确定').click()
  await button('重选').waitFor()
  await button('确定').click()
  await expect(page.getByRole('dialog', { name: '失败' })).toBeVisible()
  await expect(page.getByRole('heading', { name: '购物清单' })).toBeVisible()
})
