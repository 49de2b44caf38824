/**
 * Draws digits in the shape that children learn to write. The display font isn't used, because its digits have corners
 * and children could misread them, for example the 5.
 */
import { placeAt, strokePath } from './svg'

/** Paths of the digits from 0 to 9. Each digit is centred on 0, 0, about 100 high and 60 wide. */
const digitPaths = [
  'M0 -47C-38 -47 -38 47 0 47C38 47 38 -47 0 -47Z',
  'M-15 -31L7 -47V47',
  'M-26 -22C-26 -56 27 -56 27 -22C27 4 -12 20 -27 47H29',
  'M-24 -36C-12 -54 24 -52 24 -25C24 -8 9 -4 -5 -4C11 -4 29 2 29 22C29 53 -14 55 -28 34',
  'M12 47V-47L-31 20H30',
  'M22 -47H-17L-21 -6C-7 -18 28 -16 28 16C28 51 -13 55 -28 36',
  'M17 -47C-12 -36 -28 -8 -28 17C-28 57 28 57 28 18C28 -16 -17 -18 -27 10',
  'M-27 -47H27C9 -18 -4 12 -8 47',
  'M0 -4C-32 -10 -29 -47 0 -47C29 -47 32 -10 0 -4C-38 2 -35 47 0 47C35 47 38 2 0 -4Z',
  'M-17 47C12 36 28 8 28 -17C28 -57 -28 -57 -28 -18C-28 16 17 18 27 -10',
]

export function drawDigit(digit: number, centreX: number, centreY: number, height: number, colour: string): string {
  return placeAt(centreX, centreY, height / 110, strokePath(digitPaths[digit]!, colour, 16))
}
