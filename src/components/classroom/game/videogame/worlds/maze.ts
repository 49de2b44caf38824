/** 迷宫: a number is shown in digits, and the way to its beads leads to a lollipop. */
import type { World } from './world'
import { Container } from 'pixi.js'

const start = { x: 161, y: 500 }
/** Where the ways lead into the maze, and their boxes. */
const ways = [{ x: 676, y: 230, boxY: 290 }, { x: 669, y: 422, boxY: 482 }, { x: 667, y: 653, boxY: 713 }, { x: 667, y: 853, boxY: 913 }]
const boxX = 1493

export const maze: World = {
  choices: 4,
  question: { as: 'digits', x: 700, y: 85, width: 440, height: 130 },
  abacuses: [285, 485, 705, 910].map(y => ({ x: 1756, y, width: 310, height: 170 })),
  wideAbacuses: [255, 475, 695, 915].map(y => ({ x: 1445, y, width: 930, height: 214 })),
  clip: 'win',
  delay: 4500,
  build(game, room) {
    const boxes = ways.map(({ boxY }) => {
      const view = room.view.addChild(new Container({ x: boxX, y: boxY, scale: 0.8 }))
      const put = (name: string, y: number) => view.addChild(room.show(game.picture(name), 0, y))
      return { view, sweet: put('lollipop', -14), box: put('box', 0), lid: put('boxLid', -68) }
    })
    const elephant = room.show(game.picture('elephant'), start.x, start.y)

    const walker = room.view.addChild(new Container({ visible: false }))
    const legs = [-62, -22, 22, 60].map((x, i) => {
      const leg = walker.addChild(room.show(game.picture('leg'), x, 58))
      leg.tint = i % 2 ? 0xFFFFFF : 0xD0D8E8
      leg.anchor.y = 0.14
      return leg
    })
    walker.addChild(room.show(game.picture('walker'), 0, 0))
    /** For two seconds. */
    const stride = () => legs.forEach((leg, i) => {
      leg.rotation = i % 2 ? 0.35 : -0.35
      void room.move(leg, { rotation: -leg.rotation, duration: 0.3, ease: 'sine.inOut', yoyo: true, repeat: 6 })
    })

    return {
      async act(at, isRight) {
        const { x, y, boxY } = ways[at]!
        const { view, sweet, lid } = boxes[at]!
        elephant.visible = false
        Object.assign(walker, { ...start, visible: true })
        stride()
        await room.move(walker, { x, y, duration: 1, ease: 'none' })
        await room.move(walker, { x: 1330, duration: 1, ease: 'none' })

        room.view.addChild(view)
        void room.move(view.scale, { x: 1.5, y: 1.5, duration: 2, ease: 'back.inOut' })
        await room.move(view, { x: 960, y: 540, duration: 2, ease: 'back.inOut' })
        sweet.visible = isRight
        void room.move(sweet, { y: -110, duration: 1.8, ease: 'back.out' })
        await room.move(lid, { x: -150, y: -80, rotation: -0.8, duration: 1.8, ease: 'power2.out' })

        walker.visible = false
        Object.assign(elephant, { x: walker.x, y, visible: true, texture: game.picture(isRight ? 'elephantHappy' : 'elephantCry') })
        await room.life.wait(2000)

        sweet.y = -14
        Object.assign(lid, { x: 0, y: -68, rotation: 0 })
        Object.assign(view, { x: boxX, y: boxY, scale: 0.8 })
        Object.assign(elephant, { ...start, texture: game.picture('elephant') })
      },
    }
  },
}
