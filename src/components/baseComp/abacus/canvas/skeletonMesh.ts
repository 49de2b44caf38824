/**
 * The meshes of skeletal animations. The DragonBones runtime packs the data of all meshes into two long arrays, one with
 * integers and one with floats. Only this module reads these arrays.
 */
import type { Bone, DeformVertices } from '@cocos/dragonbones-js'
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
  return positions.map((coordinate, index) => coordinate + (mesh.vertices[index] ?? 0))
}

/** Calculates the positions of vertices that depend on several bones, with a different weight for each bone. */
function calculateWeightedPositions(mesh: DeformVertices, vertexCount: number): number[] {
  const { vertices: deformation, verticesData: { weight, data: { intArray, floatArray } } } = mesh
  const floatStart = intArray[weight.offset + BinaryOffset.WeigthFloatOffset]!
  const positions = Array.from({ length: 2 * vertexCount }, () => 0)
  for (const [index, { vertex, bone }] of listBonesOfVertices(mesh, vertexCount).entries()) {
    const floatIndex = floatStart + 3 * index
    const boneWeight = floatArray[floatIndex]!
    // Position of the vertex relative to this bone.
    const x = floatArray[floatIndex + 1]! + (deformation[2 * index] ?? 0)
    const y = floatArray[floatIndex + 2]! + (deformation[2 * index + 1] ?? 0)
    const { a, b, c, d, tx, ty } = bone.globalTransformMatrix
    positions[2 * vertex]! += (a * x + c * y + tx) * boneWeight
    positions[2 * vertex + 1]! += (b * x + d * y + ty) * boneWeight
  }
  return positions
}

/** Lists the bones of the first vertex, then the bones of the second vertex, and so on. */
function listBonesOfVertices({ bones, verticesData }: DeformVertices, vertexCount: number): { vertex: number, bone: Bone }[] {
  const { weight, data: { intArray } } = verticesData
  const bonesOfVertices: { vertex: number, bone: Bone }[] = []
  // For each vertex, `intArray` contains the number of its bones, and then their indexes.
  let countIndex = weight.offset + BinaryOffset.WeigthBoneIndices + bones.length
  for (let vertex = 0; vertex < vertexCount; vertex++) {
    const nextCountIndex = countIndex + 1 + intArray[countIndex]!
    for (const boneIndex of intArray.subarray(countIndex + 1, nextCountIndex))
      bonesOfVertices.push({ vertex, bone: bones[boneIndex]! })
    countIndex = nextCountIndex
  }
  return bonesOfVertices
}
