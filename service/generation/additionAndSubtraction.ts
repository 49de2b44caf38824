import type { ChainType } from './chains'
import type { QuestionGenerators, RequestBody } from './requestFields'
import { listOperandLengths } from '@/utils/questions/digitCounts'
import { randomBigInt } from '@/utils/questions/randomDigits'
import { pickRandom, randomInt, shuffle } from '@/utils/random'
import { rejectRequest, validateList } from '../validation'
import { generateCarryAndBorrowChains } from './carryAndBorrowChains'
import { formatOperands, generateChain, getChainType, retryUntilChainIsMixed, selectChainByDifficulty, subtractSomeOperands, sumOperands } from './chains'
import { createThreeOperandChainGenerator, createTwoOperandChainGenerator } from './confusableBeadMoves'
import { createBalancedDigitSource, createDigitSource } from './digitSource'
import { getNumberRange } from './numbers'
import { checkOperandCount, generateQuestionList, isSwitchedOn, readOperandLengths, readOptionCode, readWholeNumber } from './requestFields'

/** Functions that change a number to a digit pattern (多档设数), by pattern code. For example, 2 changes 4726 to 4444. */
const digitPatterns: Record<number, (number: string) => string> = {
  1: number => number,
  2: number => number.charAt(0).repeat(number.length),
  3: number => number.length > 1 ? `${number.slice(0, -1)}0` : number,
  4: number => number.length > 2 ? `${number[0]}${'0'.repeat(number.length - 2)}${number.at(-1)}` : number,
  5: number => number.charAt(0).padEnd(number.length, '0'),
}

/**
 * Generates chains with few carries (基础, basic) or many carries (进阶, advanced), as the user chose.
 * `createOperand` must take the digits of the operand from `getDigits`.
 */
function generateChains(
  body: RequestBody,
  questionCount: number,
  lengths: number[],
  createOperand: (length: number, getDigits: (count: number) => string) => string,
  decimals = 0,
) {
  const questionType = readOptionCode(body.question_type, 4)
  const sort = readOptionCode(body.sort, 5)
  const source = createDigitSource(body.uniform_random)
  return generateQuestionList(questionCount, (index) => {
    const operands = selectChainByDifficulty(isSwitchedOn(body.basic_advanced), () => {
      const getDigits = source.startDraft()
      return generateChain({ lengths, sort, chainType: getChainType(questionType, index), generateOperand: length => BigInt(createOperand(length, getDigits)) })
    })
    source.countUsedDigits(operands)
    return { list: formatOperands(operands, decimals) }
  })
}

/** Generates the questions of 均匀题型 (all digits equally often) and 随机题型 (random digits). */
function generateWholeNumberChains(body: RequestBody, questionCount: number) {
  const lengths = listOperandLengths(validateList(body.several, operandCount => readWholeNumber(operandCount, '笔数', 0, 200), '请设置笔数', 12))
  checkOperandCount(lengths.length, questionCount)
  const patternCodes = validateList(body.multiple_gear, code => readOptionCode(code, 5), '请选择多档设数', 5)
  return generateChains(body, questionCount, lengths, (length, getDigits) => digitPatterns[pickRandom(patternCodes.length ? patternCodes : [1])]!(getDigits(length)))
}

function generateDecimalChains(body: RequestBody, questionCount: number) {
  const lengths = readOperandLengths(body, 0, questionCount)
  const decimals = readWholeNumber(body.radix_point, '小数位数', 0, 12)
  if (!decimals && lengths.includes(0))
    rejectRequest('没有小数时，位数不能是0')
  // The last decimal must not be 0, because it wouldn't be displayed.
  return generateChains(body, questionCount, lengths, (length, getDigits) => getDigits(length + decimals).replace(/0$/, () => decimals ? `${randomInt(1, 9)}` : '0'), decimals)
}

/** Generates 易混动珠 questions, which practise bead moves that are easily confused. */
function generateConfusableMoveChains(body: RequestBody, questionCount: number) {
  const hasThreeOperands = readWholeNumber(body.strokes_num, '笔数', 2, 3) === 3
  const isComplementary = readOptionCode(body.type, 2) === 2
  const combinationCodes = validateList(body.groups_and, code => readOptionCode(code, 8), '请选择组合', 8)
  if (!combinationCodes.length)
    rejectRequest('请选择组合')
  const getNextChain = (hasThreeOperands ? createThreeOperandChainGenerator : createTwoOperandChainGenerator)(combinationCodes, isComplementary)
  // Two similar moves are asked one after the other. Repeated questions are kept, because removing them would separate
  // such moves.
  return Array.from({ length: questionCount }, () => ({ list: formatOperands(getNextChain()) }))
}

/** Functions that add digits to a number, by position code: 1 at the start, 2 at the end, 3 in the middle. */
const digitInserters: Record<number, (number: string, digit: string, count: number) => string> = {
  1: (number, digit) => digit + number,
  2: (number, digit) => number + digit,
  3: (number, digit, count) => {
    const middle = Math.ceil(number.length / 2)
    return number.slice(0, middle) + digit.repeat(count) + number.slice(middle)
  },
}

/** Generates 扩位提速 questions: each chain (`list`) comes with the same chain with extra digits (`difficult`). */
function generateExtendedChains(body: RequestBody, questionCount: number) {
  const lengths = readOperandLengths(body, 1, questionCount)
  const insertDigits = digitInserters[readOptionCode(body.question_type, 3)]!
  const addedDigit = `${readWholeNumber(body.add_number, '添数', 0, 9)}`
  const addedCount = readWholeNumber(body.how_many, '档数', 0, 9)
  const chainTypeCode = readOptionCode(body.questionForm, 4)
  const sort = readOptionCode(body.sort, 5)
  const source = createBalancedDigitSource()
  const extendOperands = (operands: bigint[]) => operands.map(operand => operand < 0n
    ? -BigInt(insertDigits(`${-operand}`, addedDigit, addedCount))
    : BigInt(insertDigits(`${operand}`, addedDigit, addedCount)))
  return generateQuestionList(questionCount, (index) => {
    const getDigits = source.startDraft()
    const generateOperand = (length: number) => BigInt(digitPatterns[isSwitchedOn(body.identical) ? 2 : 1]!(getDigits(length)))
    const generateOperands = (chainType: ChainType) => generateChain({ lengths, sort, chainType, generateOperand })
    const chainType = getChainType(chainTypeCode, index)
    let operands = generateOperands(chainType)
    // With the extra digits, the total of the chain may fall below 0. Then generate another chain.
    for (let retries = 0; retries < 50 && hasNegativeTotal(extendOperands(operands)); retries++)
      operands = generateOperands(chainType)
    if (chainType === 'minus') {
      // All other operands are subtracted from the first one, so make the first one longer until it is large enough.
      for (let length = `${operands[0]}`.length + 1; hasNegativeTotal(extendOperands(operands)); length++)
        operands[0] = generateOperand(length)
    }
    if (hasNegativeTotal(extendOperands(operands)))
      operands = generateOperands('plus')
    source.countUsedDigits(operands)
    return { list: formatOperands(operands), difficult: formatOperands(extendOperands(operands)) }
  })
}

/** Returns whether the total falls below 0 after any operand, not only at the end. */
function hasNegativeTotal(operands: readonly bigint[]): boolean {
  let total = 0n
  return operands.some(operand => (total += operand) < 0n)
}

/** Generates 定数循环 questions: the user's numbers are repeated, in the given order or shuffled again in each round. */
function generateRepeatedNumberChains(body: RequestBody, questionCount: number) {
  const numbersText = String(body.num_array)
  const numbers = numbersText.split(/[,|]/).filter(Boolean)
  if (!numbers.length || !numbers.every(number => /^\d+$/.test(number)))
    rejectRequest('数组只能是用逗号隔开的数')
  const roundCount = readWholeNumber(body.loop_count, '循环次数', 1, 50)
  // Long numbers take more time, so every 20 characters count as one operand.
  checkOperandCount(Math.max(numbers.length, numbersText.length / 20) * roundCount, questionCount)
  const isInOrder = readOptionCode(body.type, 2) === 2
  const chainTypeCode = readOptionCode(body.questionForm, 4)
  const repeatNumbers = () => Array.from({ length: roundCount }, () => isInOrder ? numbers : shuffle(numbers)).flat().map(BigInt)
  return generateQuestionList(questionCount, (index) => {
    const chainType = getChainType(chainTypeCode, index)
    return { list: formatOperands(chainType === 'minus' ? subtractFromFirst(repeatNumbers()) : retryUntilChainIsMixed(chainType, () => subtractSomeOperands(repeatNumbers(), chainType))) }
  })
}

/** Subtracts all other operands from the first one. If the first one is too small, a larger number is put before it. */
function subtractFromFirst(operands: bigint[]): bigint[] {
  const [first = 0n, ...others] = operands
  const total = sumOperands(operands)
  return 2n * first >= total
    ? [first, ...others.map(operand => -operand)]
    : [randomBigInt(total, getNumberRange(`${total}`.length)[1]), ...operands.map(operand => -operand)]
}

export const chainGenerators = {
  comprehensiveApi: generateWholeNumberChains,
  smallTrainingApi: generateDecimalChains,
  easyWrongMixApi: generateCarryAndBorrowChains,
  easyMixBeadsApi: generateConfusableMoveChains,
  increaseSpeedApi: generateExtendedChains,
  fixedLoopApi: generateRepeatedNumberChains,
} satisfies Partial<QuestionGenerators>
