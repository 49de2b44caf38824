import type { DeviceFormulaChoices, StoredFormulaChoices } from '@/config/dataConfig/serviceDrillParams'
import type { CalcCfg } from '@/config/exercise'
import { getFormulaGroups } from '../selectableFormulas'

/** Restores the selected formulas. If their group no longer exists, the first group is selected without formulas. */
function restoreFormulaChoices({ index, order, formulaType, p2: param2, selectedGroup, tags }: StoredFormulaChoices) {
  const groups = getFormulaGroups(order, formulaType)
  const group = groups.find(({ name }) => name === selectedGroup?.name)
  return { index, order, formulaType, param2, selectedGroup: (group ?? groups[0]!).name, tags: group ? tags : [] }
}

export const restoreDeviceFormulaChoices = ({ digits, strokes, sameNum, ...storedChoices }: DeviceFormulaChoices) => ({ ...restoreFormulaChoices(storedChoices), digits, strokes, sameNum: sameNum === 1 })

/**
 * Returns the user's choices from a stored drill, so that its form can be opened again. Fields that were added to the
 * form later are missing. `addMissingChoices` in `src/forms` adds their default values.
 */
export function restoreFormRecord(params: CalcCfg['params']): object | undefined {
  if (!params || !('apiName' in params))
    return params
  switch (params.apiName) {
    case 'formulasApi': {
      const { few_wei: digits, few_bi: strokes, sort: multiSort, basic_advanced: advance, contrast } = params.apiParams
      return { ...restoreFormulaChoices(params.apiParams), digits, strokes, multiSort, advance, contrast }
    }
    case 'genQAFromFormulas': return restoreDeviceFormulaChoices(params.apiParams)
    case 'levelIssueSetApi': return params.apiParams.data
    default: return params.apiParams.params
  }
}
