/**
 * Every picture of the product, by the path from which the screens load it.
 * To add one: draw it in the file of its subject as `'path/name.png': drawing(width, height, parts)`; a new file is
 * added to the list below; `npx tsx art/pictures/sheet.ts name` shows the result.
 */
import type { Work } from '../work'
import type { Drawing } from './kit/drawing'
import { backgrounds } from './backgrounds'
import { render, svg } from './kit/drawing'
import { seasons } from './seasons'

export const drawings: Record<string, Drawing> = {
  ...seasons,
  ...backgrounds,
}

export async function pictures(): Promise<Work[]> {
  return Object.entries(drawings).map(([file, drawing]) => {
    const source = svg(drawing)
    return { file, source: `${render}${source}`, make: () => render(source, file) }
  })
}
