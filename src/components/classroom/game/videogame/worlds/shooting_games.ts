/** 恐龙蛋: the child sees a number as beads and taps the egg with this number. A small dinosaur is in the egg. */
import type { World } from './world'
import { showCard } from './world'

export const shooting_games: World = {
  choices: 4,
  question: { as: 'beads', x: 790, y: 150, width: 651, height: 234 },
  clip: 'win',
  delay: 3200,
  build(game, room, choose) {
    const mother = room.show(game.picture('dinosaur'), 1731, 767)
    const eggs = [250, 628, 989, 1361].map((x, index) => {
      const y = 654
      // The broken egg consists of a shell and a cap. The whole egg covers both until it is hidden.
      room.show(game.picture(`shell${index + 1}`), x, y)
      const cap = room.show(game.picture(`cap${index + 1}`), x, y)
      const wholeEgg = room.show(game.picture(`egg${index + 1}`), x, y)
      room.show(game.picture('plate'), x, y + 265)
      return { whole: wholeEgg, cap, text: room.write('', x, y + 265, 60), target: room.touch(wholeEgg, '', () => choose(index)) }
    })

    return {
      offer: choices => choices.forEach((choice, index) => {
        const { text, target } = eggs[index]!
        text.text = target.label = choice
        text.style.fontSize = Math.min(60, 500 / choice.length)
      }),
      async act(choiceIndex, isRight) {
        const { whole: wholeEgg, cap } = eggs[choiceIndex]!
        const { x, y } = cap
        wholeEgg.visible = false
        void room.move(cap, { x: x + 50, y: y - 70, rotation: 0.4, duration: 1.17 })
        await room.life.wait(1300)
        mother.texture = game.picture(isRight ? 'dinosaurHappy' : 'dinosaurCry')
        await showCard(room, game.picture(isRight ? 'card_dinosaur' : 'card_snake'), wholeEgg, { x: 960, y: 600 }, { duration: 1.9, ease: 'power3.inOut' })
        wholeEgg.visible = true
        Object.assign(cap, { x, y, rotation: 0 })
        mother.texture = game.picture('dinosaur')
      },
    }
  },
}
