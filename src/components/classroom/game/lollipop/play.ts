import type { Sprite } from 'pixi.js'
import type { Game } from '../shared/game'
import type { Difficulty, Level } from './rules'
import { randomNumBoth } from '@/utils/randomNumbers'
import { getGridCell } from '../shared/grid'
import { homeRoom, levelRooms, shellRoom } from './rooms'
import { getCellIndexes, levels, pickRandomStepCount, planRandomShellSwaps } from './rules'

export async function startGame(game: Game, difficulty: Difficulty = 'difficulties'): Promise<void> {
  await game.loadPictures('lollipop/img/a0.json', homeRoom.background)
  const goBack = () => game.closeRoom()
  game.openRoom(homeRoom, { play: openLevelRoom, close: game.closeGame })

  function openLevelRoom() {
    const tapHandlers = levels[difficulty].map((level, index) => [`level${index + 1}`, () => startLevel(level)])
    game.openRoom(levelRooms[difficulty], { ...Object.fromEntries(tapHandlers), back: goBack, close: game.closeGame })
  }

  async function startLevel(level: Level) {
    const { room } = game.openRoom(shellRoom, { back: goBack, close: game.closeGame })
    const { life } = room
    const cells = getCellIndexes(level).map(index => getGridCell(index, level))
    const firstPearlIndex = randomNumBoth(0, cells.length - 1)
    /** The shells in the order of their cells. The order changes in each step. */
    let shells = cells.map(({ x, y, width }, index) => {
      const texture = game.getPicture(index === firstPearlIndex ? 'pearl' : 'closed')
      return room.addPicture(texture, x, y, width / texture.width)
    })
    const pearlShell = shells[firstPearlIndex]!

    await life.wait(2000)
    pearlShell.texture = game.getPicture('closed')
    const stepCount = pickRandomStepCount()
    for (let step = 0; step < stepCount; step++) {
      await life.wait(level.stepSeconds * 1000)
      const previousIndexes = planRandomShellSwaps(level, shells.indexOf(pearlShell), stepCount)
      shells = previousIndexes.map(previousIndex => shells[previousIndex]!)
      shells.forEach((shell, index) => previousIndexes[index] !== index && void room.animate(shell, { x: cells[index]!.x, y: cells[index]!.y, duration: level.stepSeconds, ease: 'power1.out', overwrite: true }))
    }
    await life.wait(level.stepSeconds * 1000)

    const targets = shells.map((shell, index) => {
      shell.position.copyFrom(cells[index]!)
      return room.addTapTarget(shell, `第${index + 1}个贝壳`, () => openShell(shell))
    })

    async function openShell(shell: Sprite) {
      targets.forEach(target => target.isDisabled = true)
      const isRight = shell === pearlShell
      shell.texture = game.getPicture(isRight ? 'pearl' : 'empty')
      await life.wait(1800)
      game.showResult({ value: isRight ? 'victory' : 'fail', menu: goBack, again() {
        goBack()
        void startLevel(level)
      } })
    }
  }
}
