import type { DisplayData, SlotData } from '@cocos/dragonbones-js'
import type { Container } from 'pixi.js'
import type { SlotPicture } from './skeletonPictures'
import { BaseObject, Slot } from '@cocos/dragonbones-js'
import { Mesh, Texture } from 'pixi.js'
import { calculateVertexPositions, createMeshGeometry, createRectangleGeometry } from './skeletonMesh'

/**
 * Draws one slot (a part of the skeleton, such as a finger) as a mesh. The DragonBones runtime calls these methods when
 * something has changed: `_updateFrame` for another picture, then `_updateMesh` or `_updateTransform` for moved bones.
 */
class SkeletonSlot extends Slot {
  /** The runtime identifies a class by this text when it reuses objects. Each class needs a different text. */
  static override toString = () => '[class SkeletonSlot]'

  get #mesh() {
    return this._rawDisplay as Mesh
  }

  get #skeleton() {
    return this._armature.display as Container
  }

  protected _addDisplay() {
    this.#skeleton.addChild(this.#mesh)
  }

  /** Gives the mesh its current picture and shape: triangles from the animation file, or a plain rectangle. */
  protected _updateFrame() {
    const picture = this._textureData as SlotPicture | null
    this.#mesh.visible = !!picture
    if (!picture)
      return
    this.#mesh.texture = picture.texture
    const packedMesh = this._deformVertices?.verticesData
    if (!packedMesh) {
      const scale = picture.parent.scale * this._armature.armatureData.scale
      const { width, height } = picture.region
      this.#mesh.geometry = createRectangleGeometry(-this._pivotX, -this._pivotY, width * scale, height * scale)
      return
    }
    this.#mesh.geometry = createMeshGeometry(packedMesh)
    // Makes the runtime call `_updateMesh` next.
    this._deformVertices.verticesDirty = true
    // Vertices with bone weights are calculated in armature coordinates, so the mesh itself must not be moved.
    if (packedMesh.weight)
      this._identityTransform()
  }

  protected _updateZOrder() {
    this.#skeleton.setChildIndex(this.#mesh, Math.min(this._zOrder, this.#skeleton.children.length - 1))
  }

  _updateVisible() {
    this.#mesh.visible = this._parent.visible && this._visible
  }

  protected _updateColor() {
    this.#mesh.alpha = this._colorTransform.alphaMultiplier
  }

  /** Updates the vertex positions after the bones have moved. */
  protected _updateMesh() {
    const { geometry } = this.#mesh
    geometry.positions.set(calculateVertexPositions(this._deformVertices))
    geometry.getBuffer('aPosition').update()
  }

  /** Moves the whole mesh. Not called for vertices with bone weights. */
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
}

/** Creates a slot with an empty mesh. `armature` is an `Armature`, but the runtime's type declarations are wrong. */
export function createSlot(data: SlotData, armature: unknown): Slot {
  const slot = BaseObject.borrowObject(SkeletonSlot)
  const mesh = new Mesh({ geometry: createRectangleGeometry(0, 0, 0, 0), texture: Texture.EMPTY })
  slot.init(data, armature as DisplayData[], mesh, mesh)
  return slot
}
