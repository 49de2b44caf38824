/** What forms say of their questions, for the ways of asking them. */
import type { TrainingMode } from '@/config/trainingModes'
import { trainingModes } from '@/config/trainingModes'

/** Ways of asking by their ids. */
export const modesOf = (...ids: number[]): TrainingMode[] => trainingModes.filter(({ id }) => ids.includes(id)).map(({ text }) => text)

export const allModes = modesOf(0, 1, 2, 3, 4, 5, 6)

/** Said of a form that asks for no number at all. */
export const noNumbers = '不能生成零个n位数，请重新配置'

/** For questions that are no chains: they are watched or heard. */
export const wholeModes = modesOf(0, 1, 4, 5)
