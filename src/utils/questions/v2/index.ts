import type { GeneratedQa } from '../streams'
import type { V2Drill } from './drill'
import type { CalcCfg, ExerciseQa, V2GenParams, V2Mode } from '@/config/exercise'
import { generationCalls, isGenerationCall } from '@/config/service/generationCalls'
import { authTwins, sliceQa } from '../streams'
import { dividedrillV2 } from './dividedrill'
import { formulasV2 } from './formulas'
import { leveldrillV2 } from './leveldrill'
import { multidrillV2 } from './multidrill'
import { plminusV2 } from './plminus'

const drills: Record<V2Mode, V2Drill> = { plminusV2, formulasV2, multidrillV2, dividedrillV2, leveldrillV2 }

/** Sends a body to a path below the edition's own and gives the reply's data. */
type Post = (path: string, body: object) => Promise<Record<string, any>>

/** Asks for the questions of a stored request; every call gives new ones. Only chains and formulas come in two streams. */
export async function generateV2(cfg: CalcCfg, post: Post): Promise<ExerciseQa> {
  const drill = drills[cfg.exerciseMode as V2Mode]
  const { apiName, apiParams } = cfg.params as V2GenParams
  const isTwins = (drill === plminusV2 || drill === formulasV2) && authTwins(cfg)
  const { count } = isGenerationCall(apiName) ? generationCalls[apiName] : { count: 'number' }
  const asked = isTwins ? 2 * cfg.numberOfQuestion : Number(apiParams[count] ?? cfg.numberOfQuestion)

  const made = drill.local && apiName === 'genQAFromFormulas'
    ? drill.local(apiParams, asked)
    : await served(drill, cfg, isTwins ? { [count]: asked } : {}, post)
  if (!made.questions.length)
    throw new Error('没有符合要求的题目，请调整选项')
  return sliceQa(made, asked, isTwins)
}

async function served(drill: V2Drill, cfg: CalcCfg, changes: object, post: Post): Promise<GeneratedQa> {
  const { apiName, apiParams } = cfg.params as V2GenParams
  if (!isGenerationCall(apiName) || generationCalls[apiName].drill !== cfg.exerciseMode)
    throw new Error(`【${drill.title}】系统内部数据传递错误`)
  const request = drill.request?.(apiParams) ?? { apiName, body: apiParams }
  const { path, reply } = generationCalls[request.apiName]
  const { [reply]: made, statistics } = await post(path, { ...request.body, ...changes })
  return { ...drill.convert(made ?? [], cfg), ...statistics && { statistics } }
}
