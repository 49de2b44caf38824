/** 恐龙蛋: a number is shown as beads, and a little dinosaur sits in the egg that bears it. */
import type { World } from './world'
import { showCard } from './world'

export const shooting_games: World = {
  choices: 4,
  question: { as: 'beads', x: 790, y: 150, width: 651, height: 234 },
  clip: 'win',
  delay: 3200,
  build(game, room, choose) {
    const mother = room.show(game.picture('dinosaur'), 1731, 767)
    const eggs = [250, 628, 989, 1361].map((x, at) => {
      const y = 654
      // The broken egg waits behind the whole one.
      room.show(game.picture(`shell${at + 1}`), x, y)
      const cap = room.show(game.picture(`cap${at + 1}`), x, y)
      const whole = room.show(game.picture(`egg${at + 1}`), x, y)
      room.show(game.picture('plate'), x, y + 265)
      return { whole, cap, text: room.write('', x, y + 265, 60), target: room.touch(whole, '', () => choose(at)) }
    })

    return {
      offer: choices => choices.forEach((choice, at) => {
        const { text, target } = eggs[at]!
        text.text = target.label = choice
        text.style.fontSize = Math.min(60, 500 / choice.length)
      }),
      async act(at, isRight) {
        const { whole, cap } = eggs[at]!
        const { x, y } = cap
        whole.visible = false
        void room.move(cap, { x: x + 50, y: y - 70, rotation: 0.4, duration: 1.17 })
        await room.life.wait(1300)
        mother.texture = game.picture(isRight ? 'dinosaurHappy' : 'dinosaurCry')
        await showCard(room, game.picture(isRight ? 'card_dinosaur' : 'card_snake'), whole, { x: 960, y: 600 }, { duration: 1.9, ease: 'power3.inOut' })
        whole.visible = true
        Object.assign(cap, { x, y, rotation: 0 })
        mother.texture = game.picture('dinosaur')
      },
    }
  },
}
