/** Gets the questions of the V2 drills. Normally, the training service generates these questions. */
import type { GeneratedQa } from '../questionSets'
import type { ServiceReplyConverter } from './replyConverter'
import type { V2GenParams } from '@/config/dataConfig/serviceDrillParams'
import type { ExerciseQa, ServedCfg } from '@/config/exercise'
import type { V2Mode } from '@/config/service/generationCalls'
import { generationCalls, isGenerationCallName } from '@/config/service/generationCalls'
import { authTwins, sliceQa } from '../questionSets'
import { divisionReplyConverter } from './dividedrill'
import { formulaReplyConverter, generateFormulaQuestionsOnDevice } from './formulas'
import { createLevelRequest, levelReplyConverter } from './leveldrill'
import { multiplicationReplyConverter } from './multidrill'
import { chainReplyConverter } from './plminus'
import { restoreDeviceFormulaChoices } from './restoreFormRecord'

const drills: Record<V2Mode, ServiceReplyConverter> = { plminusV2: chainReplyConverter, formulasV2: formulaReplyConverter, multidrillV2: multiplicationReplyConverter, dividedrillV2: divisionReplyConverter, leveldrillV2: levelReplyConverter }

/** Sends a POST request and returns the data of the reply. `path` is relative to "/student/" or "/teacher/". */
type Post = (path: string, body: object) => Promise<Record<string, any>>

/** Generates a question set. Only 加减综合 and 口诀训练 can ask two questions at the same time. */
export async function generateV2(cfg: ServedCfg, post: Post): Promise<ExerciseQa> {
  const { exerciseMode, params, numberOfQuestion } = cfg
  const isTwins = (exerciseMode === 'plminusV2' || exerciseMode === 'formulasV2') && authTwins(cfg)
  const quantity = isTwins ? 2 * numberOfQuestion : numberOfQuestion
  const qa = params.apiName === 'genQAFromFormulas' ? generateFormulaQuestionsOnDevice(restoreDeviceFormulaChoices(params.apiParams), quantity) : await requestQuestions(cfg, quantity, post)
  if (!qa.questions.length)
    throw new Error('没有符合要求的题目，请调整选项')
  return sliceQa(qa, quantity, isTwins)
}

/** Creates the request of a level drill, which stores only the user's choices. Other drills store their request. */
const getServiceRequest = (params: V2GenParams) => params.apiName === 'levelIssueSetApi' ? createLevelRequest(params.apiParams.data) : { apiName: params.apiName, body: params.apiParams }

async function requestQuestions(cfg: ServedCfg, quantity: number, post: Post): Promise<GeneratedQa> {
  const { title, convert } = drills[cfg.exerciseMode]
  const { apiName, body } = getServiceRequest(cfg.params)
  if (!isGenerationCallName(apiName) || generationCalls[apiName].drill !== cfg.exerciseMode)
    throw new Error(`【${title}】系统内部数据传递错误`)
  const { path, count: countField, reply: questionsField } = generationCalls[apiName]
  const { [questionsField]: questions, statistics } = await post(path, { ...body, [countField]: quantity })
  return { ...convert(questions ?? [], cfg), ...statistics && { statistics } }
}
