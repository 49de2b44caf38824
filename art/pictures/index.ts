/**
 * Collects all pictures of the application, by the path from which the screens load them.
 *
 * To add a picture, write `'path/name.png': createDrawing(width, height, elements)` into the table of its subject. The
 * folder `shared/` has functions that draw the elements: `drawShape(path, colour)` draws a shape with shading,
 * `getTextPath(text, x, baseline, fontSize)` converts text to an outline, and `placeAt()` moves elements. To see the
 * result, run `npx tsx art/pictures/previewSheet.ts name`.
 *
 * Add a new file to the list below. The file of a game is loaded automatically if it has the game's name.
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

/** Pictures and other files by path. A string is the content of a text file, for example the frame list of an atlas. */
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
