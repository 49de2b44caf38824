import { describe, expect, it } from 'vitest'
import { around, differences, plain } from './outline'
import { draw, placesOf, side } from './scene'
import { scenes } from './scenes'

it('lays an outline around what differs', () => {
  const cross = [[2, 0], [1, 1], [2, 1], [3, 1], [0, 2], [1, 2], [2, 2], [3, 2], [4, 2], [1, 3], [2, 3], [3, 3], [2, 4]] as const
  expect(around(cross)).toEqual([[2, 0], [4, 2], [2, 4], [0, 2]])
})

describe.each(Object.entries(scenes))('%s', (_, scene) => {
  const places = placesOf(scene)

  it('has ten places that a finger can tell apart', () => {
    expect(places).toHaveLength(10)
    for (const [i, one] of places.entries()) {
      expect(one.x >= 0 && one.y >= 0 && one.x + one.width <= side && one.y + one.height <= side, `place ${i + 1} lies inside`).toBe(true)
      expect(Math.min(one.width, one.height), `the size of place ${i + 1}`).toBeGreaterThanOrEqual(50)
      const touched = places.findIndex((other, j) => j < i && one.x < other.x + other.width && other.x < one.x + one.width && one.y < other.y + other.height && other.y < one.y + one.height)
      expect(touched + 1, `the place that place ${i + 1} touches`).toBe(0)
    }
  })

  it('differs in each of them plainly, and nowhere else', async () => {
    const differs = await differences(draw(scene, 'usual'), draw(scene, 'changed'))
    const seen = places.map(() => 0)
    const astray: string[] = []
    for (const [at, apart] of differs.entries()) {
      if (apart < 4)
        continue
      const [x, y] = [at % side, Math.floor(at / side)]
      const place = places.findIndex(place => x >= place.x && x < place.x + place.width && y >= place.y && y < place.y + place.height)
      if (place < 0)
        astray.push(`${x}, ${y}`)
      else if (apart > plain)
        seen[place]!++
    }
    expect(astray.slice(0, 5)).toEqual([])
    expect(Math.min(...seen), `points that differ: ${seen.join(', ')}`).toBeGreaterThan(300)
  })
})
