/** The abacuses that are drawn on a canvas. This module is lazy-loaded, because it needs the large graphics library. */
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

/** Shows an abacus in `host`. The user can drag the beads while `canDrag` returns true. */
export async function showAbacus(life: Lifetime, host: HTMLElement, geometry: Geometry, canDrag = () => true) {
  const stage = await borrowStage(life, host, geometry)
  const board = stage.root.addChild(new Board(geometry, stage))
  const endDrags = dragBeads(board, stage, life, canDrag)
  return {
    stage,
    board,
    letGo: endDrags,
    dress: (skin: BeadSkin) => board.dress(skin, storage.getItem('pageTheme') === 'light'),
    clear() {
      endDrags()
      board.show(board.digits.map(() => 0))
    },
  }
}

interface MoveOptions {
  /** Duration of one step. */
  seconds: number
  fingering: Fingering
  showsHands: boolean
}

/** Shows an abacus that can demonstrate a calculation with animated hands. */
export async function showDemonstration(life: Lifetime, host: HTMLElement, geometry: Geometry, canDrag: () => boolean) {
  const handsLoaded = Promise.race([loadHands(), life.wait(5000)])
  const abacus = await showAbacus(life, host, geometry, canDrag)
  const { stage, board, letGo: endDrags } = abacus
  const hands = stage.root.addChild(new Hands())
  const clock = new Clock()
  let stopFrames = () => {}

  return {
    ...abacus,
    clock,
    /** Resolves after 5 s at the latest, even if the hands can't be loaded. The beads then move without hands. */
    handsLoaded,
    /** Animates the moves of one step. Resolves when the beads have reached their new positions. */
    async make(moves: MoveStep, { seconds, fingering, showsHands }: MoveOptions) {
      if (showsHands)
        moves.forEach(({ rod, num, hand }) => hands.begin(rod, hand, strokeOf(board.digits[rod]!, num, hand, fingering), seconds))
      const drawFunctions = moves.map(({ rod, num }) => board.move(rod, num))
      stopFrames = stage.everyFrame(frameSeconds => clock.tick(frameSeconds))
      await clock.run(seconds, (progress, frameSeconds) => {
        drawFunctions.forEach(drawBeads => drawBeads(progress))
        hands.advance(progress, frameSeconds)
      })
      hands.hide()
      stopFrames()
    },
    /** Stops the demonstration and all drags. The beads jump to the positions of the current digits. */
    stop() {
      clock.clear()
      stopFrames()
      endDrags()
      hands.hide()
      board.show(board.digits)
    },
  }
}
