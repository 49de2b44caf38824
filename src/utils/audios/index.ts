import type { PlaylistItem, SpeechSettings } from './playlist'
import { Howl, Howler } from 'howler'
import { visibleTimeClock } from '../clock'
import { waitForBrowserIdle } from '../idle'
import { Lifetime } from '../lifetime'
import { replaceCachedFile } from '../retry'
import { isSpeechOptionOn } from '../spokenNumbers'
import { getUserSettings } from '../userSettings'
import { effectFiles, musicFiles } from './audioFiles'
import { MusicPlayer } from './musicPlayer'
import { createClipPlaylist, createSentencePlaylist, createWordByWordPlaylist } from './playlist'

interface ClipFile { name: string, src: string }
interface PlayingClip { howl: Howl, id: number, isPaused: boolean }
type DeliveredClip = Extract<PlaylistItem, { clip: string }>
type SpokenClip = Extract<PlaylistItem, { url: string }>

/** Timeout in ms for a clip that doesn't load or stops unexpectedly. The caller then continues without the clip. */
const stallTimeout = 8000
/** Shorter timeout in ms, used after a clip has timed out, until a clip is played to its end again. */
const shortStallTimeout = 3000

/** Maximum delay in ms. A later effect isn't played, because it would no longer match what happens on the screen. */
const maxEffectDelay = 300

/** How often a spoken clip is restarted after the system has paused it. */
const maxRestarts = 3
/** Delay before each restart in ms. */
const restartDelay = 1000

/** Returns the audio element of a spoken clip. Howler hides it, but doesn't notice when the system pauses it. */
const getAudioElement = (howl: Howl) => (howl as unknown as { _sounds?: { _node?: EventTarget }[] })._sounds?.[0]?._node

function pauseClip(clip: PlayingClip): void {
  clip.isPaused = true
  clip.howl.pause(clip.id)
}

function resumeClip(clip: PlayingClip): void {
  clip.isPaused = false
  clip.howl.play(clip.id)
}

/** Plays a clip from its beginning, because half of a spoken number can't be understood. */
function restartClip(clip: PlayingClip): void {
  clip.howl.seek(0, clip.id)
  resumeClip(clip)
}

/** Resolves when a clip has loaded or failed to load. */
function waitForLoading(howl: Howl): Promise<void> {
  return new Promise<void>((resolve) => {
    if (howl.state() !== 'loading')
      return resolve()
    howl.once('load', () => resolve())
    howl.once('loaderror', () => resolve())
  })
}

/** Starts to load a spoken clip of the service. The clip is unloaded when `clipLife` ends. */
function loadSpokenClip({ url, rate }: SpokenClip, life: Lifetime): { howl: Howl, clipLife: Lifetime } {
  const howl = new Howl({ src: url, rate, html5: true, onloaderror: () => replaceCachedFile(url) })
  const clipLife = new Lifetime(life)
  clipLife.onEnd(() => howl.unload())
  return { howl, clipLife }
}

/** Loads a spoken clip without playing it. Returns whether it has loaded. */
async function preloadSpokenClip(item: SpokenClip, life: Lifetime): Promise<boolean> {
  const { howl, clipLife } = loadSpokenClip(item, life)
  await clipLife.unlessEnded(Promise.race([waitForLoading(howl), clipLife.wait(stallTimeout)]))
  const isLoaded = howl.state() === 'loaded'
  clipLife.end()
  return isLoaded
}

/**
 * Restarts a spoken clip when the system has paused it, for example during a phone call. Calls `fail` if the system
 * pauses the clip again after the last restart.
 */
function restartAfterSystemPause(clip: PlayingClip, life: Lifetime, fail: () => void): void {
  let restartsLeft = maxRestarts
  getAudioElement(clip.howl)?.addEventListener('pause', ({ target }) => {
    if (clip.isPaused || (target as HTMLMediaElement).ended)
      return
    if (restartsLeft === 0)
      return fail()
    restartsLeft--
    pauseClip(clip)
    life.runAfter(restartDelay, () => restartClip(clip))
  }, { signal: life.signal })
}

function getSpeechSettings(speed: number): SpeechSettings {
  const { engine, serviceRoot } = getUserSettings()
  return { engine: engine || 'xfyun', serviceRoot, speed, isPlusSpoken: isSpeechOptionOn('read_plus') }
}

function createPlaylist(res: string | readonly string[], isOneSentence: boolean, settings: SpeechSettings): PlaylistItem[] {
  if (typeof res === 'string')
    return createClipPlaylist(res, settings)
  return isOneSentence ? createSentencePlaylist(res, settings) : createWordByWordPlaylist(res, settings)
}

function resumeAudioOutput(): void {
  if (Howler.ctx && Howler.ctx.state !== 'running')
    void Howler.ctx.resume()
}

/** Plays all sounds of the application: effects, spoken numbers and the music of the games. */
export class AudioCtrl {
  static #instance?: AudioCtrl
  #isSoundOn = true
  readonly #sources = new Map(Object.entries({ ...effectFiles, ...musicFiles }))
  readonly #howls = new Map<string, Howl>()
  /** Clips that `sound` and `speak` have started and that haven't ended, including paused clips. */
  readonly #playingClips = new Set<PlayingClip>()
  #stallTimeout = stallTimeout
  #soundLifetime = new Lifetime()
  readonly #music = new MusicPlayer()
  /** Clips that were playing when the page was hidden. */
  #interruptedClips: PlayingClip[] = []

  static getAC() {
    return this.#instance ??= new AudioCtrl()
  }

  constructor() {
    Howler.autoSuspend = false
    visibleTimeClock.keepInSync(() => this.resume(), () => this.pause())
    // The system stops all audio when headphones are unplugged, for example. Only user input can resume it.
    for (const inputEvent of ['touchend', 'click', 'keydown'])
      globalThis.document?.addEventListener(inputEvent, resumeAudioOutput, true)
    void this.#preloadEffects()
  }

  /** Loads the effects one by one while the browser is idle, so that other requests aren't delayed. */
  async #preloadEffects() {
    for (const name of Object.keys(effectFiles)) {
      await waitForBrowserIdle()
      await this.load([name])
    }
  }

  #getHowl(name: string): Howl | undefined {
    const src = this.#sources.get(name)
    if (src && !this.#howls.has(name)) {
      const handleLoadError = () => {
        // The next call loads the clip again.
        this.#howls.delete(name)
        void replaceCachedFile(src)
      }
      this.#howls.set(name, new Howl({ src, onloaderror: handleLoadError }))
    }
    return this.#howls.get(name)
  }

  /** Loads clips. Returns false if a clip failed to load or timed out. Ignores unknown names. */
  async load(names: readonly string[]): Promise<boolean> {
    const howls = names.map(name => this.#getHowl(name)).filter(howl => !!howl)
    const timeout = new Lifetime()
    await Promise.race([Promise.all(howls.map(waitForLoading)), timeout.wait(stallTimeout)])
    timeout.end()
    return howls.every(howl => howl.state() === 'loaded')
  }

  setAudio({ name, src }: ClipFile) {
    if (!this.#sources.has(name))
      this.#sources.set(name, src)
  }

  importAudioRes(files: ClipFile | ClipFile[]) {
    [files].flat().forEach(file => this.setAudio(file))
  }

  getAudioSwitch() {
    return this.#isSoundOn
  }

  /** Switches all sounds except music on or off. Also mutes or unmutes clips that are already playing. */
  soundSwitch(isOn: boolean) {
    this.#isSoundOn = isOn
    this.#playingClips.forEach(({ howl, id }) => howl.mute(!isOn, id))
  }

  /**
   * Plays a clip by its name and resolves at once, or speaks a list of texts and resolves when they have been spoken.
   * - Also waits for the clips "答案等于" and "写答案" if they are spoken by the "xfyun" engine.
   * - Returns false if something couldn't be played, but true if the sound is switched off.
   * - Plays until `stopSound` is called, even if the caller has ended. The promise then never resolves. A text that must
   *   stop together with its caller is spoken by `speak`.
   * - `remote`: speaks the texts together as one sentence, otherwise one by one.
   * - `proload`: only loads the spoken clips of the service, without playing them.
   */
  async sound(res: string | readonly string[], soundSpeed = 1, remote = true, proload = false): Promise<boolean> {
    const playlist = createPlaylist(res, remote, getSpeechSettings(soundSpeed))
    return this.#playItems(playlist, this.#soundLifetime, proload)
  }

  /**
   * Like `sound` for a list of texts, but stops speaking when `life` ends. The promise then never resolves. `speed`: 1
   * is normal.
   */
  async speak(texts: readonly string[], life: Lifetime, speed = 1): Promise<boolean> {
    const speechLife = new Lifetime(this.#soundLifetime)
    speechLife.onEnd(life.onEnd(() => speechLife.end()))
    const isSpoken = await this.#playItems(createSentencePlaylist(texts, getSpeechSettings(speed)), speechLife, false)
    speechLife.end()
    return isSpoken
  }

  /** Plays clips one after another. Returns false if a clip fails, but true if the sound is switched off. */
  async #playItems(playlist: PlaylistItem[], life: Lifetime, isPreload: boolean): Promise<boolean> {
    for (const item of playlist) {
      if (!this.#isSoundOn)
        return true
      if (!await this.#playItem(item, life, isPreload))
        return false
    }
    return true
  }

  /** Plays a clip. With `isPreload`, only loads a spoken clip. Returns false if this fails. */
  #playItem(item: PlaylistItem, life: Lifetime, isPreload: boolean): Promise<boolean> {
    if ('clip' in item)
      return this.#playDeliveredClip(item, life)
    return isPreload ? preloadSpokenClip(item, life) : this.#playSpokenClip(item, life)
  }

  /** If `isNonBlocking` is set, doesn't wait until the clip ends. Then returns false only if there is no such clip. */
  async #playDeliveredClip({ clip, isNonBlocking }: DeliveredClip, life: Lifetime): Promise<boolean> {
    const howl = this.#getHowl(clip)
    if (!howl)
      return false
    if (!isNonBlocking)
      return this.#playToEnd(howl, new Lifetime(life))
    this.#playWhenLoaded(howl, life, clip in effectFiles)
    return true
  }

  /** Plays a clip and the silence after it. */
  async #playSpokenClip(item: SpokenClip, life: Lifetime): Promise<boolean> {
    const { howl, clipLife } = loadSpokenClip(item, life)
    const isPlayed = await this.#playToEnd(howl, clipLife)
    await life.wait(item.silenceAfter)
    return isPlayed
  }

  /**
   * Plays a clip as soon as it has loaded, but skips an effect that loads too late. Clips added by `setAudio` are never
   * skipped, because they aren't preloaded.
   */
  #playWhenLoaded(howl: Howl, life: Lifetime, isEffect: boolean): void {
    const play = () => void this.#playToEnd(howl, new Lifetime(life))
    if (howl.state() === 'loaded')
      return play()
    const loadingLife = new Lifetime(life)
    if (isEffect)
      loadingLife.runAfter(maxEffectDelay, () => loadingLife.end())
    void loadingLife.unlessEnded(waitForLoading(howl)).then(() => howl.state() === 'loaded' && play())
  }

  /** Plays a clip. Resolves to true when it ends, or to false if it fails. Never resolves if `life` ends before. */
  #playToEnd(howl: Howl, life: Lifetime): Promise<boolean> {
    const clip: PlayingClip = { howl, id: howl.play(), isPaused: false }
    this.#playingClips.add(clip)
    life.onEnd(() => {
      this.#playingClips.delete(clip)
      howl.stop(clip.id)
    })
    return new Promise((resolve) => {
      const finish = (isPlayed: boolean) => {
        if (life.hasEnded)
          return
        life.end()
        resolve(isPlayed)
      }
      const fail = () => finish(false)
      const listen = (event: 'end' | 'playerror' | 'loaderror', listener: () => void, clipId?: number) => {
        howl.once(event, listener, clipId)
        life.onEnd(() => howl.off(event, listener, clipId))
      }
      listen('end', () => {
        this.#stallTimeout = stallTimeout
        finish(true)
      }, clip.id)
      listen('playerror', fail, clip.id)
      // A load error concerns the whole file, so Howler emits it without the id of a single clip.
      listen('loaderror', fail)
      if (howl.state() === 'unloaded')
        fail()
      restartAfterSystemPause(clip, life, fail)
      this.#failIfStalled(clip, life, fail)
    })
  }

  /** Calls `fail` if a clip makes no progress within the timeout, for example because it doesn't load. */
  #failIfStalled(clip: PlayingClip, life: Lifetime, fail: () => void): void {
    let lastPosition = 0
    life.runEvery(this.#stallTimeout, () => {
      const position = clip.howl.seek(clip.id)
      if (position === lastPosition && !clip.isPaused) {
        this.#stallTimeout = shortStallTimeout
        fail()
      }
      lastPosition = position
    })
  }

  /** Stops all clips that `sound` and `speak` have started. The promises of these calls never resolve. */
  stopSound() {
    this.#soundLifetime.end()
    this.#soundLifetime = new Lifetime()
  }

  pauseSound() {
    this.#playingClips.forEach(pauseClip)
  }

  playSound() {
    this.#playingClips.forEach(resumeClip)
  }

  /** Plays a music track from its beginning. Without a known `name`, plays the last track again. */
  playMusic({ name = '', loop }: { name?: string, loop?: boolean } = {}) {
    this.#music.play(name, this.#sources.get(name), loop)
  }

  pauseMusic() {
    this.#music.pause()
  }

  /** Same as `pauseMusic`. Screens of other editions use this name. */
  pauseBgMusic() {
    this.pauseMusic()
  }

  /** Continues the music where it was paused. */
  playBgMusic() {
    this.#music.resume()
  }

  stopMusic() {
    this.#music.stop()
  }

  /** Pauses music and clips when the page is hidden. */
  pause() {
    this.#music.pauseForHiddenPage()
    this.#interruptedClips.push(...[...this.#playingClips].filter(({ isPaused }) => !isPaused))
    this.#interruptedClips.forEach(pauseClip)
  }

  /** Continues the music and restarts the clips when the page is visible again, unless they were paused before. */
  resume() {
    this.#music.resumeForVisiblePage()
    this.#interruptedClips.filter(clip => this.#playingClips.has(clip)).forEach(restartClip)
    this.#interruptedClips = []
  }
}
