import type { Piece } from './plan'
import { Howl, Howler } from 'howler'
import { onShow } from '../clock'
import { idle } from '../idle'
import { Lifetime } from '../lifetime'
import { reads } from '../speech'
import { userSettings } from '../userSettings'
import { effects, music } from './clips'
import { Music } from './music'
import { planName, planSequence, planSpeech } from './plan'

interface Resource { name: string, src: string }
interface Playing { howl: Howl, id: number, paused: boolean }

/** A clip that gets no further for so long (ms) has failed: whoever waits for it must go on. */
const patience = 8000
/** The same, while the last one got stuck. */
const shortPatience = 3000

/** An effect of ours that can't sound within so many ms stays away: later it would belong to something else. */
const grace = 300

/** How often a clip is begun again that the system has stopped, and after how many ms. */
const attempts = 3
const breath = 1000

/** Where a spoken clip plays. The library keeps it to itself and doesn't notice when the system pauses it. */
const elementOf = (howl: Howl) => (howl as unknown as { _sounds?: { _node?: EventTarget }[] })._sounds?.[0]?._node

function hold(clip: Playing) {
  clip.paused = true
  clip.howl.pause(clip.id)
}

function goOn(clip: Playing) {
  clip.paused = false
  clip.howl.play(clip.id)
}

/** Nobody understands half a number. */
function again(clip: Playing) {
  clip.howl.seek(0, clip.id)
  goOn(clip)
}

/** Settles when a clip has loaded or can't be. */
function loaded(howl: Howl) {
  return new Promise<void>((resolve) => {
    if (howl.state() !== 'loading')
      return resolve()
    howl.once('load', () => resolve())
    howl.once('loaderror', () => resolve())
  })
}

function wake() {
  if (Howler.ctx && Howler.ctx.state !== 'running')
    void Howler.ctx.resume()
}

/** The one component that makes sound: effects, spoken numbers and the music of the games. */
export class AudioCtrl {
  static #instance?: AudioCtrl
  #on = true
  readonly #sources = new Map(Object.entries({ ...effects, ...music }))
  readonly #clips = new Map<string, Howl>()
  /** All that `sound` has started and that hasn't ended. */
  readonly #playing = new Set<Playing>()
  #patience = patience
  #sounds = new Lifetime()
  readonly #music = new Music()
  /** What was to be heard when the page went out of sight. */
  #waiting: Playing[] = []

  static getAC() {
    return this.#instance ??= new AudioCtrl()
  }

  constructor() {
    Howler.autoSuspend = false
    onShow.follow(() => this.resume(), () => this.pause())
    // The system may silence a page, as when headphones are pulled out, and gives way only to a touch.
    for (const touch of ['touchend', 'click', 'keydown'])
      globalThis.document?.addEventListener(touch, wake, true)
    void this.#loadEffects()
  }

  /** One after the other while nothing else happens, so that network and processor stay free for what the user asks for. */
  async #loadEffects() {
    for (const name of Object.keys(effects)) {
      await idle()
      await this.load([name])
    }
  }

  #clip(name: string): Howl | undefined {
    const src = this.#sources.get(name)
    if (src && !this.#clips.has(name))
      this.#clips.set(name, new Howl({ src, onloaderror: () => this.#clips.delete(name) }))
    return this.#clips.get(name)
  }

  /** Settles when the clips of these names can sound at once, or have had their time; tells whether all of them can. */
  async load(names: readonly string[]) {
    const clips = names.map(name => this.#clip(name)).filter(howl => !!howl)
    const waiting = new Lifetime()
    await Promise.race([Promise.all(clips.map(loaded)), waiting.wait(patience)])
    waiting.end()
    return clips.every(howl => howl.state() === 'loaded')
  }

  setAudio({ name, src }: Resource) {
    if (!this.#sources.has(name))
      this.#sources.set(name, src)
  }

  importAudioRes(resources: Resource | Resource[]) {
    [resources].flat().forEach(resource => this.setAudio(resource))
  }

  getAudioSwitch() {
    return this.#on
  }

  /** Off mutes what sounds and lets nothing new begin; music goes on. */
  soundSwitch(on: boolean) {
    this.#on = on
    this.#playing.forEach(({ howl, id }) => howl.mute(!on, id))
  }

  /**
   * Plays the clip of a name and settles at once, or speaks a list of texts and settles when they are spoken: with
   * false when not all of it could be. Who has switched the sound off misses nothing. After `stopSound` it never
   * settles. A list is spoken in one breath (`remote`) or text by text; `proload` only fetches its clips.
   */
  async sound(res: string | readonly string[], soundSpeed = 1, remote = true, proload = false): Promise<boolean> {
    const { engine, serviceRoot } = userSettings()
    const voice = { engine: engine || 'xfyun', serviceRoot, speed: soundSpeed, readsPlus: reads('read_plus') } as const
    const pieces = typeof res === 'string' ? planName(res, voice) : remote ? planSpeech(res, voice) : planSequence(res, voice)
    const life = this.#sounds
    for (const piece of pieces) {
      if (!this.#on)
        return true
      if (!await this.#perform(piece, life, proload))
        return false
    }
    return true
  }

  /** Whether it could be heard; of an effect, only whether there is such a clip. */
  async #perform(piece: Piece, life: Lifetime, proload: boolean): Promise<boolean> {
    if ('clip' in piece) {
      const howl = this.#clip(piece.clip)
      if (!howl || !piece.goOn)
        return !!howl && this.#play(howl, new Lifetime(life))
      this.#playSoon(howl, life, piece.clip in effects)
      return true
    }
    const { url, rate, gap } = piece
    const howl = new Howl({ src: url, rate, html5: true })
    const clipLife = new Lifetime(life)
    clipLife.own(() => howl.unload())
    if (proload) {
      await clipLife.of(Promise.race([loaded(howl), clipLife.wait(patience)]))
      const isLoaded = howl.state() === 'loaded'
      clipLife.end()
      return isLoaded
    }
    const isHeard = await this.#play(howl, clipLife)
    await life.wait(gap)
    return isHeard
  }

  /** What is loaded when it is first asked for, as whatever a host has registered, sounds as soon as it is there. */
  #playSoon(howl: Howl, life: Lifetime, isEffect: boolean) {
    const play = () => void this.#play(howl, new Lifetime(life))
    if (howl.state() === 'loaded')
      return play()
    const inTime = new Lifetime(life)
    if (isEffect)
      inTime.after(grace, () => inTime.end())
    void inTime.of(loaded(howl)).then(() => howl.state() === 'loaded' && play())
  }

  /** Tells whether the clip was heard to its end; never settles when its lifetime was ended before. */
  #play(howl: Howl, life: Lifetime): Promise<boolean> {
    const clip: Playing = { howl, id: howl.play(), paused: false }
    this.#playing.add(clip)
    life.own(() => {
      this.#playing.delete(clip)
      howl.stop(clip.id)
    })
    return new Promise((resolve) => {
      const finish = (isHeard: boolean) => {
        if (life.ended)
          return
        life.end()
        resolve(isHeard)
      }
      const ended = () => {
        this.#patience = patience
        finish(true)
      }
      const failed = () => finish(false)
      // What can't be loaded fails for everyone who plays it, and names no single one.
      for (const [event, id, settle] of [['end', clip.id, ended], ['playerror', clip.id, failed], ['loaderror', undefined, failed]] as const) {
        howl.once(event, settle, id)
        life.own(() => howl.off(event, settle, id))
      }
      if (howl.state() === 'unloaded')
        failed()
      // By a call, for example.
      let left = attempts
      elementOf(howl)?.addEventListener('pause', ({ target }) => {
        if (clip.paused || (target as HTMLMediaElement).ended)
          return
        if (!left--)
          return failed()
        hold(clip)
        life.after(breath, () => again(clip))
      }, { signal: life.signal })
      let last = 0
      life.every(this.#patience, () => {
        const now = howl.seek(clip.id)
        if (now === last && !clip.paused) {
          this.#patience = shortPatience
          failed()
        }
        last = now
      })
    })
  }

  /** Silences all that `sound` started; whoever waits for it doesn't go on. */
  stopSound() {
    this.#sounds.end()
    this.#sounds = new Lifetime()
  }

  pauseSound() {
    this.#playing.forEach(hold)
  }

  playSound() {
    this.#playing.forEach(goOn)
  }

  /** Plays a piece from its beginning; without a known name, the one that played last. */
  playMusic({ name = '', loop }: { name?: string, loop?: boolean } = {}) {
    this.#music.play(name, this.#sources.get(name), loop)
  }

  pauseMusic() {
    this.#music.pause()
  }

  /** Its other name, beside `playBgMusic`. */
  pauseBgMusic() {
    this.pauseMusic()
  }

  /** Goes on where the music was paused. */
  playBgMusic() {
    this.#music.goOn()
  }

  stopMusic() {
    this.#music.stop()
  }

  /** When the page goes out of sight. */
  pause() {
    this.#music.rest()
    this.#waiting.push(...[...this.#playing].filter(({ paused }) => !paused))
    this.#waiting.forEach(hold)
  }

  /** What was silent before stays so. */
  resume() {
    this.#music.wake()
    this.#waiting.filter(clip => this.#playing.has(clip)).forEach(again)
    this.#waiting = []
  }
}
