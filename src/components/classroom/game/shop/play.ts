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
import WantedList from './WantedList.vue'

/** The fastest purchase of a level. */
const recordOf = (level: Level) => bestTime(level)?.concat('s') ?? '无记录'
/** Seconds after which the watch stands still. */
const longest = 6000
const pathOf = (good: Good) => `shop/${good}.png`

export async function play(game: Game) {
  await game.load(game.life, 'shop/img/a0.json', homeRoom.ground, ...(['apple', 'cake', 'milk-carton', 'donut'] as const).map(pathOf))
  const back = () => game.leave()
  const { room: home } = game.open(homeRoom, {
    primary: () => learn('primary'),
    intermediate: () => learn('intermediate'),
    advanced: () => learn('advanced'),
    close: game.close,
  })
  const records = (Object.keys(levels) as Level[]).map((level) => {
    const { x, y } = homeRoom.things[level]
    return { level, text: home.write('', x, y + 172, 46) }
  })
  const showRecords = () => records.forEach(({ level, text }) => text.text = recordOf(level))
  showRecords()

  const showTitle = (room: Room) => room.show(game.picture('title'), 400, 66, 0.48)

  async function learn(level: Level) {
    const { room } = game.open(listRoom, { back })
    showTitle(room)
    const purchase = new Purchase(level)
    await game.load(room.life, 'shop/img/a1.json', ...purchase.shelf.map(pathOf))
    // For the list that may be shown after it.
    preload(...[...purchase.wanted.keys()].map(good => `./pixi/${pathOf(good)}`))
    const sheet = room.view.addChild(new Container({ x: 960, y: 560 }))
    sheet.addChild(room.show(game.picture('list'), 0, 0))
    // Two in a line.
    ;[...purchase.wanted].forEach(([good, count], at) => {
      const [x, y] = [at % 2 ? 70 : -330, -235 + Math.floor(at / 2) * 165]
      sheet.addChild(room.show(game.picture(pathOf(good)), x + 60, y, 0.8), room.write(`× ${count}`, x + 215, y, 88))
    })
    const button = room.show(game.picture('done'), 960, 985)

    const { seconds } = levels[level]
    // The last 0 stays to be seen, too.
    const round = useRound(room.life, { seconds: () => seconds + 1, over: leave })
    room.caption = () => `倒计时：${Math.max(0, seconds - round.passed.value)} S`
    round.start()
    const target = room.touch(button, '确定', leave)

    async function leave() {
      round.stop()
      target.off = true
      await room.move(sheet, { y: 1700, duration: 0.5, ease: 'power1.in' })
      game.leave()
      buy(level, purchase)
    }
  }

  function buy(level: Level, purchase: Purchase) {
    const { room } = game.open(shelfRoom, { back, done, again() {
      purchase.clear()
      show()
    } })
    showTitle(room)
    const watch = room.life.stopwatch()
    const passed = ref(0)
    const measure = () => passed.value = Math.min(longest, Math.round(watch() / 10) / 100)
    const stop = room.life.every(100, measure)
    room.caption = () => `计时器：${passed.value.toFixed(2)} S`

    const counts = purchase.shelf.map((good, at) => {
      const take = (change: 1 | -1) => () => {
        purchase.take(good, change)
        show()
      }
      const onShelf = room.show(game.picture(pathOf(good)), 290 + at % 3 * 320, 270 + Math.floor(at / 3) * 270)
      room.touch(onShelf, goods[good], take(1))
      const [x, y] = [1240 + at % 2 * 290, 300 + Math.floor(at / 2) * 128]
      room.show(game.picture(pathOf(good)), x, y, 0.5)
      room.touch(room.show(game.picture('less'), x + 155, y), `减少${goods[good]}`, take(-1))
      return { good, text: room.write('', x + 85, y, 50) }
    })
    show()

    function show() {
      for (const { good, text } of counts) {
        text.text = String(purchase.taken(good))
        text.alpha = purchase.taken(good) ? 1 : 0.35
      }
    }

    function done() {
      stop()
      measure()
      const { isRight } = purchase
      if (isRight) {
        keepTime(level, passed.value)
        showRecords()
      }
      else {
        room.page = () => h(WantedList, { wanted: purchase.wanted })
      }
      game.finish({
        look: 'classroom',
        value: isRight ? 'victory' : 'fail',
        message: isRight ? `本次用时${passed.value.toFixed(2)}s 最快用时 ${recordOf(level)}` : undefined,
        menu: back,
        again() {
          back()
          void learn(level)
        },
      })
    }
  }
}
