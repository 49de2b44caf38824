import { dp } from '../dp'

/** The font size of a number on one line: as asked, or what the room allows a long one. Both in design pixels. */
export const fitDigits = (number: string, size: number, room: number) => ({ fontSize: dp(Math.min(size, room / number.length / 0.56)) })
