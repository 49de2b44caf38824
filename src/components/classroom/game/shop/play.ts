import type { Game } from '../kit/game'
import type { Room } from '../kit/room'
import type { Good, Level } from './rules'
import { Container } from 'pixi.js'
import { h, ref } from 'vue'
import { useRound } from '@/composables/useRound'
import { preload } from '@/utils/preload'
import { bestTime, keepTime } from './records'
import { homeRoom, listRoom, shelfRoom } from './rooms'
import { goods, levels, Purchase } from './rules'
import ShoppingList from './WantedList.vue'

const formatBestTime = (level: Level) => bestTime(level)?.concat('s') ?? '无记录'
/** The stopwatch stops counting at this time. */
const maxStopwatchSeconds = 6000
const getPicturePath = (product: Good) => `shop/${product}.png`

export async function play(game: Game): Promise<void> {
  await game.load(game.life, 'shop/img/a0.json', homeRoom.ground, ...(['apple', 'cake', 'milk-carton', 'donut'] as const).map(getPicturePath))
  const goBack = () => game.leave()
  const { room: home } = game.open(homeRoom, {
    primary: () => openListRoom('primary'),
    intermediate: () => openListRoom('intermediate'),
    advanced: () => openListRoom('advanced'),
    close: game.close,
  })
  const bestTimeTexts = (Object.keys(levels) as Level[]).map((level) => {
    const { x, y } = homeRoom.things[level]
    return { level, text: home.write('', x, y + 172, 46) }
  })
  const updateBestTimes = () => bestTimeTexts.forEach(({ level, text }) => text.text = formatBestTime(level))
  updateBestTimes()

  const addTitle = (room: Room) => room.show(game.picture('title'), 400, 66, 0.48)

  /** Shows the shopping list until the time is over or the child taps the button. Then opens the shelf room. */
  async function openListRoom(level: Level) {
    const { room } = game.open(listRoom, { back: goBack })
    addTitle(room)
    const purchase = new Purchase(level)
    await game.load(room.life, 'shop/img/a1.json', ...purchase.shelf.map(getPicturePath))
    // Preload the pictures as HTML images too: the shopping list beside the result uses them.
    preload(...[...purchase.wanted.keys()].map(product => `./pixi/${getPicturePath(product)}`))
    const listView = room.view.addChild(new Container({ x: 960, y: 560 }))
    listView.addChild(room.show(game.picture('list'), 0, 0))
    // The list has two columns.
    ;[...purchase.wanted].forEach(([product, count], index) => {
      const [x, y] = [index % 2 ? 70 : -330, -235 + Math.floor(index / 2) * 165]
      listView.addChild(room.show(game.picture(getPicturePath(product)), x + 60, y, 0.8), room.write(`× ${count}`, x + 215, y, 88))
    })
    const button = room.show(game.picture('done'), 960, 985)

    const { seconds } = levels[level]
    // One more second, so that the child also sees the 0 of the countdown.
    const round = useRound(room.life, { seconds: () => seconds + 1, over: startShopping })
    room.caption = () => `倒计时：${Math.max(0, seconds - round.passed.value)} S`
    round.start()
    const target = room.touch(button, '确定', startShopping)

    async function startShopping() {
      round.stop()
      target.off = true
      await room.move(listView, { y: 1700, duration: 0.5, ease: 'power1.in' })
      game.leave()
      openShelfRoom(level, purchase)
    }
  }

  /** Opens the room in which the child takes products from the shelf. */
  function openShelfRoom(level: Level, purchase: Purchase) {
    const { room } = game.open(shelfRoom, { back: goBack, done: finishShopping, again() {
      purchase.clear()
      updateCounts()
    } })
    addTitle(room)
    const getElapsedMilliseconds = room.life.stopwatch()
    const elapsedSeconds = ref(0)
    const updateStopwatch = () => elapsedSeconds.value = Math.min(maxStopwatchSeconds, Math.round(getElapsedMilliseconds() / 10) / 100)
    const stopUpdating = room.life.every(100, updateStopwatch)
    room.caption = () => `计时器：${elapsedSeconds.value.toFixed(2)} S`

    const countTexts = purchase.shelf.map((product, index) => {
      const createTapHandler = (change: 1 | -1) => () => {
        purchase.take(product, change)
        updateCounts()
      }
      const productOnShelf = room.show(game.picture(getPicturePath(product)), 290 + index % 3 * 320, 270 + Math.floor(index / 3) * 270)
      room.touch(productOnShelf, goods[product], createTapHandler(1))
      const [x, y] = [1240 + index % 2 * 290, 300 + Math.floor(index / 2) * 128]
      room.show(game.picture(getPicturePath(product)), x, y, 0.5)
      room.touch(room.show(game.picture('less'), x + 155, y), `减少${goods[product]}`, createTapHandler(-1))
      return { good: product, text: room.write('', x + 85, y, 50) }
    })
    updateCounts()

    function updateCounts() {
      for (const { good: product, text } of countTexts) {
        text.text = String(purchase.taken(product))
        text.alpha = purchase.taken(product) ? 1 : 0.35
      }
    }

    function finishShopping() {
      stopUpdating()
      updateStopwatch()
      const { isRight: isBasketRight } = purchase
      if (isBasketRight) {
        keepTime(level, elapsedSeconds.value)
        updateBestTimes()
      }
      else {
        room.page = () => h(ShoppingList, { wanted: purchase.wanted })
      }
      game.finish({
        look: 'classroom',
        value: isBasketRight ? 'victory' : 'fail',
        message: isBasketRight ? `本次用时${elapsedSeconds.value.toFixed(2)}s 最快用时 ${formatBestTime(level)}` : undefined,
        menu: goBack,
        again() {
          goBack()
          void openListRoom(level)
        },
      })
    }
  }
}
