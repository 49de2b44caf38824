/** The abacuses that are drawn on a canvas. Loaded when the first of them is shown. */
import type { Geometry } from '@/utils/abacus/geometry'
import type { Fingering, MoveStep } from '@/utils/abacus/plan'
import type { BeadSkin } from '@/utils/abacus/settings'
import type { Lifetime } from '@/utils/lifetime'
import { borrowStage } from '@/composables/useStage'
import { Clock } from '@/utils/abacus/clock'
import { strokeOf } from '@/utils/abacus/stroke'
import { storage } from '@/utils/storage'
import { Board } from './board'
import { dragBeads } from './drag'
import { Hands, loadHands } from './hands'

/** An abacus whose beads are moved by hand, while `draggable` allows it. */
export async function showAbacus(life: Lifetime, host: HTMLElement, geometry: Geometry, draggable = () => true) {
  const stage = await borrowStage(life, host, geometry)
  const board = stage.root.addChild(new Board(geometry, stage))
  const letGo = dragBeads(board, stage, life, draggable)
  return {
    stage,
    board,
    letGo,
    dress: (skin: BeadSkin) => board.dress(skin, storage.getItem('pageTheme') === 'light'),
    clear() {
      letGo()
      board.show(board.digits.map(() => 0))
    },
  }
}

interface Manner {
  /** Of one move. */
  seconds: number
  fingering: Fingering
  showsHands: boolean
}

/** An abacus that works a calculation by itself. */
export async function showDemonstration(life: Lifetime, host: HTMLElement, geometry: Geometry, draggable: () => boolean) {
  const handsLoaded = Promise.race([loadHands(), life.wait(5000)])
  const abacus = await showAbacus(life, host, geometry, draggable)
  const { stage, board, letGo } = abacus
  const hands = stage.root.addChild(new Hands())
  const clock = new Clock()
  let rest = () => {}

  return {
    ...abacus,
    clock,
    /** Also when they can't be loaded, or not soon; then the beads move by themselves. */
    handsLoaded,
    /** Makes the moves of one step; ends when the beads have arrived. */
    async make(moves: MoveStep, { seconds, fingering, showsHands }: Manner) {
      if (showsHands)
        moves.forEach(({ rod, num, hand }) => hands.begin(rod, hand, strokeOf(board.digits[rod]!, num, hand, fingering), seconds))
      const slides = moves.map(({ rod, num }) => board.move(rod, num))
      rest = stage.everyFrame(passed => clock.tick(passed))
      await clock.run(seconds, (progress, passed) => {
        slides.forEach(slide => slide(progress))
        hands.advance(progress, passed)
      })
      hands.hide()
      rest()
    },
    /** Ends whatever moves beads, the clock or a finger; they arrive at once. */
    stop() {
      clock.clear()
      rest()
      letGo()
      hands.hide()
      board.show(board.digits)
    },
  }
}
