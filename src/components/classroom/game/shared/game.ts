/**
 * The base of all games on the canvas: opens and closes rooms, loads their files, and shows the result.
 * A room is one screen of a game. Only the top room is visible and takes taps.
 */
import type { Texture } from 'pixi.js'
import type { FileUser } from './gameFiles'
import type { RoomItem } from './room'
import type { TapHandlers } from './roomItems'
import type { RoomLayout } from './roomLayout'
import type { CanvasStage } from '@/composables/canvasStage'
import { shallowReactive, shallowRef } from 'vue'
import { AudioCtrl } from '@/utils/audios'
import { Lifetime } from '@/utils/lifetime'
import { GameFiles } from './gameFiles'
import { MusicSwitch } from './musicSwitch'
import { Room } from './room'
import { addRoomItems } from './roomItems'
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

/** The sound effects that the games share, and what each sound means. */
const commonSounds = [
  'gong', // a tap on a button
  'burii', // a tap on a picture or a number
  'yes', // a right choice
  'no', // a wrong choice
  'win', // victory, and a right choice in 数字乐园
  'fail', // a wrong choice and a lost game in 数字乐园
  'fail2', // a lost game, and a wrong choice in 找规律
  'wudong', // a right choice in 小象打怪兽: the monster is hit
]

export class Game {
  /** The open rooms. The last one is the visible room. */
  readonly rooms = shallowReactive<Room[]>([])
  readonly result = shallowRef<GameResult>()
  readonly files: GameFiles
  readonly audio = AudioCtrl.getAC()
  readonly music = new MusicSwitch()
  readonly life: Lifetime
  /** Closes the whole game. */
  readonly closeGame: () => void
  readonly #stage: CanvasStage
  /** Ends when the child chooses something else, or when a room is opened or closed. */
  #choiceLife = new Lifetime()

  constructor(stage: CanvasStage, life: Lifetime, closeGame: () => void) {
    this.#stage = stage
    this.files = new GameFiles(stage)
    this.life = life
    this.closeGame = closeGame
    // Don't wait for these sounds: the game can be played without them.
    void this.audio.load(commonSounds)
  }

  /**
   * Loads picture files (see `loadPictureFile`) for the visible room, or for the first room before it is opened. If a
   * file can't be loaded, closes this room or, before the first room is opened, the game. If this happens or the child
   * leaves, the returned promise never resolves, so the caller doesn't continue.
   */
  loadPictures(...paths: string[]): Promise<void> {
    return this.files.loadPictures(paths, this.#getVisibleScreen())
  }

  /** Loads sounds in the same way as `loadPictures`. */
  loadSounds(names: readonly string[]): Promise<void> {
    return this.files.loadSounds(names, this.#getVisibleScreen())
  }

  /** Returns the visible room or, before the first room is opened, the game itself. */
  #getVisibleScreen(): FileUser {
    const room = this.rooms.at(-1)
    if (!room)
      return { life: this.life, closeWithoutFiles: this.closeGame }
    return {
      life: room.life,
      closeWithoutFiles: () => {
        // `closeRoom` closes the visible room, and another room may have opened above this one meanwhile.
        if (this.rooms.at(-1) === room)
          this.closeRoom()
      },
    }
  }

  /**
   * Call this when the child chooses something that must be loaded first, such as the next room, and pass the result to
   * `files.loadPictures`. Cancels the previous choice if it is still loading, so that it doesn't appear late. If a file
   * can't be loaded, the visible room stays open, so that the child can choose again.
   */
  startChoice(): FileUser {
    this.#choiceLife.end()
    this.#choiceLife = new Lifetime(this.life)
    const stayInRoom = () => {}
    return { life: this.#choiceLife, closeWithoutFiles: stayInRoom }
  }

  getPicture(name: string): Texture {
    return this.files.getPicture(name)
  }

  /** Opens a room above the visible room. When an item is tapped, calls the function with its name in `tapHandlers`. */
  openRoom<Name extends string>(
    { background, items }: RoomLayout<Name>,
    tapHandlers: TapHandlers<Name>,
  ): { room: Room, items: Record<Name, RoomItem> } {
    this.#choiceLife.end()
    this.rooms.at(-1)?.setCovered(true)
    const room = new Room(this.life)
    // The back button of the device does the same as the room's back button or, if there is none, its close button.
    const { back, close }: Partial<Record<string, () => void>> = tapHandlers
    room.onBack = back ?? close

    this.#stage.root.addChild(room.view)
    room.addPicture(this.getPicture(background), roomWidth / 2, roomHeight / 2)
    const roomItems = addRoomItems(this, room, items, tapHandlers)
    this.rooms.push(room)
    return { room, items: roomItems }
  }

  /** Closes the visible room and shows the room below. */
  closeRoom(): void {
    this.#choiceLife.end()
    this.rooms.pop()?.life.end()
    this.rooms.at(-1)?.setCovered(false)
  }

  /** Plays the sound of a tap on a button. */
  readonly playGong = (): void => void this.audio.sound('gong')

  /** Shows the result of the game and plays its sound. Does nothing if a result is already displayed. */
  showResult(result: GameResult): void {
    if (this.result.value)
      return
    this.result.value = result
    const usualClip = result.value === 'victory' ? 'win' : 'fail2'
    void this.audio.sound(result.clip ?? usualClip)
  }
}
