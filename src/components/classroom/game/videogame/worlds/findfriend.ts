/** 小象打怪兽: the child hears a number and taps the abacus that shows it. Each right answer hits the monster. */
import type { World } from './world'
import { Container, Graphics } from 'pixi.js'
import { health, questionCount, readNumber } from '../rules'

const healthBarWidth = 596

export const findfriend: World = {
  choices: 4,
  read: readNumber,
  abacuses: [268, 729, 1191, 1652].map(x => ({ x, y: 285, width: 427, height: 187 })),
  wideAbacuses: [250, 470].flatMap(y => [488, 1432].map(x => ({ x, y, width: 930, height: 214 }))),
  clip: 'wudong',
  delay: 1000,
  build(game, room) {
    // The beam of light goes from the elephant's wand to the monster. It is added first, so that it is behind both.
    const beam = room.show(game.picture('beam'), 615, 845)
    Object.assign(beam, { rotation: -0.14, visible: false })
    beam.anchor.x = 0
    const elephant = room.show(game.picture('elephant'), 440, 836)
    const monster = room.show(game.picture('monster'), 1420, 780)
    room.float(monster, -16, 1)

    const healthBar = room.view.addChild(new Container({ x: 1120, y: 430 }))
    healthBar.addChild(new Graphics().roundRect(0, 0, healthBarWidth + 4, 60, 20).fill('#5A2420'))
    const remainingHealth = healthBar.addChild(new Graphics().roundRect(2, 2, healthBarWidth, 56, 20).fill('#D62923'))
    const percentText = healthBar.addChild(room.write('100%', 540, 30, 38, '#FFFFFF'))
    let hitCount = 0

    return {
      async act(_, isRight) {
        if (isRight) {
          const percent = health(++hitCount)
          percentText.text = `${percent}%`
          void room.move(remainingHealth.scale, { x: percent / 100, duration: 0.5 })
          beam.visible = true
          beam.scale.x = 0.1
          void room.move(beam.scale, { x: 1, duration: 0.25 })
        }
        monster.texture = game.picture(isRight ? 'monsterHit' : 'monsterLaugh')
        elephant.texture = game.picture(isRight ? 'elephant' : 'elephantCry')
        await room.life.wait(2000)
        beam.visible = false
        // After the last hit, the monster is defeated and must not look healthy again.
        if (hitCount === questionCount)
          return
        monster.texture = game.picture('monster')
        elephant.texture = game.picture('elephant')
      },
    }
  },
}
