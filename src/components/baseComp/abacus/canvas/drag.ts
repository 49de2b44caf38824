import type { FederatedPointerEvent } from 'pixi.js'
import type { Board } from './board'
import type { Stage } from '@/composables/useStage'
import { pushed } from '@/utils/abacus/beads'
import { Clock } from '@/utils/abacus/clock'
import { heights } from '@/utils/abacus/geometry'

const snapTime = 0.3

/** Swings out of its old place and into the new one. */
function elastic(progress: number) {
  const swing = (t: number) => 2 ** (-10 * t) * Math.sin((t - 0.1125) * 2 * Math.PI / 0.45)
  const t = progress * 2
  return t < 1 ? -swing(1 - t) / 2 : 1 + swing(t - 1) / 2
}

/** Lets a finger move the beads as on a real abacus: one bead at a time, with those it pushes. The result lets go of it. */
export function dragBeads(board: Board, stage: Stage, allowed: () => boolean): () => void {
  const clock = new Clock()
  let held: { pointer: number, rod: number, bead: number, group?: number[] } | undefined
  let rest = () => {}

  function move({ pointerId, global }: FederatedPointerEvent) {
    if (held?.pointer !== pointerId)
      return
    const { digit, beads } = board.rods[held.rod]!
    const ends = Object.values(heights(board.geometry, held.bead))
    const y = Math.min(Math.max(board.toLocal(global).y, Math.min(...ends)), Math.max(...ends))
    const way = y - beads[held.bead]!.y
    held.group = pushed(digit, held.bead)
    held.group.forEach(bead => beads[bead]!.y += way)
    stage.draw()
  }

  async function release({ pointerId }: FederatedPointerEvent) {
    if (held?.pointer !== pointerId)
      return
    const { rod, bead, group } = held
    if (!group) {
      held = undefined
      return
    }
    // Nobody holds the bead any more, but until it rests no other one can be taken.
    held.pointer = Number.NaN
    const { digit, beads } = board.rods[rod]!
    const { rest: away, set } = heights(board.geometry, bead)
    const counts = (beads[bead]!.y - (away + set) / 2) * (set - away) > 0
    const ones = digit % 5
    const next = bead ? digit - ones + (counts ? Math.max(ones, bead) : Math.min(ones, bead - 1)) : ones + (counts ? 5 : 0)
    const settle = board.move(rod, next)
    if (beads[bead]!.y !== away && beads[bead]!.y !== set) {
      rest = stage.everyFrame(seconds => clock.tick(seconds))
      await clock.run(snapTime, progress => settle(elastic(progress)))
      rest()
    }
    settle(1)
    stage.draw()
    held = undefined
  }

  board.rods.forEach(({ beads }, rod) => beads.forEach((sprite, bead) => {
    sprite.eventMode = 'static'
    sprite.cursor = 'pointer'
    sprite.on('pointerdown', ({ pointerId }) => {
      if (allowed())
        held ??= { pointer: pointerId, rod, bead }
    })
  }))
  // Heard once, not by every bead.
  board.eventMode = 'static'
  board.on('globalpointermove', move)
  board.on('pointerup', release)
  board.on('pointerupoutside', release)

  return () => {
    clock.clear()
    rest()
    held = undefined
  }
}
