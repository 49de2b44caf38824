import type { Game } from '../shared/game'
import type { TableSize } from './rules'
import { trackTimeAndLives } from '@/composables/trackTimeAndLives'
import { formatMinutesAndSeconds } from '../shared/formatTime'
import { roomWidth } from '../shared/roomLayout'
import { homeRoom, tableRoom } from './rooms'
import { NumberTable } from './rules'

/** The upper edge and the height of the table. The elapsed time is shown above the table. */
const [tableTop, tableHeight] = [95, 960]

export async function startGame(game: Game): Promise<void> {
  await game.loadPictures('schulte/img/a0.json', homeRoom.background, tableRoom.background)
  game.openRoom(homeRoom, { size3: () => openTable(3), size4: () => openTable(4), size5: () => openTable(5), close: game.closeGame })

  function openTable(size: TableSize) {
    game.playGong()
    const goBack = () => game.closeRoom()
    const { room } = game.openRoom(tableRoom, { back: goBack, close: game.closeGame })
    const round = trackTimeAndLives(room.life, {})
    room.getTimerText = () => formatMinutesAndSeconds(round.elapsedSeconds.value)
    round.startClock()

    const table = new NumberTable(size)
    const cellSize = tableHeight / size
    table.numbers.forEach((number, index) => {
      const x = roomWidth / 2 + (index % size - (size - 1) / 2) * cellSize
      const y = tableTop + (Math.floor(index / size) + 0.5) * cellSize
      const sprite = room.addPicture(game.getPicture(`number${number}`), x, y, (cellSize - 16) / 200)
      const target = room.addTapTarget(sprite, String(number), () => {
        const isNext = table.markAsFound(number)
        void game.audio.sound(isNext ? 'burii' : 'no')
        if (!isNext)
          return room.shake(sprite)
        target.isDisabled = true
        void room.animate(sprite, { alpha: 0.35, duration: 0.2 })
        if (!table.areAllNumbersFound)
          return
        round.stopClock()
        game.showResult({ value: 'victory', menu: goBack, again() {
          goBack()
          openTable(size)
        } })
      })
      room.popIn(sprite, index * 0.015)
    })
  }
}
