/*
 * Lays out radar chart labels for several axis counts with a fake canvas context, then checks the
 * resulting boxes against the chart edges, the free corner and each other.
 */
import { expect, it } from 'vitest'
import { placeAxisLabels } from './axisLabels'
import { posterRadarStyle } from './chartStyle'

/**
 * Each character is as wide as the font size, read from `font`, so the font must be set before
 * measuring.
 */
const context = { font: '', measureText: (text: string) => ({ width: text.length * Number.parseFloat(/[\d.]+(?=px)/.exec(context.font)![0]) }) } as CanvasRenderingContext2D

it.each([3, 6, 9, 12, 15, 18, 21, 24])('places %i labels inside the chart, so that none overlap or cover the QR code', (count) => {
  // There is only one wording, so labels that don't fit can only get a smaller font.
  const texts = Array.from({ length: count }, (_, index) => ['加减综合'.slice(index % 3), '正确率：90%'])
  const { width, height, freeCornerTop } = posterRadarStyle
  const boxes = placeAxisLabels(context, [texts], 70, posterRadarStyle).map(({ x, y, halfWidth, halfHeight }) =>
    ({ left: x - halfWidth, right: x + halfWidth, top: y - halfHeight, bottom: y + halfHeight }))

  const tolerance = 0.001
  expect(boxes).toHaveLength(count)
  for (const [index, box] of boxes.entries()) {
    expect(Math.min(box.left, box.top, width - box.right, height - box.bottom)).toBeGreaterThan(-tolerance)
    // Excludes the top label and, for even counts, the bottom one: with 6 labels, only 1 and 2 are
    // left.
    const isInLeftColumn = index > 0 && index * 2 < count
    if (isInLeftColumn)
      expect(box.bottom).toBeLessThan(freeCornerTop! + tolerance)
    for (const other of boxes.slice(index + 1)) {
      const overlapWidth = Math.min(box.right, other.right) - Math.max(box.left, other.left)
      const overlapHeight = Math.min(box.bottom, other.bottom) - Math.max(box.top, other.top)
      // Boxes overlap only if both values are positive. Touching edges are allowed.
      expect(Math.min(overlapWidth, overlapHeight)).toBeLessThan(tolerance)
    }
  }
})
