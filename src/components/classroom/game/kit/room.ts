/** A room of a game: what it shows, what can be tapped there, and everything that waits or moves in it. */
import type { Texture } from 'pixi.js'
import type { FunctionalComponent } from 'vue'
import { gsap } from 'gsap'
import { Container, Sprite } from 'pixi.js'
import { shallowReactive } from 'vue'
import { onShow } from '@/utils/clock'
import { Lifetime } from '@/utils/lifetime'
import { Burst, burstSeconds } from './burst'
import { pageFont, Writing } from './writing'

onShow.follow(() => gsap.globalTimeline.resume(), () => gsap.globalTimeline.pause())

export interface Spot { x: number, y: number }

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
  /** Told where; a keyboard taps the middle. */
  tap: (at: Spot) => void
  /** Corners around the part of it that takes taps. */
  outline?: readonly Spot[]
  /** To be found, so the mouse mustn't tell where it is. */
  secret?: boolean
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
  /** What lies over the drawing as a part of the page. Its sizes in `dp` are the units of the places here. */
  page: FunctionalComponent = () => null
  /** What leads to the room below. */
  back = () => {}
  readonly #moves = new Set<gsap.core.Tween>()

  constructor(game: Lifetime) {
    this.life = new Lifetime(game)
    this.life.own(() => this.view.destroy({ children: true }))
  }

  /** Under another room nothing is drawn, and nothing moves. */
  cover(isCovered: boolean) {
    this.view.visible = !isCovered
    this.#moves.forEach(move => move.paused(isCovered))
  }

  /** Puts a picture with its middle to a place. */
  show(texture: Texture, x: number, y: number, scale = 1) {
    const sprite = new Sprite({ texture, anchor: 0.5, x, y, scale })
    return this.view.addChild(sprite)
  }

  /** Writes with its middle at a place, in the hand of the pages. */
  write(text: string, x: number, y: number, fontSize: number, fill = '#5A2420') {
    return this.view.addChild(new Writing({ text, x, y, anchor: 0.5, style: { fontFamily: pageFont(), fontWeight: '700', fontSize, fill } }))
  }

  /** Sparks fly from a place. */
  async burst(spark: Texture, { x, y }: Spot) {
    const burst = this.view.addChild(new Burst(spark))
    burst.position.set(x, y)
    const passed = { seconds: 0 }
    await this.move(passed, { seconds: burstSeconds, duration: burstSeconds, ease: 'none', onUpdate: () => burst.show(passed.seconds) })
    burst.destroy({ children: true })
  }

  /** Lets something that is shown take taps, where it lies now. */
  touch(view: Container, label: string, tap: Target['tap']): Target {
    const { x, y, width, height } = view
    const { x: scale } = view.scale
    const target: Target = shallowReactive({
      x,
      y,
      width,
      height,
      label,
      tap,
      point: (on: boolean) => {
        if (!target.secret)
          void this.move(view.scale, { x: on ? scale * 1.05 : scale, y: on ? scale * 1.05 : scale, duration: 0.15 })
      },
    })
    this.targets.push(target)
    return target
  }

  /** Lets something pop up. */
  appear(view: Container, delay = 0) {
    const { x, y } = view.scale
    view.scale = 0
    void this.move(view.scale, { x, y, duration: 0.35, delay, ease: 'back.out', overwrite: true })
  }

  /** Lets something float to and fro for twenty seconds: a tablet that draws for as long as a child thinks gets slow. */
  float(view: Container, by: number, seconds: number, onUpdate?: () => void) {
    void this.move(view, { y: view.y + by, duration: seconds, ease: 'sine.inOut', yoyo: true, repeat: 2 * Math.round(10 / seconds) - 1, onUpdate })
  }

  /** Something says no, also to whoever goes on tapping it. */
  shake(view: Container) {
    gsap.killTweensOf(view, 'rotation')
    view.rotation = 0
    void this.move(view, { rotation: 0.09, duration: 0.07, yoyo: true, repeat: 3 })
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
      const tween = gsap.to(what, { ...how, onComplete: resolve, paused: !this.view.visible })
      this.#moves.add(tween)
      life.own(() => {
        this.#moves.delete(tween)
        tween.kill()
      })
    })
    life.end()
  }
}
