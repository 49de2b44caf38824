import type { AbacusBoard } from './abacusBoard'
import type { CanvasStage } from '@/composables/canvasStage'
import type { Lifetime } from '@/utils/lifetime'
import { findBeadsMovedByDrag } from '@/utils/abacus/beads'
import { getBeadYPositions } from '@/utils/abacus/canvasGeometry'
import { clampToRange } from '@/utils/stepper'
import { BeadSnapping } from './beadSnapping'

/** A bead that the user holds with a finger or with the mouse. */
interface HeldBead {
  rod: number
  bead: number
  hasMoved: boolean
}

/**
 * Lets the user drag beads while `canDrag` returns true, also on several rods at the same time. Returns a function that
 * ends all drags.
 */
export function enableBeadDragging(board: AbacusBoard, stage: CanvasStage, life: Lifetime, canDrag: () => boolean): () => void {
  const heldBeadsByPointer = new Map<number, HeldBead>()
  /** Moves each bead to its final position after the user has released it. */
  const snapping = new BeadSnapping(board, stage)

  function isRodInUse(rod: number): boolean {
    const heldBeads = [...heldBeadsByPointer.values()]
    return heldBeads.some(heldBead => heldBead.rod === rod) || snapping.isRunning(rod)
  }

  function holdBead(event: PointerEvent) {
    if (!canDrag() || event.button !== 0)
      return
    const found = board.findNearestBead(stage.toDrawingUnits(event))
    if (!found || isRodInUse(found.rod))
      return
    stage.host.setPointerCapture(event.pointerId)
    heldBeadsByPointer.set(event.pointerId, { ...found, hasMoved: false })
  }

  function handlePointerMove(event: PointerEvent) {
    const point = stage.toDrawingUnits(event)
    const heldBead = heldBeadsByPointer.get(event.pointerId)
    if (heldBead) {
      moveBeads(board, heldBead, point.y)
      heldBead.hasMoved = true
    }
    else {
      stage.host.style.cursor = canDrag() && board.findNearestBead(point) ? 'pointer' : ''
    }
  }

  function releaseBead({ pointerId }: PointerEvent) {
    const heldBead = heldBeadsByPointer.get(pointerId)
    heldBeadsByPointer.delete(pointerId)
    if (heldBead?.hasMoved)
      snapping.start(heldBead)
  }

  const { signal } = life
  stage.host.addEventListener('pointerdown', holdBead, { signal })
  stage.host.addEventListener('pointermove', handlePointerMove, { signal })
  // Unlike `pointerup`, this event is also fired when the system cancels a touch.
  stage.host.addEventListener('lostpointercapture', releaseBead, { signal })

  return () => {
    heldBeadsByPointer.clear()
    snapping.stopAll()
  }
}

/** Moves the held bead to the height `y`, but not out of its range. Other beads in its way move too. */
function moveBeads(board: AbacusBoard, { rod, bead: heldBead }: HeldBead, y: number) {
  const { digit, beads } = board.rods[rod]!
  const { rest, set } = getBeadYPositions(board.geometry, heldBead)
  const newY = clampToRange(y, { min: Math.min(rest, set), max: Math.max(rest, set) })
  const distance = newY - beads[heldBead]!.y
  for (const bead of findBeadsMovedByDrag(digit, heldBead))
    beads[bead]!.y += distance
}
