/*
 * Tests `AudioCtrl` against a fake Howler, so no audio is loaded or played. The fake records each
 * requested file and started clip in arrays that the tests read, and every clip of one `Howl`
 * shares that object's `log`. Nothing ends, loads or fails by itself: a test emits an event, calls
 * a recorded callback or moves the fake clock, and then checks the promise or the log. Each test
 * gets a new `AudioCtrl` and emptied records, so the indexes in `playedClips` start at 0 again.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Lifetime } from '../lifetime'
import { connectUser } from '../userSettings'
import { AudioCtrl } from './index'

/** All clips that were played. `emit` simulates an event such as "end" or "playerror". */
const playedClips = vi.hoisted(() => [] as { src: string, id: number, emit: (event: string) => void, log: string[], options: Record<string, unknown> }[])
/** The options of all files that were requested. Their callbacks simulate success or failure. */
const requestedFiles = vi.hoisted(() => [] as { src: string, onload?: () => void, onloaderror?: () => void }[])
/** State of all clips, "loading" or "loaded". The functions in `arrive` simulate that the clips have loaded. */
const network = vi.hoisted(() => ({ state: 'loaded', arrive: [] as (() => void)[] }))

vi.mock('../idle', () => ({ waitForBrowserIdle: async () => {} }))
// Vitest moves this factory above the imports, so the state that it shares with the tests must
// come from `vi.hoisted`.
vi.mock('howler', () => {
  let lastId = 1000
  class Howl {
    listeners: { event: string, action: () => void, id?: number }[] = []
    log: string[] = []
    loops = false
    constructor(readonly options: { src: string, loop?: boolean, onload?: () => void, onloaderror?: () => void }) {
      this.loops = !!options.loop
      requestedFiles.push(options)
    }

    state = () => network.state
    play(id?: number) {
      this.log.push('play')
      // A call with an id continues an existing clip. It is logged but adds nothing to
      // `playedClips`, whose length therefore counts new starts only.
      if (id)
        return id
      const newId = ++lastId
      // Listeners without an id receive the events of every clip, as "loaderror" needs, because it
      // is registered for the whole file. Listeners aren't removed after an event, so only `off`
      // ends them.
      const emit = (event: string) => this.listeners
        .filter(listener => listener.event === event && (!listener.id || listener.id === newId))
        .forEach(listener => listener.action())
      playedClips.push({ src: decodeURIComponent(this.options.src), id: newId, emit, log: this.log, options: this.options })
      return newId
    }

    once(event: string, action: () => void, id?: number) {
      // "load" callbacks are also collected here, because a test must be able to complete loading
      // for all files at once.
      if (event === 'load')
        network.arrive.push(action)
      this.listeners.push({ event, action, id })
    }

    off(event: string, action: () => void, id?: number) {
      this.listeners = this.listeners.filter(listener => listener.event !== event || listener.action !== action || listener.id !== id)
    }

    seek(_: number, id?: number) {
      // Only a call with two arguments moves the clip. The stall check calls `seek(clip.id)`, so
      // the id arrives as the first argument and nothing is logged.
      if (id)
        this.log.push('back')
      // The position stays 0, so to the stall check a clip never makes progress: it fails at the
      // first check at which it isn't paused.
      return 0
    }

    /**
     * Derived from the last log entry, so a test that empties the log also makes this false until
     * the next "play".
     */
    playing = () => this.log.at(-1) === 'play'
    pause = () => this.log.push('pause')
    stop = () => this.log.push('stop')
    unload = () => this.log.push('unload')
    mute = (muted: boolean) => this.log.push(muted ? 'mute' : 'unmute')
    loop = (loops = this.loops) => this.loops = loops
  }
  // Without a `ctx`, the listeners that resume the audio output do nothing.
  return { Howl, Howler: {} }
})

let engine: 'xfyun' | 'baidu'
let audio: AudioCtrl
beforeEach(() => {
  vi.useFakeTimers()
  playedClips.length = 0
  requestedFiles.length = 0
  network.state = 'loaded'
  network.arrive = []
  engine = 'xfyun'
  // The function reads `engine` when settings are requested, so a test can still change the engine
  // before it calls `sound`.
  connectUser(() => ({ engine, user: { read_plus: 0 }, serviceRoot: '' }))
  audio = new AudioCtrl()
})
afterEach(() => vi.useRealTimers())

/** Returns whether a promise has been resolved. */
async function isResolved(promise: Promise<unknown>) {
  let isDone = false
  void promise.then(() => isDone = true)
  // Advancing by 0 ms lets pending promise callbacks run without moving the clock. A promise that
  // stays pending gives false here instead of blocking the test.
  await vi.advanceTimersByTimeAsync(0)
  return isDone
}

it('resolves at once for a clip name, but for speech only when it has ended', async () => {
  expect(await isResolved(audio.sound('gong'))).toBe(true)
  // This shows only that the promise resolves, not its value. `isResolved` ignores whether `sound`
  // returned true or false.
  expect(await isResolved(audio.sound('nothing'))).toBe(true)
  expect(playedClips.map(clip => clip.src)).toEqual(['./pixi/gamesound/gong.mp3'])

  const speech = audio.sound(['5'])
  expect(await isResolved(speech)).toBe(false)
  playedClips[1]!.emit('end')
  expect(await isResolved(speech)).toBe(true)
  expect(playedClips[1]!.log.at(-1)).toBe('unload')
})

it('speaks the parts of a text one after another, with a pause of 50 ms', async () => {
  engine = 'baidu'
  const speech = audio.sound([...'3+5'])
  // No wait is needed before this, because `sound` runs synchronously until the first clip has
  // started.
  playedClips[0]!.emit('end')
  await vi.advanceTimersByTimeAsync(49)
  expect(playedClips).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(1)
  expect(playedClips.map(clip => clip.src)).toEqual(['/tts/bd1/三/1.mp3', '/tts/bd1/五/1.mp3'])
  playedClips[1]!.emit('end')
  // The pause also follows the last clip, so the promise needs these 50 ms too.
  await vi.advanceTimersByTimeAsync(50)
  expect(await isResolved(speech)).toBe(true)
})

it.each([['end', true], ['loaderror', false], ['playerror', false]])('after the event "%s" of a spoken clip, `sound` returns %s', async (event, isSpoken) => {
  const speech = audio.sound(['5'])
  playedClips[0]!.emit(event)
  await vi.advanceTimersByTimeAsync(0)
  expect(await speech).toBe(isSpoken)
})

// The limit is 300 ms: an effect that loads after 200 ms is still played, but at 400 ms its
// loading lifetime has already ended.
it.each([[200, 1], [400, 0]])('if an effect loads after %d ms, it is played %d times', async (ms, times) => {
  network.state = 'loading'
  expect(await isResolved(audio.sound('chaaa'))).toBe(true)
  await vi.advanceTimersByTimeAsync(ms)
  network.state = 'loaded'
  network.arrive.forEach(arrive => arrive())
  await vi.advanceTimersByTimeAsync(1000)
  expect(playedClips).toHaveLength(times)
})

it('plays a clip that was added by `importAudioRes`, even if it loads late', async () => {
  network.state = 'loading'
  audio.importAudioRes([{ name: 'bell', src: 'bell.mp3' }])
  void audio.sound('bell')
  // 2000 ms is far beyond the limit for effects, which applies only to names in `effectFiles`.
  await vi.advanceTimersByTimeAsync(2000)
  network.state = 'loaded'
  network.arrive.forEach(arrive => arrive())
  await vi.advanceTimersByTimeAsync(0)
  expect(playedClips.map(clip => clip.src)).toEqual(['bell.mp3'])
})

it('resolves `load` when all clips have loaded', async () => {
  network.state = 'loading'
  const ready = audio.load(['gong', 'nothing', 'burii'])
  // Must stay below the timeout of 8000 ms, otherwise `load` would resolve without the clips. The
  // unknown name "nothing" is ignored and doesn't hold it up.
  await vi.advanceTimersByTimeAsync(5000)
  expect(await isResolved(ready)).toBe(false)
  network.arrive.forEach(arrive => arrive())
  expect(await isResolved(ready)).toBe(true)
})

it('stops waiting for a clip that never starts, but not while it is paused', async () => {
  const speech = audio.sound(['5'])
  audio.pauseSound()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await isResolved(speech)).toBe(false)
  audio.playSound()
  // With a check every 8000 ms, the last one during the pause is at 56,000 ms and the next at
  // 64,000 ms, which is 4000 ms after playback continues.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await isResolved(speech)).toBe(true)

  // The timeout of the next clip is shorter.
  const nextSpeech = audio.sound(['6'])
  await vi.advanceTimersByTimeAsync(3001)
  expect(await isResolved(nextSpeech)).toBe(true)
})

it('restarts clips that were playing when the page was hidden, but not paused clips', () => {
  void audio.sound(['5'])
  audio.pause()
  // Music requested while the page is hidden must not start yet. It becomes the second played clip
  // only after `resume`.
  audio.playMusic({ name: 'game_bgm1' })
  expect(playedClips[0]!.log).toEqual(['play', 'pause'])
  expect(playedClips).toHaveLength(1)
  audio.resume()
  expect(playedClips[0]!.log).toEqual(['play', 'pause', 'back', 'play'])
  expect(playedClips).toHaveLength(2)
  audio.pauseSound()
  audio.pause()
  audio.resume()
  // `pause` collects only clips that aren't paused already, so `resume` has nothing to restart and
  // the log gains just the entry from `pauseSound`.
  expect(playedClips[0]!.log.slice(4)).toEqual(['pause'])
})

it('stops all clips on `stopSound`, and their promises never resolve', async () => {
  const speech = audio.sound(['5'])
  void audio.sound('gong')
  audio.stopSound()
  expect(playedClips.map(clip => clip.log.includes('stop'))).toEqual([true, true])
  playedClips[0]!.emit('end')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await isResolved(speech)).toBe(false)
  // No stall check may survive `stopSound`, or it would go on running for a clip that has ended.
  expect(vi.getTimerCount()).toBe(0)
})

it('speaks the text of `speak` at the given speed, and stops only this text when its lifetime ends', async () => {
  const life = new Lifetime()
  const speech = audio.speak(['5'], life, 1.5)
  expect(playedClips[0]!.src).toContain('/1.5/')
  // This clip belongs only to the lifetime that `stopSound` ends, so ending `life` must leave it
  // playing.
  void audio.sound(['6'])
  life.end()
  expect(playedClips.map(clip => clip.log.includes('stop'))).toEqual([true, false])
  expect(await isResolved(speech)).toBe(false)
})

it('plays no clips while the sound is switched off', async () => {
  engine = 'baidu'
  const speech = audio.sound([...'3+5'])
  audio.soundSwitch(false)
  expect(playedClips[0]!.log).toContain('mute')
  // Switching off mutes the current clip but doesn't stop it. The switch is checked before the
  // next item, so "5" is skipped and the result is still true.
  playedClips[0]!.emit('end')
  await vi.advanceTimersByTimeAsync(50)
  expect(await speech).toBe(true)
  expect(await isResolved(audio.sound('gong'))).toBe(true)
  expect(playedClips).toHaveLength(1)
})

it('plays one music track at a time, and continues it unless it was paused', () => {
  audio.playMusic()
  audio.playMusic({ name: 'game_bgm4', loop: true })
  // Comparing the whole array also proves that the first `playMusic()` played nothing, as there
  // was no last track yet.
  expect(playedClips).toMatchObject([{ src: './pixi/gamesound/game_bgm4.mp3', options: { volume: 0.5 } }])
  const [{ log } = { log: [] }] = playedClips
  // Empties the array in place, because the fake `Howl` keeps writing to the same one.
  log.length = 0
  audio.playMusic({ name: 'unknown' })
  expect(log).toEqual(['stop', 'play'])
  audio.pause()
  audio.resume()
  // A second `resume` must not start the track again, so the log below has only one "play" after
  // the "pause".
  audio.resume()
  expect(log).toEqual(['stop', 'play', 'pause', 'play'])
  // Paused music stays paused after the page was hidden and shown again.
  audio.pauseMusic()
  audio.pause()
  audio.resume()
  expect(log.slice(4)).toEqual(['pause', 'pause'])
  audio.playMusic({ name: 'game_bgm1' })
  expect(log.at(-1)).toBe('unload')
  audio.stopMusic()
  audio.playMusic()
  expect(playedClips).toHaveLength(4)
})

it.each([[true, 1], [false, 0]])('requests music again if it failed to load, and plays it unless it was paused (still on: %s)', async (isOn, times) => {
  // The filter is needed because the constructor also preloads effects, which add their own
  // requests to the list.
  const getRequestedMusic = () => requestedFiles.filter(({ src }) => src.includes('bgm'))
  network.state = 'loading'
  audio.playMusic({ name: 'game_bgm1', loop: true })
  getRequestedMusic()[0]!.onloaderror!()
  if (!isOn)
    audio.pauseMusic()
  await vi.advanceTimersByTimeAsync(5000)
  network.state = 'loaded'
  getRequestedMusic()[1]!.onload!()
  expect(playedClips).toHaveLength(times)
  audio.playMusic()
  // The track and its `loop` option are remembered from the first call, although this call passes
  // neither.
  expect(playedClips.at(-1)).toMatchObject({ src: './pixi/gamesound/game_bgm1.mp3', options: { loop: true } })

  getRequestedMusic()[1]!.onloaderror!()
  audio.stopMusic()
  await vi.advanceTimersByTimeAsync(5000)
  // `stopMusic` cancels the pending retry, so the number of requests stays at 2.
  expect(getRequestedMusic()).toHaveLength(2)
})
