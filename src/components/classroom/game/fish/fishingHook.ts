import type { Sprite } from 'pixi.js'
import type { Game } from '../shared/game'
import type { Room } from '../shared/room'
import { Graphics } from 'pixi.js'
import { hookRestPosition, rodTipPosition } from './rooms'

/** Draws the hook and the fishing line, and pulls fish out of the water. */
export class FishingHook {
  readonly #line: Graphics
  readonly #hook: Sprite

  constructor(game: Game, readonly room: Room) {
    this.#line = room.view.addChild(new Graphics())
    this.#hook = room.addPicture(game.getPicture('hook'), hookRestPosition.x, hookRestPosition.y)
    this.#hook.anchor.y = 0
    this.#startFloating()
  }

  #startFloating() {
    this.room.startFloating(this.#hook, 20, 0.7, () => this.#drawLine())
  }

  /** Draws the line from the rod to the hook. It hangs down beside the boat, and bends from there to the hook. */
  #drawLine() {
    const { x, y } = this.#hook
    this.#line.clear()
      .moveTo(rodTipPosition.x, rodTipPosition.y)
      .bezierCurveTo(957, 202, 955, 300, 953, 370)
      .bezierCurveTo(952, 410, x - 8, y - 30, x, y + 4)
      .stroke({ width: 3, color: 0xFFFFFF })
  }

  /** Moves the hook down to a fish, and pulls the fish up. */
  async catchFish(fish: Sprite): Promise<void> {
    const hook = this.#hook
    const x = fish.x - 20
    const y = fish.y - 35
    hook.rotation = Math.atan2(hook.x - x, y - hook.y)
    const drawLine = () => this.#drawLine()
    await this.room.animate(hook, { x, y, duration: 1.2, ease: 'power1.out', overwrite: true, onUpdate: drawLine })

    const pullFish = () => {
      drawLine()
      fish.position.set(hook.x, hook.y + 50)
    }
    await this.room.animate(hook, { ...hookRestPosition, duration: 1.2, ease: 'power1.in', onUpdate: pullFish })
    hook.rotation = 0
    fish.visible = false
    this.#startFloating()
  }
}
