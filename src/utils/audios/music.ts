/** The music of the games: one piece at a time, which plays on until it is paused or another one comes. */
import { Howl } from 'howler'
import { Lifetime } from '../lifetime'
import { breather } from '../patience'

interface Piece { name: string, howl: Howl, life: Lifetime }

export class Music {
  #piece?: Piece
  #on = false
  /** While the page is out of sight. */
  #rests = false

  /** Plays a piece from its beginning; without a source, the one that played last. */
  play(name: string, src?: string, loop?: boolean) {
    if (src && name !== this.#piece?.name)
      this.#fetch(name, src)
    this.#ready?.stop()
    if (loop !== undefined)
      this.#piece?.howl.loop(loop)
    this.goOn()
  }

  /** A piece that got lost on its way is asked for again as long as it is wanted. */
  #fetch(name: string, src: string, loop = false, failures = 1) {
    this.stop()
    const life = new Lifetime()
    const howl = new Howl({
      src,
      loop,
      volume: 0.5,
      onload: () => this.#on && this.goOn(),
      onloaderror: () => void breather(failures, life).then(() => this.#fetch(name, src, howl.loop(), failures + 1)),
    })
    life.own(() => howl.unload())
    this.#piece = { name, howl, life }
  }

  /** The library forgets what it was told to play when it tries a second way to load it: so it is told when that is done. */
  get #ready() {
    return this.#piece?.howl.state() === 'loaded' ? this.#piece.howl : undefined
  }

  pause() {
    this.#on = false
    this.#ready?.pause()
  }

  /** Goes on where it was paused. */
  goOn() {
    this.#on = true
    if (!this.#rests && !this.#ready?.playing())
      this.#ready?.play()
  }

  stop() {
    this.#piece?.life.end()
    this.#piece = undefined
  }

  rest() {
    this.#rests = true
    this.#ready?.pause()
  }

  /** What was silent before stays so. */
  wake() {
    this.#rests = false
    if (this.#on)
      this.goOn()
  }
}
