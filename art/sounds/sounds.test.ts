import { Buffer } from 'node:buffer'
import process from 'node:process'
import { expect, it, vi } from 'vitest'
import { listSoundFiles } from '.'
import { effectScores } from './effects'
import { marimba, pluckedString } from './instruments'
import { encodeMp3 } from './mp3'
import { getMp3Seconds } from './mp3Length'
import { convertScoreToNotes } from './score'
import { createWaveFromNotes } from './synth'
import { createMandarinSpeech } from './voice'
import { createSilence, measureLoudness, sampleRate, trimSilence } from './wave'

it.each([
  ['gamesound/chaaa.mp3', 0.02, 0.3],
  ['gamesound/fail.mp3', 0.5, 1.5],
  ['sound/dududoo.mp3', 3.2, 4],
  ['sound/9.mp3', 0.15, 0.5],
  ['flop/sound/cat.mp3', 0.5, 1.6],
])('creates %s with a length of %d to %d seconds, and with the same content each time', async (file, minSeconds, maxSeconds) => {
  const { make } = (await listSoundFiles()).find(soundFile => soundFile.file === file)!
  const clip = await make()
  expect(getMp3Seconds(clip)).toBeGreaterThan(minSeconds)
  expect(getMp3Seconds(clip)).toBeLessThan(maxSeconds)
  expect(Buffer.compare(await make(), clip)).toBe(0)
})

it('the countdown beeps once per second, and is silent between the beeps', () => {
  const { notes, seconds } = convertScoreToNotes(effectScores['sound/dududoo.mp3']!)
  const wave = createWaveFromNotes(notes, seconds)
  const loudnessBetween = (from: number, to: number) => measureLoudness(wave.slice(from * sampleRate, to * sampleRate))
  for (const second of [0, 1, 2, 3]) {
    expect(loudnessBetween(second, second + 0.1)).toBeGreaterThan(0.1)
    expect(loudnessBetween(second + 0.8, second + 0.99)).toBeLessThan(0.01)
  }
  expect(notes.map(note => Math.round(note.pitch))).toEqual([440, 440, 440, 880])
})

it('a looped wave has no click where it starts again', () => {
  const { notes, seconds } = convertScoreToNotes({ secondsPerBar: 1, parts: [{ instrument: marimba, volume: 0.5, melody: 'e5 - g5 - | a5 g5 e5 c5' }, { instrument: pluckedString, volume: 0.13, chordPattern: '1+3+5 - - 1+3+5' }] })
  const wave = createWaveFromNotes(notes, seconds, { loop: true })
  const jumpBefore = (index: number) => Math.abs(wave[index]! - wave.at(index - 1)!)
  const largestJump = Array.from({ length: 2000 }, (_, index) => jumpBefore(index + 1)).reduce((largest, jump) => Math.max(largest, jump))
  expect(jumpBefore(0)).toBeLessThanOrEqual(largestJump)
  // The end of the last notes is added to the beginning of the loop, so the first sample isn't silent.
  expect(Math.abs(wave[0]!)).toBeGreaterThan(0)
})

it('an MP3 file contains the exact length of the clip, with and without a loop', async () => {
  const wave = createSilence(1.2345)
  for (const loop of [false, true])
    expect(getMp3Seconds(encodeMp3(wave, { bitrate: 32, loop })) * sampleRate).toBeCloseTo(wave.length)
})

it('speaks words and pauses, and ignores markup in a text', async () => {
  const measureSeconds = async (...words: (string | number)[]) => trimSilence(await createMandarinSpeech(words), 0).length / sampleRate
  const plainSeconds = await measureSeconds('二十五')
  expect(plainSeconds).toBeGreaterThan(0.4)
  expect(await measureSeconds('二十', 700, '五') - await measureSeconds('二十', 200, '五')).toBeCloseTo(0.5, 1)
  expect(await measureSeconds('<break time="3000ms"/>二十五')).toBeCloseTo(plainSeconds)
  expect(await measureSeconds('[[', '二十五', ']]')).toBeCloseTo(plainSeconds, 1)
})

it('speaks the same when the script is in a folder with Chinese characters and spaces', async () => {
  const expected = await createMandarinSpeech(['五'])
  const [, script] = process.argv
  process.argv[1] = '/张老师 的文档/start.js'
  // Load the module again, because the speech program of the first one has already started.
  vi.resetModules()
  const reloadedModule = await import('./voice')
  const actual = await reloadedModule.createMandarinSpeech(['五']).finally(() => process.argv[1] = script!)
  expect(actual).toEqual(expected)
})

it('starts the speech program only once, because a start takes much longer than speaking', async () => {
  await createMandarinSpeech(['五'])
  const startProgram = vi.spyOn(WebAssembly, 'instantiate')
  await Promise.all([createMandarinSpeech(['六']), createMandarinSpeech(['七'])])
  expect(startProgram).not.toHaveBeenCalled()
})
