/**
 * Displays skeletal animations in the DragonBones format with PixiJS. The DragonBones runtime calculates the positions
 * of the bones, and this module draws each slot (a part of the picture) as a mesh.
 */
import type { Bone, BuildArmaturePackage, DeformVertices, DisplayData, IArmatureProxy, SlotData } from '@cocos/dragonbones-js'
import type { DestroyOptions } from 'pixi.js'
import { Armature, BaseFactory, BaseObject, BinaryOffset, DragonBones, Slot, TextureAtlasData, TextureData } from '@cocos/dragonbones-js'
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

/**
 * Draws one slot as a mesh. The runtime calls these methods when something has changed: `_updateFrame` for another
 * picture, then `_updateMesh` or `_updateTransform` for moved bones.
 */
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

  // The animations of this application don't use these features.
  protected _updateBlendMode() {}
  _updateGlueMesh() {}

  protected _updateZOrder() {
    this.#skeleton.setChildIndex(this.#mesh, Math.min(this._zOrder, this.#skeleton.children.length - 1))
  }

  _updateVisible() {
    this.#mesh.visible = this._parent.visible && this._visible
  }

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
    if (!vertices) {
      const scale = region.parent.scale * this._armature.armatureData.scale
      const { width, height } = region.region
      this.#mesh.geometry = createRectangle(-this._pivotX, -this._pivotY, width * scale, height * scale)
      return
    }
    // Vertices with bone weights are calculated in armature coordinates, so the mesh itself must not be moved.
    if (vertices.weight)
      this._identityTransform()
    this.#mesh.geometry = createTriangles(vertices)
    this._deformVertices.verticesDirty = true
  }

  /** Updates the vertex positions after the bones have moved. */
  protected _updateMesh() {
    const { geometry } = this.#mesh
    const { positions } = geometry
    const isWeighted = !!this._deformVertices.verticesData.weight
    const calculate = isWeighted ? calculateWeightedPositions : calculatePositions
    positions.set(calculate(this._deformVertices, positions.length))
    geometry.getBuffer('aPosition').update()
  }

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

function createRectangle(left: number, top: number, width: number, height: number): MeshGeometry {
  const right = left + width
  const bottom = top + height
  return new MeshGeometry({
    positions: new Float32Array([left, top, right, top, right, bottom, left, bottom]),
    uvs: new Float32Array([0, 0, 1, 0, 1, 1, 0, 1]),
    indices: new Uint32Array([0, 1, 2, 0, 2, 3]),
  })
}

function createTriangles({ offset, data: { intArray, floatArray } }: DeformVertices['verticesData']): MeshGeometry {
  const coordinateCount = intArray[offset + BinaryOffset.MeshVertexCount]! * 2
  const indexCount = intArray[offset + BinaryOffset.MeshTriangleCount]! * 3
  const positionsStart = intArray[offset + BinaryOffset.MeshFloatOffset]!
  const uvsStart = positionsStart + coordinateCount
  const indicesStart = offset + BinaryOffset.MeshVertexIndices
  return new MeshGeometry({
    positions: floatArray.slice(positionsStart, uvsStart),
    uvs: floatArray.slice(uvsStart, uvsStart + coordinateCount),
    indices: Uint32Array.from(intArray.subarray(indicesStart, indicesStart + indexCount)),
  })
}

/** Returns the x and y positions of all vertices, for a mesh that moves with a single bone. */
function calculatePositions({ vertices: deformation, verticesData }: DeformVertices, coordinateCount: number): Float32Array {
  const { offset, data: { intArray, floatArray } } = verticesData
  const start = intArray[offset + BinaryOffset.MeshFloatOffset]!
  const positions = floatArray.slice(start, start + coordinateCount)
  return positions.map((coordinate, index) => coordinate + (deformation[index] ?? 0))
}

/** Returns the bones that move each vertex. */
function findBonesOfVertices({ bones, verticesData }: DeformVertices, vertexCount: number): Bone[][] {
  const { weight, data: { intArray } } = verticesData
  const bonesOfVertices: Bone[][] = []
  // For each vertex, `intArray` contains the number of its bones, and then their indexes.
  let countIndex = weight.offset + BinaryOffset.WeigthBoneIndices + bones.length
  while (bonesOfVertices.length < vertexCount) {
    const lastBone = countIndex + intArray[countIndex]!
    const vertexBones: Bone[] = []
    for (let index = countIndex + 1; index <= lastBone; index++)
      vertexBones.push(bones[intArray[index]!]!)
    bonesOfVertices.push(vertexBones)
    countIndex = lastBone + 1
  }
  return bonesOfVertices
}

/** Returns the x and y positions of all vertices, if each vertex can depend on several bones with different weights. */
function calculateWeightedPositions(deformVertices: DeformVertices, coordinateCount: number): number[] {
  const { vertices: deformation, verticesData: { weight, data: { intArray, floatArray } } } = deformVertices
  const floatStart = intArray[weight.offset + BinaryOffset.WeigthFloatOffset]!
  const positions: number[] = []
  // Counts the bones of all vertices. For each of them, `floatArray` contains the weight, x and y, and `deformation`
  // contains the changes of x and y.
  let entry = 0
  for (const vertexBones of findBonesOfVertices(deformVertices, coordinateCount / 2)) {
    let x = 0
    let y = 0
    for (const bone of vertexBones) {
      const { a, b, c, d, tx, ty } = bone.globalTransformMatrix
      const floatIndex = floatStart + 3 * entry
      const boneWeight = floatArray[floatIndex]!
      const boneX = floatArray[floatIndex + 1]! + (deformation[2 * entry] ?? 0)
      const boneY = floatArray[floatIndex + 2]! + (deformation[2 * entry + 1] ?? 0)
      x += (a * boneX + c * boneY + tx) * boneWeight
      y += (b * boneX + d * boneY + ty) * boneWeight
      entry++
    }
    positions.push(x, y)
  }
  return positions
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
