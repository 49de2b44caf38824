/** Styles, colours and shapes that several pictures use, for example the background of a card. */
import { palette } from '@/config/palette'
import { lightenColour } from './colour'
import { drawShape, fillPath, fillWithGradient, getEllipsePath, getRectanglePath, getStarPath, joinElements, placeAt } from './svg'

/** Outline and shading for shapes of medium size. */
export const mediumStyle = { line: 3, shade: 8, light: 4 }
/** Outline and shading for large figures, about half as high as the screen. */
export const largeStyle = { line: 5, shade: 12, light: 6 }
export const rainbowColours = ['#FF7A5C', '#FFC93C', '#62C95A', '#4FB8F0', '#B48BEF']

/** Draws the background of a card: one colour, with a bright circle behind the picture. */
export function drawCardBackground(width: number, height: number, colour: string): string {
  const colouredArea = getRectanglePath(9, 8, width - 18, height - 22, 34)
  return joinElements(
    fillPath(getRectanglePath(6, 12, width - 12, height - 16, 38), palette.ink, 0.18),
    fillPath(getRectanglePath(4, 3, width - 8, height - 12, 38), '#FFFFFF'),
    fillWithGradient(colouredArea, [lightenColour(colour, 0.35), colour]),
    fillPath(getEllipsePath(width / 2, height * 0.4, width * 0.36), '#FFFFFF', 0.35),
    fillPath(getStarPath(40, 44, 9) + getStarPath(width - 44, 62, 7) + getEllipsePath(width - 36, 36, 4) + getEllipsePath(34, 74, 4), '#FFFFFF', 0.7),
  )
}

/** Draws a coloured circle at `x`, `y`. `content` is drawn in its middle. */
export const drawCircleWithContent = (x: number, y: number, radius: number, colour: string, content: string): string => placeAt(x, y, 1, drawShape(getEllipsePath(0, 0, radius), colour, mediumStyle) + content)
