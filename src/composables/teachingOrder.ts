import { useStore } from '@/store'
import { teachingOrderCount } from '@/utils/questions/selectableFormulas'

/**
 * Returns the order in which the user's school teaches the formulas, as an index from 0. If the user's record contains
 * an invalid order, the first order is saved there.
 */
export function getFormulaTeachingOrderIndex(): number {
  const store = useStore()
  const order = Number(store.user?.action_order)
  if (Number.isInteger(order) && order >= 1 && order <= teachingOrderCount)
    return order - 1
  // Ignore a failure here: the service client has already shown a message.
  if (store.user)
    store.updateUserInfo('action_order', '1').catch(() => {})
  return 0
}
