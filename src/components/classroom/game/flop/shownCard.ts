import type { Game } from '../kit/game'
import type { cell } from '../kit/grid'
import type { Room, Target } from '../kit/room'
import type { Card } from './rules'
import { Container, Sprite } from 'pixi.js'
import { animals } from './rules'

export const backPicture = 'flop/img/flop/card.png'

export function facePicture({ animal, face }: Card) {
  return `flop/img/flop/card_${{ picture: animal, word: `${animal}_words`, sound: 'sound' }[face]}.png`
}

function nameOf({ animal, face }: Card) {
  return face === 'sound' ? '声音' : `${face === 'word' ? '文字' : '图片'}：${animals[animal]}`
}

/** A card on the table, which shows its face or its back. */
export class ShownCard {
  readonly #view: Container
  readonly #side: Sprite
  readonly #target: Target

  constructor(readonly room: Room, readonly game: Game, readonly card: Card, { x, y, width }: ReturnType<typeof cell>, tap: () => void) {
    this.#side = new Sprite({ texture: game.picture(backPicture), anchor: 0.5 })
    const scale = width / this.#side.width
    this.#view = room.view.addChild(new Container({ x, y, scale }))
    this.#view.addChild(this.#side)
    this.#target = room.touch(this.#view, '盖着的牌', tap)
    // Dealt from the left to the right.
    room.appear(this.#side, x / 6000)
  }

  /** Turns to the side on which the card now lies. */
  async turn() {
    const isUp = this.card.state === 'up'
    await this.room.move(this.#side.scale, { x: 0, duration: isUp ? 0.22 : 0.12, ease: 'sine.in' })
    this.#side.texture = this.game.picture(isUp ? facePicture(this.card) : backPicture)
    this.#target.label = isUp ? nameOf(this.card) : '盖着的牌'
    await this.room.move(this.#side.scale, { x: 1, duration: isUp ? 0.22 : 0.12, ease: 'sine.out' })
  }

  vanish() {
    this.#target.off = true
    void this.room.move(this.#side.scale, { x: 1.25, y: 1.25, duration: 0.25, ease: 'back.in' })
    void this.room.move(this.#side, { alpha: 0, duration: 0.25, ease: 'power2.in' })
  }
}
