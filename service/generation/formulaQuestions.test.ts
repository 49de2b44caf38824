/*
 * Tests the formula question generator from end to end: choices pass through the student form,
 * become a request body and come back as lists of operands. Each list is then worked again on an
 * abacus, and the formulas it needs are derived from bead counts and compared with the selected
 * ones. Both sides meet as text made of parent label and label, such as "5p +4", so the two must
 * keep the same format. The random source is seeded before each test, which makes failures
 * repeatable.
 */
import type { FormulasV2Params, FormulaTag, V2GenParams } from '@/config/dataConfig/serviceDrillParams'
import { countBy, sum } from 'es-toolkit'
import { beforeEach, expect, it } from 'vitest'
import { createServiceModeSettings } from '@/config/trainingModes'
import { formulasV2 } from '@/forms'
import { calculateOnAbacus } from '@/testing/calculateOnAbacus'
import { getFormulaGroups, getFormulasOfGroup, teachingOrderCount } from '@/utils/questions/selectableFormulas'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { createGenerationReply } from './index'

beforeEach(() => setRandomSource(createSeededRandom(9)))

/** Generates questions from the choices on the set-up screen. Returns the operands of each question. */
function generateQuestions(teachingOrder: number, choices: Partial<FormulasV2Params>, questionCount = 40) {
  const form = formulasV2('student', teachingOrder)
  // Choices are spread after the form's own record, so a test names only what it changes and an
  // empty object keeps the defaults.
  const { apiParams } = form.params({ ...form.createRecord(), ...choices }, { ...createServiceModeSettings(), numberOfQuestion: questionCount }) as V2GenParams
  // The JSON round trip gives the generator what a real request body would hold: fields with the
  // value undefined disappear, and no object is shared with the form.
  const { process } = createGenerationReply('formulasApi', JSON.parse(JSON.stringify(apiParams)))
  const questions = (process as { list: string[] }[]).map(({ list }) => list.map(Number))
  // Several tests only loop over the result, so an empty reply would let them pass without
  // checking anything.
  expect(questions).toHaveLength(questionCount)
  return questions
}

const getDigitCounts = (question: number[]) => question.map(operand => `${Math.abs(operand)}`.length).join('')
const createDigitCounts = (...counts: number[]) => Object.fromEntries([1, 2, 3, 4, 5, 6].map((length, index) => [`digit${length}`, counts[index] ?? 0]))

const getBeads = (digit: number) => [Math.floor(digit / 5), digit % 5] as const

/** Returns whether `value` can be added or subtracted on one rod without a formula. */
function isDirectMove(rodDigit: number, value: number) {
  const [[heavenBeads, earthBeads], [movedHeavenBeads, movedEarthBeads]] = [getBeads(rodDigit), getBeads(Math.abs(value))]
  const [newHeavenBeads, newEarthBeads] = [heavenBeads + Math.sign(value) * movedHeavenBeads, earthBeads + Math.sign(value) * movedEarthBeads]
  // A rod holds one heaven bead and four earth beads. 3 + 4 would need seven earth beads and is
  // not direct, while 3 + 5 gives one heaven and three earth beads and is.
  return newHeavenBeads >= 0 && newHeavenBeads <= 1 && newEarthBeads >= 0 && newEarthBeads <= 4
}

/** Labels of carries and borrows. The key is "p" (addition) or "m" (subtraction), and the digit on the left rod. */
const carryLabels: Record<string, string> = { p4: '4050p', p9: '90100p', m5: '4050m', m0: '90100m' }

/** Returns the formulas that a bead move uses. Doesn't use the formula tables, because these are tested here. */
function findFormulas(value: number, rodDigit: number, leftRodDigit?: number): string[] {
  const [sign, amount] = value > 0 ? ['p', `+${value}`] : ['m', `${value}`]
  // This check must come first, because a direct move also stays between 0 and 9 and would
  // otherwise count as group 5. Moves of up to 5 share two labels: 1 + 2 gives 04b, but 6 + 2 and
  // 1 + 5 give 15b.
  if (isDirectMove(rodDigit, value))
    return [`09b ${Math.abs(value) > 5 ? amount : rodDigit < 5 && Math.abs(value) < 5 ? '04b' : '15b'}`]
  if (rodDigit + value >= 0 && rodDigit + value <= 9)
    return [`5${sign} ${amount}`]
  const carryLabel = carryLabels[`${sign}${leftRodDigit}`]
  // A carry or borrow moves the complement to ten on this rod. For 9 + 7 the rod loses 3, which is
  // direct, so the group is 10. For 6 + 7 there is only one earth bead to take 3 from, so the
  // group is 69.
  return [`${isDirectMove(rodDigit, value - 10 * Math.sign(value)) ? 10 : 69}${sign} ${amount}`, ...carryLabel ? [`${carryLabel} ${carryLabel}`] : []]
}

/**
 * Keeps the order of the moves and any repeats. The callback passes its arguments on unchanged, so
 * findFormulas depends on their order.
 */
function findFormulasOfQuestion(question: number[]) {
  const usedFormulas: string[] = []
  calculateOnAbacus(question, (...move) => usedFormulas.push(...findFormulas(...move)))
  return usedFormulas
}

const listAllTags = (teachingOrder: number) => getFormulaGroups(teachingOrder, 'new').flatMap(getFormulasOfGroup)
const getFormula = ({ parentLabel, label }: FormulaTag) => `${parentLabel} ${label}`
const carryFormulas = Object.values(carryLabels).map(label => `${label} ${label}`)

// Each row has a title, the choices, the advice expected in the error, and the formulas that must
// cause it. With three numbers of one digit, the total before the last one is at most 18, so the
// left rod shows no 4, 5 or 9, and there is no hundred to borrow from. Rows with an empty list
// never use their advice.
it.each<[string, Partial<FormulasV2Params>, string, string[]]>([
  ['two numbers of 2 digits', {}, '请增加笔数或位数', ['90100m 90100m']],
  ['three numbers of 1 digit', { digits: 1, strokes: 3 }, '请增加笔数或位数', carryFormulas],
  ['five numbers like 444', { digits: 3, strokes: 5, advance: true }, '请关闭多档同数', carryFormulas],
  ['twelve long numbers', { digits: 10, strokes: 12 }, '', []],
  ['numbers of mixed lengths', { index: 1, param2: createDigitCounts(2, 2, 1) }, '', []],
  ['numbers of mixed lengths, shortest first, advanced', { index: 1, param2: createDigitCounts(1, 4), advance: true, multiSort: 3 }, '', []],
])('every question uses the selected formula, or an error says which setting to change: %s', (_, choices, advice, impossibleFormulas) => {
  for (let teachingOrder = 0; teachingOrder < teachingOrderCount; teachingOrder++) {
    for (const tag of listAllTags(teachingOrder)) {
      const [formula, message] = [getFormula(tag), `order ${teachingOrder}, ${tag.name}`]
      if (impossibleFormulas.includes(formula)) {
        expect(() => generateQuestions(teachingOrder, { ...choices, tags: [tag] }), message).toThrow(`没有合适的题目，${advice}`)
        continue
      }
      for (const question of generateQuestions(teachingOrder, { ...choices, tags: [tag] }, 8))
        expect(findFormulasOfQuestion(question), `${message}: ${question.join(' ')}`).toContain(formula)
    }
  }
}, 30_000)

it('numbers like 444 need no formula that is taught after the selected one', () => {
  for (let teachingOrder = 0; teachingOrder < teachingOrderCount; teachingOrder++) {
    const tags = listAllTags(teachingOrder).filter(({ parentLabel }) => !Object.values(carryLabels).includes(parentLabel))
    tags.forEach((tag, index) => {
      // The selected formula and those before it in the list count as taught. The used formulas
      // stand inside arrayContaining, so they must be a subset of the taught ones, not the other
      // way round.
      const taughtFormulas = tags.slice(0, index + 1).map(getFormula)
      for (const question of generateQuestions(teachingOrder, { digits: 2, strokes: 12, advance: true, tags: [tag] }, 4))
        expect(taughtFormulas, `order ${teachingOrder}, ${tag.name}: ${question.join(' ')}`).toEqual(expect.arrayContaining(findFormulasOfQuestion(question).filter(formula => !carryFormulas.includes(formula))))
    })
  }
})

it('a question set contains every selected formula', () => {
  const tags = listAllTags(1).filter((_, index) => index % 3 === 0)
  const usedFormulas = generateQuestions(1, { strokes: 3, tags }, tags.length).flatMap(findFormulasOfQuestion)
  expect(tags.map(getFormula).filter(formula => !usedFormulas.includes(formula))).toEqual([])
})

it('no question is repeated while other questions are possible', () => {
  const questions = generateQuestions(0, { digits: 1, strokes: 3 }, 20).map(String)
  expect(new Set(questions).size).toBe(20)
})

it.each<[string, string, Partial<FormulasV2Params>]>([
  ['+9', 'three numbers of 1 digit', { digits: 1, strokes: 3 }],
  ['+8', 'two numbers of 1 digit', { digits: 1, strokes: 2 }],
  ['+9', 'four numbers like 44', { digits: 2, strokes: 4, advance: true }],
  ['+6', 'three numbers of 1 digit, largest first', { index: 1, param2: createDigitCounts(3) }],
  ['+1=+5-4', 'three numbers of 1 digit, largest first', { index: 1, param2: createDigitCounts(3) }],
])('short questions differ, and so do their answers: %s, %s', (formulaName, _, choices) => {
  const tags = listAllTags(0).filter(({ name }) => name === formulaName)
  const questions = generateQuestions(0, { ...choices, tags })
  // Checks the questions first and then their totals. Of 40 questions, at most 29 may share one
  // value, so a generator that keeps returning the same short question fails.
  for (const values of [questions.map(String), questions.map(sum)])
    expect(Math.max(...Object.values(countBy(values, String))), values.join(' ')).toBeLessThan(0.75 * questions.length)
})

it.each<[number, string, Partial<FormulasV2Params>]>([
  [6, 'two numbers of 1 digit', { digits: 1, strokes: 2 }],
  [8, 'three numbers of 1 digit', { digits: 1, strokes: 3 }],
  [9, 'four numbers of 1 digit', { digits: 1, strokes: 4 }],
  [9, 'eight numbers of 1 digit', { digits: 1, strokes: 8 }],
  [7, 'two numbers like 44', { digits: 2, strokes: 2, advance: true }],
  [6, 'four numbers of 1 digit, largest first', { index: 1, param2: createDigitCounts(4) }],
])('every question adds the practised number to another one: %i, %s', (practisedNumber, _, choices) => {
  const tags = listAllTags(0).filter(({ name }) => name === `+${practisedNumber}`)
  // The first operand is skipped because nothing is on the rods before it. For the others the
  // first character counts: 44 gives 4, while -4 gives a minus sign, so a subtraction doesn't
  // satisfy the check.
  for (const question of generateQuestions(0, { ...choices, tags }))
    expect(question.slice(1).map(operand => `${operand}`[0]), question.join(' ')).toContain(`${practisedNumber}`)
})

it('the error names a formula that allows no question, even if the set has fewer questions than selected formulas', () => {
  // Twelve formulas are selected for one question. The generator still builds a list for each of
  // them, so the impossible formula must be reported in every attempt, not only by luck.
  const tags = listAllTags(0).slice(-12)
  for (let attempt = 0; attempt < 5; attempt++)
    expect(() => generateQuestions(0, { tags }, 1)).toThrow('“100退90”没有合适的题目，请增加笔数或位数')
})

it('a question can be a single number, but with one digit only if the formula needs no second number', () => {
  // The groups 5p, 5m, 10p and 69p need a digit that is already on the rod, which a lone number of
  // one digit never meets. Other groups, such as 09b or 10m, must still give questions.
  const isPossibleWithOneDigit = ({ parentLabel }: FormulaTag) => !/^(?:5[pm]|10p|69p)$/.test(parentLabel)
  for (const tag of listAllTags(0)) {
    expect(generateQuestions(0, { tags: [tag], strokes: 1 }, 5).map(getDigitCounts), tag.name).toEqual(['2', '2', '2', '2', '2'])
    if (isPossibleWithOneDigit(tag))
      expect(generateQuestions(0, { tags: [tag], digits: 1, strokes: 1 }, 5).map(getDigitCounts), tag.name).toEqual(['1', '1', '1', '1', '1'])
    else
      expect(() => generateQuestions(0, { tags: [tag], digits: 1, strokes: 1 }), tag.name).toThrow(`“${tag.name}”没有合适的题目，请增加笔数或位数`)
  }
  expect(generateQuestions(0, { tags: listAllTags(0).slice(10, 20), index: 1, param2: createDigitCounts(0, 0, 1) }, 5).map(getDigitCounts)).toEqual(['3', '3', '3', '3', '3'])
  // The selected formula is the direct move of 7, so the number must contain a 7.
  expect(generateQuestions(0, { tags: listAllTags(0).slice(3, 4), digits: 3, strokes: 1 }, 5).every(([operand]) => `${operand}`.includes('7'))).toBe(true)
})

it.each([
  [1, /^[123]{5}$/],
  [2, /^3/],
  [3, /^11223$/],
  [4, /^32211$/],
  [5, /^31212$/],
])('operands are in the selected order (多笔排序 %i)', (multiSort, expected) => {
  const digitCounts = generateQuestions(0, { tags: listAllTags(0).slice(12, 20), index: 1, param2: createDigitCounts(2, 2, 1), multiSort }).map(getDigitCounts)
  expect(digitCounts.filter(counts => !expected.test(counts))).toEqual([])
  // Settings 3 to 5 allow one sequence of lengths, so the whole set shares one string. Settings 1
  // and 2 must produce at least two.
  expect(new Set(digitCounts).size > 1).toBe(multiSort < 3)
})

it('a question begins with the largest number, even if all numbers have the same length', () => {
  for (const question of generateQuestions(0, { tags: listAllTags(0).slice(-12), index: 1, param2: createDigitCounts(0, 6) }))
    expect(Math.max(...question.map(Math.abs)), question.join(' ')).toBe(question[0])
})

it('an advanced question set uses formulas more often than a basic one', () => {
  const listUsedFormulas = (advance: boolean) => generateQuestions(0, { tags: listAllTags(0).slice(-8), index: 1, param2: createDigitCounts(0, 6), advance })
    .flatMap(findFormulasOfQuestion)
    .filter(formula => !formula.startsWith('09b'))
  // Both sets have 40 questions of six numbers with two digits, so their counts can be compared
  // directly.
  expect(listUsedFormulas(true).length).toBeGreaterThan(1.5 * listUsedFormulas(false).length)
})

it('with 同题对比, each question is asked twice in a row', () => {
  const questions = generateQuestions(5, { tags: listAllTags(5).slice(-8), index: 1, param2: createDigitCounts(3, 2), contrast: true })
  for (let index = 0; index < questions.length; index += 2)
    expect(questions[index]).toEqual(questions[index + 1])
})
