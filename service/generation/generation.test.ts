import type { QuestionTypeParams } from '@/config/dataConfig/serviceDrillParams'
import type { ExerciseQa, QaInfo, ServiceDrillCfg } from '@/config/exercise'
import type { GenerationCallName } from '@/config/service'
import type { Form } from '@/forms/formTypes'
import { countBy } from 'es-toolkit'
import { beforeEach, expect, it } from 'vitest'
import { generationCalls } from '@/config/service'
import { createServiceModeSettings } from '@/config/trainingModes'
import { dividedrillV2, leveldrillV2, multidrillV2, plminusV2 } from '@/forms'
import { createDrillConfig } from '@/forms/drillConfig'
import { changeValue } from '@/forms/form'
import { calculateExactAnswer } from '@/testing/exactAnswer'
import { getOptionValues } from '@/testing/formChoices'
import { getRoundingHint } from '@/utils/questions/rounding'
import { generateV2 } from '@/utils/questions/v2'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { createGenerationReply } from './index'

beforeEach(() => setRandomSource(createSeededRandom(9)))

const callNamesByPath = Object.fromEntries(Object.entries(generationCalls).map(([name, { path }]) => [path, name as GenerationCallName]))
/** Calls the generator like a request: the request and the reply are converted to JSON. */
async function sendRequest(path: string, body: object) {
  return JSON.parse(JSON.stringify(createGenerationReply(callNamesByPath[path]!, JSON.parse(JSON.stringify(body)))))
}

const forms = { plminusV2: plminusV2('student'), multidrillV2: multidrillV2('student'), dividedrillV2: dividedrillV2('student'), leveldrillV2: leveldrillV2('student') }
const [createAddSubtractRecord, createMultiplicationRecord, createDivisionRecord] = [forms.plminusV2.createRecord, forms.multidrillV2.createRecord, forms.dividedrillV2.createRecord]

function createListeningDrill(formName: keyof typeof forms, record: object, questionCount = 40) {
  return createDrillConfig(forms[formName] as Form<any>, record, { ...createServiceModeSettings(), mode: '听心算', numberOfQuestion: questionCount }, 'practice') as ServiceDrillCfg
}

/** Generates the questions of a listening drill (听心算) from the choices on its set-up screen. */
const generateQuestions = (...drill: Parameters<typeof createListeningDrill>) => generateV2(createListeningDrill(...drill), sendRequest)

type QuestionCheck = (question: string[], answer: string, info: QaInfo) => void
const checkEachQuestion = ({ questions, answers, qaInfo }: ExerciseQa, checkQuestion: QuestionCheck) => questions.forEach((question, index) => checkQuestion(question, answers[index]!, qaInfo![index]!))

const countDigits = (operand: string) => operand.replace(/\D/g, '').length
const getSortedDigitCounts = (question: string[]) => question.map(countDigits).sort((a, b) => a - b).join('')
const countSubtractions = (question: string[]) => question.filter(operand => operand.startsWith('-')).length
const getAbsoluteValues = (question: string[]) => question.map(operand => Math.abs(Number(operand)))
const expectLargestFirst = (question: string[]) => expect(Math.max(...getAbsoluteValues(question))).toBe(getAbsoluteValues(question)[0])

/** Checks that the answer is right, and that the total is never below 0, not even after the first operand. */
const checkRunningTotal: QuestionCheck = (question, answer) => {
  expect(answer).toBe(calculateExactAnswer(question))
  question.forEach((_, index) => expect(calculateExactAnswer(question.slice(0, index + 1)), question.join(' ')).not.toMatch(/^-/))
}

const addSubtractRecord = createAddSubtractRecord()
const mixedDigitCounts = { ...addSubtractRecord.uniformity.digits, digit1: 1, digit2: 3, digit4: 2 }
const changeBalancedQuestions = (changes: object) => ({ uniformity: { ...addSubtractRecord.uniformity, digits: mixedDigitCounts, ...changes } })
const changeCarryQuestions = (changes: object) => ({ fallibleMix: { ...addSubtractRecord.fallibleMix, ...changes } })
const changeExtraDigitQuestions = (changes: object) => ({ extendDigit: { ...addSubtractRecord.extendDigit, ...changes } })

it.each<[string, object, QuestionCheck]>([
  ['均匀题型', {}, question => expectLargestFirst(question)],
  ['均匀题型', changeBalancedQuestions({ mode: 2 }), question => expect([getSortedDigitCounts(question), countSubtractions(question)]).toEqual(['122244', 0])],
  ['均匀题型', changeBalancedQuestions({ mode: 4 }), question => expect(countSubtractions(question)).toBeGreaterThan(0)],
  ['均匀题型', changeBalancedQuestions({ mode: 3 }), question => expect(countSubtractions(question)).toBe(5)],
  ['均匀题型', changeBalancedQuestions({ mode: 3, advance: true, digits: { ...addSubtractRecord.uniformity.digits, digit2: 3 } }), question => expect(getSortedDigitCounts(question)).toBe('222')],
  ['均匀题型', changeBalancedQuestions({ multiSort: 3 }), question => expect(question.map(countDigits).join('')).toBe('122244')],
  ['均匀题型', changeBalancedQuestions({ multiSort: 4 }), question => expect(question.map(countDigits).join('')).toBe('442221')],
  ['均匀题型', changeBalancedQuestions({ multiSort: 5 }), question => expect(question.map(countDigits).join('')).toBe('414222')],
  ['均匀题型', changeBalancedQuestions({ multiNum: 2 }), question => question.forEach(operand => expect(operand).toMatch(/^-?(\d)\1*$/))],
  ['均匀题型', changeBalancedQuestions({ multiNum: 3 }), question => question.forEach(operand => expect(operand).toMatch(/^-?(\d|\d+0)$/))],
  ['均匀题型', changeBalancedQuestions({ multiNum: 4 }), question => question.forEach(operand => expect(operand).toMatch(/^-?\d(0*[1-9])?$/))],
  ['随机题型', { random: { ...addSubtractRecord.random, multiNum: 5 } }, question => question.forEach(operand => expect(operand).toMatch(/^-?[1-9]0$/))],
  ['小数训练', { decimal: { ...addSubtractRecord.decimal, decimal: 2, strokes: 5 } }, question => question.forEach(operand => expect(operand).toMatch(/^-?\d\.\d[1-9]$/))],
  ['小数训练', { decimal: { ...addSubtractRecord.decimal, decimal: 1, mindigits: 0, maxdigits: 1, digits: { digit0: 2, digit1: 1 } } }, question => expect(question.filter(operand => /^-?0\.[1-9]$/.test(operand))).toHaveLength(2)],
  ['易错易混', changeCarryQuestions({ option: 1 }), question => expect([getSortedDigitCounts(question), countSubtractions(question)]).toEqual(['111223', 0])],
  ['易错易混', changeCarryQuestions({ option: 2, maxdigits: 4 }), question => expect(countSubtractions(question)).toBeGreaterThan(0)],
  ['易错易混', changeCarryQuestions({ option: 1, mindigits: 3, maxdigits: 3, strokes: 8 }), question => expectLargestFirst(question)],
  ['易错易混', changeCarryQuestions({ option: 3, pattern: 1, maxdigits: 2 }), question => expect(countSubtractions(question)).toBeGreaterThan(0)],
  ['易错易混', changeCarryQuestions({ option: 3, pattern: 2, maxdigits: 2 }), question => expect(countSubtractions(question)).toBe(0)],
  ['易错易混', changeCarryQuestions({ option: 4, group: [1, 2, 3, 4, 5, 6] }), question => expect(question).toHaveLength(2)],
  ['易错易混', changeCarryQuestions({ option: 4, type: 2, strokeCount: 3, group: [8, 7] }), question => expect(getAbsoluteValues(question)[1]! + getAbsoluteValues(question)[2]!).toBe(10)],
  ['扩位提速', changeExtraDigitQuestions({ addNum: 7 }), (question, _, { contrast }) => expect(question.map(operand => operand.replace('7', ''))).toEqual(contrast.question)],
  ['扩位提速', changeExtraDigitQuestions({ option: 2, addNum: 0 }), (question, _, { contrast }) => expect(question).toEqual(contrast.question!.map(operand => `${operand}0`))],
  ['扩位提速', changeExtraDigitQuestions({ option: 3, addNum: 4, gradeNum: 3, multiple: true }), question => question.forEach(operand => expect(operand).toContain('444'))],
  ['扩位提速', changeExtraDigitQuestions({ option: 4, array: ['3', '15', '8'], loop: 4, type: 2 }), question => expect(getAbsoluteValues(question).join()).toBe('3,15,8,3,15,8,3,15,8,3,15,8')],
  ['扩位提速', changeExtraDigitQuestions({ option: 4, array: ['3', '15', '8'], loop: 2, mode: 2 }), question => expect([getSortedDigitCounts(question), countSubtractions(question)]).toEqual(['111122', 0])],
])('generates add-subtract questions that match the settings: %s %#', async (questionType, changes, checkQuestion) => {
  const exercise = await generateQuestions('plminusV2', { ...createAddSubtractRecord(), ...changes, calc: questionType })
  expect(exercise.questions).toHaveLength(40)
  checkEachQuestion(exercise, (...question) => {
    checkRunningTotal(...question)
    checkQuestion(...question)
  })
})

it('an advanced question set has more carries than a basic one', async () => {
  const getDigitSum = (text: string) => [...text].reduce((sum, digit) => sum + Number(digit), 0)
  const countCarries = async (advance: boolean) => {
    const { questions, answers } = await generateQuestions('plminusV2', { ...createAddSubtractRecord(), ...changeBalancedQuestions({ mode: 2, advance }) })
    return questions.reduce((sum, question, index) => sum + (getDigitSum(question.join('')) - getDigitSum(answers[index]!)) / 9, 0)
  }
  expect(await countCarries(true)).toBeGreaterThan(1.2 * await countCarries(false))
})

it.each([false, true])('均匀题型 uses all digits about equally often, in basic and in advanced questions (advanced: %s)', async (advance) => {
  const { questions } = await generateQuestions('plminusV2', { ...createAddSubtractRecord(), uniformity: { ...addSubtractRecord.uniformity, mode: 2, advance } }, 200)
  const useCounts = [...'123456789'].map(digit => questions.flat().join('').split(digit).length - 1)
  expect(Math.max(...useCounts) / Math.min(...useCounts)).toBeLessThan(1.3)
})

const checkAnswer: QuestionCheck = (question, answer) => expect(answer).toBe(calculateExactAnswer(question))
const multiplicationRecord = createMultiplicationRecord()
/** Adds partial products. Each row is one place further to the right than the row above. */
const addStaggeredRows = (rows: string[]) => rows.reduce((sum, row, index) => sum + BigInt(row) * 10n ** BigInt(rows.length - 1 - index), 0n)
const changeOneDigitMultiplication = (changes: object) => ({ oneDigitMulti: { ...multiplicationRecord.oneDigitMulti, ...changes } })
const changeDecimalMultiplication = (changes: object) => ({ multiSynthesis: { ...multiplicationRecord.multiSynthesis, ...changes } })
const setCarryType = (carryType: number) => ({ oneDigitMultiTwoDigit: { ...multiplicationRecord.oneDigitMultiTwoDigit, carry: carryType } })
const findCarries = ([number = '', digit = '']: string[]) => [...number].map(numberDigit => Number(numberDigit) * Number(digit.slice(1)) >= 10)

it.each<[string, object, QuestionCheck]>([
  ['九九口诀', {}, ([a, b], answer, { fillCol: { o, t, tt, key } }) => {
    expect([a, b, Number(o) * Number(t)]).toEqual([o, `x${t}`, Number(tt)])
    expect(answer).toBe({ o, t, tt, '': '' }[key])
  }],
  ['错位相加', {}, (question, answer, { disCol }) => {
    checkAnswer(question, answer, {} as QaInfo)
    expect([disCol.length, `${addStaggeredRows(disCol)}`]).toEqual([3, answer])
  }],
  ['错位相加', { offsidePlus: { ...multiplicationRecord.offsidePlus, type: 2, oneProductDigit: 5, oneProductStroke: 7 } }, (_, answer, { disCol }) => {
    expect([disCol.length, `${addStaggeredRows(disCol)}`]).toEqual([7, answer])
    disCol.forEach(row => expect(row).toMatch(/^\d{5}$/))
  }],
  ['1位乘2位', setCarryType(2), question => expect(findCarries(question)).toEqual([true, false])],
  ['1位乘2位', setCarryType(3), question => expect(findCarries(question)).toEqual([false, true])],
  ['1位数乘', {}, ([a]) => expect(a).toMatch(/^[1-9]{2}$/)],
  ['1位数乘', changeOneDigitMultiplication({ multiplicand: 6, multiplicandType: 1, includeZeroNum: 3 }), ([a]) => expect([countDigits(a!), a!.match(/0/g)!.length]).toEqual([6, 3])],
  ['2位数乘', { twoDigitMulti: { ...multiplicationRecord.twoDigitMulti, multiplier: ['3', '0'] } }, ([, b]) => expect(b).toMatch(/^x3[03]$/)],
  ['乘算综合', changeDecimalMultiplication({ multiplicand: { digits: 2, frac: 1, type: 1 }, multiplier: { digits: 0, frac: 1, type: 2 }, answerRetain: 2 }), ([a, b]) => expect([a, b]).toEqual([expect.stringMatching(/^[1-9]0\.[1-9]$/), expect.stringMatching(/^x0\.[1-9]$/)])],
  ['乘算综合', changeDecimalMultiplication({ multiplicand: { digits: 10, frac: 0, type: 2 }, multiplier: { digits: 10, frac: 0, type: 3 } }), ([a, b]) => expect([a, b].map(number => countDigits(number!))).toEqual([10, 10])],
  ['本个后进', {}, (question, answer, { ansCol: [ownDigits = '', carries = ''] }) => {
    checkAnswer(question, answer, {} as QaInfo)
    expect(Number([...ownDigits].map((digit, index) => (Number(digit) + Number(carries[index])) % 10).join(''))).toBe(Number(answer))
  }],
  ['单积一口清', {}, ([a, b]) => expect(`${a}${b}`).toMatch(/^[1-9]{5}x[25]$/)],
])('generates multiplications that match the settings: %s %#', async (questionType, changes, checkQuestion) => {
  const exercise = await generateQuestions('multidrillV2', { ...createMultiplicationRecord(), ...changes, calc: questionType })
  expect(exercise.questions).toHaveLength(40)
  checkEachQuestion(exercise, (question, answer, info) => {
    if (!info.isFill)
      checkAnswer(question, answer, info)
    checkQuestion(question, answer, info)
  })
})

it('a question set does not ask the same few questions, digits or answers again and again', async () => {
  const getLargestShare = (list: unknown[]) => Math.max(...Object.values(countBy(list, String))) / list.length
  const estimates = await generateQuestions('dividedrillV2', { ...createDivisionRecord(), calc: '估商训练' })
  expect(getLargestShare(estimates.answers)).toBeLessThan(0.4)
  const withoutCarries = await generateQuestions('multidrillV2', { ...createMultiplicationRecord(), ...setCarryType(4), calc: '1位乘2位' }, 20)
  expect(getLargestShare(withoutCarries.questions.map(([, digit]) => digit))).toBeLessThan(0.3)
  const confusableMoves = await generateQuestions('plminusV2', { ...createAddSubtractRecord(), calc: '易错易混', fallibleMix: { ...createAddSubtractRecord().fallibleMix, option: 4, group: [2] } }, 20)
  expect(getLargestShare(confusableMoves.questions)).toBe(1 / 20)
  const { questions } = await generateQuestions('plminusV2', { ...createAddSubtractRecord(), calc: '易错易混', fallibleMix: { ...createAddSubtractRecord().fallibleMix, option: 4, type: 2, group: [7] } }, 100)
  expect(questions.filter((question, index) => index % 2 && String(question) === String(questions[index - 1]))).toEqual([])
})

it.each([['相同', 1, [1, 2, 4, 5]], ['互补', 2, [7, 8]]])('易混动珠 never adds a number and then subtracts it again, or the other way round: %s', async (_, type, group) => {
  const { questions } = await generateQuestions('plminusV2', { ...createAddSubtractRecord(), ...changeCarryQuestions({ option: 4, strokeCount: 3, type, group }), calc: '易错易混' })
  expect(questions.filter(([, first, second]) => Number(first) === -Number(second))).toEqual([])
})

it('repeats a question only after almost all possible questions were asked', async () => {
  const record = { ...createMultiplicationRecord(), ...changeOneDigitMultiplication({ multiplicand: 1, multiplier: ['2', '3', '4'] }), calc: '1位数乘' }
  const { questions } = await generateQuestions('multidrillV2', record, 30)
  expect(new Set(questions.slice(0, 20).map(String)).size).toBeGreaterThan(18)
  expect(new Set(questions.map(String)).size).toBeLessThanOrEqual(27)
})

it('九九口诀 asks 3×7 or 7×3, but not both, until the whole multiplication table was asked', async () => {
  const { questions } = await generateQuestions('multidrillV2', createMultiplicationRecord(), 45)
  expect(new Set(questions.map(([a = '', b = '']) => [a, b.slice(1)].sort().join())).size).toBe(45)
})

it('乘算综合 swaps the two factors in every second question if the user chose this', async () => {
  const { questions } = await generateQuestions('multidrillV2', { ...createMultiplicationRecord(), ...changeDecimalMultiplication({ multiplicand: { digits: 4, frac: 0, type: 2 }, alternate: true }), calc: '乘算综合' }, 4)
  expect(questions.map(question => question.map(countDigits))).toEqual([[4, 3], [3, 4], [4, 3], [3, 4]])
})

const divisionRecord = createDivisionRecord()
const changeDecimalDivision = (diy1: object) => ({ divideSynthesis: { ...divisionRecord.divideSynthesis, diy1: { ...divisionRecord.divideSynthesis.diy1, ...diy1 } } })
const changeOneDigitDivision = (diy1: object) => ({ oneDigitDivide: { ...divisionRecord.oneDigitDivide, diy1: { ...divisionRecord.oneDigitDivide.diy1, ...diy1 } } })
const parseOperands = (question: string[]) => question.map(operand => BigInt(operand.replace('÷', ''))) as [bigint, bigint]
/** Checks that the answer is the exact quotient, not a rounded one. */
const checkExactQuotient: QuestionCheck = ([a, b], answer) => expect(Number(answer) * Number(b!.slice(1))).toBeCloseTo(Number(a), 8)

it.each<[string, object, QuestionCheck]>([
  ['九九填空', {}, (_, answer, { fillCol: { o, t, tt, key } }) => {
    expect(Number(t) * Number(tt)).toBe(Number(o))
    expect(answer).toBe({ o, t, tt, '': '' }[key])
  }],
  ['有余填空', {}, (_, __, { fillCol: { o, t, tt, f } }) => {
    expect(Number(t) * Number(tt) + Number(f)).toBe(Number(o))
    expect(Number(f)).toBeGreaterThan(0)
    expect(Number(f)).toBeLessThan(Number(t))
  }],
  ['估商训练', {}, (question, answer) => expect(`${parseOperands(question)[0] / parseOperands(question)[1]}`[0]).toBe(answer)],
  ['估商训练', { guessfisrtquotient: { dividend: 3, divisor: 1, type1: ['small'], type2: [] } }, ([a, b]) => expect(Number(a![0])).toBeLessThan(Number(b![1]))],
  ['错位相减', {}, (_, answer, { disCol: [dividend, ...rows] }) => expect(`${BigInt(dividend!) - addStaggeredRows(rows.map(row => row.slice(1)))}`).toBe(answer)],
  ['错位相减', { offsideMinus: { ...divisionRecord.offsideMinus, type: 2, cDigit: 20, cStrokes: 30 } }, (question, answer, { disCol }) => {
    expect(`${parseOperands(question)[0] % parseOperands(question)[1]}`).toBe(answer)
    expect([disCol.length, disCol[1]!.length]).toEqual([31, 22])
  }],
  ['1位数除', {}, ([a, b], answer) => expect(`${a}${b}`, answer).toMatch(/^[1-9]{3}÷[2-9]$/)],
  ['1位数除', changeOneDigitDivision({ type1: ['small'], type2: 'zero', divisor: ['7'] }), ([a]) => expect(a).toMatch(/^[1-6](0\d|\d0)$/)],
  ['1位数除', { oneDigitDivide: { ...divisionRecord.oneDigitDivide, mode: 2 } }, (_, answer) => expect(answer).toMatch(/^[1-9]{2}$/)],
  ['多位数除', {}, ([a, b]) => expect(`${a}${b}`).toMatch(/^[1-9]{4}÷[1-9]{2}$/)],
  ['多位数除', { multidigitDivide: { ...divisionRecord.multidigitDivide, diy1: { ...divisionRecord.multidigitDivide.diy1, divisor: 1 } } }, ([, b]) => expect(b).toMatch(/^÷[2-9]$/)],
  ['多位数除', { multidigitDivide: { ...divisionRecord.multidigitDivide, mode: 2 } }, (_, answer) => expect(answer).toMatch(/^[1-9]{2}$/)],
  ['有余除算', {}, (question, answer) => expect(`${parseOperands(question)[0] / parseOperands(question)[1]}......${parseOperands(question)[0] % parseOperands(question)[1]}`).toBe(answer)],
  ['除算综合', {}, (question, answer, info) => checkAnswer(question, answer, info)],
  ['除算综合', changeDecimalDivision({ dividendFrac: 2, divisorFrac: 1, type: 'cj', answerRetain: 3 }), checkExactQuotient],
  ['除算综合', changeDecimalDivision({ dividendFrac: 2, divisorFrac: 1, type: 'cj' }), (question, answer, info) => {
    checkExactQuotient(question, answer, info)
    expect(answer).toMatch(/^\d+\.\d$/)
  }],
  ['除算综合', changeDecimalDivision({ type: 'cbj', answerRetain: 2 }), (question, answer, info) => {
    checkAnswer(question, answer, info)
    expect(answer).toMatch(/\.\d/)
  }],
  ['除算综合', { divideSynthesis: { mode: 2, diy1: divisionRecord.divideSynthesis.diy1, diy2: { quotient: 3, divisor: 2, quotientFrac: 1, divisorFrac: 2 } } }, checkExactQuotient],
])('generates divisions that match the settings: %s %#', async (questionType, changes, checkQuestion) => {
  const exercise = await generateQuestions('dividedrillV2', { ...createDivisionRecord(), ...changes, calc: questionType })
  expect(exercise.questions).toHaveLength(40)
  checkEachQuestion(exercise, checkQuestion)
})

const levelForm = leveldrillV2('student')
it.each(getOptionValues(levelForm, levelForm.createRecord(), 'standard'))('generates all exams and special drills, and each exam has more digits than the exam of the next easier level: %s', async (standard) => {
  const record = levelForm.createRecord()
  changeValue(levelForm, record, 'standard', standard)
  let previousDigitCount = 0
  for (const level of getOptionValues(levelForm, record, 'level')) {
    changeValue(levelForm, record, 'level', level)
    changeValue(levelForm, record, 'mode', '等级鉴定')
    const exam = await generateQuestions('leveldrillV2', record)
    checkEachQuestion(exam, checkAnswer)
    const digitCount = countDigits(exam.questions.join())
    expect(digitCount, `${level}`).toBeGreaterThan(previousDigitCount)
    previousDigitCount = digitCount
    // 段位 is the only level of its standard. It is harder than level 1 of 普通, whose questions have 10 operands.
    if (level === '段位')
      expect(Math.max(...exam.questions.map(question => question.length))).toBe(12)
    changeValue(levelForm, record, 'mode', '级别专项')
    for (const questionKind of getOptionValues(levelForm, record, 'spacial')) {
      changeValue(levelForm, record, 'spacial', [questionKind])
      const exercise = await generateQuestions('leveldrillV2', record, 8)
      expect(exercise.questions).toHaveLength(8)
      checkEachQuestion(exercise, (question, answer, info) => {
        checkAnswer(question, answer, info)
        expect({ plus: countSubtractions(question) ? '' : '+-', plmin: '+-', multi: 'x', divis: '÷' }[questionKind as string]).toBe(info.symbol)
      })
    }
  }
})

/** Counts the operands after the first one that are added (`more`) and subtracted (`less`) in each question. */
async function countOperations(changes: object) {
  const { questions } = await generateQuestions('plminusV2', { ...createAddSubtractRecord(), ...changes }, 100)
  return questions.map(question => ({ more: question.length - 1 - countSubtractions(question), less: countSubtractions(question) }))
}

it('mixed questions and 连续退位 questions have subtractions in every sort order that allows them', async () => {
  const twoShortOperands = { ...addSubtractRecord.uniformity.digits, digit1: 1, digit2: 1 }
  const borrowQuestions = { ...addSubtractRecord.fallibleMix, option: 2, maxdigits: 4 }
  for (const multiSort of [1, 2, 4, 5]) {
    expect((await countOperations(changeBalancedQuestions({ digits: twoShortOperands, mode: 4, multiSort }))).filter(({ less }) => !less), `${multiSort}`).toEqual([])
    expect((await countOperations({ calc: '易错易混', fallibleMix: { ...borrowQuestions, multiSort } })).filter(({ more }) => more).length, `${multiSort}`).toBeLessThan(5)
  }
  // Sort order 3 begins with the shortest operands. A second operand of the same length can still be subtracted.
  expect((await countOperations({ calc: '易错易混', fallibleMix: { ...borrowQuestions, multiSort: 3 } })).filter(({ less }) => !less)).toEqual([])
  const twoDifferentDigitCounts = { ...borrowQuestions.digits, digit1: 1, digit2: 1 }
  for (const changes of [changeBalancedQuestions({ digits: twoShortOperands, mode: 4, multiSort: 3 }), changeBalancedQuestions({ digits: twoShortOperands, mode: 1, multiSort: 3 }), { calc: '易错易混', fallibleMix: { ...borrowQuestions, digits: twoDifferentDigitCounts, multiSort: 3 } }])
    expect(forms.plminusV2.findError!({ ...createAddSubtractRecord(), ...changes })).toBe('这样排序没有可减的数，请换一种排序')
})

it('扩位提速 makes the first number large enough to subtract all others, even with the extra digits', () => {
  const form = plminusV2('teacher')
  const record = { ...form.createRecord(), calc: '扩位提速' }
  Object.assign(record.extendDigit, { mode: 3, strokes: 16 })
  const { apiName, apiParams } = form.params(record, createServiceModeSettings()) as QuestionTypeParams
  const { process } = createGenerationReply(apiName, apiParams, 'teacher') as Record<string, any>
  for (const { list, difficult } of process) {
    expect([countSubtractions(list), countSubtractions(difficult)]).toEqual([15, 15])
    expect(calculateExactAnswer(difficult)).not.toMatch(/^-/)
  }
})

it.each([0, 1, 2, 3])('the child sees a hint if the answer is rounded to %i decimals', async (decimals) => {
  const [{ multiSynthesis }, { divideSynthesis }] = [createMultiplicationRecord(), createDivisionRecord()]
  const multiplicationDrill = createListeningDrill('multidrillV2', { ...createMultiplicationRecord(), calc: '乘算综合', multiSynthesis: { ...multiSynthesis, multiplicand: { digits: 2, frac: 2, type: 3 }, answerRetain: decimals } })
  const divisionDrill = createListeningDrill('dividedrillV2', { ...createDivisionRecord(), calc: '除算综合', divideSynthesis: { ...divideSynthesis, diy1: { ...divideSynthesis.diy1, type: 'cbj', answerRetain: decimals } } })
  for (const drill of [multiplicationDrill, divisionDrill]) {
    checkEachQuestion(await generateV2(drill, sendRequest), (question, answer) => {
      // Exact products have 2 decimals here. Exact quotients have infinitely many, so a quotient is always rounded.
      const isExact = drill === multiplicationDrill && calculateExactAnswer(question) === answer
      expect(getRoundingHint(drill, question, answer), question.join('')).toBe(isExact ? undefined : decimals ? `保留${decimals}位小数` : '保留整数')
    })
  }
})
