import { mkdtempSync, readdirSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { secondsOf } from '../art/sounds/testing'
import { speak } from './speech'

// Clips are kept below the working folder.
const project = process.cwd()
beforeAll(() => process.chdir(mkdtempSync(join(tmpdir(), 'speech-'))))
afterAll(() => process.chdir(project))

const seconds = async (text: string, speed = 1) => secondsOf(await speak(text, speed))

it('pauses at a mark, and less at a mark for quick speech', async () => {
  const [together, quick, slow] = await Promise.all([seconds('三五'), seconds('三[p20]五'), seconds('三[p50]五')])
  expect(quick - together).toBeCloseTo(0.16, 1)
  expect(slow - together).toBeCloseTo(0.4, 1)
})

it('speaks at the speed asked for, within reason', async () => {
  const [half, one, two, wild, most] = await Promise.all([0.5, 1, 2, 1000, 2.5].map(speed => seconds('二千三百四十五', speed)))
  expect(half! / one!).toBeCloseTo(2, 0)
  expect(one! / two!).toBeCloseTo(2, 0)
  expect(wild).toBe(most)
})

it('takes any text as a text', async () => {
  expect(await seconds('-w 三')).toBeGreaterThan(0.2)
  expect(await seconds('--help')).toBeLessThan(2)
  expect(await seconds('')).toBeCloseTo(0.1)
  expect(await seconds('九'.repeat(5000))).toBeLessThan(200)
})

it('makes a clip once, also when it is asked for twice at the same time', async () => {
  const before = readdirSync('.cache/speech').length
  const [first, second] = await Promise.all([speak('七加八', 1), speak('七加八', 1)])
  expect(second).toBe(first)
  expect(Uint8Array.from(await speak('七加八', 1))).toEqual(Uint8Array.from(first))
  expect(readdirSync('.cache/speech')).toHaveLength(before + 1)
})
