import type { Texture } from 'pixi.js'
import type { Skeleton } from './skeleton'
import type { Hand } from '@/utils/abacus/plan'
import type { FingerMethod, Stroke } from '@/utils/abacus/stroke'
import { AlphaFilter, Assets, Container } from 'pixi.js'
import { SkeletonFactory } from './skeleton'

/** Where the hands stand to work the first rod of the demonstration. */
const places: Record<FingerMethod, Record<Hand, [x: number, y: number]>> = {
  thumbfore: { right: [330, 205], left: [-110, 205] },
  thumb: { right: [330, 325], left: [-110, 325] },
  fore: { right: [340, 190], left: [-120, 190] },
  middle: { right: [360, 180], left: [-160, 180] },
  foremiddle: { right: [380, 180], left: [-220, 190] },
}
/** From there to the next rod. */
const step = 82

// Some tablets draw a picture black that a worker has decoded.
Assets.setPreferences({ preferWorkers: false })

const factory = new SkeletonFactory()
const loading = new Map<FingerMethod, Promise<void>>()

async function load(method: FingerMethod) {
  const file = (ending: string) => Assets.load(`./pixi/finger/${method}_${ending}`)
  const [armature, atlas, picture] = await Promise.all([file('ske.json'), file('tex.json'), file('tex.png')])
  factory.add(armature as object, atlas as object, picture as Texture)
}

/** Loads the hands once for the whole page; what has failed is tried again at the next call. */
export async function loadHands() {
  const methods = Object.keys(places) as FingerMethod[]
  await Promise.all(methods.map((method) => {
    const files = loading.get(method) ?? load(method).catch(() => void loading.delete(method))
    loading.set(method, files)
    return files
  }))
}

/** The hands over a demonstration. */
export class Hands extends Container {
  readonly #hands = new Map<string, Skeleton>()
  /** Fades them as one picture, in which their parts don't shine through each other. */
  readonly #veil = new AlphaFilter({ alpha: 1, resolution: 'inherit' })

  constructor() {
    super()
    this.filters = this.#veil
  }

  /** Begins a stroke on a rod. Nothing while that hand isn't loaded. */
  begin(rod: number, hand: Hand, { method, action }: Stroke, seconds: number) {
    const skeleton = this.#hands.get(method + hand) ?? factory.build(method)
    if (!skeleton)
      return
    this.#hands.set(method + hand, skeleton)
    const [x, y] = places[method][hand]
    skeleton.position.set(x + step * rod, y)
    skeleton.scale.x = hand === 'left' ? -1 : 1
    skeleton.visible = true
    skeleton.play(action, seconds)
    this.addChild(skeleton)
  }

  /** Goes on with the strokes by some seconds, which leads to a progress from 0 to 1. */
  advance(progress: number, seconds: number) {
    this.#hands.forEach(hand => hand.visible && hand.advance(seconds))
    // They come to the rods and leave them, and don't jump from one to the next.
    this.#veil.alpha = Math.min(1, 12 * progress, 12 * (1 - progress))
    this.#veil.enabled = this.#veil.alpha < 1
  }

  hide() {
    this.#hands.forEach(hand => hand.visible = false)
  }
}
