/*
 * Checks the convex hull on a small point set, and then each registered scene twice: by the
 * geometry of its areas alone, and by comparing its two pictures pixel by pixel. The pixel check
 * gives a pixel to the first area that contains it, so its counts are only meaningful while the
 * geometry check finds no overlap.
 */
import { describe, expect, it } from 'vitest'
import { getColourDifferencePerPixel, getOutlineAroundPoints, visibleColourDifference } from './pictureDifferences'
import { drawScene, getSceneDifferences, sceneSize } from './scene'
import { scenes } from './scenes'

it('returns the corners of the outline around a group of points', () => {
  // The points are sorted by y and then by x, as the function requires. [1, 1] lies on the
  // straight line from [2, 0] to [0, 2], so it is no corner.
  const cross = [[2, 0], [1, 1], [2, 1], [3, 1], [0, 2], [1, 2], [2, 2], [3, 2], [4, 2], [1, 3], [2, 3], [3, 3], [2, 4]] as const
  expect(getOutlineAroundPoints(cross)).toEqual([[2, 0], [4, 2], [2, 4], [0, 2]])
})

describe.each(Object.entries(scenes))('the scene "%s"', (_, scene) => {
  const areas = getSceneDifferences(scene)

  it('has ten differences that are large enough for a finger and don\'t overlap', () => {
    expect(areas).toHaveLength(10)
    for (const [i, area] of areas.entries()) {
      expect(area.x >= 0 && area.y >= 0 && area.x + area.width <= sceneSize && area.y + area.height <= sceneSize, `difference ${i + 1} is inside the picture`).toBe(true)
      expect(Math.min(area.width, area.height), `the size of difference ${i + 1}`).toBeGreaterThanOrEqual(50)
      // Comparing only with earlier areas (j < i) checks each pair once. Without an overlap the
      // index is -1, so the value below is 0.
      const overlappingIndex = areas.findIndex((other, j) => j < i && area.x < other.x + other.width && other.x < area.x + area.width && area.y < other.y + other.height && other.y < area.y + area.height)
      expect(overlappingIndex + 1, `the difference that overlaps with difference ${i + 1}`).toBe(0)
    }
  })

  it('changes visibly in each of the ten areas, and nowhere else', async () => {
    const colourDifferences = await getColourDifferencePerPixel(drawScene(scene, 'original'), drawScene(scene, 'changed'))
    const visiblePixelCounts = areas.map(() => 0)
    const pixelsOutside: string[] = []
    for (const [pixelIndex, colourDifference] of colourDifferences.entries()) {
      // Differences of 1 to 3 are tolerated everywhere, but from 4 on, a pixel outside the areas
      // fails the test.
      if (colourDifference < 4)
        continue
      const [x, y] = [pixelIndex % sceneSize, Math.floor(pixelIndex / sceneSize)]
      const areaIndex = areas.findIndex(area => x >= area.x && x < area.x + area.width && y >= area.y && y < area.y + area.height)
      if (areaIndex < 0)
        pixelsOutside.push(`${x}, ${y}`)
      else if (colourDifference > visibleColourDifference)
        visiblePixelCounts[areaIndex]!++
    }
    expect(pixelsOutside.slice(0, 5)).toEqual([])
    expect(Math.min(...visiblePixelCounts), `visible pixels in each area: ${visiblePixelCounts.join(', ')}`).toBeGreaterThan(300)
  })
})
