import type { Game } from '../shared/game'
import type { getGridCell } from '../shared/grid'
import type { Room, TapTarget } from '../shared/room'
import type { Card } from './rules'
import { Container, Sprite } from 'pixi.js'
import { animalNames } from './rules'

export const cardBackPicturePath = 'flop/img/flop/card.png'

export function getCardFacePicturePath({ animal, face }: Card): string {
  return `flop/img/flop/card_${{ picture: animal, word: `${animal}_words`, sound: 'sound' }[face]}.png`
}

function getFaceLabel({ animal, face }: Card) {
  return face === 'sound' ? '声音' : `${face === 'word' ? '文字' : '图片'}：${animalNames[animal]}`
}

/** Draws a card on the canvas, and animates how the card is turned or removed. */
export class CardView {
  readonly #container: Container
  readonly #visibleSide: Sprite
  readonly #target: TapTarget

  constructor(readonly room: Room, readonly game: Game, readonly card: Card, { x, y, width }: ReturnType<typeof getGridCell>, onTap: () => void) {
    this.#visibleSide = new Sprite({ texture: game.getPicture(cardBackPicturePath), anchor: 0.5 })
    const scale = width / this.#visibleSide.width
    this.#container = room.view.addChild(new Container({ x, y, scale }))
    this.#container.addChild(this.#visibleSide)
    this.#target = room.addTapTarget(this.#container, '盖着的牌', onTap)
    // The delay grows with `x`, so that the cards appear from left to right.
    room.popIn(this.#visibleSide, x / 6000)
  }

  /** Shows the front of the card if `card.state` is 'up', or else the back. Animates the turn. */
  async animateTurn(): Promise<void> {
    const isUp = this.card.state === 'up'
    await this.room.animate(this.#visibleSide.scale, { x: 0, duration: isUp ? 0.22 : 0.12, ease: 'sine.in' })
    this.#visibleSide.texture = this.game.getPicture(isUp ? getCardFacePicturePath(this.card) : cardBackPicturePath)
    this.#target.label = isUp ? getFaceLabel(this.card) : '盖着的牌'
    await this.room.animate(this.#visibleSide.scale, { x: 1, duration: isUp ? 0.22 : 0.12, ease: 'sine.out' })
  }

  animateRemoval(): void {
    this.#target.isDisabled = true
    void this.room.animate(this.#visibleSide.scale, { x: 1.25, y: 1.25, duration: 0.25, ease: 'back.in' })
    void this.room.animate(this.#visibleSide, { alpha: 0, duration: 0.25, ease: 'power2.in' })
  }
}
