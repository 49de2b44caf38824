/**
 * Creates all sounds of the application. A small synthesiser plays the scores of the effects and the music. A
 * text-to-speech program speaks the spoken clips. To change a sound, change its score or its text.
 */
import type { Work } from '../work'
import type { Effect } from './effects'
import type { Score } from './score'
import type { Wave } from './wave'
import { effects } from './effects'
import { mp3 } from './mp3'
import { music } from './music'
import { read } from './score'
import { perform } from './synth'
import { tools } from './tools'
import { say } from './voice'
import { levelled, trimmed, wav } from './wave'
import { animals, words } from './words'

function createEffect({ soft: relativeVolume = 1, ...score }: Effect): Wave {
  const { notes, seconds } = read(score)
  return trimmed(levelled(perform(notes, seconds + 0.7), 0.16 * relativeVolume), 0.05)
}

function createMusic(score: Score): Wave {
  const { notes, seconds } = read(score)
  return levelled(perform(notes, seconds, { loop: true }), 0.13)
}

async function createSpokenClip(text: string, speed?: number): Promise<Wave> {
  return trimmed(levelled(await say([text], speed), 0.2), 0.03)
}

export async function sounds(): Promise<Work[]> {
  const synthesiserCode = await tools('index', 'wave', 'mp3', 'synth', 'score')
  const speechCode = await tools('index', 'wave', 'mp3', 'voice')
  const createArtFile = (file: string, scoreOrText: unknown, code: string[], make: Work['make']): Work => ({ file, source: JSON.stringify([scoreOrText, code]), make })

  return [
    ...Object.entries(effects).map(([file, score]) => createArtFile(file, score, synthesiserCode, async () =>
      file.endsWith('.wav') ? wav(createEffect(score)) : mp3(createEffect(score), { bitrate: 48 }))),
    ...Object.entries(music).map(([name, score]) => createArtFile(`gamesound/${name}.mp3`, score, synthesiserCode, () =>
      mp3(createMusic(score), { bitrate: 48, loop: true }))),
    ...Object.entries(words).map(([name, textAndSpeed]) => createArtFile(`sound/${name}.mp3`, textAndSpeed, speechCode, async () =>
      mp3(await createSpokenClip(...textAndSpeed), { bitrate: 32 }))),
    ...Object.entries(animals).map(([name, text]) => createArtFile(`flop/sound/${name}.mp3`, text, speechCode, async () =>
      mp3(await createSpokenClip(text, 1.2), { bitrate: 32 }))),
  ]
}
