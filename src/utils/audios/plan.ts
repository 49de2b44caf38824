/** What is to be played for one call, said without a sound: clips in order, each with what comes after it. */
import type { SpeechEngine } from '@/config/exercise'
import { chineseDigits } from '../speech'

export type Piece
  /** A clip that lies beside the page. `goOn` doesn't wait for its end. */
  = | { clip: string, goOn?: boolean }
  /** A spoken clip of the service, its playing rate, and the silence after it in milliseconds. */
    | { url: string, rate: number, gap: number }

export interface Voice {
  engine: SpeechEngine
  readsPlus: boolean
  serviceRoot: string
  speed: number
}

const words: Record<string, string> = { '+': '加', '-': '减', 'x': '乘以', '÷': '除以' }

/** A plus that isn't read is heard as a short silence. No text holds this character. */
const pause = '\0'

function spokenText(texts: readonly string[], readsPlus: boolean) {
  return chineseDigits(texts.map(text => text === '+' && !readsPlus ? pause : text).join('').replace(/[-+x÷]/g, sign => words[sign]!))
}

function xfyun(text: string, { serviceRoot, speed }: Voice): Piece {
  return { url: `${serviceRoot}/tts/xf1/${speed}/${encodeURIComponent(text)}.mp3`, rate: 1, gap: 0 }
}

/** This engine speaks slowly, so its clips are played faster. */
function baidu(text: string, gap: number, { serviceRoot, speed }: Voice): Piece {
  return { url: `${serviceRoot}/tts/bd1/${encodeURIComponent(text)}/${speed}.mp3`, rate: Math.max(speed, 1) + 0.1, gap }
}

/** The sound of a name: a clip, or one of two prompts that sound better in the engine's own voice. */
export function planName(name: string, voice: Voice): Piece[] {
  if (name === '+' && !voice.readsPlus)
    return []
  if (voice.engine !== 'baidu' && ['答案等于', '写答案'].includes(name))
    return [xfyun(name, voice)]
  return [{ clip: name, goOn: true }]
}

/** Texts spoken in one breath. */
export function planSpeech(texts: readonly string[], voice: Voice): Piece[] {
  const text = spokenText(texts, voice.readsPlus)
  if (!text)
    return []
  if (voice.engine !== 'baidu')
    return [xfyun(text.replaceAll(pause, voice.speed === 2 ? '[p20]' : '[p50]'), voice)]
  const gap = text.includes(pause) ? 50 : 0
  return text.split(pause).filter(Boolean).map(part => baidu(part, gap, voice))
}

/** Texts spoken one by one, from the clips beside the page where the engine has no voice for single characters. */
export function planSequence(texts: readonly string[], voice: Voice): Piece[] {
  return texts
    .filter(text => text !== '+' || voice.readsPlus)
    .map(text => voice.engine === 'baidu' ? { clip: text } : xfyun(text, voice))
}
