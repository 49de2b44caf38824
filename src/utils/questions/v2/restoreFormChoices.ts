import type { DeviceFormulaChoices, FormulasV2Params, StoredFormulaChoices } from '@/config/dataConfig/serviceDrillParams'
import type { CalcCfg } from '@/config/exercise'
import { getFormulaGroups } from '../selectableFormulas'

/** Restores the selected formulas. If their group no longer exists, the first group is selected without formulas. */
function restoreFormulaChoices({ index, order, formulaType, p2: param2, selectedGroup, tags }: StoredFormulaChoices) {
  const groups = getFormulaGroups(order, formulaType)
  const group = groups.find(({ name }) => name === selectedGroup?.name)
  return { index, order, formulaType, param2, selectedGroup: (group ?? groups[0]!).name, tags: group ? tags : [] }
}

export const restoreStoredFormulaSettings = ({ digits, strokes, sameNum, ...storedChoices }: DeviceFormulaChoices): Omit<FormulasV2Params, 'advance' | 'contrast' | 'multiSort'> => ({ ...restoreFormulaChoices(storedChoices), digits, strokes, sameNum: sameNum === 1 })

/**
 * Returns the user's choices from a stored drill, so that its form can be opened again. Fields that were added to the
 * form later are missing, so the caller must add their default values.
 */
export function restoreFormChoices(storedParams: CalcCfg['params']): object | undefined {
  if (!storedParams || !('apiName' in storedParams))
    return storedParams
  switch (storedParams.apiName) {
    case 'formulasApi': {
      const { few_wei: digits, few_bi: strokes, sort: multiSort, basic_advanced: advance, contrast } = storedParams.apiParams
      return { ...restoreFormulaChoices(storedParams.apiParams), digits, strokes, multiSort, advance, contrast }
    }
    case 'genQAFromFormulas': return restoreStoredFormulaSettings(storedParams.apiParams)
    case 'levelIssueSetApi': return storedParams.apiParams.data
    default: return storedParams.apiParams.params
  }
}
