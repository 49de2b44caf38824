import { expect, it } from 'vitest'
import { getMp3Seconds } from '../art/sounds/mp3Length'
import { clipRoutes } from './clipRoutes'
import { createSpokenClip } from './speech'
import { createBindings } from './testing'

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

it('creates a clip only once for all children who hear the same number', async () => {
  const [first, second] = await Promise.all([createSpokenClip('七加八', 1), createSpokenClip('七加八', 1)])
  expect(second).toBe(first)
  expect(await createSpokenClip('七加八', 1)).toBe(first)
  expect(await createSpokenClip('七加八', 1.5)).not.toBe(first)
})

it('creates clips in the order of the requests, so that a child who hears longer numbers doesn\'t wait longer', async () => {
  const texts = ['一二三四五六七八九', '一', '二二三四五六七八九', '二']
  const finishedTexts: string[] = []
  await Promise.all(texts.map(async (text) => {
    await createSpokenClip(text, 1)
    finishedTexts.push(text)
  }))
  expect(finishedTexts).toEqual(texts)
})

it('lets devices take turns, so that a device with many requests doesn\'t delay the others', async () => {
  const finishedRequests: string[] = []
  const requestClips = (deviceAddress: string, texts: string[]) => Promise.all(texts.map(async (text) => {
    await clipRoutes.request(`/xf1/1/${text}.mp3`, {}, createBindings(deviceAddress))
    finishedRequests.push(`${deviceAddress} ${text}`)
  }))
  await Promise.all([requestClips('10.0.0.1', ['一亿', '二亿', '三亿']), requestClips('10.0.0.2', ['三亿', '四亿'])])
  expect(finishedRequests).toEqual(['10.0.0.1 一亿', '10.0.0.2 三亿', '10.0.0.1 二亿', '10.0.0.1 三亿', '10.0.0.2 四亿'])
})
