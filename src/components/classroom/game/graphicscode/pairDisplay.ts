import type { Sprite } from 'pixi.js'
import type { Game } from '../shared/game'
import type { Room } from '../shared/room'
import type { LabelledPicture, PicturePair } from './rules'
import { Texture } from 'pixi.js'
import { palette } from '@/config/palette'
import { useStore } from '@/store'
import { pairCount } from './rules'

export const getPicturePath = ({ name }: LabelledPicture): string => `graphicscode/img/graphicscode/${name}.png`

/** Adds two pictures with an equals sign between them to a room. The pictures are still empty. */
function addEmptyPair(game: Game, room: Room, index: number): Record<keyof PicturePair, Sprite> {
  const x = 580 + index % 2 * 580
  const y = 235 + Math.floor(index / 2) * 200
  const { isMainZoom } = useStore()
  // While a desktop edition is zoomed, page texts are white, and so is the equals sign. Without this dark background,
  // the sign would be invisible on the white board.
  if (isMainZoom)
    room.addPicture(game.getPicture('ground'), x + 125, y)
  const equalsSign = room.addPicture(game.getPicture('equals'), x + 125, y)
  equalsSign.tint = isMainZoom ? '#FFFFFF' : palette.ink
  return { graphic: room.addPicture(Texture.EMPTY, x, y), code: room.addPicture(Texture.EMPTY, x + 250, y) }
}

/** Shows the pairs that the child learns by heart. */
export class PairDisplay {
  readonly #game: Game
  readonly #room: Room
  readonly #pairSprites: readonly Record<keyof PicturePair, Sprite>[]
  /** The pairs that are shown. Empty until `show` is called for the first time. */
  pairs: readonly PicturePair[] = []

  constructor(game: Game, room: Room) {
    this.#game = game
    this.#room = room
    this.#pairSprites = Array.from({ length: pairCount }, (_, index) => addEmptyPair(game, room, index))
  }

  /** Replaces the pairs. Their pictures must be loaded. */
  show(pairs: readonly PicturePair[]): void {
    this.pairs = pairs
    for (const [index, { graphic, code }] of pairs.entries()) {
      const sprites = this.#pairSprites[index]!
      this.#showPicture(sprites.graphic, graphic, index * 0.06)
      this.#showPicture(sprites.code, code, index * 0.06)
    }
  }

  #showPicture(sprite: Sprite, picture: LabelledPicture, delay: number) {
    sprite.texture = this.#game.getPicture(getPicturePath(picture))
    // `popIn` animates up to the current scale, which is too small if the last animation is still running.
    sprite.scale = 1
    this.#room.popIn(sprite, delay)
  }
}
