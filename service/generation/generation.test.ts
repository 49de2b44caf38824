import type { FamilyParams } from '@/config/dataConfig/served'
import type { ExerciseQa, QaInfo, ServedCfg } from '@/config/exercise'
import type { GenerationCall } from '@/config/service'
import type { Form } from '@/forms/form'
import { countBy } from 'es-toolkit'
import { beforeEach, expect, it } from 'vitest'
import { generationCalls } from '@/config/service'
import { serviceModes } from '@/config/trainingModes'
import { dividedrillV2, leveldrillV2, multidrillV2, plminusV2 } from '@/forms'
import { configure } from '@/forms/configure'
import { edit } from '@/forms/form'
import { offered } from '@/testing/choices'
import { reckon } from '@/utils/questions/qgroup.check'
import { roundingOf } from '@/utils/questions/rounding'
import { generateV2 } from '@/utils/questions/v2'
import { drawFrom, seeded } from '@/utils/random'
import { generate } from './index'

beforeEach(() => drawFrom(seeded(9)))

const names = Object.fromEntries(Object.entries(generationCalls).map(([name, { path }]) => [path, name as GenerationCall]))
/** As over the wire: what is sent and what comes back is text. */
async function post(path: string, body: object) {
  return JSON.parse(JSON.stringify(generate(names[path]!, JSON.parse(JSON.stringify(body)))))
}

const forms = { plminusV2: plminusV2('student'), multidrillV2: multidrillV2('student'), dividedrillV2: dividedrillV2('student'), leveldrillV2: leveldrillV2('student') }
const [plminus, multidrill, dividedrill] = [forms.plminusV2.initial, forms.multidrillV2.initial, forms.dividedrillV2.initial]

function listening(name: keyof typeof forms, params: object, quantity = 40) {
  return configure(forms[name] as Form<any>, params, { ...serviceModes(), mode: '听心算', numberOfQuestion: quantity }, 'practice') as ServedCfg
}

/** One set, from the record of a set-up screen over the service to the questions of a listening drill. */
const ask = (...drill: Parameters<typeof listening>) => generateV2(listening(...drill), post)

type Check = (question: string[], answer: string, info: QaInfo) => void
const each = ({ questions, answers, qaInfo }: ExerciseQa, check: Check) => questions.forEach((question, at) => check(question, answers[at]!, qaInfo![at]!))

const digitsOf = (operand: string) => operand.replace(/\D/g, '').length
const rowsOf = (question: string[]) => question.map(digitsOf).sort((a, b) => a - b).join('')
const minuses = (question: string[]) => question.filter(row => row.startsWith('-')).length
const sizes = (question: string[]) => question.map(row => Math.abs(Number(row)))
const largestFirst = (question: string[]) => expect(Math.max(...sizes(question))).toBe(sizes(question)[0])

/** A chain is added up right, starts with an addition and never falls below 0. */
const chain: Check = (question, answer) => {
  expect(answer).toBe(reckon(question))
  question.forEach((_, at) => expect(reckon(question.slice(0, at + 1)), question.join(' ')).not.toMatch(/^-/))
}

const chains = plminus()
const three = { ...chains.uniformity.digits, digit1: 1, digit2: 3, digit4: 2 }
const even = (changes: object) => ({ uniformity: { ...chains.uniformity, digits: three, ...changes } })
const wrongMix = (changes: object) => ({ fallibleMix: { ...chains.fallibleMix, ...changes } })
const extend = (changes: object) => ({ extendDigit: { ...chains.extendDigit, ...changes } })

it.each<[string, object, Check]>([
  ['均匀题型', {}, question => largestFirst(question)],
  ['均匀题型', even({ mode: 2 }), question => expect([rowsOf(question), minuses(question)]).toEqual(['122244', 0])],
  ['均匀题型', even({ mode: 4 }), question => expect(minuses(question)).toBeGreaterThan(0)],
  ['均匀题型', even({ mode: 3 }), question => expect(minuses(question)).toBe(5)],
  ['均匀题型', even({ mode: 3, advance: true, digits: { ...chains.uniformity.digits, digit2: 3 } }), question => expect(rowsOf(question)).toBe('222')],
  ['均匀题型', even({ multiSort: 3 }), question => expect(question.map(digitsOf).join('')).toBe('122244')],
  ['均匀题型', even({ multiSort: 4 }), question => expect(question.map(digitsOf).join('')).toBe('442221')],
  ['均匀题型', even({ multiSort: 5 }), question => expect(question.map(digitsOf).join('')).toBe('414222')],
  ['均匀题型', even({ multiNum: 2 }), question => question.forEach(row => expect(row).toMatch(/^-?(\d)\1*$/))],
  ['均匀题型', even({ multiNum: 3 }), question => question.forEach(row => expect(row).toMatch(/^-?(\d|\d+0)$/))],
  ['均匀题型', even({ multiNum: 4 }), question => question.forEach(row => expect(row).toMatch(/^-?\d(0*[1-9])?$/))],
  ['随机题型', { random: { ...chains.random, multiNum: 5 } }, question => question.forEach(row => expect(row).toMatch(/^-?[1-9]0$/))],
  ['小数训练', { decimal: { ...chains.decimal, decimal: 2, strokes: 5 } }, question => question.forEach(row => expect(row).toMatch(/^-?\d\.\d[1-9]$/))],
  ['小数训练', { decimal: { ...chains.decimal, decimal: 1, mindigits: 0, maxdigits: 1, digits: { digit0: 2, digit1: 1 } } }, question => expect(question.filter(row => /^-?0\.[1-9]$/.test(row))).toHaveLength(2)],
  ['易错易混', wrongMix({ option: 1 }), question => expect([rowsOf(question), minuses(question)]).toEqual(['111223', 0])],
  ['易错易混', wrongMix({ option: 2, maxdigits: 4 }), question => expect(minuses(question)).toBeGreaterThan(0)],
  ['易错易混', wrongMix({ option: 1, mindigits: 3, maxdigits: 3, strokes: 8 }), question => largestFirst(question)],
  ['易错易混', wrongMix({ option: 3, pattern: 1, maxdigits: 2 }), question => expect(minuses(question)).toBeGreaterThan(0)],
  ['易错易混', wrongMix({ option: 3, pattern: 2, maxdigits: 2 }), question => expect(minuses(question)).toBe(0)],
  ['易错易混', wrongMix({ option: 4, group: [1, 2, 3, 4, 5, 6] }), question => expect(question).toHaveLength(2)],
  ['易错易混', wrongMix({ option: 4, type: 2, strokeCount: 3, group: [8, 7] }), question => expect(sizes(question)[1]! + sizes(question)[2]!).toBe(10)],
  ['扩位提速', extend({ addNum: 7 }), (question, _, { contrast }) => expect(question.map(row => row.replace('7', ''))).toEqual(contrast.question)],
  ['扩位提速', extend({ option: 2, addNum: 0 }), (question, _, { contrast }) => expect(question).toEqual(contrast.question!.map(row => `${row}0`))],
  ['扩位提速', extend({ option: 3, addNum: 4, gradeNum: 3, multiple: true }), question => question.forEach(row => expect(row).toContain('444'))],
  ['扩位提速', extend({ option: 4, array: ['3', '15', '8'], loop: 4, type: 2 }), question => expect(sizes(question).join()).toBe('3,15,8,3,15,8,3,15,8,3,15,8')],
  ['扩位提速', extend({ option: 4, array: ['3', '15', '8'], loop: 2, mode: 2 }), question => expect([rowsOf(question), minuses(question)]).toEqual(['111122', 0])],
])('%s: chains of %#', async (calsName, changes, check) => {
  const qa = await ask('plminusV2', { ...plminus(), ...changes, calc: calsName })
  expect(qa.questions).toHaveLength(40)
  each(qa, (...made) => {
    chain(...made)
    check(...made)
  })
})

it('needs more carries in an advanced set than in a basic one', async () => {
  const digitSum = (text: string) => [...text].reduce((sum, digit) => sum + Number(digit), 0)
  const carries = async (advance: boolean) => {
    const { questions, answers } = await ask('plminusV2', { ...plminus(), ...even({ mode: 2, advance }) })
    return questions.reduce((sum, question, at) => sum + (digitSum(question.join('')) - digitSum(answers[at]!)) / 9, 0)
  }
  expect(await carries(true)).toBeGreaterThan(1.2 * await carries(false))
})

it.each([false, true])('has every digit equally often in 均匀题型, also where easy or hard chains are picked: %s', async (advance) => {
  const { questions } = await ask('plminusV2', { ...plminus(), uniformity: { ...chains.uniformity, mode: 2, advance } }, 200)
  const counts = [...'123456789'].map(digit => questions.flat().join('').split(digit).length - 1)
  expect(Math.max(...counts) / Math.min(...counts)).toBeLessThan(1.3)
})

const right: Check = (question, answer) => expect(answer).toBe(reckon(question))
const factors = multidrill()
const staggered = (rows: string[]) => rows.reduce((sum, row, at) => sum + BigInt(row) * 10n ** BigInt(rows.length - 1 - at), 0n)
const places = (changes: object) => ({ oneDigitMulti: { ...factors.oneDigitMulti, ...changes } })
const synthesis = (changes: object) => ({ multiSynthesis: { ...factors.multiSynthesis, ...changes } })
const carry = (kind: number) => ({ oneDigitMultiTwoDigit: { ...factors.oneDigitMultiTwoDigit, carry: kind } })
const productsOf = ([number = '', digit = '']: string[]) => [...number].map(place => Number(place) * Number(digit.slice(1)) >= 10)

it.each<[string, object, Check]>([
  ['九九口诀', {}, ([a, b], answer, { fillCol: { o, t, tt, key } }) => {
    expect([a, b, Number(o) * Number(t)]).toEqual([o, `x${t}`, Number(tt)])
    expect(answer).toBe({ o, t, tt, '': '' }[key])
  }],
  ['错位相加', {}, (question, answer, { disCol }) => {
    right(question, answer, {} as QaInfo)
    expect([disCol.length, `${staggered(disCol)}`]).toEqual([3, answer])
  }],
  ['错位相加', { offsidePlus: { ...factors.offsidePlus, type: 2, oneProductDigit: 5, oneProductStroke: 7 } }, (_, answer, { disCol }) => {
    expect([disCol.length, `${staggered(disCol)}`]).toEqual([7, answer])
    disCol.forEach(row => expect(row).toMatch(/^\d{5}$/))
  }],
  ['1位乘2位', carry(2), question => expect(productsOf(question)).toEqual([true, false])],
  ['1位乘2位', carry(3), question => expect(productsOf(question)).toEqual([false, true])],
  ['1位数乘', {}, ([a]) => expect(a).toMatch(/^[1-9]{2}$/)],
  ['1位数乘', places({ multiplicand: 6, multiplicandType: 1, includeZeroNum: 3 }), ([a]) => expect([digitsOf(a!), a!.match(/0/g)!.length]).toEqual([6, 3])],
  ['2位数乘', { twoDigitMulti: { ...factors.twoDigitMulti, multiplier: ['3', '0'] } }, ([, b]) => expect(b).toMatch(/^x3[03]$/)],
  ['乘算综合', synthesis({ multiplicand: { digits: 2, frac: 1, type: 1 }, multiplier: { digits: 0, frac: 1, type: 2 }, answerRetain: 2 }), ([a, b]) => expect([a, b]).toEqual([expect.stringMatching(/^[1-9]0\.[1-9]$/), expect.stringMatching(/^x0\.[1-9]$/)])],
  ['乘算综合', synthesis({ multiplicand: { digits: 10, frac: 0, type: 2 }, multiplier: { digits: 10, frac: 0, type: 3 } }), ([a, b]) => expect([a, b].map(number => digitsOf(number!))).toEqual([10, 10])],
  ['本个后进', {}, (question, answer, { ansCol: [own = '', behind = ''] }) => {
    right(question, answer, {} as QaInfo)
    expect(Number([...own].map((digit, at) => (Number(digit) + Number(behind[at])) % 10).join(''))).toBe(Number(answer))
  }],
  ['单积一口清', {}, ([a, b]) => expect(`${a}${b}`).toMatch(/^[1-9]{5}x[25]$/)],
])('%s: products of %#', async (calsName, changes, check) => {
  const qa = await ask('multidrillV2', { ...multidrill(), ...changes, calc: calsName })
  expect(qa.questions).toHaveLength(40)
  each(qa, (question, answer, info) => {
    if (!info.isFill)
      right(question, answer, info)
    check(question, answer, info)
  })
})

it('spreads what is asked over what is possible', async () => {
  const most = (list: unknown[]) => Math.max(...Object.values(countBy(list, String))) / list.length
  const guesses = await ask('dividedrillV2', { ...dividedrill(), calc: '估商训练' })
  expect(most(guesses.answers)).toBeLessThan(0.4)
  const withoutCarries = await ask('multidrillV2', { ...multidrill(), ...carry(4), calc: '1位乘2位' }, 20)
  expect(most(withoutCarries.questions.map(([, digit]) => digit))).toBeLessThan(0.3)
  const alike = await ask('plminusV2', { ...plminus(), calc: '易错易混', fallibleMix: { ...plminus().fallibleMix, option: 4, group: [2] } }, 20)
  expect(most(alike.questions)).toBe(1 / 20)
  const { questions } = await ask('plminusV2', { ...plminus(), calc: '易错易混', fallibleMix: { ...plminus().fallibleMix, option: 4, type: 2, group: [7] } }, 100)
  expect(questions.filter((question, at) => at % 2 && String(question) === String(questions[at - 1]))).toEqual([])
})

it('asks nothing twice before all has been asked', async () => {
  const record = { ...multidrill(), ...places({ multiplicand: 1, multiplier: ['2', '3', '4'] }), calc: '1位数乘' }
  const { questions } = await ask('multidrillV2', record, 30)
  expect(new Set(questions.slice(0, 20).map(String)).size).toBeGreaterThan(18)
  expect(new Set(questions.map(String)).size).toBeLessThanOrEqual(27)
})

it('asks a fact of the times table in one order only, until all have been asked', async () => {
  const { questions } = await ask('multidrillV2', multidrill(), 45)
  expect(new Set(questions.map(([a = '', b = '']) => [a, b.slice(1)].sort().join())).size).toBe(45)
})

it('exchanges the factors by turns on request', async () => {
  const { questions } = await ask('multidrillV2', { ...multidrill(), ...synthesis({ multiplicand: { digits: 4, frac: 0, type: 2 }, alternate: true }), calc: '乘算综合' }, 4)
  expect(questions.map(question => question.map(digitsOf))).toEqual([[4, 3], [3, 4], [4, 3], [3, 4]])
})

const quotients = dividedrill()
const free = (diy1: object) => ({ divideSynthesis: { ...quotients.divideSynthesis, diy1: { ...quotients.divideSynthesis.diy1, ...diy1 } } })
const oneDigit = (diy1: object) => ({ oneDigitDivide: { ...quotients.oneDigitDivide, diy1: { ...quotients.oneDigitDivide.diy1, ...diy1 } } })
const operands = (question: string[]) => question.map(operand => BigInt(operand.replace('÷', ''))) as [bigint, bigint]
/** Exactly as many decimals as are needed. */
const exact: Check = ([a, b], answer) => expect(Number(answer) * Number(b!.slice(1))).toBeCloseTo(Number(a), 8)

it.each<[string, object, Check]>([
  ['九九填空', {}, (_, answer, { fillCol: { o, t, tt, key } }) => {
    expect(Number(t) * Number(tt)).toBe(Number(o))
    expect(answer).toBe({ o, t, tt, '': '' }[key])
  }],
  ['有余填空', {}, (_, __, { fillCol: { o, t, tt, f } }) => {
    expect(Number(t) * Number(tt) + Number(f)).toBe(Number(o))
    expect(Number(f)).toBeGreaterThan(0)
    expect(Number(f)).toBeLessThan(Number(t))
  }],
  ['估商训练', {}, (question, answer) => expect(`${operands(question)[0] / operands(question)[1]}`[0]).toBe(answer)],
  ['估商训练', { guessfisrtquotient: { dividend: 3, divisor: 1, type1: ['small'], type2: [] } }, ([a, b]) => expect(Number(a![0])).toBeLessThan(Number(b![1]))],
  ['错位相减', {}, (_, answer, { disCol: [top, ...rows] }) => expect(`${BigInt(top!) - staggered(rows.map(row => row.slice(1)))}`).toBe(answer)],
  ['错位相减', { offsideMinus: { ...quotients.offsideMinus, type: 2, cDigit: 20, cStrokes: 30 } }, (question, answer, { disCol }) => {
    expect(`${operands(question)[0] % operands(question)[1]}`).toBe(answer)
    expect([disCol.length, disCol[1]!.length]).toEqual([31, 22])
  }],
  ['1位数除', {}, ([a, b], answer) => expect(`${a}${b}`, answer).toMatch(/^[1-9]{3}÷[2-9]$/)],
  ['1位数除', oneDigit({ type1: ['small'], type2: 'zero', divisor: ['7'] }), ([a]) => expect(a).toMatch(/^[1-6](0\d|\d0)$/)],
  ['1位数除', { oneDigitDivide: { ...quotients.oneDigitDivide, mode: 2 } }, (_, answer) => expect(answer).toMatch(/^[1-9]{2}$/)],
  ['多位数除', {}, ([a, b]) => expect(`${a}${b}`).toMatch(/^[1-9]{4}÷[1-9]{2}$/)],
  ['多位数除', { multidigitDivide: { ...quotients.multidigitDivide, diy1: { ...quotients.multidigitDivide.diy1, divisor: 1 } } }, ([, b]) => expect(b).toMatch(/^÷[2-9]$/)],
  ['多位数除', { multidigitDivide: { ...quotients.multidigitDivide, mode: 2 } }, (_, answer) => expect(answer).toMatch(/^[1-9]{2}$/)],
  ['有余除算', {}, (question, answer) => expect(`${operands(question)[0] / operands(question)[1]}......${operands(question)[0] % operands(question)[1]}`).toBe(answer)],
  ['除算综合', {}, (question, answer, info) => right(question, answer, info)],
  ['除算综合', free({ dividendFrac: 2, divisorFrac: 1, type: 'cj', answerRetain: 3 }), exact],
  ['除算综合', free({ dividendFrac: 1, type: 'cj' }), exact],
  ['除算综合', free({ type: 'cbj', answerRetain: 2 }), (question, answer, info) => {
    right(question, answer, info)
    expect(answer).toMatch(/\.\d/)
  }],
  ['除算综合', { divideSynthesis: { mode: 2, diy1: quotients.divideSynthesis.diy1, diy2: { quotient: 3, divisor: 2, quotientFrac: 1, divisorFrac: 2 } } }, exact],
])('%s: quotients of %#', async (calsName, changes, check) => {
  const qa = await ask('dividedrillV2', { ...dividedrill(), ...changes, calc: calsName })
  expect(qa.questions).toHaveLength(40)
  each(qa, check)
})

const levels = leveldrillV2('student')
it.each(offered(levels, levels.initial(), 'standard'))('%s: every exam, and every kind of question', async (standard) => {
  const record = levels.initial()
  edit(levels, record, 'standard', standard)
  let easier = 0
  for (const level of offered(levels, record, 'level')) {
    edit(levels, record, 'level', level)
    edit(levels, record, 'mode', '等级鉴定')
    const exam = await ask('leveldrillV2', record)
    each(exam, right)
    const digits = digitsOf(exam.questions.join())
    expect(digits, `${level}`).toBeGreaterThan(easier)
    easier = digits
    edit(levels, record, 'mode', '级别专项')
    for (const kind of offered(levels, record, 'spacial')) {
      edit(levels, record, 'spacial', [kind])
      const qa = await ask('leveldrillV2', record, 8)
      expect(qa.questions).toHaveLength(8)
      each(qa, (question, answer, info) => {
        right(question, answer, info)
        expect({ plus: minuses(question) ? '' : '+-', plmin: '+-', multi: 'x', divis: '÷' }[kind as string]).toBe(info.symbol)
      })
    }
  }
})

/** Of each question: its additions behind the first number, and its subtractions. */
async function signsOf(changes: object) {
  const { questions } = await ask('plminusV2', { ...plminus(), ...changes }, 100)
  return questions.map(question => ({ more: question.length - 1 - minuses(question), less: minuses(question) }))
}

it('keeps to the chosen sign in every order that allows it', async () => {
  const short = { ...chains.uniformity.digits, digit1: 1, digit2: 1 }
  const descending = { ...chains.fallibleMix, option: 2, maxdigits: 4 }
  for (const multiSort of [1, 2, 4, 5]) {
    expect((await signsOf(even({ digits: short, mode: 4, multiSort }))).filter(({ less }) => !less), `${multiSort}`).toEqual([])
    expect((await signsOf({ calc: '易错易混', fallibleMix: { ...descending, multiSort } })).filter(({ more }) => more).length, `${multiSort}`).toBeLessThan(5)
  }
  // Shorter ones first: a second number of the same length can be taken away.
  expect((await signsOf({ calc: '易错易混', fallibleMix: { ...descending, multiSort: 3 } })).filter(({ less }) => !less)).toEqual([])
  const single = { ...descending.digits, digit1: 1, digit2: 1 }
  for (const changes of [even({ digits: short, mode: 4, multiSort: 3 }), even({ digits: short, mode: 1, multiSort: 3 }), { calc: '易错易混', fallibleMix: { ...descending, digits: single, multiSort: 3 } }])
    expect(forms.plminusV2.refusal!({ ...plminus(), ...changes })).toBe('这样排序没有可减的数，请换一种排序')
})

it('takes all from the first number, however much the added digits make of the others', () => {
  const form = plminusV2('teacher')
  const record = { ...form.initial(), calc: '扩位提速' }
  Object.assign(record.extendDigit, { mode: 3, strokes: 16 })
  const { apiName, apiParams } = form.params(record, serviceModes()) as FamilyParams
  const { process } = generate(apiName, apiParams, 'teacher') as Record<string, any>
  for (const { list, difficult } of process) {
    expect([minuses(list), minuses(difficult)]).toEqual([15, 15])
    expect(reckon(difficult)).not.toMatch(/^-/)
  }
})

it.each([0, 1, 2, 3])('is known to have rounded an answer to %i decimals', async (places) => {
  const [{ multiSynthesis }, { divideSynthesis }] = [multidrill(), dividedrill()]
  const product = listening('multidrillV2', { ...multidrill(), calc: '乘算综合', multiSynthesis: { ...multiSynthesis, multiplicand: { digits: 2, frac: 2, type: 3 }, answerRetain: places } })
  const quotient = listening('dividedrillV2', { ...dividedrill(), calc: '除算综合', divideSynthesis: { ...divideSynthesis, diy1: { ...divideSynthesis.diy1, type: 'cbj', answerRetain: places } } })
  for (const cfg of [product, quotient]) {
    each(await generateV2(cfg, post), (question, answer) => {
      // These products have 2 decimals, and no quotient ends.
      const isExact = cfg === product && reckon(question) === answer
      expect(roundingOf(cfg, question, answer), question.join('')).toBe(isExact ? undefined : places ? `保留${places}位小数` : '保留整数')
    })
  }
})
