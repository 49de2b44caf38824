import type { Sprite } from 'pixi.js'
import type { Game } from '../kit/game'
import type { Difficulty, Level } from './rules'
import { randomNumBoth } from '@/utils/randomNumbers'
import { cell } from '../kit/grid'
import { homeRoom, levelRooms, shellRoom } from './rooms'
import { drawSteps, levels, mix, places } from './rules'

export async function play(game: Game, difficulty: Difficulty = 'difficulties'): Promise<void> {
  await game.load(game.life, 'lollipop/img/a0.json', homeRoom.ground)
  const goBack = () => game.leave()
  game.open(homeRoom, { play: openLevelRoom, close: game.close })

  function openLevelRoom() {
    const tapHandlers = levels[difficulty].map((level, index) => [`level${index + 1}`, () => startLevel(level)])
    game.open(levelRooms[difficulty], { ...Object.fromEntries(tapHandlers), back: goBack, close: game.close })
  }

  async function startLevel(level: Level) {
    const { room } = game.open(shellRoom, { back: goBack, close: game.close })
    const { life } = room
    const cells = places(level).map(index => cell(index, level))
    const firstPearlIndex = randomNumBoth(0, cells.length - 1)
    /** The shells in the order of their cells. The order changes in each step. */
    let shells = cells.map(({ x, y, width }, index) => {
      const texture = game.picture(index === firstPearlIndex ? 'pearl' : 'closed')
      return room.show(texture, x, y, width / texture.width)
    })
    const pearlShell = shells[firstPearlIndex]!

    await life.wait(2000)
    pearlShell.texture = game.picture('closed')
    const stepCount = drawSteps()
    for (let step = 0; step < stepCount; step++) {
      await life.wait(level.seconds * 1000)
      const previousIndexes = mix(level, shells.indexOf(pearlShell), stepCount)
      shells = previousIndexes.map(previousIndex => shells[previousIndex]!)
      shells.forEach((shell, index) => previousIndexes[index] !== index && void room.move(shell, { x: cells[index]!.x, y: cells[index]!.y, duration: level.seconds, ease: 'power1.out', overwrite: true }))
    }
    await life.wait(level.seconds * 1000)

    const targets = shells.map((shell, index) => {
      shell.position.copyFrom(cells[index]!)
      return room.touch(shell, `第${index + 1}个贝壳`, () => openShell(shell))
    })

    async function openShell(shell: Sprite) {
      targets.forEach(target => target.off = true)
      const isRight = shell === pearlShell
      shell.texture = game.picture(isRight ? 'pearl' : 'empty')
      await life.wait(1800)
      game.finish({ value: isRight ? 'victory' : 'fail', menu: goBack, again() {
        goBack()
        void startLevel(level)
      } })
    }
  }
}
