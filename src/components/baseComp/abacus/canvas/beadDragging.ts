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

/** Begins when the user touches a bead. Ends when the released bead has reached its final position. */
interface BeadDrag {
  rod: number
  bead: number
  /** Undefined after the release. */
  pointerId?: number
  hasMoved: boolean
  /** Stops the animation that moves the released bead to its final position. */
  stopSnapping?: () => void
}

/**
 * Lets the user drag beads while `canDrag` returns true, also on several rods at the same time. Returns a function that
 * ends all drags.
 */
export function enableBeadDragging(board: AbacusBoard, stage: CanvasStage, life: Lifetime, canDrag: () => boolean): () => void {
  const dragsByRod = new Map<number, BeadDrag>()
  const findDrag = (pointerId: number) => [...dragsByRod.values()].find(drag => drag.pointerId === pointerId)

  function endDrag(drag: BeadDrag) {
    drag.stopSnapping?.()
    dragsByRod.delete(drag.rod)
  }

  function startDrag(event: PointerEvent) {
    if (!canDrag() || event.button !== 0)
      return
    const found = board.findNearestBead(stage.toDrawingUnits(event))
    if (!found || dragsByRod.has(found.rod))
      return
    stage.host.setPointerCapture(event.pointerId)
    dragsByRod.set(found.rod, { ...found, pointerId: event.pointerId, hasMoved: false })
  }

  function handlePointerMove(event: PointerEvent) {
    const point = stage.toDrawingUnits(event)
    const drag = findDrag(event.pointerId)
    if (drag) {
      moveBeads(board, drag, point.y)
      drag.hasMoved = true
    }
    else {
      stage.host.style.cursor = canDrag() && board.findNearestBead(point) ? 'pointer' : ''
    }
  }

  function releaseBead({ pointerId }: PointerEvent) {
    const drag = findDrag(pointerId)
    if (!drag)
      return
    if (!drag.hasMoved)
      return endDrag(drag)
    drag.pointerId = undefined
    const drawNextFrame = startSnapping(board, drag)
    drag.stopSnapping = stage.runEveryFrame((seconds) => {
      const hasArrived = drawNextFrame(seconds)
      if (hasArrived)
        endDrag(drag)
    })
  }

  const { signal } = life
  stage.host.addEventListener('pointerdown', startDrag, { signal })
  stage.host.addEventListener('pointermove', handlePointerMove, { signal })
  // Unlike `pointerup`, this event is also fired when the system cancels a touch.
  stage.host.addEventListener('lostpointercapture', releaseBead, { signal })

  return () => dragsByRod.forEach(endDrag)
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
 * Sets the new digit of the rod. Returns a function that moves the released bead a little further to the nearer end of
 * its range, and returns whether it has arrived there.
 */
function startSnapping(board: AbacusBoard, { rod, bead }: BeadDrag): (secondsSinceLastFrame: number) => boolean {
  const { digit, beads } = board.rods[rod]!
  const { y } = beads[bead]!
  const { rest, set } = getBeadYPositions(board.geometry, bead)
  const isNearBeam = Math.abs(y - set) < Math.abs(y - rest)
  const drawBeads = board.startMove(rod, getDigitAfterDrag(digit, bead, isNearBeam))
  const isAtFinalPosition = y === rest || y === set
  const duration = isAtFinalPosition ? 0 : snapDuration
  let elapsed = 0
  return (secondsSinceLastFrame) => {
    elapsed += secondsSinceLastFrame
    const hasArrived = elapsed >= duration
    drawBeads(hasArrived ? 1 : easeElastic(elapsed / duration))
    return hasArrived
  }
}

function getDigitAfterDrag(digit: number, bead: number, isBeadAtBeam: boolean): number {
  const earthCount = digit % 5
  if (bead === 0)
    return isBeadAtBeam ? earthCount + 5 : earthCount
  const newEarthCount = isBeadAtBeam ? Math.max(earthCount, bead) : Math.min(earthCount, bead - 1)
  return digit - earthCount + newEarthCount
}
