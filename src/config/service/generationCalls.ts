/**
 * The operations that make question sets, each below "/student/" or "/teacher/". Beside what an operation takes and
 * gives stand the drill that asks it, the field that holds the number of questions, and the field of the reply that
 * holds what was made.
 */
import type { Data, Sent } from './call'
import { post } from './call'

/** Drills whose questions the service makes. Those of all others are made on the device. */
export type V2Mode = 'formulasV2' | 'plminusV2' | 'multidrillV2' | 'dividedrillV2' | 'leveldrillV2'

type Value = string | number
type Flag = 0 | 1

export interface ChainItem {
  list: Value[]
  /** The same chain with more digits. */
  difficult?: Value[]
}

/** The first factor is called `multiplier`. One of the three numbers may be left out; it is the answer then. */
export interface ProductItem {
  multiplier: Value
  multiplicand: Value
  product: Value
  answer: Value
  /** The rows of a staggered addition. */
  topic?: Value[]
  /** 本个后进: what each place gives itself, and what those behind it hand over. */
  thisNumber?: Value
  behindNumber?: Value
}

export interface QuotientItem {
  dividend: Value
  divisor: Value
  quotient: Value
  remainder?: Value
  /** Which number is to be filled in. */
  type?: 'bcs' | 'cs' | 's'
  /** The rows of a staggered subtraction. */
  lines?: Value[]
  answer_str?: string
}

/** Items without `quality` are not meant to be asked. */
export interface LevelItem { list: Value[], answer: Value, quality?: boolean }
export interface LevelSheet { addition_subtraction: (LevelItem | LevelItem[])[], multiplication: LevelItem[], division: LevelItem[] }

/** So many numbers of a chain, by their length; `digits_strokes` counts them where the lengths differ. */
interface Span { num_min: number, num_max: number, num_total: number, digits_strokes: { few_digits: number, few_strokes: number }[] }

interface Places { formula: number[], multiplierCount: number, keepZero: number, zeroCount: number }
interface FactorConfig { numberCount: number, decimalCount: number, keepZero: number, zeroCount: number }
interface Filling { counting_options: number[], filling_options: string[] }

/** The dividend's length counts in the first model, the quotient's in the second. */
interface Division { model: number, bcs_count: number, options: Record<'big' | 'small' | 'zero' | 'no_zero' | 'random', Flag> }
interface LongDivision extends Division { cs_count: number, quotient_count: number }

/** `train_type` is 0 in an exam, which has a length of its own; a level without a number has no grade. */
interface Level { grade: number | null, identify_train: 1 | 2, train_type: number, is_statistics: boolean }

/** The operations of one drill. */
function operations<Made>(drill: V2Mode, count: string, reply: string) {
  return <Body>(path: string) => ({ ...post<Body, Record<string, Made>>(path), drill, count, reply })
}

const levels = operations<LevelSheet>('leveldrillV2', 'number', 'process')
const chains = operations<ChainItem[]>('plminusV2', 'number', 'process')
const formulas = operations<ChainItem[]>('formulasV2', 'number', 'process')
const products = operations<ProductItem[]>('multidrillV2', 'totalCount', 'list')
const gaps = operations<QuotientItem[]>('dividedrillV2', 'question_count', 'topic')
const quotients = operations<QuotientItem[]>('dividedrillV2', 'question_count', 'top_ic')

export const generationCalls = {
  levelIssueSetApi: levels<Level>('addSubtract/rankLevel'),
  leveRankDanApi: levels<Level>('addSubtract/rankDan'),
  levelBeadOrdinaryApi: levels<Level>('addSubtract/beadOrdinary'),
  levelBeadExpertApi: levels<Level>('addSubtract/beadExpert'),

  comprehensiveApi: chains<{ uniform_random: 1 | 2, question_type: number, sort: number, multiple_gear: number[], basic_advanced: boolean, several: number[] }>('addSubtract/comprehensive'),
  smallTrainingApi: chains<Span & { question_type: number, sort: number, uniform_random: number, radix_point: number, basic_advanced: boolean }>('addSubtract/smallTraining'),
  easyWrongMixApi: chains<Span & { question_type: number, sort: number, many_less_ten?: number, basic_advanced: boolean }>('addSubtract/easyWrongMix'),
  easyMixBeadsApi: chains<{ strokes_num: number, type: number, groups_and: number[] }>('addSubtract/easyMixBeads'),
  increaseSpeedApi: chains<Span & { question_type: number, questionForm: number, sort: number, identical: boolean, add_number: number, how_many: number }>('addSubtract/increaseSpeed'),
  fixedLoopApi: chains<{ questionForm: number, num_array: string, loop_count: number, type: number }>('addSubtract/fixedLoop'),

  formulasApi: formulas<Record<'straight' | 'full_break_five' | 'advance_retreat' | 'combination' | 'twice_digit', string[]>
  & { order: number, type: number, few_wei: number, few_bi: number, several: number[], sort: number, basic_advanced: boolean, contrast: boolean }>('addSubtract/algorithm'),

  jiujiuFormulaApi: products<{ formula: number[], isFill: boolean, fillValue: string[] }>('testMultiplication/jiujiuFormula'),
  dislocationAddApi: products<{ formula: number[], questionType: number, questionCount: number, placeCount: number, penCount: number }>('testMultiplication/dislocationAdd'),
  oneMultipliTwoApi: products<{ formula: number[], carryType: number }>('testMultiplication/oneMultipliTwo'),
  placeMultipliApi: products<Places & { placeType: 1 | 2 }>('testMultiplication/placeMultipli'),
  synthesisMultipliApi: products<{ multiplierConfig: FactorConfig, multiplicandConfig: FactorConfig, answerDecimalCount: number, isInterchange: boolean }>('testMultiplication/synthesisMultipli'),
  behindMultipliApi: products<Places>('testMultiplication/behindMultipli'),

  jiujiuFillGapApi: gaps<Filling>('division/generate_questions'),
  fillInRemainderApi: gaps<Filling>('division/fill_in_remainder'),
  appraiserApi: gaps<{ bcs_count: number, cs_count: number, options: Record<'big' | 'small' | 'csgs' | 'csgs_1' | 'csgs_2', Flag> }>('division/generate_appraiser'),
  dislocationMinusApi: quotients<{ model: number, line_count: number, cs_count: number, cs_list: number[] }>('division/dislocation_subtraction'),
  oneDigitDivisionApi: quotients<Division & { quotient: number, cs_list: number[] }>('division/one_digit_division'),
  multiDigitDivisionApi: quotients<LongDivision>('division/multi_digit_division'),
  remainderDivisionApi: quotients<LongDivision>('division/remainder_division'),
  divisionQuestionsApi: quotients<Record<'model' | 'bcs_count' | 'cs_count' | 'quotient_count' | 'dividend_decimal' | 'divisor_decimal' | 'quotient_decimal' | 'answer_decimal', number>
  & { single_choice: Record<'cj' | 'cbj' | 'zc', Flag> }>('division/generate_division_questions'),
}

export type GenerationCall = keyof typeof generationCalls

/** What an operation makes. */
export type MadeBy<Name extends GenerationCall> = Data<typeof generationCalls[Name]>[string]

/** What makes the exams of a grading standard. */
export type LevelCall = { [Name in GenerationCall]: MadeBy<Name> extends LevelSheet ? Name : never }[GenerationCall]

/** What the families of questions ask. */
export type FamilyCall = Exclude<GenerationCall, 'formulasApi' | LevelCall>

/** A request before it is told how many questions are wanted. */
export interface Request<Name extends GenerationCall> { apiName: Name, body: object }

export const ask = <Name extends GenerationCall>(apiName: Name, body: object & Sent<typeof generationCalls[Name]>): Request<Name> => ({ apiName, body })

/** Its chains come plain and with more digits. */
export const extending = 'increaseSpeedApi' satisfies GenerationCall

/** Its quotients are estimated: only the first digit is asked for. */
export const estimating = 'appraiserApi' satisfies GenerationCall

/** Whether a stored request names an operation. */
export const isGenerationCall = (name: string): name is GenerationCall => name in generationCalls

/** What the service calls otherwise than the forms: carries, which it takes as a whole, and two lessons of direct moves. */
export const carryNames: Record<string, string> = { '4050p': '40_50', '4050m': '50_40', '90100p': '90_100', '90100m': '100_90' }
export const lessonNames: Record<string, string> = { '04b': '0-4', '15b': '1-5' }
