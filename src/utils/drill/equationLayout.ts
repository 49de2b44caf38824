/** Decides how a question is written on the screen, and whether its answer can have a remainder. */
import type { WrittenLayout } from './writtenEquation'
import type { CalcCfg, QaInfo } from '@/config/exercise'

const hasDivision = (question: readonly string[]) => question.some(operand => operand.includes('÷'))

/** Returns whether the question multiplies or divides exactly two numbers. */
export const isMultiplicationOrDivision = (question: readonly string[]): boolean => question.length === 2 && /[x÷]/.test(question[1]!)

/** Returns whether the question is shown as a whole equation, not number by number. */
export const isShownAsWholeEquation = (question: readonly string[], { isColumnRow, isRepeatMulti }: CalcCfg): boolean => !!isColumnRow || !!isRepeatMulti || isMultiplicationOrDivision(question)

/** Returns whether the drill is a grading exam (等级鉴定). The junior expert exam (能手鉴定) doesn't count. */
function isGradingExam({ params }: CalcCfg): boolean {
  // Questions from the service have the name in `calsName`, and questions from this device in `mode`.
  return !!params && ('calsName' in params ? params.calsName : 'mode' in params && params.mode) === '等级鉴定'
}

/** Returns whether the equations of a drill are written on one line, not with their numbers below each other. */
export const isWrittenOnOneLine = (drillConfig: CalcCfg): boolean => ('columnRow' in drillConfig.options && drillConfig.options.columnRow === 'row') || !!drillConfig.isRepeatMulti || isGradingExam(drillConfig)

export function getEquationLayout(question: readonly string[], isOnOneLine: boolean): WrittenLayout {
  if (isOnOneLine)
    return hasDivision(question) ? 'DivisRow' : 'MultiRow'
  return hasDivision(question) && question.length > 1 ? 'DivisCol' : 'MultiCol'
}

/**
 * Returns whether the keypad has a key for the remainder. `remType` selects the separator in the answer: 0 writes
 * "12余3", and 1 writes "12......3".
 */
export function getRemainderButtonSettings(params: CalcCfg['params'], info?: QaInfo): { isShowRem: boolean, remType: 0 | 1 } {
  const { calc, divis } = (params ?? {}) as { calc?: string, divis?: { mode?: string, diy1?: { visibleType?: string } } }
  const remType: 0 | 1 = info?.type === 'divis' && info.isRemainderBtn ? 1 : 0
  const isRemainderChosen = calc === '除算' && divis?.mode === 'diy1' && divis.diy1?.visibleType === 'rem'
  return { isShowRem: !!remType || isRemainderChosen, remType }
}
