/*
 * Checks how given answers are read, marked and formatted for display. An answer is plain text,
 * several attempts joined by `--`, or parts marked `t_` (right) or `f_` (wrong) and joined by
 * `__`. The parsers handle one notation each, and `parseQaData` combines the result with the
 * formatted question.
 */
import type { QaInfo } from '@/config/exercise'
import { expect, it } from 'vitest'
import { answerParser1, answerParser2, getFormatUserAnswer, getLastUserAnswer, parseQaData } from './answerReview'

it('checks marked answers: all must be right', () => {
  // One wrong part gives status 0 and is returned as the answer, even with a right part after it.
  expect(answerParser1('t_5__f_7__t_9')).toEqual({ status: 0, answer: '7', data: 't_5__f_7__t_9' })
  expect(answerParser1('t_56__t_5555')).toEqual({ status: 1, answer: '5,555', data: 't_56__t_5,555' })
  expect(['5', '5--6', '', undefined, null].map(answerParser1)).toEqual(Array.from({ length: 5 }))
})

it('checks only the last of several attempts', () => {
  // 1233 is marked `t_` although it differs from 1234, because only the last attempt is compared.
  expect(answerParser2('1233--1234', '1234')).toEqual({ status: 1, answer: '1,234', data: 't_1,233__t_1,234' })
  // The third hyphen is the minus sign of the second attempt.
  expect(answerParser2('5555---6666', '6666')).toEqual({ status: 0, answer: '-6,666', data: 't_5,555__f_-6,666' })
  expect(['5', '-5', 't_5__f_--', '', undefined].map(text => answerParser2(text, '5'))).toEqual(Array.from({ length: 5 }))
})

it.each([
  ['t_5__f_7777__t_9', '7,777', '5 , 7777 , 9'],
  ['t_1,234__t_56', '56', '1,234 , 56'],
  ['56464--5555', '5555', '56464 , 5555'],
  ['12......3', '12......3', '12......3'],
  ['-5', '-5', '-5'],
])('returns the last answer and all answers of %s', (text, last, all) => {
  expect(getLastUserAnswer(text)).toBe(last)
  expect(getFormatUserAnswer(text)).toBe(all)
})

// Thousands separators don't matter, but trailing zeros do: 2.5 isn't accepted for 2.50. An empty
// text counts as a wrong answer, while undefined and null mean unsolved. The `as never` cases pass
// expected values that the type forbids.
it.each([
  // expected, given, status, shown
  ['1234', '1,234', 'correct', '1,234'],
  ['2.50', '2.5', 'error', '2.5'],
  ['0.5', '-0.5', 'error', '-0.5'],
  ['12余3', '12余3', 'correct', '12余3'],
  ['5', 't_5__f_7__t_9', 'error', 't_5__f_7__t_9'],
  ['1,234', '1233--1234', 'correct', 't_1,233__t_1,234'],
  ['1234', '1234--1233', 'error', 't_1,234__f_1,233'],
  ['5', '', 'error', ''],
  ['5', undefined, 'unsolved', ''],
  ['5', null, 'unsolved', ''],
  [5 as never, '5', 'correct', '5'],
  [null as never, '5', 'error', '5'],
])('checks the expected answer %s against the given answer %j', (expected, given, status, userAnswer) => {
  expect(parseQaData(['2', '3'], expected, given)).toMatchObject({ status, userAnswer })
})

// A later operand without a sign gets a plus in the text, and a lone number gets no equals sign.
it.each([
  [['1200', '-345', 'x2'], ['1,200', '-345', '×2'], '1,200-345×2='],
  [['12', '5', '-3.50', '÷9'], ['12', '5', '-3.50', '÷9'], '12+5-3.50÷9='],
  [['1234'], ['1,234'], '1,234'],
])('formats the question %j', (operands, question, text) => {
  expect(parseQaData(operands, '0')).toMatchObject({ question, text })
})

/**
 * The changes replace whole fields, so a changed `fillCol` must be given completely.
 */
function createInfo(changes: Partial<QaInfo>): QaInfo {
  return {
    type: 'divis',
    symbol: '÷',
    isFill: false,
    isDislocation: false,
    isAnsCol: false,
    isRemainderBtn: false,
    format: '47÷5=',
    fillCol: { o: '47', t: '5', tt: '9', f: '2', key: '', fs: '' },
    disCol: [],
    ansCol: [],
    contrast: {},
    ...changes,
  }
}
/**
 * `key` names the entry whose place in the text is taken by `fs`: with `o`, the blank stands
 * instead of 47.
 */
const createFillInInfo = (key: 'o' | 't' | 'tt') => ({ isFill: true, fillCol: { o: '47', t: '5', tt: '9', f: '2', key, fs: '( )' } })

it.each([
  [createFillInInfo('o'), '( )÷5=9......2'],
  [createFillInInfo('t'), '47÷( )=9......2'],
  [createFillInInfo('tt'), '47÷5=( )......2'],
  [{ ...createFillInInfo('t'), type: 'multi', symbol: 'x' } as const, '47×( )=9'],
  [{ isRemainderBtn: true }, '47÷5='],
  [{ format: 'not read' }, '47÷5='],
])('formats a question with a special answer field: %j', (changes, text) => {
  expect(parseQaData(['47', '÷5'], '9', '9', createInfo(changes))).toMatchObject({ text, status: 'correct' })
})

it('formats a staggered division as subtractions, each filled up with zeros', () => {
  // The products of 856 × 7 move one place each: 56 becomes 5,600, 35 becomes 350 and 42 stays.
  // 5,993 less these leaves 1.
  const staggeredInfo = createInfo({ isDislocation: true, fillCol: { o: '5993', t: '7', tt: '856', f: '1', key: '', fs: '' }, disCol: ['5993', '-56', '-35', '-42'] })
  expect(parseQaData(['5993', '÷7'], '1', '1', staggeredInfo)).toMatchObject({ text: '5,993-5,600-350-42=', question: ['5,993', '-5,600', '-350', '-42'] })
})

it('compares an answer as one text if the question has a special answer field', () => {
  expect(parseQaData(['47', '÷5'], '9......2', '9......2', createInfo({ isRemainderBtn: true })).status).toBe('correct')
  // Read as attempts, `8--9` would be right, since its last one is 9.
  expect(parseQaData(['47', '÷5'], '9', '8--9', createInfo(createFillInInfo('tt'))).status).toBe('error')
})
