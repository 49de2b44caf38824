import type { GeneratedQa } from '../streams'
import type { V2Drill } from './drill'
import type { V2GenParams } from '@/config/dataConfig/served'
import type { ExerciseQa, ServedCfg } from '@/config/exercise'
import type { V2Mode } from '@/config/service/generationCalls'
import { generationCalls, isGenerationCall } from '@/config/service/generationCalls'
import { authTwins, sliceQa } from '../streams'
import { dividedrillV2 } from './dividedrill'
import { deviceFormulas, formulasV2 } from './formulas'
import { askLevel, leveldrillV2 } from './leveldrill'
import { multidrillV2 } from './multidrill'
import { plminusV2 } from './plminus'
import { deviceRecord } from './record'

const drills: Record<V2Mode, V2Drill> = { plminusV2, formulasV2, multidrillV2, dividedrillV2, leveldrillV2 }

/** Sends a body to a path below the edition's own and gives the reply's data. */
type Post = (path: string, body: object) => Promise<Record<string, any>>

/** Asks for the questions of a stored drill; every call gives new ones. Only chains and formulas come in two streams. */
export async function generateV2(cfg: ServedCfg, post: Post): Promise<ExerciseQa> {
  const { exerciseMode, params, numberOfQuestion } = cfg
  const isTwins = (exerciseMode === 'plminusV2' || exerciseMode === 'formulasV2') && authTwins(cfg)
  const asked = isTwins ? 2 * numberOfQuestion : numberOfQuestion
  const made = params.apiName === 'genQAFromFormulas' ? deviceFormulas(deviceRecord(params.apiParams), asked) : await served(cfg, asked, post)
  if (!made.questions.length)
    throw new Error('没有符合要求的题目，请调整选项')
  return sliceQa(made, asked, isTwins)
}

/** Of a level only the record is stored; the other requests stand there whole. */
const requestOf = (params: V2GenParams) => params.apiName === 'levelIssueSetApi' ? askLevel(params.apiParams.data) : { apiName: params.apiName, body: params.apiParams }

async function served(cfg: ServedCfg, asked: number, post: Post): Promise<GeneratedQa> {
  const { title, convert } = drills[cfg.exerciseMode]
  const { apiName, body } = requestOf(cfg.params)
  if (!isGenerationCall(apiName) || generationCalls[apiName].drill !== cfg.exerciseMode)
    throw new Error(`【${title}】系统内部数据传递错误`)
  const { path, count, reply } = generationCalls[apiName]
  const { [reply]: made, statistics } = await post(path, { ...body, [count]: asked })
  return { ...convert(made ?? [], cfg), ...statistics && { statistics } }
}
