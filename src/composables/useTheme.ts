import { storage } from '@/utils/storage'

type PageTheme = 'light' | 'dark'

/** Returns the user's theme and its CSS class. Screens read them when they are created, and don't change afterwards. */
export function useTheme(): { theme: PageTheme, themeClass: string } {
  const theme = storage.getItem('pageTheme') === 'dark' ? 'dark' : 'light'
  return { theme, themeClass: theme === 'light' ? 'lightTheme' : '' }
}
