/** 小象打怪兽 (elephant and monster): the child hears a number and taps its abacus. A right answer hits the monster. */
import type { MiniGame } from './miniGame'
import { Container, Graphics } from 'pixi.js'
import { calculateMonsterHealthPercent, createSpokenNumberPhrases, questionCount } from '../rules'

const healthBarWidth = 596

export const findfriend: MiniGame = {
  choiceCount: 4,
  createSpokenPhrases: createSpokenNumberPhrases,
  choiceBoxes: [268, 729, 1191, 1652].map(x => ({ x, y: 285, width: 427, height: 187 })),
  wideChoiceBoxes: [250, 470].flatMap(y => [488, 1432].map(x => ({ x, y, width: 930, height: 214 }))),
  rightAnswerSound: 'wudong',
  answerSoundDelay: 1000,
  createScene(game, room) {
    // The beam of light goes from the elephant's wand to the monster. It is added first, so that it is behind both.
    const beam = room.addPicture(game.getPicture('beam'), 615, 845)
    Object.assign(beam, { rotation: -0.14, visible: false })
    beam.anchor.x = 0
    const elephant = room.addPicture(game.getPicture('elephant'), 440, 836)
    const monster = room.addPicture(game.getPicture('monster'), 1420, 780)
    room.startFloating(monster, -16, 1)

    const healthBar = room.view.addChild(new Container({ x: 1120, y: 430 }))
    healthBar.addChild(new Graphics().roundRect(0, 0, healthBarWidth + 4, 60, 20).fill('#5A2420'))
    const remainingHealth = healthBar.addChild(new Graphics().roundRect(2, 2, healthBarWidth, 56, 20).fill('#D62923'))
    const percentText = healthBar.addChild(room.addText('100%', 540, 30, 38, '#FFFFFF'))
    let hitCount = 0

    return {
      async playAnswerAnimation(_, isRight) {
        if (isRight) {
          const percent = calculateMonsterHealthPercent(++hitCount)
          percentText.text = `${percent}%`
          void room.animate(remainingHealth.scale, { x: percent / 100, duration: 0.5 })
          beam.visible = true
          beam.scale.x = 0.1
          void room.animate(beam.scale, { x: 1, duration: 0.25 })
        }
        monster.texture = game.getPicture(isRight ? 'monsterHit' : 'monsterLaugh')
        elephant.texture = game.getPicture(isRight ? 'elephant' : 'elephantCry')
        await room.life.wait(2000)
        beam.visible = false
        // After the last hit, the monster is defeated and must not look healthy again.
        if (hitCount === questionCount)
          return
        monster.texture = game.getPicture('monster')
        elephant.texture = game.getPicture('elephant')
      },
    }
  },
}
