/**
 * What every game on the canvas stands on: pictures, rooms one above the other, of which the uppermost takes taps, and
 * a result at the end. Where things stand in a room is data; a game's rules are a module that knows no room.
 */
import type { Sprite } from 'pixi.js'
import type { RoomPlan, Thing } from './plan'
import type { Shown, Target } from './room'
import type { Stage } from '@/composables/useStage'
import { Rectangle, Texture } from 'pixi.js'
import { shallowReactive, shallowRef } from 'vue'
import { AudioCtrl } from '@/utils/audios'
import { Lifetime } from '@/utils/lifetime'
import { patiently } from '@/utils/patience'
import { roomHeight, roomWidth } from './plan'
import { Room } from './room'

type Pictures = readonly (readonly [name: string, texture: Texture])[]

/** Corners on the picture of an atlas, around what is to be seen in a frame. */
type Outline = readonly (readonly [x: number, y: number])[]

interface Atlas {
  frames: Record<string, { frame: Record<'x' | 'y' | 'w' | 'h', number>, outline?: Outline }>
}

export interface Result {
  value: 'victory' | 'fail'
  /** That of the classroom's results instead of the drills'. */
  look?: 'classroom'
  message?: string
  /** What is heard, where that isn't the same as after other games. */
  clip?: string
  again: () => void
  menu: () => void
}

/** What a child hears in most games. */
const effects = ['gong', 'burii', 'yes', 'no', 'win', 'fail', 'fail2', 'wudong']

export class Game {
  readonly rooms = shallowReactive<Room[]>([])
  readonly result = shallowRef<Result>()
  /** How many times somebody waits for pictures now. */
  readonly loads = shallowRef(0)
  readonly audio = AudioCtrl.getAC()
  readonly #pictures = new Map<string, Texture>()
  readonly #outlines = new Map<string, Outline>()
  readonly #files = new Map<string, Pictures>()
  readonly #musicSigns = new Set<() => void>()
  #plays = true
  /** What the player has chosen, and what isn't there yet. */
  #coming = new Lifetime()
  readonly #stage: Stage
  readonly #tellMissing: () => void
  readonly life: Lifetime
  /** Leaves the game. */
  readonly close: () => void

  constructor(stage: Stage, life: Lifetime, { close, tellMissing }: { close: () => void, tellMissing: () => void }) {
    this.#stage = stage
    this.#tellMissing = tellMissing
    this.life = life
    this.close = close
    // Nobody waits for them: a game can be played without.
    void this.audio.load(effects)
  }

  /** For what must load before a room can open: ends when the player chooses something else meanwhile. */
  choice() {
    this.#coming.end()
    return this.#coming = new Lifetime(this.life)
  }

  /**
   * Fetches pictures by their paths. That of an atlas ends in ".json" and brings those that it lists, by their names;
   * it lies beside "a0.png" as "a0.json", beside "a0.jpg" as "a0.jpg.json". A name that two atlases have means the
   * picture of the one that was asked for last.
   */
  async load(life: Lifetime, ...paths: string[]) {
    const files = await this.#need(life, Promise.all(paths.map(path => this.#files.get(path) ?? this.#fetch(path))))
    files.flat().forEach(([name, texture]) => this.#pictures.set(name, texture))
  }

  /** The same for sounds that a game is about. */
  async hear(life: Lifetime, names: readonly string[]) {
    await this.#need(life, patiently(async () => {
      if (!await this.audio.load(names))
        throw new Error('A sound is missing')
    }))
  }

  /**
   * Shows that something is on its way. Whoever waits for it goes on only when it is there and `life` lasts. What can't
   * come is told, and leads back to where the player can choose.
   */
  async #need<T>(life: Lifetime, coming: Promise<T>): Promise<T> {
    const loading = new Lifetime(life)
    this.loads.value++
    loading.own(() => this.loads.value--)
    try {
      return await life.of(coming)
    }
    catch {
      this.#tellMissing()
      if (!this.rooms.length)
        this.close()
      else if (this.rooms.at(-1)!.life === life)
        this.leave()
      return new Promise(() => {})
    }
    finally {
      loading.end()
    }
  }

  async #fetch(path: string) {
    const texture = this.#stage.picture(`./pixi/${path.replace('.jpg.json', '.jpg').replace('.json', '.png')}`)
    let pictures: Pictures
    if (path.endsWith('.json')) {
      const list = patiently<Atlas>(async signal => (await fetch(`./pixi/${path}`, { signal })).json())
      const [{ source }, { frames }] = await Promise.all([texture, list])
      Object.entries(frames).forEach(([name, { outline }]) => outline && this.#outlines.set(name, outline))
      pictures = Object.entries(frames).map(([name, { frame: { x, y, w, h } }]) => [name, new Texture({ source, frame: new Rectangle(x, y, w, h) })])
    }
    else {
      pictures = [[path, await texture]]
    }
    this.#files.set(path, pictures)
    return pictures
  }

  picture(name: string) {
    const texture = this.#pictures.get(name)
    if (!texture)
      throw new Error(`The picture ${name} hasn't been loaded`)
    return texture
  }

  /** Around what is to be seen in a frame, on the picture of its atlas. */
  outline(name: string) {
    return this.#outlines.get(name) ?? []
  }

  /** The names of all loaded pictures that begin like this, in the order of their list. */
  series(start: string) {
    return [...this.#pictures.keys()].filter(name => name.startsWith(start))
  }

  /** Builds a room above the others. `taps` says what its things do; the music goes off and on by itself besides. */
  open<Name extends string>({ ground, things }: RoomPlan<Name>, taps: Partial<Record<Name, () => void>>) {
    this.#coming.end()
    this.rooms.at(-1)?.cover(true)
    const room = new Room(this.life)
    const { back, close, music }: Partial<Record<string, () => void>> = taps
    room.back = back ?? close ?? room.back
    this.#stage.root.addChild(room.view)
    room.show(this.picture(ground), roomWidth / 2, roomHeight / 2)
    const shown = Object.fromEntries(Object.entries<Thing>(things).map(([name, { picture = name, x, y, label, alive }], i) => {
      const sprite = room.show(this.picture(picture), x, y)
      if (alive)
        room.float(sprite, -14, 1.1 + i % 3 * 0.17)
      if (name === 'music')
        this.#showMusic(sprite, room.life)
      const tap = name === 'music' ? () => this.#switchMusic(music) : taps[name as Name]
      return [name, { sprite, target: label && tap ? room.touch(sprite, label, tap) : undefined }]
    })) as Record<Name, Shown>
    this.rooms.push(room)
    return { room, things: shown }
  }

  /** Back to the room below. */
  leave() {
    this.#coming.end()
    this.rooms.pop()?.life.end()
    this.rooms.at(-1)?.cover(false)
  }

  /** The first result holds. */
  finish(result: Result) {
    if (this.result.value)
      return
    this.result.value = result
    void this.audio.sound(result.clip ?? (result.value === 'victory' ? 'win' : 'fail2'))
  }

  /** The sign of every room says whether there is music. */
  #showMusic(sign: Sprite, life: Lifetime) {
    const show = () => sign.texture = this.picture(this.#plays ? 'music' : 'silence')
    show()
    this.#musicSigns.add(show)
    life.own(() => this.#musicSigns.delete(show))
  }

  #switchMusic(heard = () => {}) {
    heard()
    if (!this.#plays)
      return this.beginMusic()
    this.audio.pauseMusic()
    this.#setPlays(false)
  }

  /** Plays it from its beginning, also where a child had turned it off. */
  beginMusic() {
    this.audio.playMusic()
    this.#setPlays(true)
  }

  #setPlays(plays: boolean) {
    this.#plays = plays
    this.#musicSigns.forEach(show => show())
  }

  /** A keyboard taps the middle. */
  tap(target: Target, { detail, offsetX, offsetY, currentTarget }: MouseEvent) {
    const { offsetWidth, offsetHeight } = currentTarget as HTMLElement
    const unit = this.#stage.host.clientWidth / roomWidth
    // Counted on the button, since the whole game may lie on its side.
    target.tap(detail ? { x: target.x + (offsetX - offsetWidth / 2) / unit, y: target.y + (offsetY - offsetHeight / 2) / unit } : target)
  }
}
