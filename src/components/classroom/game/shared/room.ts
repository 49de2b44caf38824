/** A room is one screen of a game. It owns its pictures, its tap targets, its timers and its animations. */
import type { Texture } from 'pixi.js'
import type { FunctionalComponent } from 'vue'
import { gsap } from 'gsap'
import { Container, Sprite } from 'pixi.js'
import { shallowReactive } from 'vue'
import { visibleTimeClock } from '@/utils/clock'
import { Lifetime } from '@/utils/lifetime'
import { getPageFontFamily, PageFontText } from './pageFontText'
import { SparkAnimation, sparkAnimationSeconds } from './sparkAnimation'

// Pause all animations while the page is hidden.
visibleTimeClock.keepInSync(() => gsap.globalTimeline.resume(), () => gsap.globalTimeline.pause())

export interface Position { x: number, y: number }

/**
 * A part of the canvas that can be tapped. `CanvasGame.vue` places an invisible HTML button above each tap target, so
 * that keyboards and screen readers work too.
 */
export interface TapTarget {
  /** The centre of the tap target. */
  x: number
  y: number
  width: number
  height: number
  /** The text for screen readers. */
  label: string
  /** Called with the tapped position. A key press counts as a tap on the centre. */
  onTap: (position: Position) => void
  /** The corners of a shape inside the rectangle. If set, only taps inside this shape count. */
  outline?: readonly Position[]
  /** Hides the hover effect and the pointer cursor, because they would reveal the place that the child must find. */
  isSecret?: boolean
  /** Called with true when the mouse or a finger enters the tap target, and with false when it leaves or is covered. */
  onHover: (isInside: boolean) => void
  /** True while taps must be ignored. */
  isDisabled?: boolean
  /** True if the child has selected this item. Screen readers read this state aloud. */
  isSelected?: boolean
}

/** A picture in a room. `target` is missing if the picture can't be tapped. */
export interface RoomItem {
  sprite: Sprite
  target?: TapTarget
}

export class Room {
  /** Ends when the room is closed. */
  readonly life: Lifetime
  readonly view = new Container()
  readonly targets = shallowReactive<TapTarget[]>([])
  /**
   * Returns the remaining or elapsed time, which is shown at the upper edge of the room. Not for other texts, because
   * screen readers call it a timer.
   */
  getTimerText = (): string => ''
  /** HTML content above the canvas. In its CSS, 1dp is one canvas unit, so the content scales with the canvas. */
  overlay: FunctionalComponent = () => null
  /** Called when the back button of the device is pressed. */
  onBack?: () => void
  readonly #tweens = new Set<gsap.core.Tween>()

  constructor(gameLife: Lifetime) {
    this.life = new Lifetime(gameLife)
    this.life.onEnd(() => this.view.destroy({ children: true }))
  }

  /** Hides the room and pauses its animations while another room is open above it. */
  setCovered(isCovered: boolean): void {
    this.view.visible = !isCovered
    this.#tweens.forEach(tween => tween.paused(isCovered))
    // The HTML button of the tapped picture is hidden now, so the mouse can't leave it any more. Without this call, the
    // picture could stay enlarged.
    if (isCovered)
      this.targets.forEach(target => target.onHover(false))
  }

  /** Adds a picture. `x` and `y` are its centre. */
  addPicture(texture: Texture, x: number, y: number, scale = 1): Sprite {
    const sprite = new Sprite({ texture, anchor: 0.5, x, y, scale })
    return this.view.addChild(sprite)
  }

  /** Adds a text in the font of the page. `x` and `y` are its centre. */
  addText(text: string, x: number, y: number, fontSize: number, fill = '#5A2420'): PageFontText {
    return this.view.addChild(new PageFontText({ text, x, y, anchor: 0.5, style: { fontFamily: getPageFontFamily(), fontWeight: '700', fontSize, fill } }))
  }

  /** Shows sparks that fly away from a position. Resolves when the last spark has disappeared. */
  async showSparks(sparkTexture: Texture, { x, y }: Position): Promise<void> {
    const burst = this.view.addChild(new SparkAnimation(sparkTexture))
    burst.position.set(x, y)
    const elapsed = { seconds: 0 }
    await this.animate(elapsed, { seconds: sparkAnimationSeconds, duration: sparkAnimationSeconds, ease: 'none', onUpdate: () => burst.setTime(elapsed.seconds) })
    burst.destroy({ children: true })
  }

  /** Makes an object on the canvas tappable. If the object moves later, the caller must also move its tap target. */
  addTapTarget(view: Container, label: string, onTap: TapTarget['onTap']): TapTarget {
    const { x, y, width, height } = view
    const { x: scale } = view.scale
    const target: TapTarget = shallowReactive({
      x,
      y,
      width,
      height,
      label,
      onTap,
      onHover: (isInside: boolean) => {
        if (!target.isSecret)
          void this.animate(view.scale, { x: isInside ? scale * 1.05 : scale, y: isInside ? scale * 1.05 : scale, duration: 0.15 })
      },
    })
    this.targets.push(target)
    return target
  }

  /** Shows an object with an animation: the object grows from nothing to its size. `delay` is in seconds. */
  popIn(view: Container, delay = 0): void {
    const { x, y } = view.scale
    view.scale = 0
    void this.animate(view.scale, { x, y, duration: 0.35, delay, ease: 'back.out', overwrite: true })
  }

  /**
   * Moves an object up and down for about 20 seconds. The movement must end, because a tablet that draws all the time
   * becomes slow. `seconds` is the duration of one movement up or down.
   */
  startFloating(view: Container, distance: number, seconds: number, onUpdate?: () => void): void {
    void this.animate(view, { y: view.y + distance, duration: seconds, ease: 'sine.inOut', yoyo: true, repeat: 2 * Math.round(10 / seconds) - 1, onUpdate })
  }

  /** Shakes an object to show that a choice was wrong. */
  shake(view: Container): void {
    // If the object is still shaking from the last tap, it would stay tilted without this reset.
    gsap.killTweensOf(view, 'rotation')
    view.rotation = 0
    void this.animate(view, { rotation: 0.09, duration: 0.07, yoyo: true, repeat: 3 })
  }

  /** Marks one item as selected and makes the other items darker. */
  selectItem(items: readonly RoomItem[], selected: RoomItem): void {
    for (const { sprite, target } of items) {
      const isSelected = sprite === selected.sprite
      target!.isSelected = isSelected
      sprite.tint = isSelected ? 0xFFFFFF : 0xCCD0DC
      void this.animate(sprite, { y: target!.y - (isSelected ? 16 : 0), duration: 0.3, ease: 'back.out' })
    }
  }

  /**
   * Animates properties of an object with GSAP. Resolves when the animation has finished, and never resolves if the
   * room is closed before.
   */
  async animate(object: object, animation: gsap.TweenVars): Promise<void> {
    const life = new Lifetime(this.life)
    await new Promise<void>((resolve) => {
      const tween = gsap.to(object, { ...animation, onComplete: resolve, paused: !this.view.visible })
      this.#tweens.add(tween)
      life.onEnd(() => {
        this.#tweens.delete(tween)
        tween.kill()
      })
    })
    life.end()
  }
}
