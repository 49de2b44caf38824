import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { connectUser } from '../userSettings'
import { AudioCtrl } from './index'

/** What was played, and a way to make it end or fail. */
const played = vi.hoisted(() => [] as { src: string, id: number, emit: (event: string) => void, log: string[], options: Record<string, unknown> }[])
/** What was asked for, and its ways to tell what became of it. */
const asked = vi.hoisted(() => [] as { src: string, onload?: () => void, onloaderror?: () => void }[])
/** Whether clips are there, or still on their way; then a way to let them arrive. */
const line = vi.hoisted(() => ({ state: 'loaded', arrive: [] as (() => void)[] }))

vi.mock('../idle', () => ({ idle: async () => {} }))
vi.mock('howler', () => {
  let ids = 1000
  class Howl {
    listeners: { event: string, action: () => void, id?: number }[] = []
    log: string[] = []
    loops = false
    constructor(readonly options: { src: string, loop?: boolean, onload?: () => void, onloaderror?: () => void }) {
      this.loops = !!options.loop
      asked.push(options)
    }

    state = () => line.state
    play(id?: number) {
      this.log.push('play')
      if (id)
        return id
      const now = ++ids
      const emit = (event: string) => this.listeners
        .filter(one => one.event === event && (!one.id || one.id === now))
        .forEach(one => one.action())
      played.push({ src: decodeURIComponent(this.options.src), id: now, emit, log: this.log, options: this.options })
      return now
    }

    once(event: string, action: () => void, id?: number) {
      if (event === 'load')
        line.arrive.push(action)
      this.listeners.push({ event, action, id })
    }

    off(event: string, action: () => void, id?: number) {
      this.listeners = this.listeners.filter(one => one.event !== event || one.action !== action || one.id !== id)
    }

    seek(_: number, id?: number) {
      if (id)
        this.log.push('back')
      return 0
    }

    playing = () => this.log.at(-1) === 'play'
    pause = () => this.log.push('pause')
    stop = () => this.log.push('stop')
    unload = () => this.log.push('unload')
    mute = (muted: boolean) => this.log.push(muted ? 'mute' : 'unmute')
    loop = (loops = this.loops) => this.loops = loops
  }
  return { Howl, Howler: {} }
})

let engine: 'xfyun' | 'baidu'
let ac: AudioCtrl
beforeEach(() => {
  vi.useFakeTimers()
  played.length = 0
  asked.length = 0
  line.state = 'loaded'
  line.arrive = []
  engine = 'xfyun'
  connectUser(() => ({ engine, user: { read_plus: 0 }, serviceRoot: '' }))
  ac = new AudioCtrl()
})
afterEach(() => vi.useRealTimers())

/** Whether a call has settled by now. */
async function settled(call: Promise<unknown>) {
  let done = false
  void call.then(() => done = true)
  await vi.advanceTimersByTimeAsync(0)
  return done
}

it('goes on at once after a clip, and after speech when it has ended', async () => {
  expect(await settled(ac.sound('gong'))).toBe(true)
  expect(await settled(ac.sound('nothing'))).toBe(true)
  expect(played.map(clip => clip.src)).toEqual(['./pixi/gamesound/gong.mp3'])

  const speech = ac.sound(['5'])
  expect(await settled(speech)).toBe(false)
  played[1]!.emit('end')
  expect(await settled(speech)).toBe(true)
  expect(played[1]!.log.at(-1)).toBe('unload')
})

it('speaks piece after piece with a pause of 50 ms', async () => {
  engine = 'baidu'
  const speech = ac.sound([...'3+5'])
  played[0]!.emit('end')
  await vi.advanceTimersByTimeAsync(49)
  expect(played).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(1)
  expect(played.map(clip => clip.src)).toEqual(['/tts/bd1/三/1.mp3', '/tts/bd1/五/1.mp3'])
  played[1]!.emit('end')
  await vi.advanceTimersByTimeAsync(50)
  expect(await settled(speech)).toBe(true)
})

it.each([['end', true], ['loaderror', false], ['playerror', false]])('tells after a %s whether all was spoken: %s', async (event, isSpoken) => {
  const speech = ac.sound(['5'])
  played[0]!.emit(event)
  await vi.advanceTimersByTimeAsync(0)
  expect(await speech).toBe(isSpoken)
})

it.each([[200, 1], [400, 0]])('plays an effect that arrives after %d ms %d times', async (ms, times) => {
  line.state = 'loading'
  expect(await settled(ac.sound('chaaa'))).toBe(true)
  await vi.advanceTimersByTimeAsync(ms)
  line.state = 'loaded'
  line.arrive.forEach(arrive => arrive())
  await vi.advanceTimersByTimeAsync(1000)
  expect(played).toHaveLength(times)
})

it('plays what a host has registered at its first call, however long it takes to load', async () => {
  line.state = 'loading'
  ac.importAudioRes([{ name: 'bell', src: 'bell.mp3' }])
  void ac.sound('bell')
  await vi.advanceTimersByTimeAsync(2000)
  line.state = 'loaded'
  line.arrive.forEach(arrive => arrive())
  await vi.advanceTimersByTimeAsync(0)
  expect(played.map(clip => clip.src)).toEqual(['bell.mp3'])
})

it('tells when clips are there, however long they take', async () => {
  line.state = 'loading'
  const ready = ac.load(['gong', 'nothing', 'burii'])
  await vi.advanceTimersByTimeAsync(5000)
  expect(await settled(ready)).toBe(false)
  line.arrive.forEach(arrive => arrive())
  expect(await settled(ready)).toBe(true)
})

it('goes on when a clip never starts, unless it is paused', async () => {
  const speech = ac.sound(['5'])
  ac.pauseSound()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await settled(speech)).toBe(false)
  ac.playSound()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await settled(speech)).toBe(true)

  // The next one isn't waited for as long.
  const next = ac.sound(['6'])
  await vi.advanceTimersByTimeAsync(3001)
  expect(await settled(next)).toBe(true)
})

it('begins again what was cut off when the page went out of sight, and nothing that was silent', () => {
  void ac.sound(['5'])
  ac.pause()
  ac.playMusic({ name: 'game_bgm1' })
  expect(played[0]!.log).toEqual(['play', 'pause'])
  expect(played).toHaveLength(1)
  ac.resume()
  expect(played[0]!.log).toEqual(['play', 'pause', 'back', 'play'])
  expect(played).toHaveLength(2)
  ac.pauseSound()
  ac.pause()
  ac.resume()
  expect(played[0]!.log.slice(4)).toEqual(['pause'])
})

it('silences everything, and who waits for it never goes on', async () => {
  const speech = ac.sound(['5'])
  void ac.sound('gong')
  ac.stopSound()
  expect(played.map(clip => clip.log.includes('stop'))).toEqual([true, true])
  played[0]!.emit('end')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await settled(speech)).toBe(false)
  expect(vi.getTimerCount()).toBe(0)
})

it('plays nothing while it is switched off', async () => {
  engine = 'baidu'
  const speech = ac.sound([...'3+5'])
  ac.soundSwitch(false)
  expect(played[0]!.log).toContain('mute')
  played[0]!.emit('end')
  await vi.advanceTimersByTimeAsync(50)
  expect(await speech).toBe(true)
  expect(await settled(ac.sound('gong'))).toBe(true)
  expect(played).toHaveLength(1)
})

it('keeps one piece of music', () => {
  ac.playMusic()
  ac.playMusic({ name: 'game_bgm4', loop: true })
  expect(played).toMatchObject([{ src: './pixi/gamesound/game_bgm4.mp3', options: { volume: 0.5 } }])
  const [{ log } = { log: [] }] = played
  log.length = 0
  ac.playMusic({ name: 'unknown' })
  expect(log).toEqual(['stop', 'play'])
  ac.pause()
  ac.resume()
  ac.resume()
  expect(log).toEqual(['stop', 'play', 'pause', 'play'])
  // Who has paused it wants it silent after a look at another application, too.
  ac.pauseMusic()
  ac.pause()
  ac.resume()
  expect(log.slice(4)).toEqual(['pause', 'pause'])
  ac.playMusic({ name: 'game_bgm1' })
  expect(log.at(-1)).toBe('unload')
  ac.stopMusic()
  ac.playMusic()
  expect(played).toHaveLength(4)
})

it.each([[true, 1], [false, 0]])('asks for lost music again, and plays it if it is still on (%s)', async (isOn, times) => {
  const music = () => asked.filter(({ src }) => src.includes('bgm'))
  line.state = 'loading'
  ac.playMusic({ name: 'game_bgm1', loop: true })
  music()[0]!.onloaderror!()
  if (!isOn)
    ac.pauseMusic()
  await vi.advanceTimersByTimeAsync(5000)
  line.state = 'loaded'
  music()[1]!.onload!()
  expect(played).toHaveLength(times)
  ac.playMusic()
  expect(played.at(-1)).toMatchObject({ src: './pixi/gamesound/game_bgm1.mp3', options: { loop: true } })

  music()[1]!.onloaderror!()
  ac.stopMusic()
  await vi.advanceTimersByTimeAsync(5000)
  expect(music()).toHaveLength(2)
})
