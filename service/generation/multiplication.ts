import type { ZeroRule } from './numbers'
import type { QuestionGenerators, RequestBody } from './requestFields'
import { range } from 'es-toolkit'
import { roundDecimal, toBig, toPlainNumberText } from '@/utils/decimal'
import { createNonRepeatingPicker, pickRandom } from '@/utils/random'
import { rejectRequest, validateObject } from '../validation'
import { generateAcceptedQuestion } from './generateAcceptedQuestion'
import { generateNumberDigits, insertDecimalPoint } from './numbers'
import { generateQuestionList, isSwitchedOn, readOptionCode, readSelectedDigits, readSelectedOptions, readWholeNumber } from './requestFields'

function createQuestion(multiplier: string, multiplicand: string) {
  const product = toPlainNumberText(toBig(multiplier).times(multiplicand))
  return { multiplier, multiplicand, product, answer: product }
}

/** Returns all multiplications that contain a selected digit. 3×7 and 7×3 count as the same multiplication. */
function listFactorPairs(selectedDigits: number[]): [number, number][] {
  return selectedDigits.flatMap((digit, index) => {
    const earlierDigits = selectedDigits.slice(0, index)
    const otherDigits = range(1, 10).filter(otherDigit => !earlierDigits.includes(otherDigit))
    return otherDigits.map((otherDigit): [number, number] => [digit, otherDigit])
  })
}

/**
 * Generates 九九口诀 questions: the multiplication table of the selected digits. In fill-in questions, one of the three
 * numbers is left out.
 */
function generateTableQuestions(body: RequestBody, questionCount: number) {
  const getNextFactors = createNonRepeatingPicker(listFactorPairs(readSelectedDigits(body.formula)))
  const blanks = isSwitchedOn(body.isFill) ? readSelectedOptions(body.fillValue, ['multiplier', 'multiplicand', 'product'], '请选择填空类型') : []
  return generateQuestionList(questionCount, () => {
    const [digit, otherDigit] = getNextFactors()
    const question = pickRandom([true, false]) ? createQuestion(`${digit}`, `${otherDigit}`) : createQuestion(`${otherDigit}`, `${digit}`)
    if (!blanks.length)
      return question
    const blank = pickRandom(blanks)
    return { ...question, [blank]: '', answer: question[blank] }
  })
}

/** Returns one row for each digit of `longFactor`: its product with `otherFactor`, with leading zeros. */
function listPartialProducts(longFactor: string, otherFactor: string, rowLength: number): string[] {
  return Array.from(longFactor, digit => `${BigInt(digit) * BigInt(otherFactor)}`.padStart(rowLength, '0'))
}

/** Generates 错位相加 questions: the child adds partial products. Each row is one place further right than the last. */
function generateStaggeredAdditions(body: RequestBody, questionCount: number) {
  const isTableDrill = readOptionCode(body.questionType, 2) === 1
  const getNextDigit = createNonRepeatingPicker(readSelectedDigits(body.formula))
  // The rows of a table drill (九九口诀错位加) are products of the multiplication table.
  if (isTableDrill) {
    const rowCount = readWholeNumber(body.questionCount, '笔数', 2, 12)
    return generateQuestionList(questionCount, () => {
      const longFactor = generateNumberDigits(rowCount, 0, 2)
      const digit = `${getNextDigit()}`
      return { ...createQuestion(longFactor, digit), topic: listPartialProducts(longFactor, digit, 2) }
    })
  }
  const rowCount = readWholeNumber(body.penCount, '笔数', 2, 12)
  const rowLength = readWholeNumber(body.placeCount, '单积位数', 2, 7)
  return generateQuestionList(questionCount, () => {
    const longFactor = generateNumberDigits(rowCount, 0, 2)
    const otherFactor = generateNumberDigits(rowLength - 1, 0, 2)
    return { ...createQuestion(otherFactor, longFactor), topic: listPartialProducts(longFactor, otherFactor, rowLength) }
  })
}

/**
 * Rules for questions such as 47×3, by carry type: whether the product of the tens digit (4×3) and the product of the
 * ones digit (7×3) have two digits. Type 5 isn't listed, because it allows all questions.
 */
const carryTypes: Record<number, { tens: boolean, ones: boolean }> = {
  1: { tens: true, ones: true },
  2: { tens: true, ones: false },
  3: { tens: false, ones: true },
  4: { tens: false, ones: false },
}

function generateOneByTwoDigitQuestions(body: RequestBody, questionCount: number) {
  const carryType = carryTypes[readOptionCode(body.carryType, 5)]
  const hasCarryType = (number: number, digit: number) => {
    if (!carryType)
      return true
    const tensProduct = Math.floor(number / 10) * digit
    const onesProduct = number % 10 * digit
    return (tensProduct >= 10) === carryType.tens && (onesProduct >= 10) === carryType.ones
  }
  // Choose the digit first, so that all selected digits are asked equally often. Otherwise, most questions without
  // carries would multiply by 1.
  const factors = readSelectedDigits(body.formula)
    .map(digit => ({ digit, numbers: range(10, 100).filter(number => hasCarryType(number, digit)) }))
    .filter(({ numbers }) => numbers.length)
    .map(({ digit, numbers }) => ({ digit, getNextNumber: createNonRepeatingPicker(numbers) }))
  if (!factors.length)
    rejectRequest('所选数字没有这种进位，请调整选项')
  const getNextFactors = createNonRepeatingPicker(factors)
  return generateQuestionList(questionCount, () => {
    const { digit, getNextNumber } = getNextFactors()
    return createQuestion(`${getNextNumber()}`, `${digit}`)
  })
}

/** Generates multiplications such as 4726×35. The second factor has one or two digits, which the user selected. */
function generateShortMultiplierQuestions(body: RequestBody, questionCount: number) {
  const digitCount = readWholeNumber(body.multiplierCount, '乘数1位数', 1, 12)
  const zeroRule = readZeroRule(body.keepZero, digitCount)
  const zeroCount = readWholeNumber(body.zeroCount, '含零档数', 0, 12)
  const hasTwoDigits = readOptionCode(body.placeType, 2) === 2
  const selectedDigits = readSelectedDigits(body.formula, 0)
  const firstDigits = selectedDigits.filter(digit => digit > 0)
  if (!firstDigits.length)
    rejectRequest('乘数2的首位不能是0，请再选一个数字')
  const multipliers = hasTwoDigits
    ? firstDigits.flatMap(firstDigit => selectedDigits.map(secondDigit => `${firstDigit}${secondDigit}`))
    : firstDigits.map(digit => `${digit}`)
  const getNextMultiplier = createNonRepeatingPicker(multipliers)
  return generateQuestionList(questionCount, () => createQuestion(generateNumberDigits(digitCount, 0, zeroRule, zeroCount), getNextMultiplier()))
}

/** Reads whether a number must contain zeros. A number with one digit can't, so 1 (zeros) becomes 2 (no zeros). */
function readZeroRule(value: unknown, digitCount: number): ZeroRule {
  const zeroRule = readOptionCode(value, 3) as ZeroRule
  return zeroRule === 1 && digitCount < 2 ? 2 : zeroRule
}

function createFactorGenerator(value: unknown, label: string): () => string {
  const config = validateObject(value, `${label}有误，请重新设置`)
  const wholeDigits = readWholeNumber(config.numberCount, `${label}位数`, 0, 12)
  const decimals = readWholeNumber(config.decimalCount, `${label}小数`, 0, 12)
  if (!wholeDigits && !decimals)
    rejectRequest(`请选择${label}位数`)
  const zeroRule = readZeroRule(config.keepZero, wholeDigits + decimals)
  const zeroCount = readWholeNumber(config.zeroCount, '含零档数', 0, 12)
  return () => insertDecimalPoint(generateNumberDigits(wholeDigits, decimals, zeroRule, zeroCount), decimals)
}

/** Generates 乘算综合 questions: multiplications whose factors may have decimals. */
function generateDecimalMultiplications(body: RequestBody, questionCount: number) {
  const generateFirst = createFactorGenerator(body.multiplierConfig, '乘数1')
  const generateSecond = createFactorGenerator(body.multiplicandConfig, '乘数2')
  const answerDecimals = readWholeNumber(body.answerDecimalCount, '答案保留', 0, 4)
  const isOrderAlternating = isSwitchedOn(body.isInterchange)
  return generateQuestionList(questionCount, index => generateAcceptedQuestion(() => {
    const isOrderReversed = isOrderAlternating && index % 2 === 1
    const question = isOrderReversed ? createQuestion(generateSecond(), generateFirst()) : createQuestion(generateFirst(), generateSecond())
    const answer = roundDecimal(question.product, answerDecimals)
    return { ...question, product: answer, answer }
    // The product of small decimals can be rounded to 0. Such questions are not used.
  }, ({ answer }) => answer !== '0'))
}

/** Returns the carry of a multiplication by one digit: 1 for 47×3 = 141, and 0 for 21×3 = 063. */
function getCarryDigit(factor: string, digit: number): string {
  const product = `${BigInt(factor) * BigInt(digit)}`
  return product.padStart(factor.length + 1, '0').charAt(0)
}

/**
 * Generates 本个后进 questions: a long number times one digit, calculated place by place. `thisNumber` contains the ones
 * digits of the partial products, and `behindNumber` contains the carries. For 47×3, these are "021" and "120".
 * At each place, the last digit of their sum is a digit of the product, 141.
 */
function generateOnesAndCarryQuestions(body: RequestBody, questionCount: number) {
  const digitCount = readWholeNumber(body.multiplierCount, '乘数1位数', 1, 12)
  const zeroRule = readZeroRule(body.keepZero, digitCount)
  const zeroCount = readWholeNumber(body.zeroCount, '含零档数', 0, 12)
  const getNextDigit = createNonRepeatingPicker(readSelectedDigits(body.formula))
  return generateQuestionList(questionCount, () => {
    const longFactor = generateNumberDigits(digitCount, 0, zeroRule, zeroCount)
    const digit = getNextDigit()
    const onesDigits = Array.from(longFactor, factorDigit => Number(factorDigit) * digit % 10)
    const carries = Array.from(longFactor, (_, index) => getCarryDigit(longFactor.slice(index), digit))
    return {
      ...createQuestion(longFactor, `${digit}`),
      thisNumber: `0${onesDigits.join('')}`,
      behindNumber: `${carries.join('')}0`,
    }
  })
}

export const multiplicationGenerators = {
  jiujiuFormulaApi: generateTableQuestions,
  dislocationAddApi: generateStaggeredAdditions,
  oneMultipliTwoApi: generateOneByTwoDigitQuestions,
  placeMultipliApi: generateShortMultiplierQuestions,
  synthesisMultipliApi: generateDecimalMultiplications,
  behindMultipliApi: generateOnesAndCarryQuestions,
} satisfies Partial<QuestionGenerators>
