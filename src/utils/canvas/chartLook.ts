/** Size and colours of an accuracy chart, which differ from place to place. */
import { displayFont } from './index'

export interface ChartLook {
  width: number
  height: number
  /** Of texts and axes. */
  ink: string
  /** Of what a child could still reach. */
  band: string
  /** Size of the texts. */
  px: number
  font: string
  /** In its lower left corner stands something else, from this height on. */
  corner?: number
}

/** The charts of the poster, which are drawn at about twice these sizes. */
export const posterRadar: ChartLook = { width: 295, height: 240, ink: '#B63300', band: '#FFEBC2', px: 9, font: displayFont, corner: 216 }
export const posterBars: ChartLook = { ...posterRadar, width: 310, ink: '#000000' }
