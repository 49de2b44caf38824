/**
 * Answers travel as texts: one number ("1,234.5", "12余3"), or several.
 * - Marked parts "t_56__f_5": one for each number of the question, right or wrong. All must be right.
 * - A chain of attempts "56--55": the last one counts.
 */
import type { QaInfo } from '@/config/exercise'
import { subtractions } from './drill/notation'
import { inLine } from './drill/operands'
import { parseOperand, textToFormat } from './numbers'

export type ReviewStatus = 'correct' | 'error' | 'unsolved'

/** One answered question, ready to be shown. */
export interface ParsedQa {
  /** The whole question on one line. */
  text: string
  question: string[]
  answer: string
  /** To how many decimals the answer was rounded, where it was. */
  rounding?: string
  /** Marked parts when the student gave several answers; empty when there is none. */
  userAnswer: string
  status: ReviewStatus
}

interface Part { value: string, right: boolean }
type AnswerText = { kind: 'marked' | 'chain', parts: Part[] } | { kind: 'plain' }

function read(text: string, expected?: string): AnswerText {
  if (/[tf]_/.test(text))
    return { kind: 'marked', parts: text.split('__').map(part => ({ value: part.slice(2), right: !part.startsWith('f_') })) }
  if (!text.includes('--'))
    return { kind: 'plain' }
  const attempts = text.split('--')
  // An earlier attempt isn't marked wrong, so that the first wrong part is always the answer that counts.
  return { kind: 'chain', parts: attempts.map((value, at) => ({ value, right: at < attempts.length - 1 || value === expected })) }
}

/** The part that counts: the first wrong one, or the last. */
const decisive = (parts: Part[]) => parts.find(part => !part.right) ?? parts.at(-1)!

function summary(parts: Part[]) {
  return {
    status: parts.every(part => part.right) ? 1 : 0,
    answer: textToFormat(decisive(parts).value),
    data: parts.map(part => (part.right ? 't_' : 'f_') + textToFormat(part.value)).join('__'),
  }
}

/** Judges marked parts; nothing for any other text. */
export function answerParser1(text: string | null | undefined) {
  const answer = read(text ?? '')
  return answer.kind === 'marked' ? summary(answer.parts) : undefined
}

/** Judges a chain of attempts; nothing for any other text. */
export function answerParser2(text: string | null | undefined, expected: string) {
  const answer = read(text ?? '', expected)
  return answer.kind === 'chain' ? summary(answer.parts) : undefined
}

/** The one answer that counts. */
export function getLastUserAnswer(text: string): string {
  const answer = read(text)
  if (answer.kind === 'plain')
    return text
  const { value } = decisive(answer.parts)
  return answer.kind === 'marked' ? textToFormat(value) : value
}

/** All answers, without their marks. */
export const getFormatUserAnswer = (text: string) => text.replace(/--|__/g, ' , ').replace(/[tf]_/g, '')

const shownSigns: Record<string, string> = { '+': '', '-': '-', 'x': '×', '÷': '÷' }

function shownOperand(operand: string, at: number): string {
  if (at === 0)
    return textToFormat(operand)
  const { sign, magnitude } = parseOperand(operand)
  return shownSigns[sign] + textToFormat(magnitude)
}

/** The equation with "( )" in place of its blank. */
function fillText({ type, symbol, fillCol }: QaInfo): string {
  const shown: QaInfo['fillCol'] = { ...fillCol, [fillCol.key]: '( )' }
  const remainder = type === 'divis' && shown.f ? `......${shown.f}` : ''
  return `${shown.o}${shownSigns[symbol]}${shown.t}=${shown.tt}${remainder}`
}

/** These are answered in one field of their own, and their texts are compared as they stand. */
function isSpecial({ type, isFill, isDislocation, isRemainderBtn }: QaInfo) {
  return type !== 'plminus' && (isFill || isDislocation || isRemainderBtn)
}

const equation = (question: string[]) => inLine(question) + (question.length > 1 ? '=' : '')

/** Stored sets of old hold some answers as numbers. */
const written = (answer: string | number | null | undefined) => answer == null ? undefined : String(answer)

/** Reviews one question; an absent answer wasn't given. */
export function parseQaData(operands: readonly string[], expectedAnswer: string, givenAnswer?: string | null, info?: QaInfo): ParsedQa {
  const expected = written(expectedAnswer) ?? ''
  const given = written(givenAnswer)
  const special = !!info && isSpecial(info)
  const question = (subtractions(info) ?? operands).map(shownOperand)
  const answer = textToFormat(expected)
  const several = special
    ? undefined
    : answerParser1(given) ?? answerParser2(given?.replaceAll(',', ''), expected.replaceAll(',', ''))
  const userAnswer = several?.data ?? textToFormat(given ?? '')
  const isRight = several ? several.status === 1 : userAnswer === answer
  return {
    text: special && info.isFill ? fillText(info) : equation(question),
    question,
    answer,
    userAnswer,
    status: given === undefined ? 'unsolved' : isRight ? 'correct' : 'error',
  }
}
