import type { Sprite } from 'pixi.js'
import type { RoomItem } from './room'
import type { ItemLayout } from './roomLayout'

/** The layout of the three hearts in the upper left corner of a room. */
export const heartItems = {
  heart1: { picture: 'heart', x: 185, y: 75 },
  heart2: { picture: 'heart', x: 262, y: 75 },
  heart3: { picture: 'heart', x: 339, y: 75 },
} satisfies Record<string, ItemLayout>

/** The hearts that the child still has. Each wrong choice costs a heart. */
export class Hearts {
  readonly #remainingHearts: Sprite[]

  constructor({ heart1, heart2, heart3 }: Record<keyof typeof heartItems, RoomItem>) {
    this.#remainingHearts = [heart1.sprite, heart2.sprite, heart3.sprite]
  }

  /**
   * Repeats a question until the child's choice is right. `playNextChoice` waits for a choice and returns whether it is
   * right. Returns false if the child has lost all hearts before.
   */
  async askUntilRight(playNextChoice: () => Promise<boolean>): Promise<boolean> {
    while (!await playNextChoice()) {
      this.#remainingHearts.pop()!.visible = false
      if (!this.#remainingHearts.length)
        return false
    }
    return true
  }
}
