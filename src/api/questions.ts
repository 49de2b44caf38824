/** The one door to questions, whether the device or the service makes them. */
import type { CalcCfg, ExerciseQa } from '@/config/exercise'
import { cloneDeep } from 'es-toolkit'
import { apiBase, editionId } from '@/config/build'
import { isV2 } from '@/config/exercise'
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

/** A new question set. The configuration stays as it is; whoever asks tells of a failure. The work ends with `life`. */
export async function questionsFor(cfg: CalcCfg, life = new Lifetime()): Promise<ExerciseQa> {
  const own = cloneDeep(cfg)
  return isV2(cfg.exerciseMode)
    ? generateV2(own, (path, body) => request<Record<string, any>>('POST', `${apiBase}/${side}/${path}`, body))
    : unhurried(own, life)
}
