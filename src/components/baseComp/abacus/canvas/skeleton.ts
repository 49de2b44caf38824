/**
 * Displays skeletal animations in the DragonBones format with PixiJS. The DragonBones runtime calculates the positions
 * of the bones, and this module draws each slot (a part of the picture) as a mesh.
 */
import type { BuildArmaturePackage, DisplayData, IArmatureProxy, SlotData } from '@cocos/dragonbones-js'
import type { DestroyOptions } from 'pixi.js'
import { Armature, BaseFactory, BaseObject, DragonBones, Slot, TextureAtlasData, TextureData } from '@cocos/dragonbones-js'
import { Container, Mesh, MeshGeometry, Rectangle, Texture } from 'pixi.js'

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
  armature!: Armature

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

class PixiAtlas extends TextureAtlasData {
  /** The runtime identifies a class by this text when it reuses objects. Each class needs a different text. */
  static override toString = () => '[class PixiAtlas]'

  createTexture() {
    return BaseObject.borrowObject(PixiRegion)
  }
}

class PixiRegion extends TextureData {
  static override toString = () => '[class PixiRegion]'
  picture = Texture.EMPTY
}

class PixiSlot extends Slot {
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

  // These methods do nothing, because a slot always uses the same mesh, even if its picture changes.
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

  /** Gives the mesh the current picture and its shape: triangles from the animation file, or a plain rectangle. */
  protected _updateFrame() {
    const region = this._textureData as PixiRegion | null
    this.#mesh.visible = !!region
    if (!region)
      return
    this.#mesh.texture = region.picture
    const vertices = this._deformVertices?.verticesData
    if (vertices) {
      // Vertices with bone weights are calculated in armature coordinates, so the mesh itself must not be moved.
      if (vertices.weight)
        this._identityTransform()
      const { offset, data: { intArray, floatArray } } = vertices
      const [vertexCount = 0, triangleCount = 0, positionsStart = 0] = intArray.subarray(offset)
      const uvsStart = positionsStart + vertexCount * 2
      this.#mesh.geometry = new MeshGeometry({
        positions: floatArray.slice(positionsStart, uvsStart),
        uvs: floatArray.slice(uvsStart, uvsStart + vertexCount * 2),
        indices: Uint32Array.from(intArray.subarray(offset + 4, offset + 4 + triangleCount * 3)),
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

  /** Updates the vertex positions after the bones have moved. A vertex can depend on several bones. */
  protected _updateMesh() {
    const { bones, vertices: deformation, verticesData: { offset, data: { intArray, floatArray }, weight } } = this._deformVertices
    const positions = this.#mesh.geometry.positions
    if (!weight) {
      const positionsStart = intArray[offset + 2]!
      positions.forEach((_, index) => positions[index] = floatArray[positionsStart + index]! + (deformation[index] ?? 0))
    }
    else {
      let floatIndex = intArray[weight.offset + 1]!
      let intIndex = weight.offset + 2 + bones.length
      let deformationIndex = 0
      for (let index = 0; index < positions.length; index += 2) {
        let [x, y] = [0, 0]
        for (let bonesLeft = intArray[intIndex++]!; bonesLeft > 0; bonesLeft--) {
          const { a, b, c, d, tx, ty } = bones[intArray[intIndex++]!]!.globalTransformMatrix
          const boneWeight = floatArray[floatIndex++]!
          const boneX = floatArray[floatIndex++]! + (deformation[deformationIndex++] ?? 0)
          const boneY = floatArray[floatIndex++]! + (deformation[deformationIndex++] ?? 0)
          x += (a * boneX + c * boneY + tx) * boneWeight
          y += (b * boneX + d * boneY + ty) * boneWeight
        }
        positions[index] = x
        positions[index + 1] = y
      }
    }
    this.#mesh.geometry.getBuffer('aPosition').update()
  }

  _updateGlueMesh() {}

  protected _updateTransform() {
    const { a, b, c, d, tx, ty } = this.globalTransformMatrix
    const mesh = this.#mesh
    const scaleX = Math.hypot(a, b)
    mesh.position.set(tx, ty)
    mesh.rotation = Math.atan2(b, a)
    mesh.scale.set(scaleX, (a * d - b * c) / scaleX)
  }

  protected _identityTransform() {
    this.#mesh.position.set(0)
    this.#mesh.rotation = 0
    this.#mesh.scale.set(1)
  }
}

/** Stores the data of armatures, and creates a `Skeleton` to display one of them. */
export class SkeletonFactory extends BaseFactory {
  constructor() {
    super()
    this._dragonBones = new DragonBones(noEvents)
  }

  /** Adds the data of an armature: its bones and its texture atlas as parsed JSON, and the picture of the atlas. */
  addArmature(armature: object, atlas: object, picture: Texture) {
    this.parseDragonBonesData(armature)
    this.parseTextureAtlasData(atlas, picture)
  }

  /** Returns undefined if the armature's data wasn't added. */
  createSkeleton(armature: string): Skeleton | undefined {
    return this.getDragonBonesData(armature) ? this.buildArmature(armature)?.display : undefined
  }

  protected _buildTextureAtlasData(data: PixiAtlas | null, picture: Texture | null) {
    if (!data)
      return BaseObject.borrowObject(PixiAtlas)
    for (const region of Object.values(data.textures) as unknown as PixiRegion[]) {
      const { x, y, width, height } = region.region
      region.picture = picture ? new Texture({ source: picture.source, frame: new Rectangle(x, y, width, height) }) : Texture.EMPTY
    }
    return data
  }

  protected _buildArmature({ armature: data }: BuildArmaturePackage) {
    const armature = BaseObject.borrowObject(Armature)
    const skeleton = new Skeleton()
    skeleton.armature = armature
    armature.init(data, armatureProxy, skeleton, this._dragonBones)
    return armature
  }

  // The runtime passes the armature as the third argument. Its type declarations are wrong, here and for `init`.
  protected _buildSlot(_: BuildArmaturePackage, data: SlotData, armature: unknown) {
    const slot = BaseObject.borrowObject(PixiSlot)
    const mesh = new Mesh({ geometry: new MeshGeometry({ positions: new Float32Array(8) }), texture: Texture.EMPTY })
    slot.init(data, armature as DisplayData[], mesh, mesh)
    return slot
  }
}
