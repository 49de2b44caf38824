import { expect, it } from 'vitest'
import { randomInt } from '@/utils/random'
import { reachOf } from './reach'

type Place = Parameters<typeof reachOf>[0]
const touch = (one: Place, two: Place) => 2 * Math.abs(one.x - two.x) < one.width + two.width && 2 * Math.abs(one.y - two.y) < one.height + two.height

it('lets small places grow for a finger until they meet, never over each other', () => {
  let grown = 0
  for (let round = 0; round < 500; round++) {
    const places: Place[] = []
    for (let tried = 0; tried < 20; tried++) {
      const place = { x: randomInt(0, 800), y: randomInt(0, 800), width: randomInt(20, 200), height: randomInt(20, 200) }
      if (!places.some(other => touch(place, other)))
        places.push(place)
    }
    const finger = randomInt(40, 200)
    const areas = places.map((place) => {
      const least = Math.min(finger, reachOf(place, places))
      return { ...place, width: Math.max(place.width, least), height: Math.max(place.height, least) }
    })
    grown += areas.filter(({ width }, at) => width > places[at]!.width).length
    areas.forEach((area, at) => expect(areas.slice(at + 1).filter(other => touch(area, other))).toEqual([]))
  }
  expect(grown).toBeGreaterThan(500)
  expect(reachOf({ x: 100, y: 100, width: 20, height: 20 }, [{ x: 150, y: 120, width: 20, height: 20 }])).toBe(50)
})
