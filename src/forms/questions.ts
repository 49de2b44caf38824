/** What forms say of their questions, for the ways of asking them. */
import type { TrainingMode } from '@/config/trainingModes'
import { trainingModes } from '@/config/trainingModes'

export const allModes = trainingModes.map(({ text }) => text)

/** For questions that are made on the device. */
export const deviceModes: TrainingMode[] = ['看心算', '听心算', '闪电算', '马拉松', '看珠算']

/** Said of a form that asks for no number at all. */
export const noNumbers = '不能生成零个n位数，请重新配置'

/** Said of a form whose numbers are too few for what they are to do. */
export const tooFew = (what: string, least: number) => `${what}至少要有${least}笔，请增加笔数`

/** For questions that are no chains: they are watched or heard. */
export const wholeModes: TrainingMode[] = ['看心算', '听心算', '看珠算', '听珠算']
