import type { DeviceFormulas, StoredFormulas } from '@/config/dataConfig/served'
import type { CalcCfg } from '@/config/exercise'
import { formulaGroups } from '../formulaGroups'

/** A group that the teaching order no longer has takes its ticks along. */
function ticksOf({ index, order, formulaType, p2: param2, selectedGroup, tags }: StoredFormulas) {
  const groups = formulaGroups(order, formulaType)
  const group = groups.find(({ name }) => name === selectedGroup?.name)
  return { index, order, formulaType, param2, selectedGroup: (group ?? groups[0]!).name, tags: group ? tags : [] }
}

export const deviceRecord = ({ digits, strokes, sameNum, ...stored }: DeviceFormulas) => ({ ...ticksOf(stored), digits, strokes, sameNum: sameNum === 1 })

/**
 * The record of the form that a stored drill was made with, whatever stands around it. One that was stored before a
 * choice was there lacks it: `filled` in `forms/stored` adds what the form begins with today.
 */
export function recordOf(params: CalcCfg['params']): object | undefined {
  if (!params || !('apiName' in params))
    return params
  switch (params.apiName) {
    case 'formulasApi': {
      const { few_wei: digits, few_bi: strokes, sort: multiSort, basic_advanced: advance, contrast } = params.apiParams
      return { ...ticksOf(params.apiParams), digits, strokes, multiSort, advance, contrast }
    }
    case 'genQAFromFormulas': return deviceRecord(params.apiParams)
    case 'levelIssueSetApi': return params.apiParams.data
    default: return params.apiParams.params
  }
}
