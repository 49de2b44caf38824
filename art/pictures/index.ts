/**
 * Every picture of the product, by the path from which the screens load it.
 *
 * To add one, write `'path/name.png': drawing(width, height, parts)` into the table of its subject, with parts from
 * `kit/`: `solid(path, colour)` paints a body, `lettering(text, x, baseline, size)` gives text as an outline, `at()`
 * puts things to their place. `npx tsx art/pictures/sheet.ts name` shows the result. A new file joins the list below,
 * those of the games by themselves.
 */
import type { Work } from '../work'
import type { Drawing, Made } from './kit/drawing'
import { Buffer } from 'node:buffer'
import { applications } from './applications'
import { backgrounds } from './backgrounds'
import { beads } from './beads'
import { controls } from './controls'
import { gameCards } from './gameCards'
import { heads } from './heads'
import { render, settings, svg } from './kit/drawing'
import { menus } from './menus'
import { checkGames, gamePictures } from './ofGames'
import { plates } from './plates'
import { results } from './results'
import { seasons } from './seasons'
import { sharing } from './sharing'
import { signInGrounds } from './signIn'
import { tiles } from './tiles'

/** A text stands for itself, such as the list of an atlas. */
export const drawings: Record<string, Drawing | Made | string> = {
  ...seasons,
  ...backgrounds,
  ...signInGrounds,
  ...beads,
  ...controls,
  ...menus,
  ...applications,
  ...tiles,
  ...await gamePictures(),
  ...gameCards,
  ...heads,
  ...plates,
  ...results,
  ...sharing,
}

export async function pictures(): Promise<Work[]> {
  await checkGames(drawings)
  return Object.entries(drawings).map(([file, drawing]) => {
    if (typeof drawing === 'string')
      return { file, source: drawing, make: async () => Buffer.from(drawing) }
    if ('make' in drawing)
      return { file, ...drawing }
    const source = svg(drawing)
    return { file, source: JSON.stringify(settings) + source, make: () => render(source, file) }
  })
}
