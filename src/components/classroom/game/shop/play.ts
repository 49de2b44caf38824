import type { Sprite } from 'pixi.js'
import type { Game } from '../shared/game'
import type { Room } from '../shared/room'
import type { Level, Product } from './rules'
import { Container } from 'pixi.js'
import { h, ref } from 'vue'
import { trackTimeAndLives } from '@/composables/trackTimeAndLives'
import { preloadPictures } from '@/utils/preload'
import { getBestTime, saveTimeIfBest } from './bestTimes'
import { homeRoom, listRoom, shelfRoom } from './rooms'
import { levels, productNames, Purchase } from './rules'
import ShoppingList from './ShoppingList.vue'

/** The stopwatch stops counting at this time. */
const maxStopwatchSeconds = 6000

const getPicturePath = (product: Product) => `shop/${product}.png`
const formatBestTime = (level: Level) => getBestTime(level)?.concat('s') ?? '无记录'

export async function startGame(game: Game): Promise<void> {
  const homeProducts = ['apple', 'cake', 'milk-carton', 'donut'] as const
  await game.loadPictures('shop/img/a0.json', homeRoom.background, ...homeProducts.map(getPicturePath))
  const { room: home } = game.openRoom(homeRoom, {
    primary: () => startLevel('primary'),
    intermediate: () => startLevel('intermediate'),
    advanced: () => startLevel('advanced'),
    close: game.closeGame,
  })
  const updateBestTimes = addBestTimes(home)

  /** Lets the child learn a shopping list by heart, and then take the products from the shelf. */
  async function startLevel(level: Level) {
    const purchase = await showShoppingList(game, level)
    game.closeRoom()
    const room = openShelfRoom(game, purchase, finishShopping)

    function finishShopping(seconds: number) {
      const { isBasketRight } = purchase
      if (isBasketRight) {
        saveTimeIfBest(level, seconds)
        updateBestTimes()
      }
      else {
        room.overlay = () => h(ShoppingList, { shoppingList: purchase.shoppingList })
      }
      game.showResult({
        theme: 'classroom',
        value: isBasketRight ? 'victory' : 'fail',
        message: isBasketRight ? `本次用时${seconds.toFixed(2)}s 最快用时 ${formatBestTime(level)}` : undefined,
        menu: () => game.closeRoom(),
        again() {
          game.closeRoom()
          void startLevel(level)
        },
      })
    }
  }
}

/** Adds the best time of each level to the first room. Returns a function that updates these times. */
function addBestTimes(home: Room): () => void {
  const bestTimeTexts = (Object.keys(levels) as Level[]).map((level) => {
    const { x, y } = homeRoom.items[level]
    return { level, text: home.addText('', x, y + 172, 46) }
  })
  const updateBestTimes = () => bestTimeTexts.forEach(({ level, text }) => text.text = formatBestTime(level))
  updateBestTimes()
  return updateBestTimes
}

function addTitle(game: Game, room: Room) {
  room.addPicture(game.getPicture('title'), 400, 66, 0.48)
}

/** Opens a room in which the child learns a new shopping list by heart. Resolves when the child has finished. */
async function showShoppingList(game: Game, level: Level): Promise<Purchase> {
  const { room } = game.openRoom(listRoom, { back: () => game.closeRoom() })
  addTitle(game, room)
  const purchase = new Purchase(level)
  await game.loadPictures('shop/img/a1.json', ...purchase.shelf.map(getPicturePath))
  // Preload the pictures as HTML images too: the shopping list beside the result uses them.
  preloadPictures(...[...purchase.shoppingList.keys()].map(product => `./pixi/${getPicturePath(product)}`))

  const listView = addShoppingList(game, room, purchase.shoppingList)
  const button = room.addPicture(game.getPicture('done'), 960, 985)
  await waitForButtonOrTimeout(room, button, levels[level].seconds)
  await room.animate(listView, { y: 1700, duration: 0.5, ease: 'power1.in' })
  return purchase
}

/** Adds the shopping list to a room, with the products and their counts in two columns. */
function addShoppingList(game: Game, room: Room, shoppingList: Purchase['shoppingList']): Container {
  const listView = room.view.addChild(new Container({ x: 960, y: 560 }))
  listView.addChild(room.addPicture(game.getPicture('list'), 0, 0))
  for (const [index, [product, count]] of [...shoppingList].entries()) {
    const x = index % 2 ? 70 : -330
    const y = -235 + Math.floor(index / 2) * 165
    const picture = room.addPicture(game.getPicture(getPicturePath(product)), x + 60, y, 0.8)
    const countText = room.addText(`× ${count}`, x + 215, y, 88)
    listView.addChild(picture, countText)
  }
  return listView
}

/** Starts a countdown in the room. Resolves when the time is over or the child taps the button. */
function waitForButtonOrTimeout(room: Room, button: Sprite, seconds: number): Promise<void> {
  return new Promise((resolve) => {
    // One more second, so that the child also sees the 0 of the countdown.
    const countdown = trackTimeAndLives(room.life, { getTimeLimit: () => seconds + 1, onEnd: stopWaiting })
    room.getTimerText = () => `倒计时：${Math.max(0, seconds - countdown.elapsedSeconds.value)} S`
    countdown.startClock()
    const target = room.addTapTarget(button, '确定', stopWaiting)

    function stopWaiting() {
      countdown.stopClock()
      target.isDisabled = true
      resolve()
    }
  })
}

/** Opens the room in which the child takes products from the shelf. `onDone` gets the time that the child needed. */
function openShelfRoom(game: Game, purchase: Purchase, onDone: (seconds: number) => void): Room {
  const { room } = game.openRoom(shelfRoom, { back: () => game.closeRoom(), again: emptyBasket, done: finish })
  addTitle(game, room)
  const stopStopwatch = startStopwatch(room)
  const countUpdaters = purchase.shelf.map((product, index) => addProduct(game, room, purchase, product, index))
  return room

  function emptyBasket() {
    purchase.emptyBasket()
    countUpdaters.forEach(updateCount => updateCount())
  }

  function finish() {
    const seconds = stopStopwatch()
    onDone(seconds)
  }
}

/** Shows the elapsed time in the room. Returns a function that stops the stopwatch and returns its time in seconds. */
function startStopwatch(room: Room): () => number {
  const getElapsedMilliseconds = room.life.startStopwatch()
  const elapsedSeconds = ref(0)
  function updateTime() {
    const seconds = Math.round(getElapsedMilliseconds() / 10) / 100
    elapsedSeconds.value = Math.min(maxStopwatchSeconds, seconds)
  }
  const stopUpdating = room.life.runEvery(100, updateTime)
  room.getTimerText = () => `计时器：${elapsedSeconds.value.toFixed(2)} S`
  return () => {
    stopUpdating()
    updateTime()
    return elapsedSeconds.value
  }
}

/** Adds a product to the shelf, and its count to the basket. Returns a function that updates this count. */
function addProduct(game: Game, room: Room, purchase: Purchase, product: Product, index: number): () => void {
  const texture = game.getPicture(getPicturePath(product))
  const productOnShelf = room.addPicture(texture, 290 + index % 3 * 320, 270 + Math.floor(index / 3) * 270)
  room.addTapTarget(productOnShelf, productNames[product], () => changeCount(1))

  const x = 1240 + index % 2 * 290
  const y = 300 + Math.floor(index / 2) * 128
  room.addPicture(texture, x, y, 0.5)
  const lessButton = room.addPicture(game.getPicture('less'), x + 155, y)
  room.addTapTarget(lessButton, `减少${productNames[product]}`, () => changeCount(-1))
  const countText = room.addText('', x + 85, y, 50)
  updateCount()
  return updateCount

  function changeCount(change: 1 | -1) {
    purchase.changeBasketCount(product, change)
    updateCount()
  }

  function updateCount() {
    const count = purchase.getBasketCount(product)
    countText.text = String(count)
    countText.alpha = count ? 1 : 0.35
  }
}
