import { roomWidth } from './plan'

export interface Grid {
  perRow: number
  /** Free on both sides, and above. */
  left: number
  top: number
}

const gap = 30

/** The middle and the size of a cell, counted from 0 row by row. `aspect` is its height to its width. */
export function cell(at: number, { perRow, left, top }: Grid, aspect = 1) {
  const pitch = (roomWidth - 2 * left) / perRow
  const width = pitch - gap
  const height = width * aspect
  return {
    x: left + width / 2 + at % perRow * pitch,
    y: top + height / 2 + Math.floor(at / perRow) * (height + gap),
    width,
  }
}
