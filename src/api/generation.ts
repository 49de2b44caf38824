/** Questions that the service makes, for the drills of the second generation. */
import type { CalcCfg, ExerciseQa, V2GenParams } from '@/config/exercise'
import type { V2Mode } from '@/utils/questions/v2'
import { apiBase, editionId } from '@/config/build'
import { toast } from '@/utils/notice'
import { generateV2, requestFor } from '@/utils/questions/v2'
import { Refusal, request } from '@/utils/request'

const side = editionId === 'student' ? 'student' : 'teacher'

/** The request that a set-up screen stores with its drill; nothing once the user has been told why there is none. */
export function prepare(mode: V2Mode, calsName: string, quantity: number, params: object): V2GenParams | undefined {
  try {
    return requestFor(mode, calsName, quantity, params)
  }
  catch (error) {
    toast('warning', (error as Error).message)
  }
}

/** A new question set for a stored configuration. It fails with the cause's text once the user has been told. */
export async function generate(cfg: CalcCfg): Promise<ExerciseQa> {
  try {
    return await generateV2(cfg, (path, body) => request<Record<string, any>>('POST', `${apiBase}/${side}/${path}`, body))
  }
  catch (error) {
    if (!(error instanceof Refusal && error.told))
      toast('error', (error as Error).message)
    throw new Error(String(error))
  }
}
