/**
 * Shows skeletal animations of the DragonBones format with PixiJS. The runtime moves the bones; this gives it
 * something to draw: a mesh for each slot, also where the slot holds a plain picture.
 */
import type { BuildArmaturePackage, DisplayData, IArmatureProxy, SlotData } from '@cocos/dragonbones-js'
import type { DestroyOptions } from 'pixi.js'
import { Armature, BaseFactory, BaseObject, DragonBones, Slot, TextureAtlasData, TextureData } from '@cocos/dragonbones-js'
import { Container, Mesh, MeshGeometry, Rectangle, Texture } from 'pixi.js'

DragonBones.yDown = true

/** Nobody here listens to what an animation tells. */
const silent = {
  hasDBEventListener: () => false,
  hasEvent: () => false,
  dispatchDBEvent() {},
  addDBEventListener() {},
  removeDBEventListener() {},
  addEvent() {},
  removeEvent() {},
}
const proxy = { ...silent, dbInit() {}, dbClear() {}, dbUpdate() {}, dispose() {} } as unknown as IArmatureProxy

/** An armature on the stage. */
export class Skeleton extends Container {
  armature!: Armature

  /** Begins an animation that is to last for some seconds. */
  play(name: string, seconds: number) {
    // Gives back what earlier animations and armatures were made of.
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

class Atlas extends TextureAtlasData {
  static override toString = () => '[class PixiAtlas]'

  createTexture() {
    return BaseObject.borrowObject(Region)
  }
}

class Region extends TextureData {
  static override toString = () => '[class PixiRegion]'
  picture = Texture.EMPTY
}

class Part extends Slot {
  static override toString = () => '[class PixiPart]'

  get #mesh() {
    return this._rawDisplay as Mesh
  }

  get #skeleton() {
    return this._armature.display as Container
  }

  protected _addDisplay() {
    this.#skeleton.addChild(this.#mesh)
  }

  protected _removeDisplay() {
    this.#mesh.removeFromParent()
  }

  protected _disposeDisplay(mesh: Mesh) {
    mesh.destroy()
  }

  // There is one display for everything that the slot ever shows.
  protected _initDisplay() {}
  protected _onUpdateDisplay() {}
  protected _replaceDisplay() {}

  protected _updateZOrder() {
    this.#skeleton.setChildIndex(this.#mesh, Math.min(this._zOrder, this.#skeleton.children.length - 1))
  }

  _updateVisible() {
    this.#mesh.visible = this._parent.visible && this._visible
  }

  protected _updateBlendMode() {}

  protected _updateColor() {
    this.#mesh.alpha = this._colorTransform.alphaMultiplier
  }

  /** Takes picture, shape and, for a mesh, its triangles. */
  protected _updateFrame() {
    const region = this._textureData as Region | null
    this.#mesh.visible = !!region
    if (!region)
      return
    this.#mesh.texture = region.picture
    const vertices = this._deformVertices?.verticesData
    if (vertices) {
      // A mesh on several bones is computed in the armature's space.
      if (vertices.weight)
        this._identityTransform()
      const { offset, data: { intArray, floatArray } } = vertices
      const [count = 0, triangles = 0, from = 0] = intArray.subarray(offset)
      const uvs = from + count * 2
      this.#mesh.geometry = new MeshGeometry({
        positions: floatArray.slice(from, uvs),
        uvs: floatArray.slice(uvs, uvs + count * 2),
        indices: Uint32Array.from(intArray.subarray(offset + 4, offset + 4 + triangles * 3)),
      })
      this._deformVertices.verticesDirty = true
      return
    }
    const scale = region.parent.scale * this._armature.armatureData.scale
    const [width, height] = [region.region.width * scale, region.region.height * scale]
    const [left, top] = [-this._pivotX, -this._pivotY]
    this.#mesh.geometry = new MeshGeometry({
      positions: new Float32Array([left, top, left + width, top, left + width, top + height, left, top + height]),
      uvs: new Float32Array([0, 0, 1, 0, 1, 1, 0, 1]),
      indices: new Uint32Array([0, 1, 2, 0, 2, 3]),
    })
  }

  /** Moves every vertex with the bones that it hangs on. */
  protected _updateMesh() {
    const { bones, vertices: deformed, verticesData: { offset, data: { intArray, floatArray }, weight } } = this._deformVertices
    const positions = this.#mesh.geometry.positions
    if (!weight) {
      const from = intArray[offset + 2]!
      positions.forEach((_, at) => positions[at] = floatArray[from + at]! + (deformed[at] ?? 0))
    }
    else {
      let value = intArray[weight.offset + 1]!
      let link = weight.offset + 2 + bones.length
      let change = 0
      for (let at = 0; at < positions.length; at += 2) {
        let [x, y] = [0, 0]
        for (let links = intArray[link++]!; links > 0; links--) {
          const { a, b, c, d, tx, ty } = bones[intArray[link++]!]!.globalTransformMatrix
          const share = floatArray[value++]!
          const fromX = floatArray[value++]! + (deformed[change++] ?? 0)
          const fromY = floatArray[value++]! + (deformed[change++] ?? 0)
          x += (a * fromX + c * fromY + tx) * share
          y += (b * fromX + d * fromY + ty) * share
        }
        positions[at] = x
        positions[at + 1] = y
      }
    }
    this.#mesh.geometry.getBuffer('aPosition').update()
  }

  _updateGlueMesh() {}

  protected _updateTransform() {
    const { a, b, c, d, tx, ty } = this.globalTransformMatrix
    const mesh = this.#mesh
    const across = Math.hypot(a, b)
    mesh.position.set(tx, ty)
    mesh.rotation = Math.atan2(b, a)
    mesh.scale.set(across, (a * d - b * c) / across)
  }

  protected _identityTransform() {
    this.#mesh.position.set(0)
    this.#mesh.rotation = 0
    this.#mesh.scale.set(1)
  }
}

/** Holds the data of armatures and builds displays from them. */
export class SkeletonFactory extends BaseFactory {
  constructor() {
    super()
    this._dragonBones = new DragonBones(silent)
  }

  /** Takes an armature with its atlas, both as parsed JSON, and the atlas's picture. */
  add(armature: object, atlas: object, picture: Texture) {
    this.parseDragonBonesData(armature)
    this.parseTextureAtlasData(atlas, picture)
  }

  build(armature: string): Skeleton | undefined {
    return this.getDragonBonesData(armature) ? this.buildArmature(armature)?.display : undefined
  }

  protected _buildTextureAtlasData(data: Atlas | null, picture: Texture | null) {
    if (!data)
      return BaseObject.borrowObject(Atlas)
    for (const region of Object.values(data.textures) as unknown as Region[]) {
      const { x, y, width, height } = region.region
      region.picture = picture ? new Texture({ source: picture.source, frame: new Rectangle(x, y, width, height) }) : Texture.EMPTY
    }
    return data
  }

  protected _buildArmature({ armature: data }: BuildArmaturePackage) {
    const armature = BaseObject.borrowObject(Armature)
    const skeleton = new Skeleton()
    skeleton.armature = armature
    armature.init(data, proxy, skeleton, this._dragonBones)
    return armature
  }

  // The runtime's type declarations name the third argument wrongly, here and in `init`.
  protected _buildSlot(_: BuildArmaturePackage, data: SlotData, armature: unknown) {
    const slot = BaseObject.borrowObject(Part)
    const mesh = new Mesh({ geometry: new MeshGeometry({ positions: new Float32Array(8) }), texture: Texture.EMPTY })
    slot.init(data, armature as DisplayData[], mesh, mesh)
    return slot
  }
}
