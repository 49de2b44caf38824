import type { DisturbMode } from '@/config/drills'
import type { OperandMarkStyle } from '@/utils/drill/distraction'

/** How far a number moves away from the centre. */
export type MovementDistance = 'random' | 'short' | 'middle' | 'long'

/** Props of `Disturb` that decide how and how long it shows its value. Times are in seconds. */
export interface DisturbSettings {
  layout: DisturbMode
  /** How long a number is visible or moves, or how long a scrolling row stops in the middle. */
  stayDuration: number
  /** Time in which the first scrolling row moves in, and the last row moves out. */
  duration: number
  /** Delay before scrolling rows move in. A single moving number starts 0.5 s earlier. */
  delay: number
  /** Pauses the movement, and the time until the number is hidden. */
  stop: boolean
  /** Running total of the operands. Two totals if two questions are asked at the same time. */
  cumulNum: string | string[]
  /** The running total is shown as beads if this and `showImageAnswer` are true. */
  isShowAbacus: boolean
  showImageAnswer: boolean
  /** Also shows the number as beads, unless the running total is shown. */
  showImage: boolean
  /** If false, only the distraction is visible. */
  showNumber: boolean
  /** Only for the layout "none": if false, the number is shown only as beads, not as digits. */
  isShowNumber: boolean
  /** Only for the layout "insideRadiation". */
  radiationDistance: MovementDistance
  /** How the digits of the operand are marked in scrolling rows: by colour, by shape, or randomly. */
  showMode: OperandMarkStyle
  /** Whether the random digits of a scrolling row can repeat. */
  isRepeat: boolean
  /** Dims the scrolling rows above and below the middle. */
  isShowShade: boolean
}
