/** Plays the background music of the games, one track at a time. */
import { Howl } from 'howler'
import { Lifetime } from '../lifetime'
import { replaceCachedFile, waitBeforeRetry } from '../retry'

interface Track { name: string, howl: Howl, life: Lifetime }

export class MusicPlayer {
  #track?: Track
  /** Whether the music should play when it has loaded and the page is visible. */
  #isOn = false
  #isPageHidden = false

  /** Plays a track from its beginning. Without `src`, plays the last track again. */
  play(name: string, src?: string, loop?: boolean): void {
    if (src && name !== this.#track?.name)
      this.#loadTrack(name, src)
    this.#loadedHowl?.stop()
    if (loop !== undefined)
      this.#track?.howl.loop(loop)
    this.resume()
  }

  /** Loads a track. Retries after an error, until the track has loaded or the music is stopped. */
  #loadTrack(name: string, src: string, loop = false, attempt = 1): void {
    this.stop()
    const life = new Lifetime()
    const howl = new Howl({
      src,
      loop,
      volume: 0.5,
      onload: () => this.#isOn && this.resume(),
      onloaderror: () => {
        void replaceCachedFile(src)
        void waitBeforeRetry(attempt, life).then(() => this.#loadTrack(name, src, howl.loop(), attempt + 1))
      },
    })
    life.onEnd(() => howl.unload())
    this.#track = { name, howl, life }
  }

  /**
   * The current track, or undefined until it has loaded. `play` must not be called earlier: if a request fails, Howler
   * loads the file in another way and forgets that call.
   */
  get #loadedHowl(): Howl | undefined {
    return this.#track?.howl.state() === 'loaded' ? this.#track.howl : undefined
  }

  pause(): void {
    this.#isOn = false
    this.#loadedHowl?.pause()
  }

  /** Continues the music where it was paused. */
  resume(): void {
    this.#isOn = true
    if (!this.#isPageHidden && !this.#loadedHowl?.playing())
      this.#loadedHowl?.play()
  }

  stop(): void {
    this.#track?.life.end()
    this.#track = undefined
  }

  pauseForHiddenPage(): void {
    this.#isPageHidden = true
    this.#loadedHowl?.pause()
  }

  /** Continues the music when the page is visible again, unless the music was paused before. */
  resumeForVisiblePage(): void {
    this.#isPageHidden = false
    if (this.#isOn)
      this.resume()
  }
}
