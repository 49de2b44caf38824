import { Buffer } from 'node:buffer'
import process from 'node:process'
import { expect, it } from 'vitest'
import { sounds } from '.'
import { effects } from './effects'
import { marimba, string } from './instruments'
import { mp3 } from './mp3'
import { read } from './score'
import { perform } from './synth'
import { secondsOf } from './testing'
import { say } from './voice'
import { loudness, rate, silence, trimmed } from './wave'

it.each([
  ['gamesound/chaaa.mp3', 0.02, 0.3],
  ['gamesound/fail.mp3', 0.5, 1.5],
  ['sound/dududoo.mp3', 3.2, 4],
  ['sound/9.mp3', 0.15, 0.5],
  ['flop/sound/cat.mp3', 0.5, 1.6],
])('makes %s, the same each time, lasting %d to %d seconds', async (file, least, most) => {
  const { make } = (await sounds()).find(work => work.file === file)!
  const clip = await make()
  expect(secondsOf(clip)).toBeGreaterThan(least)
  expect(secondsOf(clip)).toBeLessThan(most)
  expect(Buffer.compare(await make(), clip)).toBe(0)
})

it('counts down with a beep at each second', () => {
  const { notes, seconds } = read(effects['sound/dududoo.mp3']!)
  const wave = perform(notes, seconds)
  const loud = (from: number, to: number) => loudness(wave.slice(from * rate, to * rate))
  for (const second of [0, 1, 2, 3]) {
    expect(loud(second, second + 0.1)).toBeGreaterThan(0.1)
    expect(loud(second + 0.8, second + 0.99)).toBeLessThan(0.01)
  }
  expect(notes.map(note => Math.round(note.pitch))).toEqual([440, 440, 440, 880])
})

it('runs round without a seam', () => {
  const { notes, seconds } = read({ bar: 1, parts: [{ by: marimba, loud: 0.5, line: 'e5 - g5 - | a5 g5 e5 c5' }, { by: string, loud: 0.13, figure: '1+3+5 - - 1+3+5' }] })
  const wave = perform(notes, seconds, { loop: true })
  const step = (at: number) => Math.abs(wave[at]! - wave.at(at - 1)!)
  const usual = Array.from({ length: 2000 }, (_, at) => step(at + 1)).reduce((most, size) => Math.max(most, size))
  expect(step(0)).toBeLessThanOrEqual(usual)
  // What rings at the end is still heard at the start, before the first notes have risen.
  expect(Math.abs(wave[0]!)).toBeGreaterThan(0)
})

it('tells players the exact length of a clip, also of one that loops', async () => {
  const wave = silence(1.2345)
  for (const loop of [false, true])
    expect(secondsOf(await mp3(wave, { bitrate: 32, loop })) * rate).toBeCloseTo(wave.length)
})

it('speaks words and pauses, and nothing but words', async () => {
  const length = async (...words: (string | number)[]) => trimmed(await say(words), 0).length / rate
  const plain = await length('二十五')
  expect(plain).toBeGreaterThan(0.4)
  expect(await length('二十', 700, '五') - await length('二十', 200, '五')).toBeCloseTo(0.5, 1)
  expect(await length('<break time="3000ms"/>二十五')).toBeCloseTo(plain)
  expect(await length('[[', '二十五', ']]')).toBeCloseTo(plain, 1)
})

it('speaks alike in a folder of any name', async () => {
  const plain = await say(['五'])
  const [, script] = process.argv
  process.argv[1] = '/张老师 的文档/start.js'
  const there = await say(['五']).finally(() => process.argv[1] = script!)
  expect(there).toEqual(plain)
})
