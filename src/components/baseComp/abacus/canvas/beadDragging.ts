import type { AbacusBoard } from './abacusBoard'
import type { CanvasStage } from '@/composables/canvasStage'
import type { Lifetime } from '@/utils/lifetime'
import { findBeadsMovedByDrag } from '@/utils/abacus/beads'
import { getBeadYPositions } from '@/utils/abacus/canvasGeometry'
import { clampToRange } from '@/utils/stepper'

/** Duration of the animation that moves a released bead to its final position, in seconds. */
const snapDuration = 0.3

/** Elastic easing: the bead swings at the start and at the end of its move. */
function easeElastic(progress: number): number {
  const swing = (t: number) => 2 ** (-10 * t) * Math.sin((t - 0.1125) * 2 * Math.PI / 0.45)
  const t = progress * 2
  return t < 1 ? -swing(1 - t) / 2 : 1 + swing(t - 1) / 2
}

interface BeadDrag {
  rod: number
  bead: number
  hasMoved: boolean
}

/**
 * Lets the user drag beads while `canDrag` returns true, also on several rods at the same time. Returns a function that
 * ends all drags.
 */
export function enableBeadDragging(board: AbacusBoard, stage: CanvasStage, life: Lifetime, canDrag: () => boolean): () => void {
  const dragsByPointer = new Map<number, BeadDrag>()
  /** For each rod whose released bead still moves to its final position: a function that stops this animation. */
  const snapAnimations = new Map<number, () => void>()

  const isRodMoving = (rod: number) => snapAnimations.has(rod) || [...dragsByPointer.values()].some(drag => drag.rod === rod)

  function startDrag(event: PointerEvent) {
    if (!canDrag() || event.button !== 0)
      return
    const found = board.findNearestBead(stage.toDrawingUnits(event))
    if (!found || isRodMoving(found.rod))
      return
    stage.host.setPointerCapture(event.pointerId)
    dragsByPointer.set(event.pointerId, { ...found, hasMoved: false })
  }

  function handlePointerMove(event: PointerEvent) {
    const point = stage.toDrawingUnits(event)
    const drag = dragsByPointer.get(event.pointerId)
    if (drag) {
      moveBeads(board, drag, point.y)
      drag.hasMoved = true
    }
    else {
      stage.host.style.cursor = canDrag() && board.findNearestBead(point) ? 'pointer' : ''
    }
  }

  function releaseBead({ pointerId }: PointerEvent) {
    const drag = dragsByPointer.get(pointerId)
    dragsByPointer.delete(pointerId)
    if (drag?.hasMoved)
      snapAnimations.set(drag.rod, snapBead(board, stage, drag, () => snapAnimations.delete(drag.rod)))
  }

  const { signal } = life
  stage.host.addEventListener('pointerdown', startDrag, { signal })
  stage.host.addEventListener('pointermove', handlePointerMove, { signal })
  // Unlike `pointerup`, this event is also fired when the system cancels a touch.
  stage.host.addEventListener('lostpointercapture', releaseBead, { signal })

  return () => {
    dragsByPointer.clear()
    snapAnimations.forEach(stopAnimation => stopAnimation())
    snapAnimations.clear()
  }
}

/** Moves the dragged bead to the height `y`, but not out of its range. Other beads in its way move too. */
function moveBeads(board: AbacusBoard, { rod, bead: draggedBead }: BeadDrag, y: number) {
  const { digit, beads } = board.rods[rod]!
  const { rest, set } = getBeadYPositions(board.geometry, draggedBead)
  const newY = clampToRange(y, { min: Math.min(rest, set), max: Math.max(rest, set) })
  const distance = newY - beads[draggedBead]!.y
  for (const bead of findBeadsMovedByDrag(digit, draggedBead))
    beads[bead]!.y += distance
}

/**
 * Sets the new digit of the rod and moves the released bead to the nearer end of its range. Returns a function that
 * stops the animation.
 */
function snapBead(board: AbacusBoard, stage: CanvasStage, { rod, bead }: BeadDrag, onFinish: () => void): () => void {
  const { digit, beads } = board.rods[rod]!
  const { y } = beads[bead]!
  const { rest, set } = getBeadYPositions(board.geometry, bead)
  const isNearBeam = Math.abs(y - set) < Math.abs(y - rest)
  const drawBeads = board.startMove(rod, getDigitAfterDrag(digit, bead, isNearBeam))
  const isAtFinalPosition = y === rest || y === set
  const duration = isAtFinalPosition ? 0 : snapDuration
  let elapsed = 0
  const stopAnimation = stage.runEveryFrame((seconds) => {
    elapsed += seconds
    if (elapsed < duration)
      return drawBeads(easeElastic(elapsed / duration))
    drawBeads(1)
    stopAnimation()
    onFinish()
  })
  return stopAnimation
}

function getDigitAfterDrag(digit: number, bead: number, isBeadAtBeam: boolean): number {
  const earthCount = digit % 5
  if (bead === 0)
    return isBeadAtBeam ? earthCount + 5 : earthCount
  const newEarthCount = isBeadAtBeam ? Math.max(earthCount, bead) : Math.min(earthCount, bead - 1)
  return digit - earthCount + newEarthCount
}
