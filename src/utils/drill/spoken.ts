/** A question as it is read aloud, number by number. */
import type { QaInfo } from '@/config/exercise'
import { parseOperand } from '../numbers'
import { convertSound } from '../speech'

/** Each operand with its operator, from the second on: "12", "-5", "x3". */
export function spokenOperands(operands: readonly string[], digitwise = false) {
  return operands.map((operand, at) => {
    const { sign, magnitude } = parseOperand(operand)
    return (at ? sign : '') + convertSound(magnitude, digitwise)
  })
}

/** A question with a blank: "6", "x几", "等于30". */
export function spokenBlank({ symbol, fillCol }: QaInfo) {
  const say = (part: 'o' | 't' | 'tt') => part === fillCol.key ? '几' : convertSound(fillCol[part])
  return [say('o'), symbol + say('t'), `等于${say('tt')}${fillCol.f && `余${convertSound(fillCol.f)}`}`]
}
