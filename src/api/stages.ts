import type { ThroughStage } from '@/config/service'
import { sortBy } from 'es-toolkit'
import { student } from './index'

/** Loads all stages of the stage challenge (闯关). The service sends them page by page. */
export async function fetchAllStages(): Promise<ThroughStage[]> {
  const { data, last_page } = (await student.studentThrough()).list
  for (let page = 2; page <= last_page; page++)
    data.push(...(await student.studentThrough({ page })).list.data)
  return sortBy(data, ['id'])
}
