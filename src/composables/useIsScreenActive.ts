import type { Ref } from 'vue'
import { onActivated, onDeactivated, ref } from 'vue'

/** Returns a ref that is false while this screen is hidden, because `<KeepAlive>` keeps it behind another screen. */
export function useIsScreenActive(): Ref<boolean> {
  const isActive = ref(true)
  onActivated(() => isActive.value = true)
  onDeactivated(() => isActive.value = false)
  return isActive
}
