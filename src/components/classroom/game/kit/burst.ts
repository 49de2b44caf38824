import type { Texture } from 'pixi.js'
import { Container, Sprite } from 'pixi.js'
import { draw } from '@/utils/random'

/** How long sparks keep coming, and until the last one has gone out. */
const coming = 0.4
export const burstSeconds = 0.8

const between = (from: number, to: number, share: number) => from + (to - from) * share
const [red, yellow] = [[255, 0, 0], [235, 247, 0]] as const

/** Sparks around one place, red as they come and yellow as they go. */
export class Burst extends Container {
  readonly #sparks: { sprite: Sprite, born: number, lasts: number }[] = []

  constructor(spark: Texture) {
    super()
    // Fifty fly at a time: where one goes out, the next one comes.
    for (let place = 0; place < 50; place++) {
      for (let born = place / 1000, lasts; born < coming; born += lasts) {
        lasts = between(0.2, 0.4, draw())
        const sprite = new Sprite({ texture: spark, anchor: 0.5, rotation: draw() * 2 * Math.PI, visible: false })
        this.#sparks.push({ sprite: this.addChild(sprite), born, lasts })
      }
    }
  }

  /** Shows it as it is some seconds after its beginning. */
  show(seconds: number) {
    for (const { sprite, born, lasts } of this.#sparks) {
      const age = seconds - born
      const share = age / lasts
      sprite.visible = share >= 0 && share < 1
      if (!sprite.visible)
        continue
      // They slow down on their way, and come out from under a finger.
      const far = between(240, 80, share / 2) * age
      sprite.position.set(far * Math.cos(sprite.rotation), far * Math.sin(sprite.rotation))
      sprite.scale = between(0.5, 0.2, share)
      sprite.alpha = between(0.75, 0.16, share)
      sprite.tint = red.map((part, at) => between(part, yellow[at]!, share) / 255)
    }
  }
}
