/** 摩天轮 (Ferris wheel): the child hears the beads of a number rod by rod, and taps the cabin with this number. */
import type { MiniGame } from './miniGame'
import { Container } from 'pixi.js'
import { pickRandom } from '@/utils/random'
import { createSpokenBeadPhrases } from '../rules'
import { showGrowingCard } from './miniGame'

const wheelCentre = { x: 1079, y: 552 }
const wheelRadius = 360
const housePosition = { x: 1710, y: 830 }
const doorPosition = { x: housePosition.x, y: housePosition.y + 108 }
const animals = ['cattle', 'duck', 'frog', 'monkey', 'mouse', 'pig', 'sheep', 'snake']

export const ferriswheel: MiniGame = {
  choiceCount: 8,
  createSpokenPhrases: createSpokenBeadPhrases,
  rightAnswerSound: 'win',
  answerSoundDelay: 1000,
  createScene(game, room, choose) {
    room.addPicture(game.getPicture('stand'), wheelCentre.x, wheelCentre.y + 230)
    const wheel = room.addPicture(game.getPicture('wheel'), wheelCentre.x, wheelCentre.y)
    const hub = room.addPicture(game.getPicture('hub'), wheelCentre.x, wheelCentre.y)
    // The hub starts with the dark texture. It is kept here so that the timer can switch back to
    // it.
    const [darkTexture, litTexture] = [hub.texture, game.getPicture('hubLit')]
    room.life.runEvery(333, () => hub.texture = hub.texture === litTexture ? darkTexture : litTexture)

    // The index of a cabin is also the index of its choice. Text and label stay empty until
    // `showChoices` fills them.
    const cabins = Array.from({ length: 8 }, (_, index) => {
      const view = room.view.addChild(new Container())
      view.addChild(room.addPicture(game.getPicture('cabin'), 0, 0))
      const text = view.addChild(room.addText('', 0, 0, 50))
      return { view, text, target: room.addTapTarget(view, '', () => choose(index)) }
    })
    /** Moves the cabins with the wheel. The cabins themselves aren't rotated, so that the numbers stay upright. */
    function moveCabins() {
      cabins.forEach(({ view }, index) => {
        // Neighbouring cabins are 45° apart. Cabin 0 starts at 3 * 45° = 135°, which is at the
        // lower left because y grows downwards: about (824, 807).
        const angle = wheel.rotation + (index + 3) * Math.PI / 4
        view.position.set(wheelCentre.x + wheelRadius * Math.cos(angle), wheelCentre.y + wheelRadius * Math.sin(angle))
      })
    }
    // A tap target has its own position and doesn't follow its view, so the position is copied.
    const updateTapTargets = () => cabins.forEach(({ view: { x, y }, target }) => Object.assign(target, { x, y }))
    // The cabins must be moved first, because the tap targets copy their positions. Otherwise all
    // targets would start at the origin.
    moveCabins()
    updateTapTargets()
    // A full turn ends at the angle where the next one starts, so the repetition is seamless. The
    // animation never ends and must not be awaited.
    void room.animate(wheel, { rotation: 2 * Math.PI, duration: 105, ease: 'none', repeat: -1, onUpdate: moveCabins })
    // Every 300 ms is often enough: in this time, a cabin moves by less than the width of a finger.
    room.life.runEvery(300, updateTapTargets)

    room.addPicture(game.getPicture('house'), housePosition.x, housePosition.y)
    const gate = room.addPicture(game.getPicture('gate'), doorPosition.x, housePosition.y + 9)
    // With the anchor at the top edge, the gate is pulled up when its height shrinks.
    gate.anchor.y = 0
    const elephant = room.addPicture(game.getPicture('elephant'), 330, 800)

    return {
      showChoices: choices => choices.forEach((choice, index) => {
        const { text, target } = cabins[index]!
        text.text = target.label = choice
        // Up to 7 characters keep the size of 50. Longer numbers shrink to fit the cabin: 9
        // characters get 360 / 9 = 40.
        text.style.fontSize = Math.min(50, 360 / choice.length)
      }),
      async playAnswerAnimation(_, isRight) {
        // Not awaited: the gate is still opening when the elephant reacts and the card appears
        // after one second.
        void room.animate(gate.scale, { y: 0.1, duration: 1.3, ease: 'none' })
        await room.life.wait(1000)
        elephant.texture = game.getPicture(isRight ? 'elephantHappy' : 'elephantCry')
        await showGrowingCard(room, game.getPicture(`card_${isRight ? pickRandom(animals) : 'cry'}`), doorPosition, wheelCentre, { duration: 3, ease: 'elastic.out(1, 0.6)' })
        // Closes the gate again for the next question.
        gate.scale = 1
        elephant.texture = game.getPicture('elephant')
      },
    }
  },
}
