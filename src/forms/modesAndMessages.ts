/** Lists of training modes and error messages that several forms use. */
import type { TrainingMode } from '@/config/trainingModes'
import { trainingModes } from '@/config/trainingModes'

export const allTrainingModes = trainingModes.map(({ text }) => text)

/** Training modes for questions that are generated on the device. */
export const deviceQuestionModes: TrainingMode[] = ['看心算', '听心算', '闪电算', '马拉松', '看珠算']

/** Error message if the user has set the number of operands to 0. */
export const noOperandsMessage = '不能生成零个n位数，请重新配置'

/** Returns the error message for a question with too few operands. */
export const createTooFewOperandsMessage = (operation: string, minimum: number): string => `${operation}至少要有${minimum}笔，请增加笔数`

/** Training modes for questions that are shown or read as a whole, such as multiplication and division. */
export const wholeQuestionModes: TrainingMode[] = ['看心算', '听心算', '看珠算', '听珠算']
