import type { Game } from '../shared/game'
import type { Room } from '../shared/room'
import type { Level, Product } from './rules'
import { Container } from 'pixi.js'
import { h, ref } from 'vue'
import { useTimeAndLives } from '@/composables/useTimeAndLives'
import { preloadPictures } from '@/utils/preload'
import { getBestTime, saveTimeIfBest } from './bestTimes'
import { homeRoom, listRoom, shelfRoom } from './rooms'
import { levels, productNames, Purchase } from './rules'
import ShoppingList from './ShoppingList.vue'

const formatBestTime = (level: Level) => getBestTime(level)?.concat('s') ?? '无记录'
/** The stopwatch stops counting at this time. */
const maxStopwatchSeconds = 6000
const getPicturePath = (product: Product) => `shop/${product}.png`

export async function startGame(game: Game): Promise<void> {
  await game.loadPictures('shop/img/a0.json', homeRoom.background, ...(['apple', 'cake', 'milk-carton', 'donut'] as const).map(getPicturePath))
  const goBack = () => game.closeRoom()
  const { room: home } = game.openRoom(homeRoom, {
    primary: () => openListRoom('primary'),
    intermediate: () => openListRoom('intermediate'),
    advanced: () => openListRoom('advanced'),
    close: game.closeGame,
  })
  const bestTimeTexts = (Object.keys(levels) as Level[]).map((level) => {
    const { x, y } = homeRoom.items[level]
    return { level, text: home.addText('', x, y + 172, 46) }
  })
  const updateBestTimes = () => bestTimeTexts.forEach(({ level, text }) => text.text = formatBestTime(level))
  updateBestTimes()

  const addTitle = (room: Room) => room.addPicture(game.getPicture('title'), 400, 66, 0.48)

  /** Shows the shopping list until the time is over or the child taps the button. Then opens the shelf room. */
  async function openListRoom(level: Level) {
    const { room } = game.openRoom(listRoom, { back: goBack })
    addTitle(room)
    const purchase = new Purchase(level)
    await game.loadPictures('shop/img/a1.json', ...purchase.shelf.map(getPicturePath))
    // Preload the pictures as HTML images too: the shopping list beside the result uses them.
    preloadPictures(...[...purchase.shoppingList.keys()].map(product => `./pixi/${getPicturePath(product)}`))
    const listView = room.view.addChild(new Container({ x: 960, y: 560 }))
    listView.addChild(room.addPicture(game.getPicture('list'), 0, 0))
    // The list has two columns.
    ;[...purchase.shoppingList].forEach(([product, count], index) => {
      const [x, y] = [index % 2 ? 70 : -330, -235 + Math.floor(index / 2) * 165]
      listView.addChild(room.addPicture(game.getPicture(getPicturePath(product)), x + 60, y, 0.8), room.addText(`× ${count}`, x + 215, y, 88))
    })
    const button = room.addPicture(game.getPicture('done'), 960, 985)

    const { seconds } = levels[level]
    // One more second, so that the child also sees the 0 of the countdown.
    const round = useTimeAndLives(room.life, { getTimeLimit: () => seconds + 1, onEnd: startShopping })
    room.getTimerText = () => `倒计时：${Math.max(0, seconds - round.elapsedSeconds.value)} S`
    round.startClock()
    const target = room.addTapTarget(button, '确定', startShopping)

    async function startShopping() {
      round.stopClock()
      target.isDisabled = true
      await room.animate(listView, { y: 1700, duration: 0.5, ease: 'power1.in' })
      game.closeRoom()
      openShelfRoom(level, purchase)
    }
  }

  /** Opens the room in which the child takes products from the shelf. */
  function openShelfRoom(level: Level, purchase: Purchase) {
    const { room } = game.openRoom(shelfRoom, { back: goBack, done: finishShopping, again() {
      purchase.emptyBasket()
      updateCounts()
    } })
    addTitle(room)
    const getElapsedMilliseconds = room.life.startStopwatch()
    const elapsedSeconds = ref(0)
    const updateStopwatch = () => elapsedSeconds.value = Math.min(maxStopwatchSeconds, Math.round(getElapsedMilliseconds() / 10) / 100)
    const stopUpdating = room.life.runEvery(100, updateStopwatch)
    room.getTimerText = () => `计时器：${elapsedSeconds.value.toFixed(2)} S`

    const countTexts = purchase.shelf.map((product, index) => {
      const createTapHandler = (change: 1 | -1) => () => {
        purchase.changeBasketCount(product, change)
        updateCounts()
      }
      const productOnShelf = room.addPicture(game.getPicture(getPicturePath(product)), 290 + index % 3 * 320, 270 + Math.floor(index / 3) * 270)
      room.addTapTarget(productOnShelf, productNames[product], createTapHandler(1))
      const [x, y] = [1240 + index % 2 * 290, 300 + Math.floor(index / 2) * 128]
      room.addPicture(game.getPicture(getPicturePath(product)), x, y, 0.5)
      room.addTapTarget(room.addPicture(game.getPicture('less'), x + 155, y), `减少${productNames[product]}`, createTapHandler(-1))
      return { product, text: room.addText('', x + 85, y, 50) }
    })
    updateCounts()

    function updateCounts() {
      for (const { product, text } of countTexts) {
        text.text = String(purchase.getBasketCount(product))
        text.alpha = purchase.getBasketCount(product) ? 1 : 0.35
      }
    }

    function finishShopping() {
      stopUpdating()
      updateStopwatch()
      const { isBasketRight } = purchase
      if (isBasketRight) {
        saveTimeIfBest(level, elapsedSeconds.value)
        updateBestTimes()
      }
      else {
        room.overlay = () => h(ShoppingList, { shoppingList: purchase.shoppingList })
      }
      game.showResult({
        theme: 'classroom',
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
