/** The one door to questions, whether the device or the service makes them. */
import type { CalcCfg, ExerciseQa } from '@/config/exercise'
import { cloneDeep } from 'es-toolkit'
import { apiBase, editionId } from '@/config/build'
import { getExerciseQa } from '@/utils/questions/exercise'
import { generateV2, isV2 } from '@/utils/questions/v2'
import { request } from '@/utils/request'

const side = editionId === 'student' ? 'student' : 'teacher'

/** A new question set. The configuration stays as it is; whoever asks tells of a failure. */
export async function questionsFor(cfg: CalcCfg): Promise<ExerciseQa> {
  const own = cloneDeep(cfg)
  return isV2(cfg.exerciseMode)
    ? generateV2(own, (path, body) => request<Record<string, any>>('POST', `${apiBase}/${side}/${path}`, body))
    : getExerciseQa(own)
}
