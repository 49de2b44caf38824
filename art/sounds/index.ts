/**
 * Every sound of the program: effects and music are scores played by a small synthesiser,
 * spoken clips come from a speaking voice. To hear another sound, change its score or its text.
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

function effect({ soft = 1, ...score }: Effect): Wave {
  const { notes, seconds } = read(score)
  return trimmed(levelled(perform(notes, seconds + 0.7), 0.16 * soft), 0.05)
}

function background(score: Score): Wave {
  const { notes, seconds } = read(score)
  return levelled(perform(notes, seconds, { loop: true }), 0.13)
}

async function spoken(text: string, speed?: number): Promise<Wave> {
  return trimmed(levelled(await say([text], speed), 0.2), 0.03)
}

export async function sounds(): Promise<Work[]> {
  const synthesiser = await tools('index', 'wave', 'mp3', 'synth', 'score')
  const speaker = await tools('index', 'wave', 'mp3', 'voice')
  const work = (file: string, recipe: unknown, tools: string[], make: Work['make']): Work => ({ file, source: JSON.stringify([recipe, tools]), make })

  return [
    ...Object.entries(effects).map(([file, score]) => work(file, score, synthesiser, async () =>
      file.endsWith('.wav') ? wav(effect(score)) : mp3(effect(score), { bitrate: 48 }))),
    ...Object.entries(music).map(([name, score]) => work(`gamesound/${name}.mp3`, score, synthesiser, () =>
      mp3(background(score), { bitrate: 48, loop: true }))),
    ...Object.entries(words).map(([name, recipe]) => work(`sound/${name}.mp3`, recipe, speaker, async () =>
      mp3(await spoken(...recipe), { bitrate: 32 }))),
    ...Object.entries(animals).map(([name, text]) => work(`flop/sound/${name}.mp3`, text, speaker, async () =>
      mp3(await spoken(text, 1.2), { bitrate: 32 }))),
  ]
}
