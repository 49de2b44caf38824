/** What the functions of this room need to know of the running edition and its user. */
import type { SpeechEngine } from '@/config/exercise'
import type { User } from '@/config/service'

interface UserSettings {
  /** Who speaks; "xfyun" when empty. */
  engine: SpeechEngine | ''
  /** Where spoken clips are fetched. */
  serviceRoot: string
  /** Page pixels of a design pixel; 1 without a page. */
  scale?: number
  /** Absent while nobody is signed in. */
  user?: Partial<Pick<User, 'account' | 'read_plus' | 'read_ten' | 'action_order'>>
}

let read = (): UserSettings => ({ engine: '', serviceRoot: '' })

/** Read anew whenever it matters. */
export const userSettings = () => read()

/** Hands the settings in, once at start-up. */
export function connectUser(settings: () => UserSettings) {
  read = settings
}
