import { getDigitOnLeftRod, getDigitOnRod } from '@/utils/formulas/abacusDigits'
import { getAllowedMoves } from '@/utils/formulas/addSubtract/allowedMoves'
import { getValuesToAddOrSubtract, isMoveOfFormula } from '@/utils/formulas/formulaRule'

/**
 * Tries all add-subtract questions whose operands have `digitCount` digits. Returns the numbers of operands, from 1 to
 * `maxOperands`, for which at least one question uses the practised formula. Tests compare the fast random search with
 * this slow but complete search.
 */
export function findOperandCountsThatUseFormula(orderIndex: number, ruleIndex: number, digitCount: number, maxOperands: number): number[] {
  const { movesByDigit, mainFormulas: practisedFormula } = getAllowedMoves(orderIndex, ruleIndex)

  const movesByRodState = new Map<string, [value: number, usesFormula: boolean][]>()
  /** Returns the values that can be added to a rod, and whether each of them uses the practised formula. */
  function getMoves(rodDigit: number, leftDigit: number | undefined, sign: number, position: 'first' | 'lower' | 'opening') {
    const key = `${rodDigit} ${leftDigit} ${sign} ${position}`
    let rodMoves = movesByRodState.get(key)
    if (!rodMoves) {
      const values = getValuesToAddOrSubtract(movesByDigit[rodDigit]!, sign)
        .filter(value => (leftDigit !== undefined || rodDigit + value >= 0) && !practisedFormula.excludedFormulas?.some(rule => isMoveOfFormula(rule, value, rodDigit, leftDigit)))
      // The first digit of an operand is never 0. The other digits can always be 0 in the first operand of a question.
      // In later operands, they are 0 only if the rod allows no other move.
      if (position === 'opening' || (position === 'lower' && !values.length))
        values.push(0)
      rodMoves = values.map(value => [value, isMoveOfFormula(practisedFormula, value, rodDigit, leftDigit)])
      movesByRodState.set(key, rodMoves)
    }
    return rodMoves
  }

  const totalsByPreviousTotal = new Map<number, [withoutFormula: Set<number>, withFormula: Set<number>]>()
  /**
   * Returns all totals that are possible after one more operand: first those without the formula, then those with it.
   */
  function getNextTotals(previousTotal: number) {
    const cachedTotals = totalsByPreviousTotal.get(previousTotal)
    if (cachedTotals)
      return cachedTotals
    const totals: [Set<number>, Set<number>] = [new Set(), new Set()]
    const addDigits = (total: number, rod: number, sign: number, isFormulaUsed: boolean) => {
      if (rod < 0) {
        totals[Number(isFormulaUsed)]!.add(total)
        return
      }
      const leftDigit = getDigitOnLeftRod(total, rod)
      const position = rod === digitCount - 1 ? 'first' : previousTotal ? 'lower' : 'opening'
      for (const [value, usesFormula] of getMoves(getDigitOnRod(previousTotal, rod), leftDigit, sign, position))
        addDigits(total + value * 10 ** rod, rod - 1, sign, isFormulaUsed || usesFormula)
    }
    addDigits(previousTotal, digitCount - 1, 1, false)
    if (previousTotal)
      addDigits(previousTotal, digitCount - 1, -1, false)
    totalsByPreviousTotal.set(previousTotal, totals)
    return totals
  }

  let [totalsWithoutFormula, totalsWithFormula] = [new Set([0]), new Set<number>()]
  return Array.from({ length: maxOperands }, (_, index) => index + 1).filter(() => {
    const [nextWithoutFormula, nextWithFormula] = [new Set<number>(), new Set<number>()]
    for (const [withoutFormula, withFormula] of [...totalsWithoutFormula].map(getNextTotals)) {
      withoutFormula.forEach(total => nextWithoutFormula.add(total))
      withFormula.forEach(total => nextWithFormula.add(total))
    }
    for (const totals of [...totalsWithFormula].flatMap(getNextTotals))
      totals.forEach(total => nextWithFormula.add(total));
    [totalsWithoutFormula, totalsWithFormula] = [nextWithoutFormula, nextWithFormula]
    return [...totalsWithFormula].some(total => total > 0)
  })
}
