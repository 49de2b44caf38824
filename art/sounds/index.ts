/**
 * Creates all sounds of the application. A small synthesiser plays the scores of the effects and the music. A
 * text-to-speech program speaks the spoken clips. To change a sound, change its score or its text.
 */
import type { ArtFile } from '../artFile'
import type { EffectScore } from './effects'
import type { Score } from './score'
import type { Wave } from './wave'
import { effectScores } from './effects'
import { readModuleSources } from './moduleSources'
import { encodeMp3 } from './mp3'
import { musicScores } from './music'
import { convertScoreToNotes } from './score'
import { animalClips, spokenClips } from './spokenClips'
import { createWaveFromNotes } from './synth'
import { createMandarinSpeech } from './voice'
import { encodeWav, normalizeLoudness, trimSilence } from './wave'

/**
 * Lists the sound files, each with a function that creates it on demand. Scores become notes, then
 * a wave, and spoken text becomes a wave directly; both are brought to a set loudness and encoded.
 * Effects get 0.7 extra seconds for the last notes to fade, and the silence is trimmed afterwards.
 * A `relativeVolume` of 0.5 halves the loudness target from 0.16 to 0.08.
 */
function createEffect({ relativeVolume = 1, ...score }: EffectScore): Wave {
  const { notes, seconds } = convertScoreToNotes(score)
  return trimSilence(normalizeLoudness(createWaveFromNotes(notes, seconds + 0.7), 0.16 * relativeVolume), 0.05)
}

/**
 * Unlike an effect, music gets no extra time and is not trimmed: its length must stay exactly that
 * of the score, or the loop would lose its beat.
 */
function createMusic(score: Score): Wave {
  const { notes, seconds } = convertScoreToNotes(score)
  return normalizeLoudness(createWaveFromNotes(notes, seconds, { loop: true }), 0.13)
}

async function createSpokenClip(text: string, speed?: number): Promise<Wave> {
  return trimSilence(normalizeLoudness(await createMandarinSpeech([text], speed), 0.2), 0.03)
}

export async function listSoundFiles(): Promise<ArtFile[]> {
  // The module sources become part of `source`, next to the score or text, so `source` changes
  // when either the content or the listed code changes. A module that affects the sound must be in
  // the matching list. Speech has its own list, so a change to the synthesiser leaves the spoken
  // clips' `source` as it was.
  const synthesiserCode = await readModuleSources('index', 'wave', 'mp3', 'synth', 'score')
  const speechCode = await readModuleSources('index', 'wave', 'mp3', 'voice')
  const createArtFile = (file: string, scoreOrText: unknown, code: string[], make: ArtFile['make']): ArtFile => ({ file, source: JSON.stringify([scoreOrText, code]), make })

  return [
    ...Object.entries(effectScores).map(([file, score]) => createArtFile(file, score, synthesiserCode, async () =>
      file.endsWith('.wav') ? encodeWav(createEffect(score)) : encodeMp3(createEffect(score), { bitrate: 48 }))),
    ...Object.entries(musicScores).map(([name, score]) => createArtFile(`gamesound/${name}.mp3`, score, synthesiserCode, async () =>
      encodeMp3(createMusic(score), { bitrate: 48, loop: true }))),
    ...Object.entries(spokenClips).map(([name, textAndSpeed]) => createArtFile(`sound/${name}.mp3`, textAndSpeed, speechCode, async () =>
      encodeMp3(await createSpokenClip(...textAndSpeed), { bitrate: 32 }))),
    ...Object.entries(animalClips).map(([name, text]) => createArtFile(`flop/sound/${name}.mp3`, text, speechCode, async () =>
      encodeMp3(await createSpokenClip(text, 1.2), { bitrate: 32 }))),
  ]
}
