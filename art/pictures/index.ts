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
import type { ArtFile } from '../artFile'
import type { DeferredFile, Drawing } from './shared/drawing'
import { Buffer } from 'node:buffer'
import { abacusPictures } from './abacusPictures'
import { applicationCardPictures } from './applicationCards'
import { avatars } from './avatars'
import { backgrounds } from './backgrounds'
import { buttonsAndIcons } from './buttonsAndIcons'
import { gameCards } from './gameCards'
import { gameListTiles } from './gameListTiles'
import { checkThatGamePicturesExist, loadGamePictures } from './gamePictures'
import { menuIcons } from './menuIcons'
import { resultPictures } from './resultPictures'
import { seasonBackgrounds } from './seasonBackgrounds'
import { compressionSettings, convertDrawingToSvg, convertSvgToImage } from './shared/drawing'
import { sharePictures } from './sharePictures'
import { signInBackgrounds } from './signInBackgrounds'
import { titlesAndCards } from './titlesAndCards'

/** Pictures and other files by path. A string is the content of a text file, for example the frame list of an atlas. */
export const drawings: Record<string, Drawing | DeferredFile | string> = {
  ...seasonBackgrounds,
  ...backgrounds,
  ...signInBackgrounds,
  ...abacusPictures,
  ...buttonsAndIcons,
  ...menuIcons,
  ...applicationCardPictures,
  ...gameListTiles,
  ...await loadGamePictures(),
  ...gameCards,
  ...avatars,
  ...titlesAndCards,
  ...resultPictures,
  ...sharePictures,
}

export async function listPictureFiles(): Promise<ArtFile[]> {
  await checkThatGamePicturesExist(drawings)
  return Object.entries(drawings).map(([file, drawing]) => {
    if (typeof drawing === 'string')
      return { file, source: drawing, make: async () => Buffer.from(drawing) }
    if ('make' in drawing)
      return { file, ...drawing }
    const source = convertDrawingToSvg(drawing)
    return { file, source: JSON.stringify(compressionSettings) + source, make: () => convertSvgToImage(source, file) }
  })
}
