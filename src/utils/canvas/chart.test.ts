import { expect, it, vi } from 'vitest'
import { palette } from '@/config/palette'
import { drawAccuracyChart, findChartRowAtPoint } from './chart'
import { posterRadarStyle } from './chartStyle'

it('draws the label and the accuracy of each task on the same axis of a radar chart', () => {
  type Point = [x: number, y: number]
  vi.stubGlobal('Path2D', class {
    corners: Point[] = []
    lineTo = (...corner: Point) => this.corners.push(corner)
    closePath() {}
  })
  const resultCorners: Point[] = []
  const labels: { text: string, position: Point }[] = []
  const context = {
    fillStyle: '',
    fill: ({ corners }: { corners: Point[] }) => context.fillStyle === palette.chosen && resultCorners.push(...corners),
    stroke() {},
    measureText: (text: string) => ({ width: 5 * text.length }),
    fillText: (text: string, ...position: Point) => labels.push({ text, position }),
  }
  const rows = [['一', '60'], ['二', '0'], ['三', '100'], ['四', '20'], ['五', '80']].map(([label, value]) => ({ label: label!, value: value! }))
  drawAccuracyChart(context as unknown as CanvasRenderingContext2D, rows, posterRadarStyle)

  const [centreX, centreY] = [posterRadarStyle.width / 2, posterRadarStyle.height / 2]
  const getDistance = ([x, y]: Point) => Math.hypot(x - centreX, y - centreY)
  /** Returns the task whose axis points from the centre towards a point. */
  const findTask = ([x, y]: Point) => {
    const scale = 10 / getDistance([x, y])
    return findChartRowAtPoint(rows, posterRadarStyle, centreX + (x - centreX) * scale, centreY + (y - centreY) * scale)!.label
  }
  const corners = resultCorners.sort((first, second) => getDistance(first) - getDistance(second))
  expect(corners.map(findTask).join('')).toBe('二四一五三')
  const names = labels.filter(({ text }) => text.length === 1)
  expect(names.map(({ position }) => findTask(position))).toEqual(names.map(({ text }) => text))
  expect(names).toHaveLength(5)
})
