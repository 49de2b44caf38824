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
import { chunk, once, sum } from 'es-toolkit'
import { mergeFmsInput } from '../formulaRule'
import { assertEqualDigitCountsAllowed, assertMixedDigitCountsAllowed } from './checkDigitCounts'
import { DeadEndError, retryAfterDeadEnd } from './deadEnd'
import { generateOperandGroup } from './generateOperandGroup'
import { allPlannedRules } from './plannedRules'
import { planOperands } from './planOperands'
import { getAllowedRules, getRuleForRepeatedDigits } from './selectRules'

export class FormulasBase {
  /** Position of the practised formula in the list of rules, from 1. */
  readonly formulasTestId: number
  /** The practised formula. */
  readonly mainFms: FormulaRule
  /** The rules whose moves may be used in all operands. */
  readonly FmsSequence: readonly FormulaRule[]
  /** The operands to generate. */
  readonly request: AddSubtractRequest
  /** How often each digit of the generated operands is repeated afterwards. 3 turns 4 into 444. */
  readonly digitRepetitions: number = 1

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
    const requestedRule = formulasConfig[formulasTestId - 1]!
    this.mainFms = sameNum ? getRuleForRepeatedDigits(formulasConfig, requestedRule) : requestedRule
    this.formulasTestId = formulasConfig.indexOf(this.mainFms) + 1
    this.FmsSequence = getAllowedRules(formulasConfig, this.mainFms)

    if (param2?.length) {
      this.request = { type: 3, param2 }
    }
    else if (sameNum) {
      this.request = { type: 1, strokes, digits: 1 }
      this.digitRepetitions = digits
    }
    else {
      this.request = { type: 1, strokes, digits }
    }
  }

  /** Generates the operands of one question. Throws an error if the request is impossible or 5 attempts fail. */
  generatePlannedOperands(): number[] {
    return retryAfterDeadEnd(5, () => this.#generateFromPlan(this.buildStrokeSetting()))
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
  #generateFromPlan(plan: readonly PlannedOperand[]): number[] {
    const operands: number[] = []
    for (const group of chunk(plan, 4)) {
      const total = sum(operands)
      const { questions } = retryAfterDeadEnd(3, () => this.genStrokes(group, total))
      operands.push(...questions)
    }
    if (sum(operands) <= 0)
      throw new DeadEndError('总和必须大于0')
    return operands
  }

  /** Generates up to four operands. Returns them with the new total. Throws `DeadEndError` if the attempt fails. */
  genStrokes(group: readonly PlannedOperand[], currentSum: number): { questions: number[], currentSum: number } {
    const questions = generateOperandGroup(this.#getPracticeMoves(), group, currentSum)
    return { questions, currentSum: currentSum + sum(questions) }
  }

  /** The moves are merged when they are first needed, because merging is slow and `addSubtract` doesn't need them. */
  readonly #getPracticeMoves = once((): PracticeMoves => {
    const { cfg, inputF } = this.mainFms
    return {
      cfg,
      practisedMoves: inputF,
      taughtMoves: mergeFmsInput(this.FmsSequence),
      onesRodMoves: cfg?.preDigitGroup && mergeFmsInput(cfg.preDigitGroup),
    }
  })
}
