import { useStore } from '@/store'
import { orderCount } from '@/utils/questions/formulaGroups'

/** The order in which the user's school teaches the formulas, counted from 0. One that doesn't exist is put right in the user's record. */
export function teachingOrder() {
  const store = useStore()
  const order = Number(store.user?.action_order)
  if (Number.isInteger(order) && order >= 1 && order <= orderCount)
    return order - 1
  // Nothing waits for it, and the service client tells of a failure.
  if (store.user)
    store.updateUserInfo('action_order', '1').catch(() => {})
  return 0
}
