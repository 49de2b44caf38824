/**
 * Generates add-subtract questions in two steps. First, the number of digits and the sign of each operand (stroke) are
 * planned, and one operand is chosen to practise the formula. Then, the digits are chosen so that this is possible.
 *
 * This application uses the module only for questions with a single number, and to check whether such a question is
 * possible. Screens of other editions also generate longer questions with it.
 */
import type { FormulaRule } from '../formulaRule'
import type { PlannedOperand } from './planOperands'
import { chunk, sum } from 'es-toolkit'
import { mergeFmsInput } from '../formulaRule'
import { assertEqualDigitCountsAllowed, assertMixedDigitCountsAllowed } from './checkDigitCounts'
import { DeadEndError } from './generateOperand'
import { generateOperandGroup } from './generateOperandGroup'
import { allPlannedRules } from './plannedRules'
import { planOperands } from './planOperands'

export class FormulasBase {
  /** Position of the practised formula in the list of rules, from 1. */
  readonly formulasTestId: number
  /** The practised formula. */
  readonly mainFms: FormulaRule
  /** The rules whose moves may be used in all operands. */
  readonly FmsSequence: readonly FormulaRule[]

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
    // Operands such as 444 are taught only up to the formula "-4=-10+6". If the list contains "-6=-10+4", all formulas
    // after "-4=-10+6" are replaced by "-4=-10+6".
    const firstUntaughtIndex = formulasConfig.findIndex(rule => rule.cfg?.formulasType === 'b10' && rule.inputF.some(entry => entry.n.includes(-6)))
    this.formulasTestId = sameNum && firstUntaughtIndex > 0 && formulasTestId >= firstUntaughtIndex ? firstUntaughtIndex - 1 : formulasTestId
    this.mainFms = formulasConfig[this.formulasTestId - 1]!

    // A carry formula uses the moves of another formula type, `subOrder`. So only the rules up to the end of that type
    // are allowed.
    const subOrder = this.mainFms.cfg?.subOrder
    const lastIndex = subOrder ? formulasConfig.map(rule => rule.cfg?.formulasType).lastIndexOf(subOrder) : -1
    this.FmsSequence = formulasConfig.slice(0, lastIndex < 0 ? this.formulasTestId : lastIndex + 1)
  }

  /** Number of digits to generate for each operand. 1 if this digit is repeated afterwards. */
  protected get generatedDigits() {
    return this.sameNum ? 1 : this.digits
  }

  /** Generates the operands of one question. Throws an error if the request is impossible or 5 attempts fail. */
  protected generatePlannedOperands(): number[] {
    for (let attempt = 0; attempt < 5; attempt++) {
      const operands = this.#generateOperands(this.buildStrokeSetting())
      if (sum(operands) > 0)
        return operands
    }
    throw new Error('尝试出题 出题失败超过次数限制')
  }

  /** Plans the size and sign of each operand. Throws an error if the formula can't be practised with this request. */
  buildStrokeSetting(): PlannedOperand[] {
    const { param2, strokes, generatedDigits, mainFms: { cfg } } = this
    const mixedDigitCounts = param2?.length ? param2 : undefined
    if (mixedDigitCounts)
      assertMixedDigitCountsAllowed(cfg ?? {}, mixedDigitCounts)
    else
      assertEqualDigitCountsAllowed(cfg ?? {}, strokes, generatedDigits)
    return planOperands(cfg, mixedDigitCounts ?? Array.from<number>({ length: strokes }).fill(generatedDigits))
  }

  /** Returns an empty list if no operands are found for a group. */
  #generateOperands(plan: PlannedOperand[]) {
    const operands: number[] = []
    for (const group of chunk(plan, 4)) {
      const groupOperands = this.#tryGroup(group, sum(operands))
      if (!groupOperands)
        return []
      operands.push(...groupOperands)
    }
    return operands
  }

  #tryGroup(group: PlannedOperand[], total: number) {
    for (let attempt = 0; attempt < 3; attempt++) {
      try {
        return this.genStrokes(group, total).questions
      }
      catch (error) {
        if (!(error instanceof DeadEndError))
          throw error
      }
    }
  }

  /** Generates up to four operands. Returns them with the new total. Throws `DeadEndError` if the attempt fails. */
  genStrokes(group: readonly PlannedOperand[], currentSum: number): { questions: number[], currentSum: number } {
    const { cfg, inputF } = this.mainFms
    const questions = generateOperandGroup({
      cfg,
      practisedMoves: inputF,
      taughtMoves: mergeFmsInput(this.FmsSequence),
      onesRodMoves: cfg?.preDigitGroup && mergeFmsInput(cfg.preDigitGroup),
    }, group, currentSum)
    return { questions, currentSum: currentSum + sum(questions) }
  }
}
