/**
 * The meshes of skeletal animations. The DragonBones runtime packs the data of all meshes into two long arrays, one
 * with integers and one with floats. Only this module reads these arrays.
 */
import type { DeformVertices } from '@cocos/dragonbones-js'
import { BinaryOffset } from '@cocos/dragonbones-js'
import { MeshGeometry } from 'pixi.js'

type PackedMesh = DeformVertices['verticesData']

/** Returns the parts of the packed arrays that belong to one mesh. `positions` are the positions without animation. */
function readMesh({ offset, data: { intArray, floatArray } }: PackedMesh) {
  const coordinateCount = intArray[offset + BinaryOffset.MeshVertexCount]! * 2
  const indexCount = intArray[offset + BinaryOffset.MeshTriangleCount]! * 3
  const positionsStart = intArray[offset + BinaryOffset.MeshFloatOffset]!
  const uvsStart = positionsStart + coordinateCount
  const indicesStart = offset + BinaryOffset.MeshVertexIndices
  return {
    positions: floatArray.subarray(positionsStart, uvsStart),
    uvs: floatArray.subarray(uvsStart, uvsStart + coordinateCount),
    indices: intArray.subarray(indicesStart, indicesStart + indexCount),
  }
}

export function createMeshGeometry(packedMesh: PackedMesh): MeshGeometry {
  const { positions, uvs, indices } = readMesh(packedMesh)
  return new MeshGeometry({ positions: positions.slice(), uvs: uvs.slice(), indices: Uint32Array.from(indices) })
}

export function createRectangleGeometry(left: number, top: number, width: number, height: number): MeshGeometry {
  const right = left + width
  const bottom = top + height
  return new MeshGeometry({
    positions: new Float32Array([left, top, right, top, right, bottom, left, bottom]),
    uvs: new Float32Array([0, 0, 1, 0, 1, 1, 0, 1]),
    indices: new Uint32Array([0, 1, 2, 0, 2, 3]),
  })
}

/** Returns the current x and y positions of all vertices: x of the first vertex, y of the first vertex, and so on. */
export function calculateVertexPositions(mesh: DeformVertices): ArrayLike<number> {
  const { positions } = readMesh(mesh.verticesData)
  if (mesh.verticesData.weight)
    return calculateWeightedPositions(mesh, positions.length / 2)
  return positions.map((coordinate, index) => coordinate + mesh.vertices[index]!)
}

/** Returns a function that reads the next value at each call, beginning at the index `start`. */
function createReader(values: ArrayLike<number>, start = 0): () => number {
  let index = start
  return () => values[index++]!
}

/**
 * Calculates the positions of vertices that depend on several bones, with a different weight for each bone. All values
 * are stored in the order in which this function needs them, so it simply reads one after the other.
 */
function calculateWeightedPositions(mesh: DeformVertices, vertexCount: number): number[] {
  const { bones, vertices: deformation, verticesData: { weight, data: { intArray, floatArray } } } = mesh
  const readInteger = createReader(intArray, weight.offset + BinaryOffset.WeigthBoneIndices + bones.length)
  const readFloat = createReader(floatArray, intArray[weight.offset + BinaryOffset.WeigthFloatOffset])
  const readDeformation = createReader(deformation)

  const positions: number[] = []
  for (let vertex = 0; vertex < vertexCount; vertex++) {
    let x = 0
    let y = 0
    const boneCount = readInteger()
    for (let count = 0; count < boneCount; count++) {
      const { a, b, c, d, tx, ty } = bones[readInteger()]!.globalTransformMatrix
      const boneWeight = readFloat()
      // Position of the vertex relative to this bone.
      const boneX = readFloat() + readDeformation()
      const boneY = readFloat() + readDeformation()
      x += (a * boneX + c * boneY + tx) * boneWeight
      y += (b * boneX + d * boneY + ty) * boneWeight
    }
    positions.push(x, y)
  }
  return positions
}
