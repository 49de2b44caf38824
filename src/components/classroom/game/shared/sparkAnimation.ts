import type { Texture } from 'pixi.js'
import { Container, Sprite } from 'pixi.js'
import { randomFraction } from '@/utils/random'

/** Time in seconds during which new sparks appear. */
const emissionSeconds = 0.4
/** Time in seconds until the last spark has disappeared. */
export const sparkAnimationSeconds = 0.8

const interpolate = (from: number, to: number, share: number) => from + (to - from) * share
const [red, yellow] = [[255, 0, 0], [235, 247, 0]] as const

/** An animation of sparks that fly away from one point. Their colour changes from red to yellow. */
export class SparkAnimation extends Container {
  readonly #sparks: { sprite: Sprite, startTime: number, duration: number }[] = []

  constructor(sparkTexture: Texture) {
    super()
    // At most 50 sparks are visible at the same time: each new spark starts when an older one disappears.
    for (let slot = 0; slot < 50; slot++) {
      for (let startTime = slot / 1000, duration; startTime < emissionSeconds; startTime += duration) {
        duration = interpolate(0.2, 0.4, randomFraction())
        const sprite = new Sprite({ texture: sparkTexture, anchor: 0.5, rotation: randomFraction() * 2 * Math.PI, visible: false })
        this.#sparks.push({ sprite: this.addChild(sprite), startTime, duration })
      }
    }
  }

  /** Updates all sparks to the given time after the start of the animation. */
  setTime(seconds: number): void {
    for (const { sprite, startTime, duration } of this.#sparks) {
      const age = seconds - startTime
      const progress = age / duration
      sprite.visible = progress >= 0 && progress < 1
      if (!sprite.visible)
        continue
      // The sparks start fast, so that the finger doesn't hide them, and then slow down.
      const distance = interpolate(240, 80, progress / 2) * age
      sprite.position.set(distance * Math.cos(sprite.rotation), distance * Math.sin(sprite.rotation))
      sprite.scale = interpolate(0.5, 0.2, progress)
      sprite.alpha = interpolate(0.75, 0.16, progress)
      sprite.tint = red.map((part, channel) => interpolate(part, yellow[channel]!, progress) / 255)
    }
  }
}
