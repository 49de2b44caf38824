import { onActivated, onDeactivated, ref } from 'vue'

/** Whether the screen is on show: one may be kept alive behind another. */
export function useActive() {
  const active = ref(true)
  onActivated(() => active.value = true)
  onDeactivated(() => active.value = false)
  return active
}
