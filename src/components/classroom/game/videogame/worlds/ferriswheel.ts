/** 摩天轮: the beads of a number are read rod by rod, and the number is in one of the cabins. */
import type { World } from './world'
import { Container } from 'pixi.js'
import { pick } from '@/utils/random'
import { readRods } from '../rules'
import { showCard } from './world'

const hub = { x: 1079, y: 552 }
const radius = 360
const house = { x: 1710, y: 830 }
const door = { x: house.x, y: house.y + 108 }
const riders = ['cattle', 'duck', 'frog', 'monkey', 'mouse', 'pig', 'sheep', 'snake']

export const ferriswheel: World = {
  choices: 8,
  read: readRods,
  clip: 'win',
  delay: 1000,
  build(game, room, choose) {
    room.show(game.picture('stand'), hub.x, hub.y + 230)
    const wheel = room.show(game.picture('wheel'), hub.x, hub.y)
    const light = room.show(game.picture('hub'), hub.x, hub.y)
    // The dark texture is taken from the sprite before the blinking starts, since the timer
    // replaces it.
    const [dark, lit] = [light.texture, game.picture('hubLit')]
    room.life.every(333, () => light.texture = light.texture === lit ? dark : lit)

    const cabins = Array.from({ length: 8 }, (_, at) => {
      const view = room.view.addChild(new Container())
      view.addChild(room.show(game.picture('cabin'), 0, 0))
      const text = view.addChild(room.write('', 0, 0, 50))
      return { view, text, target: room.touch(view, '', () => choose(at)) }
    })
    /** They hang upright, however far the wheel has turned. */
    function hang() {
      cabins.forEach(({ view }, at) => {
        // Cabins are 45 degrees apart. Cabin 0 starts at 135 degrees, which is the lower left
        // because y grows downwards: about x 824, y 807.
        const angle = wheel.rotation + (at + 3) * Math.PI / 4
        view.position.set(hub.x + radius * Math.cos(angle), hub.y + radius * Math.sin(angle))
      })
    }
    // Copies the positions that `hang` has set, so `hang` must run first.
    const follow = () => cabins.forEach(({ view: { x, y }, target }) => Object.assign(target, { x, y }))
    hang()
    follow()
    // The cabins aren't children of the wheel, so each update has to place them again. One turn
    // takes 105 seconds, which moves a cabin about 22 pixels per second.
    void room.move(wheel, { rotation: 2 * Math.PI, duration: 105, ease: 'none', repeat: -1, onUpdate: hang })
    // The wheel moves less than a finger is wide meanwhile.
    room.life.every(300, follow)

    room.show(game.picture('house'), house.x, house.y)
    const gate = room.show(game.picture('gate'), door.x, house.y + 9)
    // With the anchor at the top edge, shrinking the gate's height pulls it upwards like a
    // shutter.
    gate.anchor.y = 0
    const elephant = room.show(game.picture('elephant'), 330, 800)

    return {
      offer: choices => choices.forEach((choice, at) => {
        const { text, target } = cabins[at]!
        text.text = target.label = choice
        // Up to seven digits keep size 50; ten digits get 36.
        text.style.fontSize = Math.min(50, 360 / choice.length)
      }),
      async act(_, isRight) {
        // Not awaited: the card sets off after 1 second, while the gate is still opening for
        // another 0.3 seconds.
        void room.move(gate.scale, { y: 0.1, duration: 1.3, ease: 'none' })
        await room.life.wait(1000)
        elephant.texture = game.picture(isRight ? 'elephantHappy' : 'elephantCry')
        await showCard(room, game.picture(`card_${isRight ? pick(riders) : 'cry'}`), door, hub, { duration: 3, ease: 'elastic.out(1, 0.6)' })
        // The gate closes only after the card is done. An earlier reset would be overwritten by
        // the opening animation.
        gate.scale = 1
        elephant.texture = game.picture('elephant')
      },
    }
  },
}
