import type { Board } from './board'
import type { Stage } from '@/composables/useStage'
import type { Lifetime } from '@/utils/lifetime'
import { pushed } from '@/utils/abacus/beads'
import { heights } from '@/utils/abacus/geometry'

const snapTime = 0.3

/** Swings out of its old place and into the new one. */
function elastic(progress: number) {
  const swing = (t: number) => 2 ** (-10 * t) * Math.sin((t - 0.1125) * 2 * Math.PI / 0.45)
  const t = progress * 2
  return t < 1 ? -swing(1 - t) / 2 : 1 + swing(t - 1) / 2
}

interface Hold {
  /** None once the bead is on its way to its place. Until it rests the rod takes no other finger. */
  pointer?: number
  rod: number
  bead: number
  moved?: boolean
  /** Ends its way there. */
  rest?: () => void
}

/** Lets fingers move beads as on a real abacus, each on a rod of its own: a bead takes those with it that it pushes. The result lets go of all. */
export function dragBeads(board: Board, stage: Stage, life: Lifetime, allowed: () => boolean): () => void {
  const holds = new Map<number, Hold>()
  const heldBy = (pointer: number) => [...holds.values()].find(hold => hold.pointer === pointer)

  function take(event: PointerEvent) {
    const found = allowed() && event.button === 0 && board.beadAt(stage.point(event))
    if (!found || holds.has(found.rod))
      return
    stage.host.setPointerCapture(event.pointerId)
    holds.set(found.rod, { ...found, pointer: event.pointerId })
  }

  function move(event: PointerEvent) {
    const hold = heldBy(event.pointerId)
    const point = stage.point(event)
    if (!hold) {
      stage.host.style.cursor = allowed() && board.beadAt(point) ? 'pointer' : ''
      return
    }
    const { digit, beads } = board.rods[hold.rod]!
    const { rest, set } = heights(board.geometry, hold.bead)
    const way = Math.min(Math.max(point.y, Math.min(rest, set)), Math.max(rest, set)) - beads[hold.bead]!.y
    pushed(digit, hold.bead).forEach(bead => beads[bead]!.y += way)
    hold.moved = true
  }

  function release({ pointerId }: PointerEvent) {
    const hold = heldBy(pointerId)
    if (!hold)
      return
    if (!hold.moved)
      return letGo(hold)
    hold.pointer = undefined
    const { y } = board.rods[hold.rod]!.beads[hold.bead]!
    const settle = board.move(hold.rod, digitAfter(hold))
    // What a finger has brought to its place already needn't swing.
    let passed = Object.values(heights(board.geometry, hold.bead)).includes(y) ? snapTime : 0
    hold.rest = stage.everyFrame((seconds) => {
      passed += seconds
      settle(passed < snapTime ? elastic(passed / snapTime) : 1)
      if (passed >= snapTime)
        letGo(hold)
    })
  }

  /** What a rod shows when the held bead has gone to the nearer end of its way. */
  function digitAfter({ rod, bead }: Hold) {
    const { digit, beads } = board.rods[rod]!
    const { rest, set } = heights(board.geometry, bead)
    const counts = (beads[bead]!.y - (rest + set) / 2) * (set - rest) > 0
    const ones = digit % 5
    if (bead === 0)
      return ones + (counts ? 5 : 0)
    return digit - ones + (counts ? Math.max(ones, bead) : Math.min(ones, bead - 1))
  }

  function letGo(hold: Hold) {
    hold.rest?.()
    holds.delete(hold.rod)
  }

  const { signal } = life
  stage.host.addEventListener('pointerdown', take, { signal })
  stage.host.addEventListener('pointermove', move, { signal })
  // Comes however a touch ends, also when the system takes it away.
  stage.host.addEventListener('lostpointercapture', release, { signal })

  return () => holds.forEach(letGo)
}
