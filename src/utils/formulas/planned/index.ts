/**
 * Generates add-subtract questions in two steps. First, the number of digits and the sign of each operand (stroke) are
 * planned, and one operand is chosen to practise the formula. Then, the digits are chosen so that this is possible.
 *
 * This application uses the module only for questions with a single number, and to check whether such a question is
 * possible. Screens of other editions also generate longer questions with it.
 */
import type { AddSubtractRequest } from '../addSubtract/operandSettings'
import type { FormulaRule } from '../formulaRule'
import type { PlannedOperand } from './planOperands'
import type { PracticeMoves } from './regularMoves'
import { chunk, sum } from 'es-toolkit'
import { mergeFmsInput } from '../formulaRule'
import { assertEqualDigitCountsAllowed, assertMixedDigitCountsAllowed } from './checkDigitCounts'
import { DeadEndError, retryAfterDeadEnd } from './deadEnd'
import { generateOperandGroup } from './generateOperandGroup'
import { allPlannedRules } from './plannedRules'
import { planOperands } from './planOperands'

/**
 * Operands such as 444 aren't practised with "-6=-10+4", the formula before it and all later formulas. Returns the
 * position of the last possible formula instead of these.
 */
function limitPositionForRepeatedDigits(rules: readonly FormulaRule[], position: number): number {
  const minusSixIndex = rules.findIndex(({ cfg, inputF }) =>
    cfg?.formulasType === 'b10' && inputF.some(({ n }) => n.includes(-6)))
  if (minusSixIndex < 1)
    return position
  // Positions are counted from 1, so the formula before "-6=-10+4" has this position.
  const firstExcludedPosition = minusSixIndex
  return Math.min(position, firstExcludedPosition - 1)
}

/** Returns the rules whose moves may be used in questions for the formula at `position`, from 1. */
function getAllowedRules(rules: readonly FormulaRule[], position: number): readonly FormulaRule[] {
  const subOrder = rules[position - 1]!.cfg?.subOrder
  const formulaTypes = rules.map(rule => rule.cfg?.formulasType)
  // A carry formula uses the moves of another formula type, `subOrder`. Later rules aren't allowed.
  if (subOrder && formulaTypes.includes(subOrder))
    return rules.slice(0, formulaTypes.lastIndexOf(subOrder) + 1)
  return rules.slice(0, position)
}

export class FormulasBase {
  /** Position of the practised formula in the list of rules, from 1. */
  readonly formulasTestId: number
  /** The practised formula. */
  readonly mainFms: FormulaRule
  /** The rules whose moves may be used in all operands. */
  readonly FmsSequence: readonly FormulaRule[]
  /** The operands to generate. Combines `digits`, `strokes`, `param2` and `sameNum`, which partly exclude each other. */
  protected readonly request: AddSubtractRequest
  /** How often each digit of the generated operands is repeated afterwards. 3 turns 4 into 444. */
  protected readonly digitRepetitions: number

  constructor(
    formulasTestId: number,
    readonly digits: number,
    readonly strokes: number,
    formulasConfig: readonly FormulaRule[] = allPlannedRules,
    /** Number of digits of each operand. If the list isn't empty, `digits` and `strokes` are ignored. */
    readonly param2?: readonly number[],
    /** 1: all digits of an operand are equal, such as 444. This isn't possible together with `param2`. */
    readonly sameNum: 0 | 1 = 0,
  ) {
    this.formulasTestId = sameNum ? limitPositionForRepeatedDigits(formulasConfig, formulasTestId) : formulasTestId
    this.mainFms = formulasConfig[this.formulasTestId - 1]!
    this.FmsSequence = getAllowedRules(formulasConfig, this.formulasTestId)

    const hasMixedDigitCounts = !!param2?.length
    const repeatsDigit = !!sameNum && !hasMixedDigitCounts
    this.digitRepetitions = repeatsDigit ? digits : 1
    this.request = hasMixedDigitCounts ? { type: 3, param2 } : { type: 1, strokes, digits: repeatsDigit ? 1 : digits }
  }

  /** Generates the operands of one question. Throws an error if the request is impossible or 5 attempts fail. */
  protected generatePlannedOperands(): number[] {
    return retryAfterDeadEnd(5, () => this.#generateOperands(this.buildStrokeSetting()))
  }

  /** Plans the size and sign of each operand. Throws an error if the formula can't be practised with this request. */
  buildStrokeSetting(): PlannedOperand[] {
    const { request, mainFms: { cfg } } = this
    if (request.type === 1) {
      assertEqualDigitCountsAllowed(cfg ?? {}, request.strokes, request.digits)
      return planOperands(cfg, Array.from<number>({ length: request.strokes }).fill(request.digits))
    }
    assertMixedDigitCountsAllowed(cfg ?? {}, request.param2)
    return planOperands(cfg, request.param2)
  }

  /** Generates the operands in groups of four. Throws `DeadEndError` if 3 attempts for a group fail. */
  #generateOperands(plan: PlannedOperand[]): number[] {
    const operands: number[] = []
    for (const group of chunk(plan, 4)) {
      const { questions } = retryAfterDeadEnd(3, () => this.genStrokes(group, sum(operands)))
      operands.push(...questions)
    }
    if (sum(operands) <= 0)
      throw new DeadEndError('总和必须大于0')
    return operands
  }

  /** Generates up to four operands. Returns them with the new total. Throws `DeadEndError` if the attempt fails. */
  genStrokes(group: readonly PlannedOperand[], currentSum: number): { questions: number[], currentSum: number } {
    const { cfg, inputF } = this.mainFms
    const practice: PracticeMoves = {
      cfg,
      practisedMoves: inputF,
      taughtMoves: mergeFmsInput(this.FmsSequence),
      onesRodMoves: cfg?.preDigitGroup && mergeFmsInput(cfg.preDigitGroup),
    }
    const questions = generateOperandGroup(practice, group, currentSum)
    return { questions, currentSum: currentSum + sum(questions) }
  }
}
