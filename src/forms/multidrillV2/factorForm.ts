/** Fields for the digits and zeros of the factors, which several question types for multiplication share. */
import type { FieldPath, Option } from '../fieldTypes'
import type { QuestionType } from '../questionTypeForm'
import { clampToRange } from '@/utils/stepper'
import { getValueAt, setValueAt } from '../form'
import { createNumberedOptions, digitOptions, digitSelection } from '../options'

export const zeroSelection = { kind: 'choice', options: createNumberedOptions('含“0”', '不含“0”', '随机') } as const
/** Value of 含“0” in `zeroSelection`. */
const withZeros = 1

/** Where a question type stores the choices for its factors. Don't change a path, because stored tasks contain it. */
export interface FactorPaths<Choices> {
  /** Number of digits of the first factor. */
  digitCount: FieldPath<Choices>
  /** One of the options of `zeroSelection`, for the first factor. */
  zeroOption: FieldPath<Choices>
  /** Number of zeros in the first factor. Its field is visible only with the option 含“0”. */
  zeroCount: FieldPath<Choices>
  /** The selected digits of the second factor. */
  selectedDigits: FieldPath<Choices>
}

interface FactorSettings {
  digitCountRange: { min: number, max: number }
  digitCountLabel?: string
  secondFactorOptions?: Option[]
  /**
   * The number of zeros after the user has selected another option than 含“0”. Requests contain this number, although its
   * field is hidden.
   */
  hiddenZeroCount: 'zero' | 'minimum' | 'unchanged'
}

/** Creates the fields for both factors, and the rule that corrects the number of zeros. */
export function createFactorForm<Choices extends object>(
  paths: FactorPaths<Choices>,
  { digitCountRange, digitCountLabel, secondFactorOptions = digitOptions, hiddenZeroCount }: FactorSettings,
): Pick<QuestionType<Choices>, 'fields' | 'adjustChoices'> {
  const hasZeros = (choices: Choices) => getValueAt(choices, paths.zeroOption) === withZeros
  const getDigitCount = (choices: Choices) => Number(getValueAt(choices, paths.digitCount))
  const getMinZeros = (choices: Choices) => getDigitCount(choices) >= 3 ? 1 : 0
  // The first digit is never 0.
  const getMaxZeros = (choices: Choices) => getDigitCount(choices) - 1

  return {
    fields: [
      { path: paths.digitCount, row: '乘数1', label: digitCountLabel, after: '位', kind: 'number', ...digitCountRange },
      { path: paths.zeroOption, ...zeroSelection },
      { path: paths.zeroCount, label: '含零档数', kind: 'number', min: getMinZeros, max: getMaxZeros, when: hasZeros },
      { path: paths.selectedDigits, row: '乘数2', ...digitSelection, options: secondFactorOptions },
    ],
    adjustChoices: (choices, changed) => {
      const zeroCount = Number(getValueAt(choices, paths.zeroCount))
      const min = getMinZeros(choices)
      const max = getMaxZeros(choices)
      if (changed === paths.digitCount)
        setValueAt(choices, paths.zeroCount, clampToRange(zeroCount, { min, max }))
      if (changed === paths.zeroOption && !hasZeros(choices)) {
        const hiddenZeroCounts = { zero: 0, minimum: min, unchanged: zeroCount }
        setValueAt(choices, paths.zeroCount, hiddenZeroCounts[hiddenZeroCount])
      }
    },
  }
}
