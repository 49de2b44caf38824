/** Generates 九九填空 and 有余填空 questions: divisions such as 12÷3=4 with one number left out. */
import type { RequestBody } from './requestFields'
import type { DivisionItem } from '@/config/service'
import { createNonRepeatingPicker, pickRandom, randomInt } from '@/utils/random'
import { rejectRequest } from '../validation'
import { createDivision, formatDivision } from './divisionNumbers'
import { generateQuestionList, readSelectedDigits, readSelectedOptions } from './requestFields'

const oneToNine = [1, 2, 3, 4, 5, 6, 7, 8, 9]

/** `hasRemainder` is false for 九九填空 questions, and true for 有余填空 questions. */
export function generateFillInDivisions(body: RequestBody, questionCount: number, hasRemainder: boolean): DivisionItem[] {
  const divisors = readSelectedDigits(body.counting_options).filter(digit => !hasRemainder || digit > 1)
  if (!divisors.length)
    rejectRequest('除以1没有余数，请再选一个数字')
  const blanks = readSelectedOptions(body.filling_options, ['bcs', 'cs', 's'], '请选择填空类型')
  const numberPairs = divisors.flatMap(divisor => oneToNine.map(quotient => ({ divisor, quotient })))
  const getNextNumbers = createNonRepeatingPicker(numberPairs)
  return generateQuestionList(questionCount, () => {
    const { divisor, quotient } = getNextNumbers()
    const remainder = hasRemainder ? randomInt(1, divisor - 1) : 0
    const division = createDivision(BigInt(divisor), BigInt(quotient), BigInt(remainder))
    return {
      ...formatDivision(division),
      type: pickRandom(blanks),
      ...hasRemainder && { remainder: `${remainder}` },
    }
  })
}
