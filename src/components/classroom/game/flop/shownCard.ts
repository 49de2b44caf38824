import type { Game } from '../kit/game'
import type { cell } from '../kit/grid'
import type { Room, Target } from '../kit/room'
import type { Card } from './rules'
import { Container, Sprite } from 'pixi.js'
import { animals } from './rules'

export const backPicture = 'flop/img/flop/card.png'

export function facePicture({ animal, face }: Card): string {
  return `flop/img/flop/card_${{ picture: animal, word: `${animal}_words`, sound: 'sound' }[face]}.png`
}

function getFaceLabel({ animal, face }: Card) {
  return face === 'sound' ? '声音' : `${face === 'word' ? '文字' : '图片'}：${animals[animal]}`
}

/** Draws a card on the canvas, and animates how the card is turned or removed. */
export class ShownCard {
  readonly #container: Container
  readonly #visibleSide: Sprite
  readonly #target: Target

  constructor(readonly room: Room, readonly game: Game, readonly card: Card, { x, y, width }: ReturnType<typeof cell>, onTap: () => void) {
    this.#visibleSide = new Sprite({ texture: game.picture(backPicture), anchor: 0.5 })
    const scale = width / this.#visibleSide.width
    this.#container = room.view.addChild(new Container({ x, y, scale }))
    this.#container.addChild(this.#visibleSide)
    this.#target = room.touch(this.#container, '盖着的牌', onTap)
    // The delay grows with `x`, so that the cards appear from left to right.
    room.appear(this.#visibleSide, x / 6000)
  }

  /** Shows the front of the card if `card.state` is 'up', or else the back. Animates the turn. */
  async turn(): Promise<void> {
    const isUp = this.card.state === 'up'
    await this.room.move(this.#visibleSide.scale, { x: 0, duration: isUp ? 0.22 : 0.12, ease: 'sine.in' })
    this.#visibleSide.texture = this.game.picture(isUp ? facePicture(this.card) : backPicture)
    this.#target.label = isUp ? getFaceLabel(this.card) : '盖着的牌'
    await this.room.move(this.#visibleSide.scale, { x: 1, duration: isUp ? 0.22 : 0.12, ease: 'sine.out' })
  }

  vanish(): void {
    this.#target.off = true
    void this.room.move(this.#visibleSide.scale, { x: 1.25, y: 1.25, duration: 0.25, ease: 'back.in' })
    void this.room.move(this.#visibleSide, { alpha: 0, duration: 0.25, ease: 'power2.in' })
  }
}
