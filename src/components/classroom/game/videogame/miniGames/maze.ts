/** 迷宫 (maze): the child sees a number in digits and taps its abacus. The right path leads to a lollipop. */
import type { MiniGame } from './miniGame'
import { Container } from 'pixi.js'

/**
 * Both elephants use this position: the standing one waits here, and the walking one starts here.
 */
const startPosition = { x: 161, y: 500 }
/** The entrance of each path through the maze, and the vertical position of the box at its end. */
const paths = [{ x: 676, y: 230, boxY: 290 }, { x: 669, y: 422, boxY: 482 }, { x: 667, y: 653, boxY: 713 }, { x: 667, y: 853, boxY: 913 }]
const boxX = 1493

export const maze: MiniGame = {
  choiceCount: 4,
  questionBox: { format: 'digits', x: 700, y: 85, width: 440, height: 130 },
  choiceBoxes: [285, 485, 705, 910].map(y => ({ x: 1756, y, width: 310, height: 170 })),
  wideChoiceBoxes: [255, 475, 695, 915].map(y => ({ x: 1445, y, width: 930, height: 214 })),
  rightAnswerSound: 'win',
  answerSoundDelay: 4500,
  createScene(game, room) {
    // The parts are added from back to front. The lollipop is behind the box and the lid, so it
    // stays hidden until it rises.
    const boxes = paths.map(({ boxY }) => {
      const view = room.view.addChild(new Container({ x: boxX, y: boxY, scale: 0.8 }))
      const addPart = (pictureName: string, y: number) => view.addChild(room.addPicture(game.getPicture(pictureName), 0, y))
      return { view, lollipop: addPart('lollipop', -14), box: addPart('box', 0), lid: addPart('boxLid', -68) }
    })
    const standingElephant = room.addPicture(game.getPicture('elephant'), startPosition.x, startPosition.y)

    const walkingElephant = room.view.addChild(new Container({ visible: false }))
    // The legs are added before the body, so that the body covers their upper ends. Every second
    // leg is darker.
    const legs = [-62, -22, 22, 60].map((x, index) => {
      const leg = walkingElephant.addChild(room.addPicture(game.getPicture('leg'), x, 58))
      leg.tint = index % 2 ? 0xFFFFFF : 0xD0D8E8
      // Moves the pivot near the top of the leg, so that it swings from the hip and not around its
      // middle.
      leg.anchor.y = 0.14
      return leg
    })
    walkingElephant.addChild(room.addPicture(game.getPicture('walker'), 0, 0))
    /** Swings the legs for about two seconds, which is the time that the elephant needs for its path. */
    const swingLegs = () => legs.forEach((leg, index) => {
      // Neighbouring legs start at opposite ends of the swing. The start value is set again on
      // each call, because 7 passes of 0.3 seconds leave a leg at the other end.
      leg.rotation = index % 2 ? 0.35 : -0.35
      void room.animate(leg, { rotation: -leg.rotation, duration: 0.3, ease: 'sine.inOut', yoyo: true, repeat: 6 })
    })

    return {
      async playAnswerAnimation(choiceIndex, isRight) {
        const { x, y, boxY } = paths[choiceIndex]!
        const { view, lollipop, lid } = boxes[choiceIndex]!
        standingElephant.visible = false
        Object.assign(walkingElephant, { ...startPosition, visible: true })
        swingLegs()
        // The elephant first walks to the entrance of the path and then straight to the right,
        // because the second animation leaves y unchanged. Each part takes one second.
        await room.animate(walkingElephant, { x, y, duration: 1, ease: 'none' })
        await room.animate(walkingElephant, { x: 1330, duration: 1, ease: 'none' })

        // Adding the box again moves it to the front, so that the other boxes and the elephant
        // don't cover it when it grows in the middle of the room.
        room.view.addChild(view)
        void room.animate(view.scale, { x: 1.5, y: 1.5, duration: 2, ease: 'back.inOut' })
        await room.animate(view, { x: 960, y: 540, duration: 2, ease: 'back.inOut' })
        // This must be set before the lid opens. After a wrong answer, the box turns out to be
        // empty.
        lollipop.visible = isRight
        void room.animate(lollipop, { y: -110, duration: 1.8, ease: 'back.out' })
        await room.animate(lid, { x: -150, y: -80, rotation: -0.8, duration: 1.8, ease: 'power2.out' })

        walkingElephant.visible = false
        // The standing elephant takes over at the place where the walking one stopped, at x = 1330
        // and the height of the path.
        Object.assign(standingElephant, { x: walkingElephant.x, y, visible: true, texture: game.getPicture(isRight ? 'elephantHappy' : 'elephantCry') })
        await room.life.wait(2000)

        // Puts all moved parts back, so that the next question starts with a closed box. The
        // visibility of the lollipop is set anew for each answer.
        lollipop.y = -14
        Object.assign(lid, { x: 0, y: -68, rotation: 0 })
        Object.assign(view, { x: boxX, y: boxY, scale: 0.8 })
        Object.assign(standingElephant, { ...startPosition, texture: game.getPicture('elephant') })
      },
    }
  },
}
