import { computed, ref } from 'vue'
import { storage } from '@/utils/storage'

type PageTheme = 'light' | 'dark'

/** The theme that the child has chosen, as it stands when the screen opens. */
export function useTheme() {
  const theme = ref<PageTheme>(storage.getItem('pageTheme') === 'dark' ? 'dark' : 'light')
  return { theme, themeClass: computed(() => theme.value === 'light' ? 'lightTheme' : '') }
}
