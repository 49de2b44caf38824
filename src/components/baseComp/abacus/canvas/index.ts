/** The abacuses that are drawn on a canvas. This module is lazy-loaded, because it needs the large graphics library. */
import type { CanvasStage } from '@/composables/canvasStage'
import type { BeadSkin } from '@/utils/abacus/abacusSettings'
import type { Fingering, MoveStep } from '@/utils/abacus/beadMoves'
import type { AbacusGeometry } from '@/utils/abacus/canvasGeometry'
import type { Lifetime } from '@/utils/lifetime'
import { createCanvasStage } from '@/composables/canvasStage'
import { getFingerMovement } from '@/utils/abacus/fingerMovement'
import { storage } from '@/utils/storage'
import { AbacusBoard } from './abacusBoard'
import { enableBeadDragging } from './beadDragging'
import { AnimatedHands, loadHandAnimations } from './hands'

export interface DraggableAbacus {
  stage: CanvasStage
  board: AbacusBoard
  endDrags: () => void
  loadPictures: (skin: BeadSkin) => Promise<void>
  /** Shows other beads. If their pictures can't be loaded, the abacus keeps the old pictures. */
  changeSkin: (skin: BeadSkin) => void
  /** Ends all drags and sets all rods to 0. */
  resetRods: () => void
}

/** Shows an abacus in `host`. The user can drag the beads while `canDrag` returns true. */
export async function showDraggableAbacus(life: Lifetime, host: HTMLElement, geometry: AbacusGeometry, canDrag = () => true): Promise<DraggableAbacus> {
  const stage = await createCanvasStage(life, host, geometry)
  const board = stage.root.addChild(new AbacusBoard(geometry, stage))
  const endDrags = enableBeadDragging(board, stage, life, canDrag)
  const loadPictures = (skin: BeadSkin) => board.loadPictures(skin, storage.getItem('pageTheme') === 'light')
  return {
    stage,
    board,
    endDrags,
    loadPictures,
    changeSkin: skin => void loadPictures(skin).catch(() => {}),
    resetRods() {
      endDrags()
      board.showDigits(board.digits.map(() => 0))
    },
  }
}

interface MoveOptions {
  /** Duration of one step. */
  seconds: number
  fingering: Fingering
  showsHands: boolean
}

export interface DemonstrationAbacus extends DraggableAbacus {
  /** Pauses or continues the demonstration, also between two steps. */
  setPaused: (isPaused: boolean) => void
  /** Resolves after 5 s at the latest, even if the hands can't be loaded. The beads then move without hands. */
  handsLoaded: Promise<void>
  /** Animates the moves of one step. Resolves when the beads have reached their new positions. */
  animateStep: (moves: MoveStep, options: MoveOptions) => Promise<void>
  /** Stops the demonstration and all drags. The beads jump to the positions of the current digits. */
  stop: () => void
}

/** Shows an abacus that can demonstrate a calculation with animated hands. */
export async function showDemonstrationAbacus(life: Lifetime, host: HTMLElement, geometry: AbacusGeometry, canDrag: () => boolean): Promise<DemonstrationAbacus> {
  const handsLoaded = Promise.race([loadHandAnimations(), life.wait(5000)])
  const abacus = await showDraggableAbacus(life, host, geometry, canDrag)
  const { stage, board, endDrags } = abacus
  const hands = stage.root.addChild(new AnimatedHands())
  let isPaused = false
  let stopFrames = () => {}

  return {
    ...abacus,
    setPaused: newValue => void (isPaused = newValue),
    handsLoaded,
    async animateStep(moves: MoveStep, { seconds, fingering, showsHands }: MoveOptions) {
      if (showsHands && stage.canDrawMeshes)
        moves.forEach(({ rod, num, hand }) => hands.startMovement(rod, hand, getFingerMovement(board.digits[rod]!, num, hand, fingering), seconds))
      const drawFunctions = moves.map(({ rod, num }) => board.startMove(rod, num))
      let elapsedSeconds = 0
      await new Promise<void>((finish) => {
        stopFrames = stage.runEveryFrame((frameSeconds) => {
          if (isPaused)
            return
          elapsedSeconds += frameSeconds
          const progress = Math.min(1, elapsedSeconds / seconds)
          drawFunctions.forEach(drawBeads => drawBeads(progress))
          hands.advance(progress, frameSeconds)
          if (progress === 1)
            finish()
        })
      })
      hands.hide()
      stopFrames()
    },
    stop() {
      isPaused = false
      stopFrames()
      endDrags()
      hands.hide()
      board.showDigits(board.digits)
    },
  }
}
