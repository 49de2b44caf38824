/** Service calls that generate questions. The paths are below "/student/" or "/teacher/". */
import type { ReplyDataOf, RequestDataOf } from './call'
import { post } from './call'

/** Drills whose questions come from the service. For all other drills, the device generates the questions. */
export type V2Mode = 'formulasV2' | 'plminusV2' | 'multidrillV2' | 'dividedrillV2' | 'leveldrillV2'

type Value = string | number
type Flag = 0 | 1

/** An add-subtract question, such as 5+7. */
export interface AddSubtractItem {
  list: Value[]
  /** The same question with more digits: 15+17 for 5+7. */
  difficult?: Value[]
}

/** A multiplication. `multiplier` is the first factor. In a fill-in question, `answer` is the missing number. */
export interface MultiplicationItem {
  multiplier: Value
  multiplicand: Value
  product: Value
  answer: Value
  /** Rows of a staggered (错位) addition. */
  topic?: Value[]
  /** Only for 本个后进 questions: the ones digits of the partial products, and the carries. 47×3 has "021" and "120". */
  thisNumber?: Value
  behindNumber?: Value
}

export interface DivisionItem {
  dividend: Value
  divisor: Value
  quotient: Value
  remainder?: Value
  /** Number to fill in: dividend (bcs), divisor (cs) or quotient (s). */
  type?: 'bcs' | 'cs' | 's'
  /** Rows of a staggered (错位) subtraction. */
  lines?: Value[]
  answer_str?: string
}

/** Questions without `quality` are not shown to the child. */
export interface LevelItem { list: Value[], answer: Value, quality?: boolean }
export interface LevelQuestions { addition_subtraction: (LevelItem | LevelItem[])[], multiplication: LevelItem[], division: LevelItem[] }

/**
 * Minimum and maximum number of digits, and total number of operands. If the minimum and the maximum differ,
 * `digits_strokes` says how many operands (`few_strokes`) have how many digits (`few_digits`).
 */
interface OperandDigitCounts { num_min: number, num_max: number, num_total: number, digits_strokes: { few_digits: number, few_strokes: number }[] }

interface FactorSettings { formula: number[], multiplierCount: number, keepZero: number, zeroCount: number }
interface FactorConfig { numberCount: number, decimalCount: number, keepZero: number, zeroCount: number }
interface FillInSettings { counting_options: number[], filling_options: string[] }

/** `model` 1: the number of digits is set for the dividend (`bcs_count`). `model` 2: it is set for the quotient. */
interface DivisionSettings { model: number, bcs_count: number, options: Record<'big' | 'small' | 'zero' | 'no_zero' | 'random', Flag> }
interface LongDivisionSettings extends DivisionSettings { cs_count: number, quotient_count: number }

/** `identify_train` is 1 for an exam. An exam has a fixed length, and its `train_type` is 0. `grade` is null for 段位. */
interface LevelSettings { grade: number | null, identify_train: 1 | 2, train_type: number, is_statistics: boolean }

/**
 * Returns a function that creates the service calls of a drill.
 * @param drill Drill that uses the calls.
 * @param count Name of the request field for the number of questions.
 * @param reply Name of the reply field that contains the questions.
 */
function createCallFactory<Questions>(drill: V2Mode, count: string, reply: string) {
  return <Settings>(path: string) => ({ ...post<Settings, Record<string, Questions>>(path), drill, count, reply })
}

const levelCall = createCallFactory<LevelQuestions>('leveldrillV2', 'number', 'process')
const addSubtractCall = createCallFactory<AddSubtractItem[]>('plminusV2', 'number', 'process')
const formulaCall = createCallFactory<AddSubtractItem[]>('formulasV2', 'number', 'process')
const multiplicationCall = createCallFactory<MultiplicationItem[]>('multidrillV2', 'totalCount', 'list')
const fillInDivisionCall = createCallFactory<DivisionItem[]>('dividedrillV2', 'question_count', 'topic')
const divisionCall = createCallFactory<DivisionItem[]>('dividedrillV2', 'question_count', 'top_ic')

export const generationCalls = {
  levelIssueSetApi: levelCall<LevelSettings>('addSubtract/rankLevel'),
  leveRankDanApi: levelCall<LevelSettings>('addSubtract/rankDan'),
  levelBeadOrdinaryApi: levelCall<LevelSettings>('addSubtract/beadOrdinary'),
  levelBeadExpertApi: levelCall<LevelSettings>('addSubtract/beadExpert'),

  comprehensiveApi: addSubtractCall<{ uniform_random: 1 | 2, question_type: number, sort: number, multiple_gear: number[], basic_advanced: boolean, several: number[] }>('addSubtract/comprehensive'),
  smallTrainingApi: addSubtractCall<OperandDigitCounts & { question_type: number, sort: number, uniform_random: number, radix_point: number, basic_advanced: boolean }>('addSubtract/smallTraining'),
  easyWrongMixApi: addSubtractCall<OperandDigitCounts & { question_type: number, sort: number, many_less_ten?: number, basic_advanced: boolean }>('addSubtract/easyWrongMix'),
  easyMixBeadsApi: addSubtractCall<{ strokes_num: number, type: number, groups_and: number[] }>('addSubtract/easyMixBeads'),
  increaseSpeedApi: addSubtractCall<OperandDigitCounts & { question_type: number, questionForm: number, sort: number, identical: boolean, add_number: number, how_many: number }>('addSubtract/increaseSpeed'),
  fixedLoopApi: addSubtractCall<{ questionForm: number, num_array: string, loop_count: number, type: number }>('addSubtract/fixedLoop'),

  formulasApi: formulaCall<Record<'straight' | 'full_break_five' | 'advance_retreat' | 'combination' | 'twice_digit', string[]>
  & { order: number, type: number, few_wei: number, few_bi: number, several: number[], sort: number, basic_advanced: boolean, contrast: boolean }>('addSubtract/algorithm'),

  jiujiuFormulaApi: multiplicationCall<{ formula: number[], isFill: boolean, fillValue: string[] }>('testMultiplication/jiujiuFormula'),
  dislocationAddApi: multiplicationCall<{ formula: number[], questionType: number, questionCount: number, placeCount: number, penCount: number }>('testMultiplication/dislocationAdd'),
  oneMultipliTwoApi: multiplicationCall<{ formula: number[], carryType: number }>('testMultiplication/oneMultipliTwo'),
  placeMultipliApi: multiplicationCall<FactorSettings & { placeType: 1 | 2 }>('testMultiplication/placeMultipli'),
  synthesisMultipliApi: multiplicationCall<{ multiplierConfig: FactorConfig, multiplicandConfig: FactorConfig, answerDecimalCount: number, isInterchange: boolean }>('testMultiplication/synthesisMultipli'),
  behindMultipliApi: multiplicationCall<FactorSettings>('testMultiplication/behindMultipli'),

  jiujiuFillGapApi: fillInDivisionCall<FillInSettings>('division/generate_questions'),
  fillInRemainderApi: fillInDivisionCall<FillInSettings>('division/fill_in_remainder'),
  appraiserApi: fillInDivisionCall<{ bcs_count: number, cs_count: number, options: Record<'big' | 'small' | 'csgs' | 'csgs_1' | 'csgs_2', Flag> }>('division/generate_appraiser'),
  dislocationMinusApi: divisionCall<{ model: number, line_count: number, cs_count: number, cs_list: number[] }>('division/dislocation_subtraction'),
  oneDigitDivisionApi: divisionCall<DivisionSettings & { quotient: number, cs_list: number[] }>('division/one_digit_division'),
  multiDigitDivisionApi: divisionCall<LongDivisionSettings>('division/multi_digit_division'),
  remainderDivisionApi: divisionCall<LongDivisionSettings>('division/remainder_division'),
  divisionQuestionsApi: divisionCall<Record<'model' | 'bcs_count' | 'cs_count' | 'quotient_count' | 'dividend_decimal' | 'divisor_decimal' | 'quotient_decimal' | 'answer_decimal', number>
  & { single_choice: Record<'cj' | 'cbj' | 'zc', Flag> }>('division/generate_division_questions'),
}

export type GenerationCallName = keyof typeof generationCalls

/** Questions that a service call returns. */
export type QuestionsOfCall<Name extends GenerationCallName> = ReplyDataOf<typeof generationCalls[Name]>[string]

/** Names of the calls that generate the exams of the grading standards. */
export type LevelCallName = { [Name in GenerationCallName]: QuestionsOfCall<Name> extends LevelQuestions ? Name : never }[GenerationCallName]

/** Names of the calls that generate the questions of one question type (题型). */
export type QuestionTypeCallName = Exclude<GenerationCallName, 'formulasApi' | LevelCallName>

/** A request for questions. The number of questions is added when the request is sent. */
export interface QuestionRequest<Name extends GenerationCallName> { apiName: Name, body: object }

export const createQuestionRequest = <Name extends GenerationCallName>(apiName: Name, body: object & RequestDataOf<typeof generationCalls[Name]>): QuestionRequest<Name> => ({ apiName, body })

/** This call returns each question in two forms: 5+7, and 15+17 with more digits. */
export const extendedDigitsCall = 'increaseSpeedApi' satisfies GenerationCallName

/** In the questions of this call, the child estimates the quotient and answers only its first digit. */
export const firstDigitEstimateCall = 'appraiserApi' satisfies GenerationCallName

export const isGenerationCallName = (name: string): name is GenerationCallName => name in generationCalls

/**
 * Groups of carries. A request can only contain a whole group. The key is the name of the group in the forms, the value
 * is its name in service requests.
 */
export const serviceNamesOfCarries: Record<string, string> = { '4050p': '40_50', '4050m': '50_40', '90100p': '90_100', '90100m': '100_90' }
/** Names of two groups of direct moves: the key is the name in the forms, the value is the name in service requests. */
export const serviceNamesOfDirectMoves: Record<string, string> = { '04b': '0-4', '15b': '1-5' }
