/**
 * Makes one chain of additions and subtractions the way it is worked on the abacus: stroke by stroke, from the highest
 * rod to the lowest, each digit out of the moves that the formulas taught so far allow.
 *
 * `course.ts` tells what has been taught. `practice.ts` and `plain.ts` draw the strokes of the two kinds of chains,
 * `draft.ts` works them on the rods, and `search.ts` throws away what misses its aim.
 */
import type { StrokeData, StrokeRequest, StrokeSetting } from './strokes'
import { courseOf } from './course'
import { plainChains } from './plain'
import { practisingChains } from './practice'
import { noTurns, search } from './search'
import { planStrokes } from './strokes'

export class NewFormulas {
  strokeSettings: readonly StrokeSetting[]
  /** The last chain that met its aim; empty when none was found. */
  strokeResult: readonly StrokeData[] = []
  /** The practised formula has to be at work more often than that. */
  displayCountTarget = 0

  // What the last search came to.
  /** The total of the last draft, accepted or not. */
  result = 0
  regenerateCount = 0
  /** How often the practised formula was at work. */
  displayCount = 0
  /** How often each digit was drawn. */
  numberCounter: readonly number[] = noTurns()

  readonly #course

  /**
   * With `enableFormulasFirst` the chain practises the rule at `formulasIndex` (from 1) of a teaching order.
   * Without it, the rule only bounds the moves, and the chain has `minusCountTarget` subtractions.
   */
  constructor(
    fOrderIndex: number,
    readonly formulasIndex: number,
    readonly param: StrokeRequest,
    readonly enableFormulasFirst = true,
    /** Negative: one appearance is enough, however long the chain. */
    displayCountTarget = 0,
    readonly minusCountTarget = -1,
  ) {
    this.#course = courseOf(fOrderIndex, formulasIndex, param.move)
    this.strokeSettings = planStrokes(param)
    if (displayCountTarget >= 0)
      this.setDisplayCountTarget(this.strokeSettings.length, param.type === 1 ? param.digits : 2)
  }

  get formulasSequence() { return this.#course.formulasSequence }
  get mainFormulas() { return this.#course.mainFormulas }
  get availableFormulasSequence() { return this.#course.availableFormulasSequence }
  get availableNumbers() { return this.#course.availableNumbers }

  setDisplayCountTarget(strokes: number, digits: number) {
    const short = digits < 2 ? strokes < 8 : strokes * digits < 16
    this.displayCountTarget = short || strokes > this.#course.needs.twiceUpTo ? 0 : 1
  }

  /** Draws a new chain into `strokeResult`. After too many misses `strokeResult` stays as it was. */
  getQA() {
    const kind = this.enableFormulasFirst
      ? practisingChains({ course: this.#course, request: this.param, displayTarget: this.displayCountTarget })
      : plainChains(this.#course, Math.max(this.minusCountTarget, 0))
    const { found, draft } = search(kind, this.param, this.strokeSettings, this.numberCounter)
    if (found)
      this.strokeResult = draft.strokes
    this.strokeSettings = draft.plan
    this.result = draft.strokes.at(-1)?.result ?? 0
    this.displayCount = draft.strokes.reduce((sum, { displayCount }) => sum + displayCount, 0)
    this.numberCounter = found ? draft.turns : noTurns()
    this.regenerateCount = draft.misses + Number(!found)
  }
}
