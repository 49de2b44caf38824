import type { Sprite } from 'pixi.js'
import type { Game } from '../kit/game'
import type { Difficulty, Level } from './rules'
import { randomNumBoth } from '@/utils/randomNumbers'
import { cell } from '../kit/grid'
import { homeRoom, levelRooms, shellRoom } from './rooms'
import { drawSteps, levels, mix, places } from './rules'

export async function play(game: Game, difficulty: Difficulty = 'difficulties') {
  await game.load(game.life, 'lollipop/img/a0.json', homeRoom.ground)
  const back = () => game.leave()
  game.open(homeRoom, { play: choose, close: game.close })

  function choose() {
    const starts = levels[difficulty].map((level, i) => [`level${i + 1}`, () => follow(level)])
    game.open(levelRooms[difficulty], { ...Object.fromEntries(starts), back, close: game.close })
  }

  async function follow(level: Level) {
    const { room } = game.open(shellRoom, { back, close: game.close })
    const { life } = room
    const spots = places(level).map(at => cell(at, level))
    const pearlAt = randomNumBoth(0, spots.length - 1)
    let lying = spots.map(({ x, y, width }, at) => {
      const texture = game.picture(at === pearlAt ? 'pearl' : 'closed')
      return room.show(texture, x, y, width / texture.width)
    })
    const pearl = lying[pearlAt]!

    await life.wait(2000)
    pearl.texture = game.picture('closed')
    const steps = drawSteps()
    for (let step = 0; step < steps; step++) {
      await life.wait(level.seconds * 1000)
      const from = mix(level, lying.indexOf(pearl), steps)
      lying = from.map(place => lying[place]!)
      lying.forEach((shell, at) => from[at] !== at && void room.move(shell, { x: spots[at]!.x, y: spots[at]!.y, duration: level.seconds, ease: 'power1.out', overwrite: true }))
    }
    await life.wait(level.seconds * 1000)

    const targets = lying.map((shell, at) => {
      shell.position.copyFrom(spots[at]!)
      return room.touch(shell, `第${at + 1}个贝壳`, () => open(shell))
    })

    async function open(shell: Sprite) {
      targets.forEach(target => target.off = true)
      const isRight = shell === pearl
      shell.texture = game.picture(isRight ? 'pearl' : 'empty')
      await life.wait(1800)
      game.finish({ value: isRight ? 'victory' : 'fail', menu: back, again() {
        back()
        void follow(level)
      } })
    }
  }
}
