import type { ComputedRef, Ref } from 'vue'
import { computed, ref } from 'vue'
import { storage } from '@/utils/storage'

type PageTheme = 'light' | 'dark'

/** Returns the user's theme and its CSS class. The stored theme is read only once, when the component is created. */
export function useTheme(): { theme: Ref<PageTheme>, themeClass: ComputedRef<string> } {
  const theme = ref<PageTheme>(storage.getItem('pageTheme') === 'dark' ? 'dark' : 'light')
  return { theme, themeClass: computed(() => theme.value === 'light' ? 'lightTheme' : '') }
}
