/**
 * Every picture of the product, by the path from which the screens load it.
 *
 * To add one, write `'path/name.png': drawing(width, height, parts)` into the table of its subject, with parts from
 * `kit/`: `solid(path, colour)` paints a body, `lettering(text, x, baseline, size)` gives text as an outline, `at()`
 * puts things to their place. `npx tsx art/pictures/sheet.ts name` shows the result. A new file joins the list below.
 */
import type { Work } from '../work'
import type { Drawing } from './kit/drawing'
import { Buffer } from 'node:buffer'
import { applications } from './applications'
import { backgrounds } from './backgrounds'
import { beads } from './beads'
import { controls } from './controls'
import { findlaw } from './findlaw'
import { fisherman } from './fisherman'
import { flop } from './flop'
import { gameCards } from './gameCards'
import { games } from './games'
import { graphicscode } from './graphicscode'
import { heads } from './heads'
import { render, settings, svg } from './kit/drawing'
import { lollipop } from './lollipop'
import { magicmirror } from './magicmirror'
import { menus } from './menus'
import { plates } from './plates'
import { results } from './results'
import { schulte } from './schulte'
import { seasons } from './seasons'
import { sharing } from './sharing'
import { shop } from './shop'
import { signInGrounds } from './signIn'
import { videogame } from './videogame'

/** A text stands for itself, such as the list of an atlas. */
export const drawings: Record<string, Drawing | string> = {
  ...seasons,
  ...backgrounds,
  ...signInGrounds,
  ...beads,
  ...controls,
  ...menus,
  ...applications,
  ...games,
  ...gameCards,
  ...findlaw,
  ...fisherman,
  ...flop,
  ...graphicscode,
  ...lollipop,
  ...magicmirror,
  ...schulte,
  ...shop,
  ...videogame,
  ...heads,
  ...plates,
  ...results,
  ...sharing,
}

export async function pictures(): Promise<Work[]> {
  return Object.entries(drawings).map(([file, drawing]) => {
    if (typeof drawing === 'string')
      return { file, source: drawing, make: async () => Buffer.from(drawing) }
    const source = svg(drawing)
    return { file, source: JSON.stringify(settings) + source, make: () => render(source, file) }
  })
}
