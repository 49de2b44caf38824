/**
 * The base of all games on the canvas: loads pictures and sounds, opens and closes rooms, and shows the result.
 * A room is one screen of a game. Only the top room is visible and takes taps.
 */
import type { Sprite } from 'pixi.js'
import type { RoomItem, TapTarget } from './room'
import type { ItemLayout, RoomLayout } from './roomLayout'
import type { CanvasStage } from '@/composables/canvasStage'
import { Rectangle, Texture } from 'pixi.js'
import { shallowReactive, shallowRef } from 'vue'
import { AudioCtrl } from '@/utils/audios'
import { Lifetime } from '@/utils/lifetime'
import { retry } from '@/utils/retry'
import { Room } from './room'
import { roomHeight, roomWidth } from './roomLayout'

type NamedTexture = readonly [name: string, texture: Texture]

/** The corners of the visible shape in a frame. In pixels, measured from the upper left corner of the atlas picture. */
type Outline = readonly (readonly [x: number, y: number])[]

/** A JSON file that lists the small pictures (frames) inside one large picture. */
interface Atlas {
  frames: Record<string, { frame: Record<'x' | 'y' | 'w' | 'h', number>, outline?: Outline }>
}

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
  readonly #textures = new Map<string, Texture>()
  readonly #outlines = new Map<string, Outline>()
  readonly #loadedFiles = new Map<string, readonly NamedTexture[]>()
  readonly #musicButtonUpdates = new Set<() => void>()
  #isMusicOn = true
  #roomLoadingLife = new Lifetime()
  readonly #stage: CanvasStage
  readonly #showLoadingError: () => void
  readonly life: Lifetime
  /** Closes the whole game. */
  readonly closeGame: () => void

  constructor(stage: CanvasStage, life: Lifetime, callbacks: { close: () => void, showLoadingError: () => void }) {
    this.#stage = stage
    this.#showLoadingError = callbacks.showLoadingError
    this.life = life
    this.closeGame = callbacks.close
    // Don't wait for these sounds: the game can be played without them.
    void this.audio.load(commonSounds)
  }

  /**
   * Returns a lifetime for loading what the next room needs. The lifetime ends when the child chooses something else
   * meanwhile, so that the room doesn't open late.
   */
  createRoomLoadingLifetime(): Lifetime {
    this.#roomLoadingLife.end()
    return this.#roomLoadingLife = new Lifetime(this.life)
  }

  /**
   * Loads pictures by their paths. A path that ends in ".json" is an atlas: all pictures that it lists are loaded.
   * "a0.json" belongs to the picture "a0.png", and "a0.jpg.json" belongs to "a0.jpg".
   * If two atlases contain the same name, the atlas that was requested last is used, even if it was loaded before.
   *
   * `life` is the lifetime of whatever needs the pictures: of the game, of the current room, or of a room that will open
   * next (`createRoomLoadingLifetime`). If `life` ends or loading fails, the returned promise never resolves, so the
   * caller doesn't continue.
   */
  async loadPictures(life: Lifetime, ...paths: string[]): Promise<void> {
    const loadingFiles = paths.map(path => this.#loadedFiles.get(path) ?? this.#loadFile(path))
    const files = await this.#waitForFiles(life, Promise.all(loadingFiles))
    for (const [name, texture] of files.flat())
      this.#textures.set(name, texture)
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
    return new Promise((resolve) => {
      const closeScreen = () => this.#closeScreenWithoutFiles(life)
      life.unlessEnded(loading).finally(hideSpinner).then(resolve, closeScreen)
    })
  }

  /** Shows an error message, and closes the room or game that can't be used because its files are missing. */
  #closeScreenWithoutFiles(life: Lifetime) {
    this.#showLoadingError()
    const currentRoom = this.rooms.at(-1)
    if (!currentRoom)
      return this.closeGame()
    // If the files are for a room that isn't open yet, the current room stays open.
    const areFilesForCurrentRoom = life === currentRoom.life
    if (areFilesForCurrentRoom)
      this.closeRoom()
  }

  async #loadFile(path: string): Promise<readonly NamedTexture[]> {
    const textures = path.endsWith('.json') ? await this.#loadAtlas(path) : await this.#loadSinglePicture(path)
    this.#loadedFiles.set(path, textures)
    return textures
  }

  async #loadSinglePicture(path: string): Promise<NamedTexture[]> {
    const texture = await this.#stage.loadTexture(`./pixi/${path}`)
    return [[path, texture]]
  }

  async #loadAtlas(path: string): Promise<NamedTexture[]> {
    const picturePath = path.replace('.jpg.json', '.jpg').replace('.json', '.png')
    const loadingPicture = this.#stage.loadTexture(`./pixi/${picturePath}`)
    const loadingAtlas = retry<Atlas>(async (signal) => {
      const response = await fetch(`./pixi/${path}`, { signal })
      return response.json()
    })
    const [{ source }, { frames }] = await Promise.all([loadingPicture, loadingAtlas])

    const textures: NamedTexture[] = []
    for (const [name, { frame, outline }] of Object.entries(frames)) {
      const area = new Rectangle(frame.x, frame.y, frame.w, frame.h)
      textures.push([name, new Texture({ source, frame: area })])
      if (outline)
        this.#outlines.set(name, outline)
    }
    return textures
  }

  getPicture(name: string): Texture {
    const texture = this.#textures.get(name)
    if (!texture)
      throw new Error(`The picture ${name} hasn't been loaded`)
    return texture
  }

  /** Returns an empty list if the atlas has no outline for this picture. */
  getOutline(name: string): Outline {
    return this.#outlines.get(name) ?? []
  }

  /** Returns the names of all loaded pictures that begin with `prefix`, in the order in which they were loaded. */
  findPictureNames(prefix: string): string[] {
    return [...this.#textures.keys()].filter(name => name.startsWith(prefix))
  }

  /**
   * Opens a room above the current room. When an item is tapped, calls the function with the item's name in
   * `tapHandlers`. A tap on the music button also switches the music on or off.
   */
  openRoom<Name extends string>(
    { background, items }: RoomLayout<Name>,
    tapHandlers: Partial<Record<Name, () => void>>,
  ): { room: Room, items: Record<Name, RoomItem> } {
    this.#roomLoadingLife.end()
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
    const isMusicButton = name === 'music'
    if (isMusicButton)
      this.#keepMusicButtonUpdated(sprite, room.life)
    const onTap = isMusicButton ? () => this.#switchMusic(tapHandler) : tapHandler
    const target = label && onTap ? room.addTapTarget(sprite, label, onTap) : undefined
    return { sprite, target }
  }

  /** Closes the current room and shows the room below. */
  closeRoom(): void {
    this.#roomLoadingLife.end()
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

  /** Changes the picture of a music button whenever the music is switched on or off, until the room is closed. */
  #keepMusicButtonUpdated(button: Sprite, roomLife: Lifetime) {
    const update = () => button.texture = this.getPicture(this.#isMusicOn ? 'music' : 'silence')
    update()
    this.#musicButtonUpdates.add(update)
    roomLife.onEnd(() => this.#musicButtonUpdates.delete(update))
  }

  #switchMusic(tapHandler?: () => void) {
    tapHandler?.()
    if (this.#isMusicOn) {
      this.audio.pauseMusic()
      this.#setMusicOn(false)
    }
    else {
      this.restartMusic()
    }
  }

  /** Plays the music from the beginning, even if the child has switched it off. */
  restartMusic(): void {
    this.audio.playMusic()
    this.#setMusicOn(true)
  }

  #setMusicOn(isMusicOn: boolean) {
    this.#isMusicOn = isMusicOn
    this.#musicButtonUpdates.forEach(update => update())
  }

  /** Handles a click on the HTML button of a tap target: converts the clicked position into units of the room. */
  handleTap(target: TapTarget, { detail, offsetX, offsetY, currentTarget }: MouseEvent): void {
    // `detail` is 0 if a keyboard was used. Then the position is the centre of the tap target.
    if (detail === 0)
      return target.onTap(target)
    const { offsetWidth, offsetHeight } = currentTarget as HTMLElement
    const pixelsPerUnit = this.#stage.host.clientWidth / roomWidth
    // `clientX` and `clientY` would be wrong here, because on a phone the game can be rotated by 90°.
    const x = target.x + (offsetX - offsetWidth / 2) / pixelsPerUnit
    const y = target.y + (offsetY - offsetHeight / 2) / pixelsPerUnit
    target.onTap({ x, y })
  }
}
