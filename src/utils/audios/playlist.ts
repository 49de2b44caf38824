/** Creates the list of audio clips that are played for a clip name or a spoken text. */
import type { SpeechEngine } from '@/config/exercise'
import { toChineseDigits } from '../spokenNumbers'

export type PlaylistItem
  = | {
    /** Name of a clip that is delivered with the application. */
    clip: string
    /** If true, the caller continues at once and doesn't wait for the end of the clip. */
    isNonBlocking?: boolean
  }
  | {
    /** Address of a spoken clip of the service. */
    url: string
    /** Playback speed, 1 = normal. */
    rate: number
    /** Silence after the clip in ms. */
    silenceAfter: number
  }

export interface SpeechSettings {
  engine: SpeechEngine
  isPlusSpoken: boolean
  serviceRoot: string
  speed: number
}

const spokenOperators: Record<string, string> = { '+': '加', '-': '减', 'x': '乘以', '÷': '除以' }

/** Stands for a plus sign that is played as a short silence. No spoken text contains this character. */
const silentPlus = '\0'

function toSpokenText(texts: readonly string[], isPlusSpoken: boolean): string {
  return toChineseDigits(texts.map(text => text === '+' && !isPlusSpoken ? silentPlus : text).join('').replace(/[-+x÷]/g, operator => spokenOperators[operator]!))
}

function createXfyunClip(text: string, { serviceRoot, speed }: SpeechSettings): PlaylistItem {
  return { url: `${serviceRoot}/tts/xf1/${speed}/${encodeURIComponent(text)}.mp3`, rate: 1, silenceAfter: 0 }
}

function createBaiduClip(text: string, silenceAfter: number, { serviceRoot, speed }: SpeechSettings): PlaylistItem {
  // This engine speaks slowly, so its clips are played faster.
  return { url: `${serviceRoot}/tts/bd1/${encodeURIComponent(text)}/${speed}.mp3`, rate: Math.max(speed, 1) + 0.1, silenceAfter }
}

/** Returns the clip with this name. The "xfyun" engine speaks two prompts itself, because they then sound better. */
export function createClipPlaylist(clipName: string, settings: SpeechSettings): PlaylistItem[] {
  if (clipName === '+' && !settings.isPlusSpoken)
    return []
  if (settings.engine !== 'baidu' && ['答案等于', '写答案'].includes(clipName))
    return [createXfyunClip(clipName, settings)]
  return [{ clip: clipName, isNonBlocking: true }]
}

/** Returns the clips for texts that are spoken together as one sentence. */
export function createSentencePlaylist(texts: readonly string[], settings: SpeechSettings): PlaylistItem[] {
  const sentence = toSpokenText(texts, settings.isPlusSpoken)
  if (!sentence)
    return []
  if (settings.engine !== 'baidu')
    return [createXfyunClip(sentence.replaceAll(silentPlus, settings.speed === 2 ? '[p20]' : '[p50]'), settings)]
  const silenceAfter = sentence.includes(silentPlus) ? 50 : 0
  return sentence.split(silentPlus).filter(Boolean).map(part => createBaiduClip(part, silenceAfter, settings))
}

/** Returns a clip for each text. The "baidu" engine can't speak single characters, so local clips replace it. */
export function createWordByWordPlaylist(texts: readonly string[], settings: SpeechSettings): PlaylistItem[] {
  return texts
    .filter(text => text !== '+' || settings.isPlusSpoken)
    .map(text => settings.engine === 'baidu' ? { clip: text } : createXfyunClip(text, settings))
}
