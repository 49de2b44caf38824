import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'
import { afterAll, beforeEach, expect, it } from 'vitest'
import { getMp3Seconds } from '../art/sounds/mp3Length'
import { createSpokenClip } from './speech'

// Use a temporary working folder, because the clips are cached in a subfolder of the working folder.
const projectFolder = process.cwd()
beforeEach(() => {
  process.chdir(mkdtempSync(join(tmpdir(), 'speech-')))
  mkdirSync('.cache/speech', { recursive: true })
})
afterAll(() => process.chdir(projectFolder))

const getClipSeconds = async (text: string, speed = 1) => getMp3Seconds(await createSpokenClip(text, speed))

it('makes a pause as long as the pause mark says', async () => {
  const [withoutPause, withShortPause, withLongPause] = await Promise.all([getClipSeconds('三五'), getClipSeconds('三[p20]五'), getClipSeconds('三[p50]五')])
  expect(withShortPause - withoutPause).toBeCloseTo(0.16, 1)
  expect(withLongPause - withoutPause).toBeCloseTo(0.4, 1)
})

it('speaks at the requested speed, but at most 2.5 times as fast as normal', async () => {
  const [half, one, two, tooFast, maximum] = await Promise.all([0.5, 1, 2, 1000, 2.5].map(speed => getClipSeconds('二千三百四十五', speed)))
  expect(half! / one!).toBeCloseTo(2, 0)
  expect(one! / two!).toBeCloseTo(2, 0)
  expect(tooFast).toBe(maximum)
})

it('accepts any text, even if it is empty, too long, or looks like a command-line option', async () => {
  expect(await getClipSeconds('-w 三')).toBeGreaterThan(0.2)
  expect(await getClipSeconds('--help')).toBeLessThan(2)
  expect(await getClipSeconds('')).toBeCloseTo(0.1)
  expect(await getClipSeconds('九'.repeat(5000))).toBeLessThan(200)
})

it('creates a clip only once, even if two requests for it arrive at the same time', async () => {
  const before = readdirSync('.cache/speech').length
  const [first, second] = await Promise.all([createSpokenClip('七加八', 1), createSpokenClip('七加八', 1)])
  expect(second).toBe(first)
  expect(Uint8Array.from(await createSpokenClip('七加八', 1))).toEqual(Uint8Array.from(first))
  expect(readdirSync('.cache/speech')).toHaveLength(before + 1)
})

it('returns a clip even if it can\'t be saved', async () => {
  rmSync('.cache', { recursive: true })
  writeFileSync('.cache', '')
  expect(await getClipSeconds('六减二')).toBeGreaterThan(0.2)
})

it('creates a short clip before long clips that were requested earlier', async () => {
  const finishedTexts: string[] = []
  await Promise.all(['一二三四五六七八九', '二二三四五六七八九', '三二三四五六七八九', '四'].map(async (text) => {
    await createSpokenClip(text, 1)
    finishedTexts.push(text)
  }))
  // One long clip may already have been started.
  expect(finishedTexts.indexOf('四')).toBeLessThanOrEqual(1)
})
