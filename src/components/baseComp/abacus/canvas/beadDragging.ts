import type { AbacusBoard } from './abacusBoard'
import type { CanvasStage } from '@/composables/canvasStage'
import type { Lifetime } from '@/utils/lifetime'
import { findBeadsMovedByDrag } from '@/utils/abacus/beads'
import { getBeadYPositions } from '@/utils/abacus/canvasGeometry'

/** Duration of the animation that moves a released bead to its final position, in seconds. */
const snapDuration = 0.3

/** Elastic easing: the bead swings at the start and at the end of its move. */
function easeElastic(progress: number): number {
  const swing = (t: number) => 2 ** (-10 * t) * Math.sin((t - 0.1125) * 2 * Math.PI / 0.45)
  const t = progress * 2
  return t < 1 ? -swing(1 - t) / 2 : 1 + swing(t - 1) / 2
}

interface BeadDrag {
  /**
   * Id of the pointer that holds the bead. Undefined after the release, while the bead moves to its final position. The
   * rod accepts no new drag until then.
   */
  pointerId?: number
  rod: number
  bead: number
  hasMoved?: boolean
  /** Stops the animation that follows the release. */
  stopAnimation?: () => void
}

/**
 * Lets the user drag beads while `canDrag` returns true, also on several rods at the same time. Returns a function that
 * ends all drags.
 */
export function enableBeadDragging(board: AbacusBoard, stage: CanvasStage, life: Lifetime, canDrag: () => boolean): () => void {
  const dragsByRod = new Map<number, BeadDrag>()
  const findDrag = (pointer: number) => [...dragsByRod.values()].find(drag => drag.pointerId === pointer)

  function startDrag(event: PointerEvent) {
    const found = canDrag() && event.button === 0 && board.findNearestBead(stage.toDrawingUnits(event))
    if (!found || dragsByRod.has(found.rod))
      return
    stage.host.setPointerCapture(event.pointerId)
    dragsByRod.set(found.rod, { ...found, pointerId: event.pointerId })
  }

  function moveBeads(event: PointerEvent) {
    const drag = findDrag(event.pointerId)
    const point = stage.toDrawingUnits(event)
    if (!drag) {
      stage.host.style.cursor = canDrag() && board.findNearestBead(point) ? 'pointer' : ''
      return
    }
    const { digit, beads } = board.rods[drag.rod]!
    const { rest, set } = getBeadYPositions(board.geometry, drag.bead)
    const distance = Math.min(Math.max(point.y, Math.min(rest, set)), Math.max(rest, set)) - beads[drag.bead]!.y
    findBeadsMovedByDrag(digit, drag.bead).forEach(bead => beads[bead]!.y += distance)
    drag.hasMoved = true
  }

  function releaseBead({ pointerId }: PointerEvent) {
    const drag = findDrag(pointerId)
    if (!drag)
      return
    if (!drag.hasMoved)
      return endDrag(drag)
    drag.pointerId = undefined
    const { y } = board.rods[drag.rod]!.beads[drag.bead]!
    const drawBeads = board.startMove(drag.rod, getDigitAfterDrag(drag))
    // Skip the animation if the bead already is at its final position.
    let elapsed = Object.values(getBeadYPositions(board.geometry, drag.bead)).includes(y) ? snapDuration : 0
    drag.stopAnimation = stage.runEveryFrame((seconds) => {
      elapsed += seconds
      drawBeads(elapsed < snapDuration ? easeElastic(elapsed / snapDuration) : 1)
      if (elapsed >= snapDuration)
        endDrag(drag)
    })
  }

  /** The released bead moves to the nearer end of its range. Returns the digit that the rod then shows. */
  function getDigitAfterDrag({ rod, bead }: BeadDrag): number {
    const { digit, beads } = board.rods[rod]!
    const { rest, set } = getBeadYPositions(board.geometry, bead)
    const isNearBeam = (beads[bead]!.y - (rest + set) / 2) * (set - rest) > 0
    const earthCount = digit % 5
    if (bead === 0)
      return earthCount + (isNearBeam ? 5 : 0)
    return digit - earthCount + (isNearBeam ? Math.max(earthCount, bead) : Math.min(earthCount, bead - 1))
  }

  function endDrag(drag: BeadDrag) {
    drag.stopAnimation?.()
    dragsByRod.delete(drag.rod)
  }

  const { signal } = life
  stage.host.addEventListener('pointerdown', startDrag, { signal })
  stage.host.addEventListener('pointermove', moveBeads, { signal })
  // Unlike `pointerup`, this event is also fired when the system cancels a touch.
  stage.host.addEventListener('lostpointercapture', releaseBead, { signal })

  return () => dragsByRod.forEach(endDrag)
}
