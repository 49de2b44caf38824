/**
 * Generates add-subtract questions in two steps. First, the number of digits and the sign of each operand (stroke) are
 * planned, and one operand is chosen to practise the formula. Then, the digits are chosen so that this is possible.
 *
 * This application uses the module only for questions with a single number, and to check whether such a question is
 * possible. Screens of other editions also generate longer questions with it.
 */
import type { FormulaRule } from '../formulaRule'
import type { PracticeMoves } from './generateOperandGroup'
import type { PlannedOperand } from './planOperands'
import { chunk, sum } from 'es-toolkit'
import { mergeFmsInput } from '../formulaRule'
import { assertEqualDigitCountsAllowed, assertMixedDigitCountsAllowed } from './checkDigitCounts'
import { DeadEndError } from './generateOperand'
import { generateOperandGroup } from './generateOperandGroup'
import { allPlannedRules } from './plannedRules'
import { planOperands } from './planOperands'

/**
 * Operands such as 444 are taught only up to the formula "-4=-10+6". Returns its position in the list, from 1, or
 * undefined if the list ends before "-6=-10+4".
 */
function findLastFormulaForRepeatedDigits(rules: readonly FormulaRule[]): number | undefined {
  const minusSixIndex = rules.findIndex(({ cfg, inputF }) => cfg?.formulasType === 'b10' && inputF.some(({ n }) => n.includes(-6)))
  if (minusSixIndex < 1)
    return undefined
  const minusFourIndex = minusSixIndex - 2
  return minusFourIndex + 1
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
    const lastPosition = sameNum ? findLastFormulaForRepeatedDigits(formulasConfig) : undefined
    this.formulasTestId = lastPosition === undefined ? formulasTestId : Math.min(formulasTestId, lastPosition)
    this.mainFms = formulasConfig[this.formulasTestId - 1]!
    this.FmsSequence = getAllowedRules(formulasConfig, this.formulasTestId)
  }

  /** Number of digits to generate for each operand. 1 if this digit is repeated afterwards. */
  protected get generatedDigits() {
    return this.sameNum ? 1 : this.digits
  }

  /** Generates the operands of one question. Throws an error if the request is impossible or 5 attempts fail. */
  protected generatePlannedOperands(): number[] {
    for (let attempt = 0; attempt < 5; attempt++) {
      const operands = this.#generateOperands(this.buildStrokeSetting())
      if (operands && sum(operands) > 0)
        return operands
    }
    throw new Error('尝试出题 出题失败超过次数限制')
  }

  /** Plans the size and sign of each operand. Throws an error if the formula can't be practised with this request. */
  buildStrokeSetting(): PlannedOperand[] {
    const { param2, strokes, generatedDigits, mainFms: { cfg } } = this
    if (param2?.length) {
      assertMixedDigitCountsAllowed(cfg ?? {}, param2)
      return planOperands(cfg, param2)
    }
    assertEqualDigitCountsAllowed(cfg ?? {}, strokes, generatedDigits)
    return planOperands(cfg, Array.from<number>({ length: strokes }).fill(generatedDigits))
  }

  /** Generates the operands of all groups. Returns undefined if a group fails. */
  #generateOperands(plan: PlannedOperand[]): number[] | undefined {
    const operands: number[] = []
    for (const group of chunk(plan, 4)) {
      const groupOperands = this.#tryGroup(group, sum(operands))
      if (!groupOperands)
        return undefined
      operands.push(...groupOperands)
    }
    return operands
  }

  /** Returns the operands of one group, or undefined if 3 attempts fail. */
  #tryGroup(group: PlannedOperand[], total: number): number[] | undefined {
    for (let attempt = 0; attempt < 3; attempt++) {
      try {
        return this.genStrokes(group, total).questions
      }
      catch (error) {
        if (!(error instanceof DeadEndError))
          throw error
      }
    }
    return undefined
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
