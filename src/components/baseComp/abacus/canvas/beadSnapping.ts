import type { AbacusBoard } from './abacusBoard'
import type { CanvasStage } from '@/composables/canvasStage'
import { getBeadYPositions } from '@/utils/abacus/canvasGeometry'

/** Duration of the animation in seconds. */
const snapDuration = 0.3

/** Elastic easing: the bead swings at the start and at the end of its move. */
function easeElastic(progress: number): number {
  const swing = (t: number) => 2 ** (-10 * t) * Math.sin((t - 0.1125) * 2 * Math.PI / 0.45)
  const t = progress * 2
  return t < 1 ? -swing(1 - t) / 2 : 1 + swing(t - 1) / 2
}

/** Moves beads that the user has released to the nearer end of their range, at the beam (梁) or away from it. */
export class BeadSnapping {
  /** For each rod whose beads are moving: a function that stops them. */
  readonly #stopFunctions = new Map<number, () => void>()

  constructor(readonly board: AbacusBoard, readonly stage: CanvasStage) {}

  isRunning(rod: number): boolean {
    return this.#stopFunctions.has(rod)
  }

  /** Sets the new digit of the rod, and starts to move its beads to their final positions. */
  start({ rod, bead }: { rod: number, bead: number }): void {
    const { digit, beads } = this.board.rods[rod]!
    const { y } = beads[bead]!
    const { rest, set } = getBeadYPositions(this.board.geometry, bead)
    const isNearBeam = Math.abs(y - set) < Math.abs(y - rest)
    const drawBeads = this.board.startMove(rod, getDigitAfterDrag(digit, bead, isNearBeam))
    const isAtFinalPosition = y === rest || y === set
    const duration = isAtFinalPosition ? 0 : snapDuration

    let elapsed = 0
    const stopFrames = this.stage.runEveryFrame((secondsSinceLastFrame) => {
      elapsed += secondsSinceLastFrame
      if (elapsed < duration) {
        drawBeads(easeElastic(elapsed / duration))
        return
      }
      drawBeads(1)
      this.#stop(rod)
    })
    this.#stopFunctions.set(rod, stopFrames)
  }

  #stop(rod: number) {
    this.#stopFunctions.get(rod)?.()
    this.#stopFunctions.delete(rod)
  }

  stopAll(): void {
    this.#stopFunctions.forEach((_, rod) => this.#stop(rod))
  }
}

function getDigitAfterDrag(digit: number, bead: number, isBeadAtBeam: boolean): number {
  const earthCount = digit % 5
  if (bead === 0)
    return isBeadAtBeam ? earthCount + 5 : earthCount
  const newEarthCount = isBeadAtBeam ? Math.max(earthCount, bead) : Math.min(earthCount, bead - 1)
  return digit - earthCount + newEarthCount
}
