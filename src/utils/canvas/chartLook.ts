/** Size and colours of an accuracy chart. They differ between the screens and the poster. */
import { displayFont } from './index'

export interface ChartLook {
  width: number
  height: number
  /** Colour of texts and axes. */
  ink: string
  /** Background colour of the radar shape and of the bars, behind the result. */
  band: string
  px: number
  font: string
  /** Below this y position, the left side of the chart stays free for the QR code of the poster. */
  corner?: number
}

/** The radar chart on the poster. The poster draws it at about twice this size. */
export const posterRadar: ChartLook = { width: 295, height: 240, ink: '#B63300', band: '#FFEBC2', px: 9, font: displayFont, corner: 216 }
export const posterBars: ChartLook = { ...posterRadar, width: 310, ink: '#000000' }
