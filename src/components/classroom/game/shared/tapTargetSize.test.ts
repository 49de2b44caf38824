/*
 * Tests the size limit for enlarged tap targets with random rooms and one fixed pair. Each round
 * places areas that don't overlap, enlarges them as far as the limit allows and compares all pairs
 * again.
 */
import { expect, it } from 'vitest'
import { randomInt } from '@/utils/random'
import { getMaxTapTargetSize } from './tapTargetSize'

type Area = Parameters<typeof getMaxTapTargetSize>[0]
const overlap = (one: Area, two: Area) => 2 * Math.abs(one.x - two.x) < one.width + two.width && 2 * Math.abs(one.y - two.y) < one.height + two.height

it('enlarges small tap targets for a finger, but never so much that two of them overlap', () => {
  let enlargedCount = 0
  for (let round = 0; round < 500; round++) {
    const areas: Area[] = []
    for (let attempt = 0; attempt < 20; attempt++) {
      const area = { x: randomInt(0, 800), y: randomInt(0, 800), width: randomInt(20, 200), height: randomInt(20, 200) }
      // The limit can only keep areas apart that were apart before, so an overlapping candidate is
      // dropped.
      if (!areas.some(other => overlap(area, other)))
        areas.push(area)
    }
    const fingerSize = randomInt(40, 200)
    const enlargedAreas = areas.map((area) => {
      const minSize = Math.min(fingerSize, getMaxTapTargetSize(area, areas))
      return { ...area, width: Math.max(area.width, minSize), height: Math.max(area.height, minSize) }
    })
    // Without this count, the test would also pass if the limit were so low that nothing grew.
    enlargedCount += enlargedAreas.filter(({ width }, index) => width > areas[index]!.width).length
    enlargedAreas.forEach((area, index) => expect(enlargedAreas.slice(index + 1).filter(other => overlap(area, other))).toEqual([]))
  }
  expect(enlargedCount).toBeGreaterThan(500)
  // The horizontal gap of 30 is larger than the vertical gap of 0, so the result is min(50, 2 * 50
  // - 20) = 50.
  expect(getMaxTapTargetSize({ x: 100, y: 100, width: 20, height: 20 }, [{ x: 150, y: 120, width: 20, height: 20 }])).toBe(50)
})
