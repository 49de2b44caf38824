import { roomWidth } from './roomLayout'

export interface GridLayout {
  perRow: number
  /** Free space on the left and on the right of the grid. */
  left: number
  /** Free space above the grid. */
  top: number
}

/** Distance between two cells. */
const gap = 30

/**
 * Returns the centre and the width of a grid cell. The cells are counted from 0, row by row.
 * `heightToWidth` is the cell's height divided by its width.
 */
export function getGridCell(cellIndex: number, { perRow, left, top }: GridLayout, heightToWidth = 1): { x: number, y: number, width: number } {
  const columnWidth = (roomWidth - 2 * left) / perRow
  const width = columnWidth - gap
  const height = width * heightToWidth
  return {
    x: left + width / 2 + cellIndex % perRow * columnWidth,
    y: top + height / 2 + Math.floor(cellIndex / perRow) * (height + gap),
    width,
  }
}
