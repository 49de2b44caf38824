import type { Skeleton } from './skeleton'
import type { Hand } from '@/utils/abacus/beadMoves'
import type { FingerMethod, FingerMovement } from '@/utils/abacus/fingerMovement'
import { AlphaFilter, Container } from 'pixi.js'
import { loadSharedTexture } from '@/composables/sharedTextures'
import { Lifetime } from '@/utils/lifetime'
import { loadJson } from '@/utils/loadFile'
import { loadOnce } from '@/utils/loadOnce'
import { SkeletonFactory } from './skeleton'

/** Position of the hand when it moves beads on the first rod, in pixels of the unscaled drawing. */
const firstRodPositions: Record<FingerMethod, Record<Hand, [x: number, y: number]>> = {
  thumbfore: { right: [330, 205], left: [-110, 205] },
  thumb: { right: [330, 325], left: [-110, 325] },
  fore: { right: [340, 190], left: [-120, 190] },
  middle: { right: [360, 180], left: [-160, 180] },
  foremiddle: { right: [380, 180], left: [-220, 190] },
}
/** Distance that the hand moves from one rod to the next. */
const rodDistance = 82

const factory = new SkeletonFactory()
const loadedHands = new Map<FingerMethod, Promise<void>>()

async function loadHand(method: FingerMethod) {
  const path = `./pixi/finger/${method}`
  const [armature, atlas, picture] = await Promise.all([
    loadJson<object>(`${path}_ske.json`),
    loadJson<object>(`${path}_tex.json`),
    // This lifetime never ends, so the picture stays loaded.
    loadSharedTexture(new Lifetime(), `${path}_tex.png`),
  ])
  factory.addArmature(armature, atlas, picture)
}

/** Loads the hand animations once per page. If a file fails to load, the next call tries again. */
export async function loadHandAnimations(): Promise<void> {
  const methods = Object.keys(firstRodPositions) as FingerMethod[]
  await Promise.allSettled(methods.map(method => loadOnce(loadedHands, method, () => loadHand(method))))
}

export class AnimatedHands extends Container {
  readonly #skeletons = new Map<string, Skeleton>()
  /** Fades all parts of the hands together. Otherwise, overlapping parts would show through each other. */
  readonly #fadeFilter = new AlphaFilter({ alpha: 1, resolution: 'inherit' })

  constructor() {
    super()
    this.filters = this.#fadeFilter
  }

  /** Starts the animation of a finger movement on a rod. Does nothing if this animation isn't loaded. */
  startMovement(rod: number, hand: Hand, { method, action }: FingerMovement, seconds: number) {
    const skeleton = this.#skeletons.get(method + hand) ?? factory.createSkeleton(method)
    if (!skeleton)
      return
    this.#skeletons.set(method + hand, skeleton)
    const [x, y] = firstRodPositions[method][hand]
    skeleton.position.set(x + rodDistance * rod, y)
    skeleton.scale.x = hand === 'left' ? -1 : 1
    skeleton.visible = true
    skeleton.play(action, seconds)
    this.addChild(skeleton)
  }

  /** Continues the animations by `seconds`. `progress` goes from 0 to 1 during a finger movement. */
  advance(progress: number, seconds: number) {
    this.#skeletons.forEach(skeleton => skeleton.visible && skeleton.advance(seconds))
    // Fade the hands in and out, so that they don't seem to jump from one rod to the next.
    this.#fadeFilter.alpha = Math.min(1, 12 * progress, 12 * (1 - progress))
    this.#fadeFilter.enabled = this.#fadeFilter.alpha < 1
  }

  hide() {
    this.#skeletons.forEach(skeleton => skeleton.visible = false)
  }
}
