/** The one door to questions, whether the device or the service makes them. */
import type { CalcCfg, ExerciseQa } from '@/config/exercise'
import { cloneDeep } from 'es-toolkit'
import { apiBase, editionId } from '@/config/build'
import { isServed } from '@/config/exercise'
import { idle } from '@/utils/idle'
import { Lifetime } from '@/utils/lifetime'
import { makeExerciseQa } from '@/utils/questions/exercise'
import { generateV2 } from '@/utils/questions/v2'
import { request } from '@/utils/request'

const side = editionId === 'student' ? 'student' : 'teacher'

/** Long chains take a tenth of a second each: the page keeps moving while a large set is made. */
async function unhurried(cfg: CalcCfg, life: Lifetime) {
  const making = makeExerciseQa(cfg)
  let rested = performance.now()
  for (;;) {
    const { done, value } = making.next()
    if (done)
      return value
    if (performance.now() - rested > 50) {
      await life.of(idle())
      rested = performance.now()
    }
  }
}

/** A new question set; whoever asks tells of a failure. The work ends with `life`, and what isn't finished leaves no trace. */
export async function questionsFor(cfg: CalcCfg, life = new Lifetime()): Promise<ExerciseQa> {
  const own = cloneDeep(cfg)
  if (isServed(own))
    return generateV2(own, (path, body) => request<Record<string, any>>('POST', `${apiBase}/${side}/${path}`, body))
  const qa = await unhurried(own, life)
  // Factors that trade places from question to question go on with that in the next set.
  if (cfg.params)
    Object.assign(cfg.params, own.params)
  return qa
}
