import type { Game } from '../kit/game'
import type { Size } from './rules'
import { useRound } from '@/composables/useRound'
import { clock } from '../kit/clock'
import { roomWidth } from '../kit/plan'
import { homeRoom, tableRoom } from './rooms'
import { Table } from './rules'

/** The upper edge and the height of the table. The elapsed time is shown above the table. */
const [tableTop, tableHeight] = [95, 960]

export async function play(game: Game): Promise<void> {
  await game.load(game.life, 'schulte/img/a0.json', homeRoom.ground, tableRoom.ground)
  game.open(homeRoom, { size3: () => openTable(3), size4: () => openTable(4), size5: () => openTable(5), close: game.close })

  function openTable(size: Size) {
    void game.audio.sound('gong')
    const goBack = () => game.leave()
    const { room } = game.open(tableRoom, { back: goBack, close: game.close })
    const round = useRound(room.life, {})
    room.caption = () => clock(round.passed.value)
    round.start()

    const table = new Table(size)
    const cellSize = tableHeight / size
    table.numbers.forEach((number, index) => {
      const x = roomWidth / 2 + (index % size - (size - 1) / 2) * cellSize
      const y = tableTop + (Math.floor(index / size) + 0.5) * cellSize
      const sprite = room.show(game.picture(`number${number}`), x, y, (cellSize - 16) / 200)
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
        game.finish({ value: 'victory', menu: goBack, again() {
          goBack()
          openTable(size)
        } })
      })
      room.appear(sprite, index * 0.015)
    })
  }
}
