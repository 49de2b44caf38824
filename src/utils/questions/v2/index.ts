/** Gets the questions of the V2 drills. Normally, the training service generates these questions. */
import type { GeneratedQa } from '../questionSets'
import type { ServiceReplyConverter } from './replyConverter'
import type { V2GenParams } from '@/config/dataConfig/serviceDrillParams'
import type { ExerciseQa, ServiceDrillCfg } from '@/config/exercise'
import type { V2Mode } from '@/config/service/generationCalls'
import { generationCalls, isGenerationCallName } from '@/config/service/generationCalls'
import { authTwins, sliceQa } from '../questionSets'
import { divisionReplyConverter } from './dividedrill'
import { formulaReplyConverter, generateFormulaQuestionsOnDevice } from './formulas'
import { createLevelQuestionsRequest, levelReplyConverter } from './leveldrill'
import { multiplicationReplyConverter } from './multidrill'
import { addSubtractReplyConverter } from './plminus'
import { restoreStoredFormulaSettings } from './restoreFormChoices'

const replyConverters: Record<V2Mode, ServiceReplyConverter> = { plminusV2: addSubtractReplyConverter, formulasV2: formulaReplyConverter, multidrillV2: multiplicationReplyConverter, dividedrillV2: divisionReplyConverter, leveldrillV2: levelReplyConverter }

/** Sends a POST request and returns the data of the reply. `path` is relative to "/student/" or "/teacher/". */
type SendPostRequest = (path: string, body: object) => Promise<Record<string, any>>

/** Generates a question set. Only 加减综合 and 口诀训练 can ask two questions at the same time. */
export async function generateV2(drillConfig: ServiceDrillCfg, sendPostRequest: SendPostRequest): Promise<ExerciseQa> {
  const { exerciseMode, params, numberOfQuestion } = drillConfig
  const isTwins = (exerciseMode === 'plminusV2' || exerciseMode === 'formulasV2') && authTwins(drillConfig)
  const quantity = isTwins ? 2 * numberOfQuestion : numberOfQuestion
  const qa = params.apiName === 'genQAFromFormulas' ? generateFormulaQuestionsOnDevice(restoreStoredFormulaSettings(params.apiParams), quantity) : await requestQuestions(drillConfig, quantity, sendPostRequest)
  if (!qa.questions.length)
    throw new Error('没有符合要求的题目，请调整选项')
  return sliceQa(qa, quantity, isTwins)
}

/** A level drill stores only the user's choices, so its request is created here. Other drills store their request. */
const getServiceRequest = (params: V2GenParams) => params.apiName === 'levelIssueSetApi' ? createLevelQuestionsRequest(params.apiParams.data) : { apiName: params.apiName, body: params.apiParams }

async function requestQuestions(drillConfig: ServiceDrillCfg, quantity: number, sendPostRequest: SendPostRequest): Promise<GeneratedQa> {
  const { title, convert } = replyConverters[drillConfig.exerciseMode]
  const { apiName, body } = getServiceRequest(drillConfig.params)
  if (!isGenerationCallName(apiName) || generationCalls[apiName].drill !== drillConfig.exerciseMode)
    throw new Error(`【${title}】系统内部数据传递错误`)
  const { path, count: countField, reply: questionsField } = generationCalls[apiName]
  const { [questionsField]: questions, statistics } = await sendPostRequest(path, { ...body, [countField]: quantity })
  return { ...convert(questions ?? [], drillConfig), ...statistics && { statistics } }
}
