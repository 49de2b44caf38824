/** 恐龙蛋 (dinosaur eggs): the child sees a number as beads and taps its egg. A small dinosaur is in the right egg. */
import type { MiniGame } from './miniGame'
import { showGrowingCard } from './miniGame'

export const shooting_games: MiniGame = {
  choiceCount: 4,
  questionBox: { format: 'beads', x: 790, y: 150, width: 651, height: 234 },
  rightAnswerSound: 'win',
  answerSoundDelay: 3200,
  createScene(game, room, choose) {
    const mother = room.addPicture(game.getPicture('dinosaur'), 1731, 767)
    const eggs = [250, 628, 989, 1361].map((x, index) => {
      const y = 654
      // The broken egg consists of a shell and a cap. The whole egg covers both until it is hidden.
      room.addPicture(game.getPicture(`shell${index + 1}`), x, y)
      const cap = room.addPicture(game.getPicture(`cap${index + 1}`), x, y)
      const wholeEgg = room.addPicture(game.getPicture(`egg${index + 1}`), x, y)
      room.addPicture(game.getPicture('plate'), x, y + 265)
      return { wholeEgg, cap, text: room.addText('', x, y + 265, 60), target: room.addTapTarget(wholeEgg, '', () => choose(index)) }
    })

    return {
      showChoices: choices => choices.forEach((choice, index) => {
        const { text, target } = eggs[index]!
        text.text = target.label = choice
        text.style.fontSize = Math.min(60, 500 / choice.length)
      }),
      async playAnswerAnimation(choiceIndex, isRight) {
        const { wholeEgg, cap } = eggs[choiceIndex]!
        const { x, y } = cap
        wholeEgg.visible = false
        void room.animate(cap, { x: x + 50, y: y - 70, rotation: 0.4, duration: 1.17 })
        await room.life.wait(1300)
        mother.texture = game.getPicture(isRight ? 'dinosaurHappy' : 'dinosaurCry')
        await showGrowingCard(room, game.getPicture(isRight ? 'card_dinosaur' : 'card_snake'), wholeEgg, { x: 960, y: 600 }, { duration: 1.9, ease: 'power3.inOut' })
        wholeEgg.visible = true
        Object.assign(cap, { x, y, rotation: 0 })
        mother.texture = game.getPicture('dinosaur')
      },
    }
  },
}
