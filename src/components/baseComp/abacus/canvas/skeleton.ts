/**
 * Displays skeletal animations in the DragonBones format with PixiJS. The DragonBones runtime calculates the positions
 * of the bones, and `SkeletonSlot` draws the pictures.
 */
import type { BuildArmaturePackage, DisplayData, IArmatureProxy, SlotData } from '@cocos/dragonbones-js'
import type { DestroyOptions } from 'pixi.js'
import { Armature, BaseFactory, BaseObject, DragonBones, TextureAtlasData } from '@cocos/dragonbones-js'
import { Container, Mesh, MeshGeometry, Rectangle, Texture } from 'pixi.js'
import { SkeletonSlot, SlotPicture } from './skeletonSlot'

DragonBones.yDown = true

/** The runtime requires an event dispatcher, but this application uses no animation events. */
const noEvents = {
  hasDBEventListener: () => false,
  hasEvent: () => false,
  dispatchDBEvent() {},
  addDBEventListener() {},
  removeDBEventListener() {},
  addEvent() {},
  removeEvent() {},
}
const armatureProxy = { ...noEvents, dbInit() {}, dbClear() {}, dbUpdate() {}, dispose() {} } as unknown as IArmatureProxy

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
    this.advance(0)
  }

  advance(seconds: number) {
    this.armature.advanceTime(seconds)
  }

  override destroy(options?: DestroyOptions) {
    this.armature.dispose()
    super.destroy(options)
  }
}

/** A list of pictures that are stored in one image file. */
class PictureAtlas extends TextureAtlasData {
  /** The runtime identifies a class by this text when it reuses objects. Each class needs a different text. */
  static override toString = () => '[class PictureAtlas]'

  createTexture() {
    return BaseObject.borrowObject(SlotPicture)
  }
}

/** Stores the data of armatures, and creates a `Skeleton` to display one of them. */
export class SkeletonFactory extends BaseFactory {
  constructor() {
    super()
    this._dragonBones = new DragonBones(noEvents)
  }

  /** Adds the data of an armature: its bones and its texture atlas as parsed JSON, and the image of the atlas. */
  addArmature(armature: object, atlas: object, image: Texture) {
    this.parseDragonBonesData(armature)
    const { textures } = this.parseTextureAtlasData(atlas, image)
    for (const picture of Object.values(textures) as unknown as SlotPicture[]) {
      const { x, y, width, height } = picture.region
      picture.texture = new Texture({ source: image.source, frame: new Rectangle(x, y, width, height) })
    }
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
    armature.init(data, armatureProxy, new Skeleton(armature), this._dragonBones)
    return armature
  }

  // The runtime passes the armature as the third argument. Its type declarations are wrong, here and for `init`.
  protected _buildSlot(_: BuildArmaturePackage, data: SlotData, armature: unknown) {
    const slot = BaseObject.borrowObject(SkeletonSlot)
    const mesh = new Mesh({ geometry: new MeshGeometry({ positions: new Float32Array(8) }), texture: Texture.EMPTY })
    slot.init(data, armature as DisplayData[], mesh, mesh)
    return slot
  }
}
