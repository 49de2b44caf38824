/**
 * The base of all games on the canvas: loads pictures and sounds, opens and closes rooms, and shows the result.
 * A room is one screen of a game. Only the top room is visible and takes taps.
 */
import type { Texture } from 'pixi.js'
import type { NamedPicture, Outline } from './pictureFiles'
import type { RoomItem } from './room'
import type { ItemLayout, RoomLayout } from './roomLayout'
import type { CanvasStage } from '@/composables/canvasStage'
import { shallowReactive, shallowRef } from 'vue'
import { AudioCtrl } from '@/utils/audios'
import { Lifetime } from '@/utils/lifetime'
import { retry } from '@/utils/retry'
import { MusicSwitch } from './musicSwitch'
import { loadPictureFile } from './pictureFiles'
import { Room } from './room'
import { roomHeight, roomWidth } from './roomLayout'

export interface GameResult {
  value: 'victory' | 'fail'
  /** Shows the result in the colours of the classroom instead of the colours of the drills. */
  theme?: 'classroom'
  message?: string
  /** The sound that is played instead of the usual sound for victory or failure. An empty text plays no sound. */
  clip?: string
  /** Called when the child wants to play again. */
  again: () => void
  /** Called when the child wants to return to the menu. */
  menu: () => void
}

/** The sound effects that most games use. */
const commonSounds = ['gong', 'burii', 'yes', 'no', 'win', 'fail', 'fail2', 'wudong']

export class Game {
  /** The open rooms. The last one is the visible room. */
  readonly rooms = shallowReactive<Room[]>([])
  readonly result = shallowRef<GameResult>()
  /** Files that are loading. A spinner is displayed until this set is empty. */
  readonly pendingLoads = shallowReactive(new Set<Promise<unknown>>())
  readonly audio = AudioCtrl.getAC()
  readonly music = new MusicSwitch()
  readonly life: Lifetime
  /** Closes the whole game. */
  readonly closeGame: () => void
  readonly #showLoadingError: () => void
  readonly #stage: CanvasStage
  readonly #loadedFiles = new Map<string, readonly NamedPicture[]>()
  readonly #pictures = new Map<string, NamedPicture>()
  #loadingLife = new Lifetime()

  constructor(stage: CanvasStage, life: Lifetime, callbacks: { close: () => void, showLoadingError: () => void }) {
    this.#stage = stage
    this.#showLoadingError = callbacks.showLoadingError
    this.life = life
    this.closeGame = callbacks.close
    // Don't wait for these sounds: the game can be played without them.
    void this.audio.load(commonSounds)
  }

  /**
   * Returns a lifetime for loading what the child has just chosen, such as the next room. The lifetime ends when the
   * child chooses something else meanwhile, so that the earlier choice doesn't appear late.
   */
  createLoadingLifetime(): Lifetime {
    this.#loadingLife.end()
    this.#loadingLife = new Lifetime(this.life)
    return this.#loadingLife
  }

  /**
   * Loads picture files by their paths (see `loadPictureFile`). If two files contain a picture with the same name, the
   * file that was requested last is used, even if it was loaded before.
   *
   * `life` is the lifetime of whatever needs the pictures: of the game, of the current room, or of the child's latest
   * choice (`createLoadingLifetime`). If `life` ends or loading fails, the returned promise never resolves, so the
   * caller doesn't continue.
   */
  async loadPictures(life: Lifetime, ...paths: string[]): Promise<void> {
    const loadingFiles = paths.map(path => this.#loadFileOnce(path))
    const files = await this.#waitForFiles(life, Promise.all(loadingFiles))
    for (const picture of files.flat())
      this.#pictures.set(picture.name, picture)
  }

  async #loadFileOnce(path: string): Promise<readonly NamedPicture[]> {
    const pictures = this.#loadedFiles.get(path) ?? await loadPictureFile(this.#stage, path)
    this.#loadedFiles.set(path, pictures)
    return pictures
  }

  /** Loads sounds without which the game can't be played. `life` has the same meaning as for `loadPictures`. */
  async loadSounds(life: Lifetime, names: readonly string[]): Promise<void> {
    const loadingSounds = retry(async () => {
      const areAllLoaded = await this.audio.load(names)
      if (!areAllLoaded)
        throw new Error('A sound is missing')
    })
    await this.#waitForFiles(life, loadingSounds)
  }

  /** Shows a spinner while the files are loading. Resolves only if all files have loaded and `life` hasn't ended. */
  #waitForFiles<T>(life: Lifetime, loading: Promise<T>): Promise<T> {
    this.pendingLoads.add(loading)
    const hideSpinner = () => this.pendingLoads.delete(loading)
    life.onEnd(hideSpinner)
    return life.unlessEnded(loading).finally(hideSpinner).catch(() => {
      this.#showLoadingError()
      this.#closeScreenWithoutFiles(life)
      // This promise never resolves, because the caller can't continue without its files.
      return new Promise<never>(() => {})
    })
  }

  /**
   * Closes the game or the current room if its files are missing. If the files belong to the child's latest choice, the
   * current room stays open, so that the child can choose again.
   */
  #closeScreenWithoutFiles(life: Lifetime) {
    if (life === this.life)
      this.closeGame()
    else if (life === this.rooms.at(-1)?.life)
      this.closeRoom()
  }

  getPicture(name: string): Texture {
    const picture = this.#pictures.get(name)
    if (!picture)
      throw new Error(`The picture ${name} hasn't been loaded`)
    return picture.texture
  }

  /** Returns an empty list if the atlas has no outline for this picture. */
  getOutline(name: string): Outline {
    return this.#pictures.get(name)?.outline ?? []
  }

  /** Returns the names of all loaded pictures that begin with `prefix`, in the order in which they were loaded. */
  findPictureNames(prefix: string): string[] {
    return [...this.#pictures.keys()].filter(name => name.startsWith(prefix))
  }

  /**
   * Opens a room above the current room. When an item is tapped, calls the function with the item's name in
   * `tapHandlers`. A tap on the music button also switches the music on or off.
   */
  openRoom<Name extends string>(
    { background, items }: RoomLayout<Name>,
    tapHandlers: Partial<Record<Name, () => void>>,
  ): { room: Room, items: Record<Name, RoomItem> } {
    this.#loadingLife.end()
    this.rooms.at(-1)?.setCovered(true)
    const room = new Room(this.life)
    const { back, close }: Partial<Record<string, () => void>> = tapHandlers
    room.onBack = back ?? close ?? room.onBack
    this.#stage.root.addChild(room.view)
    room.addPicture(this.getPicture(background), roomWidth / 2, roomHeight / 2)

    const roomItems: Partial<Record<Name, RoomItem>> = {}
    const names = Object.keys(items) as Name[]
    for (const [index, name] of names.entries()) {
      const item = this.#addItem(room, name, items[name], tapHandlers[name])
      roomItems[name] = item
      // Items move at different speeds, so that they don't all move together.
      if (items[name].isFloating)
        room.startFloating(item.sprite, -14, 1.1 + index % 3 * 0.17)
    }
    this.rooms.push(room)
    return { room, items: roomItems as Record<Name, RoomItem> }
  }

  #addItem(room: Room, name: string, { picture = name, x, y, label }: ItemLayout, tapHandler?: () => void): RoomItem {
    const sprite = room.addPicture(this.getPicture(picture), x, y)
    let onTap = tapHandler
    if (name === 'music') {
      this.music.addButton(sprite, { on: this.getPicture('music'), off: this.getPicture('silence') }, room.life)
      onTap = () => {
        tapHandler?.()
        this.music.toggle()
      }
    }
    const target = label && onTap ? room.addTapTarget(sprite, label, onTap) : undefined
    return { sprite, target }
  }

  /** Closes the current room and shows the room below. */
  closeRoom(): void {
    this.#loadingLife.end()
    this.rooms.pop()?.life.end()
    this.rooms.at(-1)?.setCovered(false)
  }

  /** Shows the result of the game and plays its sound. Does nothing if a result is already displayed. */
  showResult(result: GameResult): void {
    if (this.result.value)
      return
    this.result.value = result
    const usualClip = result.value === 'victory' ? 'win' : 'fail2'
    void this.audio.sound(result.clip ?? usualClip)
  }
}
