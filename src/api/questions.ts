/** Generates question sets, either on the device or by the training service. */
import type { CalcCfg, ExerciseQa } from '@/config/exercise'
import { cloneDeep } from 'es-toolkit'
import { apiBaseUrl, editionId } from '@/config/buildSettings'
import { hasServiceQuestions } from '@/config/exercise'
import { waitForBrowserIdle } from '@/utils/idle'
import { Lifetime } from '@/utils/lifetime'
import { generateQuestionSetInSteps } from '@/utils/questions/exercise'
import { generateV2 } from '@/utils/questions/v2'
import { request } from '@/utils/request'

const role = editionId === 'student' ? 'student' : 'teacher'

/** Generates questions on the device. Pauses between questions, because a large set would freeze the page. */
async function generateOnDevice(cfg: CalcCfg, life: Lifetime): Promise<ExerciseQa> {
  const generator = generateQuestionSetInSteps(cfg)
  let lastPause = performance.now()
  for (;;) {
    const { done, value } = generator.next()
    if (done)
      return value
    if (performance.now() - lastPause > 50) {
      await life.unlessEnded(waitForBrowserIdle())
      lastPause = performance.now()
    }
  }
}

/**
 * Generates a new question set. The caller must show a message if this fails. When `life` ends, the device stops
 * generating questions. In both cases `cfg` stays unchanged.
 */
export async function generateQuestions(cfg: CalcCfg, life = new Lifetime()): Promise<ExerciseQa> {
  const cfgCopy = cloneDeep(cfg)
  if (hasServiceQuestions(cfgCopy))
    return generateV2(cfgCopy, (path, body) => request<Record<string, any>>('POST', `${apiBaseUrl}/${role}/${path}`, body))
  const qa = await generateOnDevice(cfgCopy, life)
  // The generator may swap the two factors after each question. Keep the last order for the next question set.
  if (cfg.params)
    Object.assign(cfg.params, cfgCopy.params)
  return qa
}
