/** Generates the questions of all drills that don't get their questions from the training service. */
import type { PlminCfg, Question, SettopicParams } from '@/config/dataConfig/generatorSettings'
import type { TwinsOptions } from '@/config/drills'
import type { CalcCfg, ExerciseMode, ExerciseQa } from '@/config/exercise'
import type { V2Mode } from '@/config/service'
import { generateBalancedDigitQuestions } from './balancedDigitQuestions'
import { genBasicQa } from './basic'
import { genDbzQa } from './dbz'
import { generateDecimalAddSubtractQuestion } from './decimalAddSubtractQuestions'
import { divis } from './divis'
import { genDsjjQa } from './dsjj'
import { genFormulas } from './formulaQuestions'
import { generateUnusedValue } from './limitedAttempts'
import { multi } from './multi'
import { plmin } from './plmin'
import { generateLevelQuestions } from './qgroup'
import { authTwins, createEmptyQuestionSet } from './questionSets'
import { randomDigitCount } from './randomDigits'

function* generateOneByOne(generateQuestion: (usedQuestions: Set<string>) => Question, quantity: number) {
  const usedQuestions = new Set<string>()
  for (let index = 0; index < quantity; index++)
    yield generateQuestion(usedQuestions)
}

/**
 * Returns a function that generates a list of questions. For a drill that asks two questions at the same time, this
 * function is called twice.
 */
type GeneratorFactory = (drillConfig: CalcCfg & { params: any, options: any }) => () => Iterable<Question>

const createSettopicGenerator: GeneratorFactory = ({ params, numberOfQuestion }) => () => {
  const { calc, plmin: addSubtractCfg, multi: multiplicationCfg, divis: divisionCfg } = params as SettopicParams
  switch (calc) {
    case '加减算': return plmin(addSubtractCfg, numberOfQuestion)
    case '加减算2': return generateBalancedDigitQuestions(addSubtractCfg, numberOfQuestion)
    case '乘算': return generateOneByOne(usedQuestions => multi(multiplicationCfg, usedQuestions), numberOfQuestion)
    case '除算': return generateOneByOne(usedQuestions => generateUnusedValue(usedQuestions, () => divis(divisionCfg)), numberOfQuestion)
  }
  throw new Error('无效参数')
}

const createLevelGenerator: GeneratorFactory = ({ params, numberOfQuestion }) => () => generateLevelQuestions(params, numberOfQuestion)

/** Chooses the digit counts only once for both lists of questions, so that both are equally difficult. */
const createTwinsGenerator: GeneratorFactory = ({ options, numberOfQuestion }) => {
  const { min, max, strokes, mode } = options as TwinsOptions
  const operandCounts = Array.from<number>({ length: 10 }).fill(0)
  for (let operandIndex = 0; operandIndex < strokes; operandIndex++)
    operandCounts[randomDigitCount(min, max) - 1]!++
  const digits = Object.fromEntries(operandCounts.map((count, i) => [`digit${i + 1}`, count]))
  const addSubtractCfg: PlminCfg = { mode: 'plmin', digits, fdigits: 0, frac: { mode, digits: { digit1: 0, digit2: 0 } } }
  return () => mode === '0' ? plmin(addSubtractCfg, numberOfQuestion) : generateOneByOne(() => generateDecimalAddSubtractQuestion(addSubtractCfg), numberOfQuestion)
}

const generatorFactories: Record<Exclude<ExerciseMode, V2Mode>, GeneratorFactory> = {
  settopic: createSettopicGenerator,
  drawbead: createSettopicGenerator,
  formulas: ({ params, numberOfQuestion }) => () => genFormulas(params, numberOfQuestion),
  leveldrill: createLevelGenerator,
  expertdrill: createLevelGenerator,
  basic: ({ options, numberOfQuestion }) => () => genBasicQa(options, numberOfQuestion).answers.map(number => ({ q: [number], a: number })),
  dbz: ({ options, numberOfQuestion }) => () => generateOneByOne(() => genDbzQa(options), numberOfQuestion),
  dsjj: ({ options, numberOfQuestion }) => () => generateOneByOne(() => genDsjjQa(options), numberOfQuestion),
  twins: createTwinsGenerator,
}

/** Adds the generated questions and their answers to the two lists. Skips questions without operands or answer. */
function* addQuestions(generatedQuestions: Iterable<Question>, questions: string[][], answers: string[]) {
  for (const { q, a } of generatedQuestions) {
    if (q.length && a) {
      questions.push(q)
      answers.push(a)
    }
    yield
  }
}

/**
 * Generates a question set. Yields after every question, so that the caller can pause and the page doesn't freeze. Can
 * change `drillConfig.params`: some multiplications swap the settings of the two factors before each question.
 */
export function* generateQuestionSetInSteps(drillConfig: CalcCfg): Generator<void, ExerciseQa, void> {
  const generateQuestions = (generatorFactories as Partial<Record<ExerciseMode, GeneratorFactory>>)[drillConfig.exerciseMode]?.(drillConfig as Parameters<GeneratorFactory>[0])
  if (!generateQuestions)
    throw new Error('无效参数')
  const qa = createEmptyQuestionSet()
  yield* addQuestions(generateQuestions(), qa.questions, qa.answers)
  if (!qa.questions.length)
    throw new Error('没有符合要求的题目，请调整选项')
  if (drillConfig.exerciseMode === 'twins' || authTwins(drillConfig))
    yield* addQuestions(generateQuestions(), qa.questions1, qa.answers1)
  return qa
}

/** Generates a whole question set without pausing. */
export function getExerciseQa(drillConfig: CalcCfg): ExerciseQa {
  const generator = generateQuestionSetInSteps(drillConfig)
  for (;;) {
    const { done, value } = generator.next()
    if (done)
      return value
  }
}
