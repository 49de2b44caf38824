/** A room of a game: what it shows, what can be tapped there, and everything that waits or moves in it. */
import type { Texture } from 'pixi.js'
import { gsap } from 'gsap'
import { Container, Sprite } from 'pixi.js'
import { shallowReactive } from 'vue'
import { Lifetime } from '@/utils/lifetime'

/** The size of every room, in the units of its places. */
export const [roomWidth, roomHeight] = [1920, 1080]

/**
 * A place that takes taps. It is a button of the page, which lies unseen over what it belongs to: so the browser says
 * what a tap is, and the keyboard and a screen reader find it too.
 */
export interface Target {
  /** Its middle. */
  x: number
  y: number
  width: number
  height: number
  label: string
  tap: () => void
  /** A finger or the mouse is on it, or has left it. */
  point: (on: boolean) => void
  /** Takes no taps for now. */
  off?: boolean
  chosen?: boolean
}

/** A thing of a room, and what takes its taps. */
export interface Shown {
  sprite: Sprite
  target?: Target
}

export class Room {
  readonly life: Lifetime
  readonly view = new Container()
  readonly targets = shallowReactive<Target[]>([])
  /** A line at the upper edge, such as the time that is left. */
  caption = () => ''

  constructor(game: Lifetime) {
    this.life = new Lifetime(game)
    this.life.own(() => this.view.destroy({ children: true }))
  }

  /** Puts a picture with its middle to a place. */
  show(texture: Texture, x: number, y: number, scale = 1) {
    const sprite = new Sprite({ texture, anchor: 0.5, x, y, scale })
    return this.view.addChild(sprite)
  }

  /** Lets something that is shown take taps, where it lies now. */
  touch(view: Container, label: string, tap: () => void): Target {
    const { x, y, width, height } = view
    const { x: scale } = view.scale
    const point = (on: boolean) => void this.move(view.scale, { x: on ? scale * 1.05 : scale, y: on ? scale * 1.05 : scale, duration: 0.15 })
    const target = shallowReactive<Target>({ x, y, width, height, label, tap, point })
    this.targets.push(target)
    return target
  }

  /** Lets something pop up. */
  appear(view: Container, delay = 0) {
    const { x, y } = view.scale
    view.scale = 0
    void this.move(view.scale, { x, y, duration: 0.35, delay, ease: 'back.out' })
  }

  /** Of some things one is chosen; the others step back. */
  choose(things: readonly Shown[], chosen: Shown) {
    for (const { sprite, target } of things) {
      const isChosen = sprite === chosen.sprite
      target!.chosen = isChosen
      sprite.tint = isChosen ? 0xFFFFFF : 0xCCD0DC
      void this.move(sprite, { y: target!.y - (isChosen ? 16 : 0), duration: 0.3, ease: 'back.out' })
    }
  }

  /** A movement that ends with the room; whoever waits for it then never goes on. */
  async move(what: object, how: gsap.TweenVars) {
    const life = new Lifetime(this.life)
    await new Promise<void>((resolve) => {
      const tween = gsap.to(what, { ...how, onComplete: resolve })
      life.own(() => tween.kill())
    })
    life.end()
  }
}
