/** Checks for 连续进位, 连续退位 and 多十少十 whether the operands that the user has chosen allow carries or borrows. */
import type { CarryAndBorrowChoices } from './carriesAndBorrows'
import { createTooFewOperandsMessage, noOperandsMessage } from '../modesAndMessages'
import { ascendingOrder, noSubtractionInOrderMessage } from './addSubtractTypeAndOrder'
import { carryAndBorrowOptions, forgottenMoves } from './carriesAndBorrows'
import { getOperandGroups, hasDifferentDigitCounts } from './operandDigitCounts'

/** Returns whether the questions practise borrows. All other questions practise carries. */
function hasBorrows({ option, pattern }: CarryAndBorrowChoices): boolean {
  if (option === carryAndBorrowOptions.forgottenCarryOrBorrow)
    return pattern === forgottenMoves.borrow
  return option === carryAndBorrowOptions.manyBorrows
}

/**
 * Returns whether ascending order makes all borrows impossible. In this order, the operands with fewer digits come
 * first, and their total is too small for a borrow. So a borrow needs two operands with the same number of digits, or
 * three operands with one digit.
 */
function hasNoBorrowInAscendingOrder(choices: CarryAndBorrowChoices): boolean {
  if (!hasDifferentDigitCounts(choices))
    return false
  return getOperandGroups(choices).every(({ digitCount, operandCount }) => {
    const neededOperands = digitCount === 1 ? 3 : 2
    return operandCount < neededOperands
  })
}

/** Returns an error message if the operands allow no carries or borrows. */
export function findCarryAndBorrowError(choices: CarryAndBorrowChoices): string | undefined {
  const { option, strokes, maxdigits, multiSort } = choices
  if (!strokes)
    return noOperandsMessage
  const needsBorrow = hasBorrows(choices)
  // A borrow needs a total of at least 10. If all operands have one digit, only two of them together can reach 10.
  const minOperands = needsBorrow && maxdigits === 1 ? 3 : 2
  if (strokes < minOperands)
    return createTooFewOperandsMessage(needsBorrow ? '退位' : '进位', minOperands)
  if (option === carryAndBorrowOptions.manyBorrows && multiSort === ascendingOrder && hasNoBorrowInAscendingOrder(choices))
    return noSubtractionInOrderMessage
}
