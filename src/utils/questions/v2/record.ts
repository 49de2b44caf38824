import type { DeviceFormulas, StoredFormulas } from '@/config/dataConfig/served'
import type { CalcCfg } from '@/config/exercise'
import { formulaGroups } from '../formulaGroups'

/** Restores the selected formulas. If their group no longer exists, the first group is selected without formulas. */
function restoreFormulaChoices({ index, order, formulaType, p2: param2, selectedGroup, tags }: StoredFormulas) {
  const groups = formulaGroups(order, formulaType)
  const group = groups.find(({ name }) => name === selectedGroup?.name)
  return { index, order, formulaType, param2, selectedGroup: (group ?? groups[0]!).name, tags: group ? tags : [] }
}

export const deviceRecord = ({ digits, strokes, sameNum, ...storedChoices }: DeviceFormulas) => ({ ...restoreFormulaChoices(storedChoices), digits, strokes, sameNum: sameNum === 1 })

/**
 * Returns the user's choices from a stored drill, so that its form can be opened again. Fields that were added to the
 * form later are missing. `addMissingChoices` in `src/forms` adds their default values.
 */
export function recordOf(params: CalcCfg['params']): object | undefined {
  if (!params || !('apiName' in params))
    return params
  switch (params.apiName) {
    case 'formulasApi': {
      const { few_wei: digits, few_bi: strokes, sort: multiSort, basic_advanced: advance, contrast } = params.apiParams
      return { ...restoreFormulaChoices(params.apiParams), digits, strokes, multiSort, advance, contrast }
    }
    case 'genQAFromFormulas': return deviceRecord(params.apiParams)
    case 'levelIssueSetApi': return params.apiParams.data
    default: return params.apiParams.params
  }
}
