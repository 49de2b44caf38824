/** Makes the questions of a drill on the device: of every drill whose questions don't come from the service. */
import type { SettopicParams, TwinsOptions } from './models'
import type { Question } from '@/config/dataConfig/params'
import type { CalcCfg, ExerciseMode, ExerciseQa } from '@/config/exercise'
import { genBasicQa } from './basic'
import { genDbzQa } from './dbz'
import { lengthBetween } from './digits'
import { divis } from './divis'
import { genDsjjQa } from './dsjj'
import { genFormulas } from './exerciseFormulas'
import { multi } from './multi'
import { fractionChain, plmin } from './plmin'
import { plmin2 } from './plmin2'
import { genQGroup } from './qgroup'
import { authTwins, emptyQa } from './streams'

type Stream = Pick<ExerciseQa, 'questions' | 'answers'>

const asStream = (made: Question[]): Stream => ({ questions: made.map(({ q }) => q), answers: made.map(({ a }) => a) })

/** One after the other; a call that finds nothing to ask adds nothing. */
function oneByOne(make: () => Question, quantity: number) {
  return asStream(Array.from({ length: quantity }, make).filter(({ q, a }) => q.length && a))
}

/** Every call of what a generator gives makes a stream of its own. */
type Generator = (cfg: CalcCfg & { params: any, options: any }) => () => Stream

const free: Generator = ({ params, numberOfQuestion }) => () => {
  const { calc, plmin: chain, multi: factors, divis: division } = params as SettopicParams
  switch (calc) {
    case '加减算': return asStream(plmin(chain, numberOfQuestion))
    case '加减算2': return asStream(plmin2(chain, numberOfQuestion))
    case '乘算': return oneByOne(() => multi(factors), numberOfQuestion)
    case '除算': return oneByOne(() => divis(division), numberOfQuestion)
  }
  throw new Error('无效参数')
}

const level: Generator = ({ params, numberOfQuestion }) => () => genQGroup(params, numberOfQuestion)

/** The lengths of the operands are drawn once: both streams are equally hard. */
const twins: Generator = ({ options, numberOfQuestion }) => {
  const { min, max, strokes, mode } = options as TwinsOptions
  const counts = Array.from<number>({ length: 10 }).fill(0)
  for (let stroke = 0; stroke < strokes; stroke++)
    counts[lengthBetween(min, max) - 1]!++
  if (mode !== '0')
    return () => oneByOne(() => fractionChain(counts, Number(mode)), numberOfQuestion)
  const digits = Object.fromEntries(counts.map((count, i) => [`digit${i + 1}`, count]))
  return () => asStream(plmin({ mode: 'plmin', digits, fdigits: 0, frac: { mode, digits: { digit1: 0, digit2: 0 } } }, numberOfQuestion))
}

const generators: Partial<Record<ExerciseMode, Generator>> = {
  settopic: free,
  drawbead: free,
  formulas: ({ params, numberOfQuestion }) => () => asStream(genFormulas(params, numberOfQuestion)),
  leveldrill: level,
  expertdrill: level,
  basic: ({ options, numberOfQuestion }) => () => genBasicQa(options, numberOfQuestion),
  dbz: ({ options, numberOfQuestion }) => () => oneByOne(() => genDbzQa(options), numberOfQuestion),
  dsjj: ({ options, numberOfQuestion }) => () => oneByOne(() => genDsjjQa(options), numberOfQuestion),
  twins,
}

/** The configuration is handed on as it is: some generators leave a mark in it for the next question. */
export function getExerciseQa(cfg: CalcCfg): ExerciseQa {
  const next = generators[cfg.exerciseMode]?.(cfg as Parameters<Generator>[0])
  if (!next)
    throw new Error('无效参数')
  const qa = { ...emptyQa(), ...next() }
  if (!qa.questions.some(question => question.length))
    throw new Error('没有符合要求的题目，请调整选项')
  if (cfg.exerciseMode === 'twins' || authTwins(cfg)) {
    const { questions, answers } = next()
    Object.assign(qa, { questions1: questions, answers1: answers })
  }
  return qa
}
