/** Describes which questions the levels of a grading standard have. Level 1 is the hardest. */

const questionTypes = [
  { value: 'plus', label: '加法' },
  { value: 'plmin', label: '加减' },
  { value: 'multi', label: '乘法' },
  { value: 'divis', label: '除法' },
]

/** Returns whether a mode is an exam, such as 等级鉴定. All other modes are special drills (专项). */
export const isExam = (mode: string): boolean => mode.endsWith('鉴定')

/** Returns all levels, the easiest first: 3 becomes [3, 2, 1]. */
export const listLevelsFromEasiest = (easiestLevel: number): number[] => Array.from({ length: easiestLevel }, (_, index) => easiestLevel - index)

/** The easiest levels that have multiplication and division. By default, all levels have both. */
export interface EasiestLevels { easiestMultiplicationLevel?: number, easiestDivisionLevel?: number }

/** Returns the question types of a level. A level without a number, such as 段位, has all question types. */
export function getQuestionTypesOfLevel(level: number | string, { easiestMultiplicationLevel = Infinity, easiestDivisionLevel = Infinity }: EasiestLevels): { value: string, label: string }[] {
  return questionTypes.slice(0, Number(level) > easiestMultiplicationLevel ? 2 : Number(level) > easiestDivisionLevel ? 3 : 4)
}

/**
 * Returns whether all selected question types are multiplication or division. Returns false if nothing is selected,
 * because the drill then also contains addition and subtraction.
 */
export const hasOnlyMultiplicationOrDivision = (selectedTypes: readonly string[]): boolean => selectedTypes.length > 0 && !selectedTypes.some(type => type.startsWith('pl'))

/** Returns how many operands of a question can be shown as abacus pictures. Levels without a number have no limit. */
export const getMaxOperandsShownAsPictures = (level: number | string): number => [10, 10, 8, 8, 7, 7, 6, 5, 4, 3][Number(level) - 1] ?? Infinity
