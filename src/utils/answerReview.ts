/**
 * Parses and checks the answers of students. An answer is stored as a text in one of these formats:
 * - One number: "1,234.5" or "12余3".
 * - Marked answers, one for each number of the question: "t_56__f_5". "t_" marks a right answer, "f_" a wrong answer.
 *   All must be right.
 * - Several attempts: "56--55". Only the last attempt counts.
 */
import type { QaInfo } from '@/config/exercise'
import { joinOperands } from './drill/operands'
import { getStaggeredSubtractionOperands } from './drill/writtenEquation'
import { parseOperand, textToFormat } from './numbers'

export type ReviewStatus = 'correct' | 'error' | 'unsolved'

/** A question with its answer, formatted for display. */
export interface ParsedQa {
  /** The whole question on one line. */
  text: string
  question: string[]
  answer: string
  /** Tells how the answer must be rounded, such as "保留2位小数". Missing if the answer is exact. */
  rounding?: string
  /** The student's answer. Several answers have marks, such as "t_56__f_5". Empty if there is no answer. */
  userAnswer: string
  status: ReviewStatus
}

interface AnswerPart { value: string, isRight: boolean }
type ParsedAnswer = { kind: 'marked' | 'chain', parts: AnswerPart[] } | { kind: 'plain' }

function parseAnswer(text: string, expected?: string): ParsedAnswer {
  if (/[tf]_/.test(text))
    return { kind: 'marked', parts: text.split('__').map((part): AnswerPart => ({ value: part.slice(2), isRight: !part.startsWith('f_') })) }
  if (!text.includes('--'))
    return { kind: 'plain' }
  const attempts = text.split('--')
  // Only the last attempt can be marked as wrong. So the first wrong part is always the attempt that counts.
  return { kind: 'chain', parts: attempts.map((value, index): AnswerPart => ({ value, isRight: index < attempts.length - 1 || value === expected })) }
}

/** Returns the part that decides the result: the first wrong part, or the last part if all are right. */
const findDecisivePart = (parts: AnswerPart[]) => parts.find(part => !part.isRight) ?? parts.at(-1)!

interface CheckedAnswers {
  /** 1 if the answers are right, otherwise 0. */
  status: 0 | 1
  /** The answer that decides the result. */
  answer: string
  /** All answers with their marks, such as "t_56__f_5". */
  data: string
}

function summarizeParts(parts: AnswerPart[]): CheckedAnswers {
  return {
    status: parts.every(part => part.isRight) ? 1 : 0,
    answer: textToFormat(findDecisivePart(parts).value),
    data: parts.map(part => (part.isRight ? 't_' : 'f_') + textToFormat(part.value)).join('__'),
  }
}

/** Checks marked answers such as "t_56__f_5". Returns undefined for any other format. */
export function answerParser1(markedAnswers: string | null | undefined): CheckedAnswers | undefined {
  const answer = parseAnswer(markedAnswers ?? '')
  return answer.kind === 'marked' ? summarizeParts(answer.parts) : undefined
}

/** Checks several attempts such as "56--55". Returns undefined for any other format. */
export function answerParser2(attempts: string | null | undefined, expectedAnswer: string): CheckedAnswers | undefined {
  const answer = parseAnswer(attempts ?? '', expectedAnswer)
  return answer.kind === 'chain' ? summarizeParts(answer.parts) : undefined
}

/** Returns the one answer that counts: the first answer marked as wrong, otherwise the last answer. */
export function getLastUserAnswer(storedAnswer: string): string {
  const answer = parseAnswer(storedAnswer)
  if (answer.kind === 'plain')
    return storedAnswer
  const { value } = findDecisivePart(answer.parts)
  return answer.kind === 'marked' ? textToFormat(value) : value
}

/** Returns all answers separated by commas: "t_5__f_7" becomes "5 , 7". */
export const getFormatUserAnswer = (storedAnswer: string): string => storedAnswer.replace(/--|__/g, ' , ').replace(/[tf]_/g, '')

const displayedOperators: Record<string, string> = { '+': '', '-': '-', 'x': '×', '÷': '÷' }

function formatOperand(operand: string, index: number): string {
  if (index === 0)
    return textToFormat(operand)
  const { sign, magnitude } = parseOperand(operand)
  return displayedOperators[sign] + textToFormat(magnitude)
}

/** Returns the equation of a fill-in question, with "( )" in place of the blank. */
function formatFillInQuestion({ type, symbol, fillCol }: QaInfo): string {
  const shown: QaInfo['fillCol'] = { ...fillCol, [fillCol.key]: '( )' }
  const remainder = type === 'divis' && shown.f ? `......${shown.f}` : ''
  return `${shown.o}${displayedOperators[symbol]}${shown.t}=${shown.tt}${remainder}`
}

/**
 * Returns whether the question has a special answer field: for a blank, a staggered calculation or a remainder. Its
 * answer is compared as one text, even if the text looks like several answers.
 */
function hasSpecialAnswerField({ type, isFill, isDislocation, isRemainderBtn }: QaInfo): boolean {
  return type !== 'plminus' && (isFill || isDislocation || isRemainderBtn)
}

const formatEquation = (question: string[]) => joinOperands(question) + (question.length > 1 ? '=' : '')

/** Converts an answer to text, because old question sets contain some answers as numbers. */
const toText = (answer: string | number | null | undefined) => answer == null ? undefined : String(answer)

/** Formats a question and its answers, and checks the student's answer. A missing answer is "unsolved". */
export function parseQaData(operands: readonly string[], expectedAnswer: string, givenAnswer?: string | null, info?: QaInfo): ParsedQa {
  const expected = toText(expectedAnswer) ?? ''
  const given = toText(givenAnswer)
  const isSingleText = !!info && hasSpecialAnswerField(info)
  const question = (getStaggeredSubtractionOperands(info) ?? operands).map(formatOperand)
  const answer = textToFormat(expected)
  const severalAnswers = isSingleText
    ? undefined
    : answerParser1(given) ?? answerParser2(given?.replaceAll(',', ''), expected.replaceAll(',', ''))
  const userAnswer = severalAnswers?.data ?? textToFormat(given ?? '')
  const isRight = severalAnswers ? severalAnswers.status === 1 : userAnswer === answer
  return {
    text: isSingleText && info.isFill ? formatFillInQuestion(info) : formatEquation(question),
    question,
    answer,
    userAnswer,
    status: given === undefined ? 'unsolved' : isRight ? 'correct' : 'error',
  }
}
