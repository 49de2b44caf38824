import type { Scene } from './scene'
import { Buffer } from 'node:buffer'
import sharp from 'sharp'
import { describe, expect, it } from 'vitest'
import { svg } from '../kit/drawing'
import { draw, placesOf, side } from './scene'
import { scenes } from './scenes'

const points = (scene: Scene, look: 'usual' | 'changed') => sharp(Buffer.from(svg(draw(scene, look)))).removeAlpha().raw().toBuffer()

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
    const [usual, changed] = await Promise.all([points(scene, 'usual'), points(scene, 'changed')])
    const seen = places.map(() => 0)
    const astray: string[] = []
    for (let at = 0; at < side * side; at++) {
      const apart = Math.max(...[0, 1, 2].map(channel => Math.abs(usual[3 * at + channel]! - changed[3 * at + channel]!)))
      if (apart < 4)
        continue
      const [x, y] = [at % side, Math.floor(at / side)]
      const place = places.findIndex(place => x >= place.x && x < place.x + place.width && y >= place.y && y < place.y + place.height)
      if (place < 0)
        astray.push(`${x}, ${y}`)
      else if (apart > 40)
        seen[place]!++
    }
    expect(astray.slice(0, 5)).toEqual([])
    expect(Math.min(...seen), `points that differ: ${seen.join(', ')}`).toBeGreaterThan(300)
  })
})
