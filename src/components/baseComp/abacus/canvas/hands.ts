import type { Texture } from 'pixi.js'
import type { Skeleton } from './skeleton'
import type { Hand } from '@/utils/abacus/plan'
import type { FingerMethod, Stroke } from '@/utils/abacus/stroke'
import { Assets, Container } from 'pixi.js'
import { handPlaces, handStep } from '@/utils/abacus/stroke'
import { SkeletonFactory } from './skeleton'

const factory = new SkeletonFactory()
const loading = new Map<FingerMethod, Promise<void>>()

async function load(method: FingerMethod) {
  const file = (ending: string) => Assets.load(`./pixi/finger/${method}_${ending}`)
  const [armature, atlas, picture] = await Promise.all([file('ske.json'), file('tex.json'), file('tex.png')])
  factory.add(armature as object, atlas as object, picture as Texture)
}

/** Loads the hands once for the whole page; what has failed is tried again at the next call. */
export async function loadHands() {
  const methods = Object.keys(handPlaces) as FingerMethod[]
  await Promise.all(methods.map((method) => {
    const files = loading.get(method) ?? load(method).catch(() => void loading.delete(method))
    loading.set(method, files)
    return files
  }))
}

/** The hands over a demonstration. */
export class Hands extends Container {
  readonly #hands = new Map<string, Skeleton>()

  /** Begins a stroke on a rod. Nothing while that hand isn't loaded. */
  begin(rod: number, hand: Hand, { method, action }: Stroke, seconds: number): Skeleton | undefined {
    const skeleton = this.#hands.get(method + hand) ?? factory.build(method)
    if (!skeleton)
      return undefined
    this.#hands.set(method + hand, skeleton)
    const [x, y] = handPlaces[method][hand]
    skeleton.position.set(x + handStep * rod, y)
    skeleton.scale.x = hand === 'left' ? -1 : 1
    skeleton.visible = true
    skeleton.play(action, seconds)
    return this.addChild(skeleton)
  }

  hide() {
    this.#hands.forEach(hand => hand.visible = false)
  }
}
