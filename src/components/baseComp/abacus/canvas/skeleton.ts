/**
 * Displays skeletal animations in the DragonBones format with PixiJS. The DragonBones runtime calculates the positions
 * of the bones, and `SkeletonSlot` draws the pictures.
 */
import type { BuildArmaturePackage, IArmatureProxy, SlotData } from '@cocos/dragonbones-js'
import type { DestroyOptions, Texture } from 'pixi.js'
import { Armature, BaseFactory, BaseObject, DragonBones } from '@cocos/dragonbones-js'
import { Container } from 'pixi.js'
import { PictureAtlas } from './skeletonPictures'
import { createSlot } from './skeletonSlot'

DragonBones.yDown = true

/**
 * The runtime reports its events to this object, but the application needs none of them. The runtime never calls the
 * other methods that the type requires.
 */
const ignoredEvents = {
  hasDBEventListener: () => false,
  dispatchDBEvent() {},
  dbInit() {},
  dbUpdate() {},
  dbClear() {},
} as unknown as IArmatureProxy

/** A PixiJS container that displays one armature (a set of bones with pictures). */
export class Skeleton extends Container {
  constructor(readonly armature: Armature) {
    super()
  }

  /** Plays an animation once, in the given number of seconds. */
  play(name: string, seconds: number) {
    // Let the runtime reuse the objects of earlier animations. Otherwise, they would stay in memory.
    this.armature._dragonBones.advanceTime(0)
    const state = this.armature.animation.play(name, 1)
    if (state)
      state.timeScale = state.totalTime / seconds
  }

  advance(seconds: number) {
    this.armature.advanceTime(seconds)
  }

  override destroy(options?: DestroyOptions) {
    this.armature.dispose()
    super.destroy(options)
  }
}

/** Stores the data of armatures, and creates a `Skeleton` to display one of them. */
export class SkeletonFactory extends BaseFactory {
  override _dragonBones = new DragonBones(ignoredEvents)

  /** Adds the data of an armature: its bones and its texture atlas as parsed JSON, and the image of the atlas. */
  addArmature(armature: object, atlas: object, image: Texture) {
    this.parseDragonBonesData(armature)
    const pictures = this.parseTextureAtlasData(atlas, image) as PictureAtlas
    pictures.setImage(image)
  }

  /** Returns undefined if the armature's data wasn't added. */
  createSkeleton(armature: string): Skeleton | undefined {
    return this.getDragonBonesData(armature) ? this.buildArmature(armature)?.display : undefined
  }

  // The runtime calls the following methods when it needs an object that depends on the graphics library.

  protected _buildTextureAtlasData(data: PictureAtlas | null) {
    return data ?? BaseObject.borrowObject(PictureAtlas)
  }

  protected _buildArmature({ armature: data }: BuildArmaturePackage) {
    const armature = BaseObject.borrowObject(Armature)
    armature.init(data, ignoredEvents, new Skeleton(armature), this._dragonBones)
    return armature
  }

  // The third argument is the armature. The type declarations of the runtime are wrong.
  protected _buildSlot(_: BuildArmaturePackage, data: SlotData, armature: unknown) {
    return createSlot(data, armature)
  }
}
