import { ref, watch } from 'vue'
import { useLifetime } from '@/composables/useLifetime'
import { Lifetime } from '@/utils/lifetime'

/** True from `lead` seconds after each new value, for `stay` seconds or until the next value comes. */
export function useAppearance(value: () => unknown, times: (isFirst: boolean) => { lead: number, stay?: number }) {
  const life = useLifetime()
  const visible = ref(false)
  watch(value, async (_, before, onCleanup) => {
    const appearance = new Lifetime(life)
    onCleanup(() => appearance.end())
    const { lead, stay } = times(before === undefined)
    visible.value = false
    if (lead)
      await appearance.wait(lead * 1000)
    visible.value = true
    if (stay)
      appearance.after(stay * 1000, () => visible.value = false)
  }, { immediate: true })
  return visible
}
