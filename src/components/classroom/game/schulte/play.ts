import type { Game } from '../kit/game'
import type { Size } from './rules'
import { useRound } from '@/composables/useRound'
import { clock } from '../kit/clock'
import { roomWidth } from '../kit/plan'
import { homeRoom, tableRoom } from './rooms'
import { Table } from './rules'

/** Of the whole table, below the clock. */
const [top, height] = [95, 960]

export async function play(game: Game) {
  await game.load(game.life, 'schulte/img/a0.json', homeRoom.ground, tableRoom.ground)
  game.open(homeRoom, { size3: () => begin(3), size4: () => begin(4), size5: () => begin(5), close: game.close })

  function begin(size: Size) {
    void game.audio.sound('gong')
    const back = () => game.leave()
    const { room } = game.open(tableRoom, { back, close: game.close })
    const round = useRound(room.life, {})
    room.caption = () => clock(round.passed.value)
    round.start()

    const table = new Table(size)
    const pitch = height / size
    table.numbers.forEach((number, at) => {
      const x = roomWidth / 2 + (at % size - (size - 1) / 2) * pitch
      const y = top + (Math.floor(at / size) + 0.5) * pitch
      const sprite = room.show(game.picture(`number${number}`), x, y, (pitch - 16) / 200)
      const target = room.touch(sprite, String(number), () => {
        const isNext = table.find(number)
        void game.audio.sound(isNext ? 'burii' : 'no')
        if (!isNext)
          return room.shake(sprite)
        target.off = true
        void room.move(sprite, { alpha: 0.35, duration: 0.2 })
        if (!table.isWon)
          return
        round.stop()
        game.finish({ value: 'victory', menu: back, again() {
          back()
          begin(size)
        } })
      })
      room.appear(sprite, at * 0.015)
    })
  }
}
