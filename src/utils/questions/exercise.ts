/** Makes the questions of a drill on the device: of every drill whose questions don't come from the service. */
import type { PlminCfg, Question, SettopicParams } from '@/config/dataConfig/params'
import type { TwinsOptions } from '@/config/drills'
import type { CalcCfg, ExerciseMode, ExerciseQa } from '@/config/exercise'
import type { V2Mode } from '@/config/service'
import { another } from './attempt'
import { genBasicQa } from './basic'
import { genDbzQa } from './dbz'
import { lengthBetween } from './digits'
import { divis } from './divis'
import { genDsjjQa } from './dsjj'
import { genFormulas } from './exerciseFormulas'
import { fractionChain } from './fractions'
import { multi } from './multi'
import { plmin } from './plmin'
import { plmin2 } from './plmin2'
import { levelQuestions } from './qgroup'
import { authTwins, emptyQa } from './streams'

function* oneByOne(make: (asked: Set<string>) => Question, quantity: number) {
  const asked = new Set<string>()
  for (let at = 0; at < quantity; at++)
    yield make(asked)
}

/** Every call of what a source gives makes a stream of its own, question by question. */
type Source = (cfg: CalcCfg & { params: any, options: any }) => () => Iterable<Question>

const free: Source = ({ params, numberOfQuestion }) => () => {
  const { calc, plmin: chain, multi: factors, divis: division } = params as SettopicParams
  switch (calc) {
    case '加减算': return plmin(chain, numberOfQuestion)
    case '加减算2': return plmin2(chain, numberOfQuestion)
    case '乘算': return oneByOne(asked => multi(factors, asked), numberOfQuestion)
    case '除算': return oneByOne(asked => another(asked, () => divis(division)), numberOfQuestion)
  }
  throw new Error('无效参数')
}

const level: Source = ({ params, numberOfQuestion }) => () => levelQuestions(params, numberOfQuestion)

/** The lengths of the operands are drawn once: both streams are equally hard. */
const twins: Source = ({ options, numberOfQuestion }) => {
  const { min, max, strokes, mode } = options as TwinsOptions
  const counts = Array.from<number>({ length: 10 }).fill(0)
  for (let stroke = 0; stroke < strokes; stroke++)
    counts[lengthBetween(min, max) - 1]!++
  const digits = Object.fromEntries(counts.map((count, i) => [`digit${i + 1}`, count]))
  const chain: PlminCfg = { mode: 'plmin', digits, fdigits: 0, frac: { mode, digits: { digit1: 0, digit2: 0 } } }
  return () => mode === '0' ? plmin(chain, numberOfQuestion) : oneByOne(() => fractionChain(chain), numberOfQuestion)
}

const sources: Record<Exclude<ExerciseMode, V2Mode>, Source> = {
  settopic: free,
  drawbead: free,
  formulas: ({ params, numberOfQuestion }) => () => genFormulas(params, numberOfQuestion),
  leveldrill: level,
  expertdrill: level,
  basic: ({ options, numberOfQuestion }) => () => genBasicQa(options, numberOfQuestion).answers.map(number => ({ q: [number], a: number })),
  dbz: ({ options, numberOfQuestion }) => () => oneByOne(() => genDbzQa(options), numberOfQuestion),
  dsjj: ({ options, numberOfQuestion }) => () => oneByOne(() => genDsjjQa(options), numberOfQuestion),
  twins,
}

/** A call that finds nothing to ask adds nothing. */
function* fill(stream: Iterable<Question>, questions: string[][], answers: string[]) {
  for (const { q, a } of stream) {
    if (q.length && a) {
      questions.push(q)
      answers.push(a)
    }
    yield
  }
}

/**
 * Makes a set, and pauses after every question. The configuration is handed on as it is: some sources leave a mark in
 * it for the next question.
 */
export function* makeExerciseQa(cfg: CalcCfg): Generator<void, ExerciseQa, void> {
  const next = (sources as Partial<Record<ExerciseMode, Source>>)[cfg.exerciseMode]?.(cfg as Parameters<Source>[0])
  if (!next)
    throw new Error('无效参数')
  const qa = emptyQa()
  yield* fill(next(), qa.questions, qa.answers)
  if (!qa.questions.length)
    throw new Error('没有符合要求的题目，请调整选项')
  if (cfg.exerciseMode === 'twins' || authTwins(cfg))
    yield* fill(next(), qa.questions1, qa.answers1)
  return qa
}

/** The same without a pause. */
export function getExerciseQa(cfg: CalcCfg): ExerciseQa {
  const making = makeExerciseQa(cfg)
  for (;;) {
    const { done, value } = making.next()
    if (done)
      return value
  }
}
