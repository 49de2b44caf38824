/** Styles, colours and shapes that several pictures use, for example the background of a card. */
import { palette } from '@/config/palette'
import { lighter } from './colour'
import { at, blend, box, ellipse, flat, group, solid, star } from './shape'

/** Outline and shading for shapes of medium size. */
export const firm = { line: 3, shade: 8, light: 4 }
/** Outline and shading for large figures, about half as high as the screen. */
export const stout = { line: 5, shade: 12, light: 6 }
export const rainbow = ['#FF7A5C', '#FFC93C', '#62C95A', '#4FB8F0', '#B48BEF']

/** Draws the background of a card: one colour, with a bright circle behind the picture. */
export function ground(width: number, height: number, colour: string): string {
  const colouredArea = box(9, 8, width - 18, height - 22, 34)
  return group(
    flat(box(6, 12, width - 12, height - 16, 38), palette.ink, 0.18),
    flat(box(4, 3, width - 8, height - 12, 38), '#FFFFFF'),
    blend(colouredArea, [lighter(colour, 0.35), colour]),
    flat(ellipse(width / 2, height * 0.4, width * 0.36), '#FFFFFF', 0.35),
    flat(star(40, 44, 9) + star(width - 44, 62, 7) + ellipse(width - 36, 36, 4) + ellipse(34, 74, 4), '#FFFFFF', 0.7),
  )
}

export const coin = (x: number, y: number, radius: number, colour: string, elements: string): string => at(x, y, 1, solid(ellipse(0, 0, radius), colour, firm) + elements)
