/** How a question is drawn as a written equation, and which answers it can have. */
import type { WrittenLayout } from './notation'
import type { CalcCfg, QaInfo } from '@/config/exercise'

const divides = (question: readonly string[]) => question.some(operand => operand.includes('÷'))

/** A chain of two operands that multiplies or divides. */
export const isProduct = (question: readonly string[]) => question.length === 2 && /[x÷]/.test(question[1]!)

/** Whether the settings or the question itself ask for the form on paper. */
export const isWritten = (question: readonly string[], { isColumnRow, isRepeatMulti }: CalcCfg) => !!isColumnRow || !!isRepeatMulti || isProduct(question)

/** An exam of one of the levels, of questions made on the device or by the service; those of the experts are another kind. */
function isLevelExam({ params }: CalcCfg) {
  return !!params && ('calsName' in params ? params.calsName : 'mode' in params && params.mode) === '等级鉴定'
}

/** Whether a written question stands on one line. Those of a level's exam always do. */
export const inOneRow = (cfg: CalcCfg) => ('columnRow' in cfg.options && cfg.options.columnRow === 'row') || !!cfg.isRepeatMulti || isLevelExam(cfg)

/** The form in which the written multiplication or division stands. */
export function equationLayout(question: readonly string[], inRow: boolean): WrittenLayout {
  if (inRow)
    return divides(question) ? 'DivisRow' : 'MultiRow'
  return divides(question) && question.length > 1 ? 'DivisCol' : 'MultiCol'
}

/** Whether the keypad offers a remainder, and which mark it writes: 0 for 余, 1 for six points. */
export function remainderKey(params: CalcCfg['params'], info?: QaInfo) {
  const { calc, divis } = (params ?? {}) as { calc?: string, divis?: { mode?: string, diy1?: { visibleType?: string } } }
  const remType: 0 | 1 = info?.type === 'divis' && info.isRemainderBtn ? 1 : 0
  const asksRest = calc === '除算' && divis?.mode === 'diy1' && divis.diy1?.visibleType === 'rem'
  return { isShowRem: !!remType || asksRest, remType }
}
