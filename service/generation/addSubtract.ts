import type { Body, Generators } from './body'
import type { Signs } from './chains'
import { lengthsOf } from '@/utils/questions/counts'
import { between } from '@/utils/questions/digits'
import { pick, randomInt, shuffle } from '@/utils/random'
import { list, refuse } from '../check'
import { doubleMoves, singleMoves } from './beads'
import { checkRows, choice, isOn, questions, spanOf, whole } from './body'
import { easyWrongMix } from './carries'
import { chain, graded, signed, signsOf, sum, texts, withSigns } from './chains'
import { digitSource, evenly } from './digitSource'
import { rangeOf } from './numerals'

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
  body: Body,
  questionCount: number,
  lengths: number[],
  createOperand: (length: number, getDigits: (count: number) => string) => string,
  decimals = 0,
) {
  const questionType = choice(body.question_type, 4)
  const sort = choice(body.sort, 5)
  const source = digitSource(body.uniform_random)
  return questions(questionCount, (index) => {
    const operands = graded(isOn(body.basic_advanced), () => {
      const getDigits = source.draft()
      return chain({ lengths, sort, signs: signsOf(questionType, index), row: length => BigInt(createOperand(length, getDigits)) })
    })
    source.asked(operands)
    return { list: texts(operands, decimals) }
  })
}

/** Generates the questions of 均匀题型 (all digits equally often) and 随机题型 (random digits). */
function generateWholeNumberChains(body: Body, questionCount: number) {
  const lengths = lengthsOf(list(body.several, operandCount => whole(operandCount, '笔数', 0, 200), '请设置笔数', 12))
  checkRows(lengths.length, questionCount)
  const patternCodes = list(body.multiple_gear, code => choice(code, 5), '请选择多档设数', 5)
  return generateChains(body, questionCount, lengths, (length, getDigits) => digitPatterns[pick(patternCodes.length ? patternCodes : [1])]!(getDigits(length)))
}

function generateDecimalChains(body: Body, questionCount: number) {
  const lengths = spanOf(body, 0, questionCount)
  const decimals = whole(body.radix_point, '小数位数', 0, 12)
  if (!decimals && lengths.includes(0))
    refuse('没有小数时，位数不能是0')
  // The last decimal must not be 0, because it wouldn't be displayed.
  return generateChains(body, questionCount, lengths, (length, getDigits) => getDigits(length + decimals).replace(/0$/, () => decimals ? `${randomInt(1, 9)}` : '0'), decimals)
}

/** Generates 易混动珠 questions, which practise bead moves that are easily confused. */
function generateConfusableMoveChains(body: Body, questionCount: number) {
  const hasThreeOperands = whole(body.strokes_num, '笔数', 2, 3) === 3
  const isComplementary = choice(body.type, 2) === 2
  const combinationCodes = list(body.groups_and, code => choice(code, 8), '请选择组合', 8)
  if (!combinationCodes.length)
    refuse('请选择组合')
  const getNextChain = (hasThreeOperands ? doubleMoves : singleMoves)(combinationCodes, isComplementary)
  // Two similar moves are asked one after the other. Repeated questions are kept, because removing them would separate
  // such moves.
  return Array.from({ length: questionCount }, () => ({ list: texts(getNextChain()) }))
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
function generateExtendedChains(body: Body, questionCount: number) {
  const lengths = spanOf(body, 1, questionCount)
  const insertDigits = digitInserters[choice(body.question_type, 3)]!
  const addedDigit = `${whole(body.add_number, '添数', 0, 9)}`
  const addedCount = whole(body.how_many, '档数', 0, 9)
  const chainTypeCode = choice(body.questionForm, 4)
  const sort = choice(body.sort, 5)
  const source = evenly()
  const extendOperands = (operands: bigint[]) => operands.map(operand => operand < 0n
    ? -BigInt(insertDigits(`${-operand}`, addedDigit, addedCount))
    : BigInt(insertDigits(`${operand}`, addedDigit, addedCount)))
  return questions(questionCount, (index) => {
    const getDigits = source.draft()
    const generateOperand = (length: number) => BigInt(digitPatterns[isOn(body.identical) ? 2 : 1]!(getDigits(length)))
    const generateOperands = (chainType: Signs) => chain({ lengths, sort, signs: chainType, row: generateOperand })
    const chainType = signsOf(chainTypeCode, index)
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
    source.asked(operands)
    return { list: texts(operands), difficult: texts(extendOperands(operands)) }
  })
}

/** Returns whether the total falls below 0 after any operand, not only at the end. */
function hasNegativeTotal(operands: readonly bigint[]): boolean {
  let total = 0n
  return operands.some(operand => (total += operand) < 0n)
}

/** Generates 定数循环 questions: the user's numbers are repeated, in the given order or shuffled again in each round. */
function generateRepeatedNumberChains(body: Body, questionCount: number) {
  const numbersText = String(body.num_array)
  const numbers = numbersText.split(/[,|]/).filter(Boolean)
  if (!numbers.length || !numbers.every(number => /^\d+$/.test(number)))
    refuse('数组只能是用逗号隔开的数')
  const roundCount = whole(body.loop_count, '循环次数', 1, 50)
  // Long numbers take more time, so every 20 characters count as one operand.
  checkRows(Math.max(numbers.length, numbersText.length / 20) * roundCount, questionCount)
  const isInOrder = choice(body.type, 2) === 2
  const chainTypeCode = choice(body.questionForm, 4)
  const repeatNumbers = () => Array.from({ length: roundCount }, () => isInOrder ? numbers : shuffle(numbers)).flat().map(BigInt)
  return questions(questionCount, (index) => {
    const chainType = signsOf(chainTypeCode, index)
    return { list: texts(chainType === 'minus' ? subtractFromFirst(repeatNumbers()) : withSigns(chainType, () => signed(repeatNumbers(), chainType))) }
  })
}

/** Subtracts all other operands from the first one. If the first one is too small, a larger number is put before it. */
function subtractFromFirst(operands: bigint[]): bigint[] {
  const [first = 0n, ...others] = operands
  const total = sum(operands)
  return 2n * first >= total
    ? [first, ...others.map(operand => -operand)]
    : [between(total, rangeOf(`${total}`.length)[1]), ...operands.map(operand => -operand)]
}

export const addSubtract = {
  comprehensiveApi: generateWholeNumberChains,
  smallTrainingApi: generateDecimalChains,
  easyWrongMixApi: easyWrongMix,
  easyMixBeadsApi: generateConfusableMoveChains,
  increaseSpeedApi: generateExtendedChains,
  fixedLoopApi: generateRepeatedNumberChains,
} satisfies Partial<Generators>
