/** Size and colours of an accuracy chart. They differ between the screens and the poster. */
import { displayFont } from './index'

export interface ChartStyle {
  width: number
  height: number
  /** Colour of texts and axes. */
  textColour: string
  /** Background colour of the radar shape and of the bars, behind the result. */
  trackColour: string
  fontSize: number
  fontFamily: string
  /** Below this y position, the left side of the chart stays free for the QR code of the poster. */
  freeCornerTop?: number
}

/** The radar chart on the poster. The poster draws it at about twice this size. */
export const posterRadarStyle: ChartStyle = { width: 295, height: 240, textColour: '#B63300', trackColour: '#FFEBC2', fontSize: 9, fontFamily: displayFont, freeCornerTop: 216 }
export const posterBarStyle: ChartStyle = { ...posterRadarStyle, width: 310, textColour: '#000000' }
