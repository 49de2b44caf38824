/** Settings of the running edition and its user, for modules that can't import the store. */
import type { SpeechEngine } from '@/config/exercise'
import type { User } from '@/config/service'

interface UserSettings {
  /** Speech engine of the spoken clips. Empty means "xfyun". */
  engine: SpeechEngine | ''
  /** Address of the service that provides the spoken clips. */
  serviceRoot: string
  /** Number of CSS pixels per design pixel. Undefined means 1. */
  scale?: number
  /** Undefined if nobody is signed in. */
  user?: Partial<Pick<User, 'account' | 'read_plus' | 'read_ten' | 'action_order'>>
}

let readSettings = (): UserSettings => ({ engine: '', serviceRoot: '' })

/** Returns the current settings. Call it again each time, because the settings can change. */
export const getUserSettings = (): UserSettings => readSettings()

/** Sets the function that returns the current settings. Called once when the application starts. */
export function connectUser(getSettings: () => UserSettings): void {
  readSettings = getSettings
}
