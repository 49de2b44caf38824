import type { Body, Generators } from './body'
import type { Zeros } from './numerals'
import { range } from 'es-toolkit'
import { big, plain, round } from '@/utils/decimal'
import { dealer, pick } from '@/utils/random'
import { record, refuse } from '../check'
import { choice, digitsOf, isOn, questions, some, whole } from './body'
import { factorDigits, pointed } from './numerals'
import { search } from './search'

function createQuestion(multiplier: string, multiplicand: string) {
  const product = plain(big(multiplier).times(multiplicand))
  return { multiplier, multiplicand, product, answer: product }
}

/**
 * Generates 九九口诀 questions: the multiplication table of the selected digits. 3×7 and 7×3 count as the same question.
 * In fill-in questions, one of the three numbers is left out.
 */
function generateTableQuestions(body: Body, questionCount: number) {
  const selectedDigits = digitsOf(body.formula)
  const getNextFactors = dealer(selectedDigits.flatMap((digit, index) => range(1, 10)
    .filter(otherDigit => !selectedDigits.slice(0, index).includes(otherDigit))
    .map(otherDigit => [digit, otherDigit] as const)))
  const blanks = isOn(body.isFill) ? some(body.fillValue, ['multiplier', 'multiplicand', 'product'], '请选择填空类型') : []
  return questions(questionCount, () => {
    const [digit, otherDigit] = getNextFactors()
    const question = pick([true, false]) ? createQuestion(`${digit}`, `${otherDigit}`) : createQuestion(`${otherDigit}`, `${digit}`)
    if (!blanks.length)
      return question
    const blank = pick(blanks)
    return { ...question, [blank]: '', answer: question[blank] }
  })
}

/** Generates 错位相加 questions: the child adds partial products. Each row is moved one place further to the right. */
function generateStaggeredAdditions(body: Body, questionCount: number) {
  const isTableDrill = choice(body.questionType, 2) === 1
  const getNextDigit = dealer(digitsOf(body.formula))
  const rowCount = whole(isTableDrill ? body.questionCount : body.penCount, '笔数', 2, 12)
  const rowLength = isTableDrill ? 2 : whole(body.placeCount, '单积位数', 2, 7)
  return questions(questionCount, () => {
    const longFactor = factorDigits(rowCount, 0, 2)
    const otherFactor = isTableDrill ? `${getNextDigit()}` : factorDigits(rowLength - 1, 0, 2)
    const question = isTableDrill ? createQuestion(longFactor, otherFactor) : createQuestion(otherFactor, longFactor)
    return { ...question, topic: Array.from(longFactor, digit => `${BigInt(digit) * BigInt(otherFactor)}`.padStart(rowLength, '0')) }
  })
}

/**
 * Rules for questions such as 47×3, by carry type: whether the product of the tens digit (4×3) and the product of the
 * ones digit (7×3) have two digits. Type 5 isn't listed, because it allows all questions.
 */
const carryTypes: Record<number, [tens: boolean, ones: boolean]> = { 1: [true, true], 2: [true, false], 3: [false, true], 4: [false, false] }

function generateOneByTwoDigitQuestions(body: Body, questionCount: number) {
  const carryType = carryTypes[choice(body.carryType, 5)]
  const hasCarryType = (number: number, digit: number) => !carryType
    || ((Math.floor(number / 10) * digit >= 10) === carryType[0] && (number % 10 * digit >= 10) === carryType[1])
  // Choose the digit first, so that all selected digits are asked equally often. Otherwise, most questions without
  // carries would multiply by 1.
  const factors = digitsOf(body.formula)
    .map(digit => ({ digit, numbers: range(10, 100).filter(number => hasCarryType(number, digit)) }))
    .filter(({ numbers }) => numbers.length)
    .map(({ digit, numbers }) => ({ digit, number: dealer(numbers) }))
  if (!factors.length)
    refuse('所选数字没有这种进位，请调整选项')
  const getNextFactors = dealer(factors)
  return questions(questionCount, () => {
    const { digit, number: getNextNumber } = getNextFactors()
    return createQuestion(`${getNextNumber()}`, `${digit}`)
  })
}

/** Generates multiplications such as 4726×35: a long number times one or two of the digits that the user selected. */
function generateShortMultiplierQuestions(body: Body, questionCount: number) {
  const length = whole(body.multiplierCount, '乘数1位数', 1, 12)
  const zeros = readZeros(body.keepZero, length)
  const zeroCount = whole(body.zeroCount, '含零档数', 0, 12)
  const multiplierLength = choice(body.placeType, 2)
  const selectedDigits = digitsOf(body.formula, 0)
  const firstDigits = selectedDigits.filter(digit => digit > 0)
  if (!firstDigits.length)
    refuse('乘数2的首位不能是0，请再选一个数字')
  const getNextMultiplier = dealer(firstDigits.flatMap(firstDigit => multiplierLength === 1
    ? [`${firstDigit}`]
    : selectedDigits.map(secondDigit => `${firstDigit}${secondDigit}`)))
  return questions(questionCount, () => createQuestion(factorDigits(length, 0, zeros, zeroCount), getNextMultiplier()))
}

/** Reads whether a number must contain zeros. A number with one digit can't, so 1 (zeros) becomes 2 (no zeros). */
function readZeros(value: unknown, length: number): Zeros {
  const zeros = choice(value, 3) as Zeros
  return zeros === 1 && length < 2 ? 2 : zeros
}

function createFactorGenerator(value: unknown, label: string): () => string {
  const config = record(value, `${label}有误，请重新设置`)
  const wholeDigits = whole(config.numberCount, `${label}位数`, 0, 12)
  const decimals = whole(config.decimalCount, `${label}小数`, 0, 12)
  if (!wholeDigits && !decimals)
    refuse(`请选择${label}位数`)
  const zeros = readZeros(config.keepZero, wholeDigits + decimals)
  const zeroCount = whole(config.zeroCount, '含零档数', 0, 12)
  return () => pointed(factorDigits(wholeDigits, decimals, zeros, zeroCount), decimals)
}

/** Generates 乘算综合 questions: multiplications whose factors may have decimals. */
function generateDecimalMultiplications(body: Body, questionCount: number) {
  const generateFirst = createFactorGenerator(body.multiplierConfig, '乘数1')
  const generateSecond = createFactorGenerator(body.multiplicandConfig, '乘数2')
  const answerDecimals = whole(body.answerDecimalCount, '答案保留', 0, 4)
  const isOrderAlternating = isOn(body.isInterchange)
  return questions(questionCount, index => search(() => {
    const question = isOrderAlternating && index % 2 ? createQuestion(generateSecond(), generateFirst()) : createQuestion(generateFirst(), generateSecond())
    const answer = round(question.product, answerDecimals)
    return { ...question, product: answer, answer }
    // The product of small decimals may be rounded to 0. Such a question isn't used.
  }, ({ answer }) => answer !== '0'))
}

/**
 * Generates 本个后进 questions: a long number times one digit, calculated place by place. `thisNumber` contains the ones
 * digits of the partial products, and `behindNumber` contains the carries. For 47×3, these are "021" and "120".
 * At each place, the last digit of their sum is a digit of the product, 141.
 */
function generateOnesAndCarryQuestions(body: Body, questionCount: number) {
  const length = whole(body.multiplierCount, '乘数1位数', 1, 12)
  const zeros = readZeros(body.keepZero, length)
  const zeroCount = whole(body.zeroCount, '含零档数', 0, 12)
  const getNextDigit = dealer(digitsOf(body.formula))
  return questions(questionCount, () => {
    const longFactor = factorDigits(length, 0, zeros, zeroCount)
    const digit = getNextDigit()
    return {
      ...createQuestion(longFactor, `${digit}`),
      thisNumber: `0${Array.from(longFactor, factorDigit => Number(factorDigit) * digit % 10).join('')}`,
      behindNumber: `${Array.from(longFactor, (_, index) => `${BigInt(longFactor.slice(index)) * BigInt(digit)}`.padStart(length - index + 1, '0')[0]).join('')}0`,
    }
  })
}

export const multiplication = {
  jiujiuFormulaApi: generateTableQuestions,
  dislocationAddApi: generateStaggeredAdditions,
  oneMultipliTwoApi: generateOneByTwoDigitQuestions,
  placeMultipliApi: generateShortMultiplierQuestions,
  synthesisMultipliApi: generateDecimalMultiplications,
  behindMultipliApi: generateOnesAndCarryQuestions,
} satisfies Partial<Generators>
