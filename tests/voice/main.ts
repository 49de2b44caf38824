/** Test page for speech. Tests call `window.say()` to speak a number. */
import type { SpeechEngine } from '@/config/exercise'
import { AudioCtrl } from '@/utils/audios'
import { convertSound } from '@/utils/spokenNumbers'
import { connectUser } from '@/utils/userSettings'

function say(engine: SpeechEngine, sign: string, number: string) {
  connectUser(() => ({ engine, serviceRoot: '', user: { read_plus: 0, read_ten: 0 } }))
  return AudioCtrl.getAC().sound(['第', '二', '题', sign, ...convertSound(number)])
}
declare global {
  interface Window { say: typeof say }
}
window.say = say
