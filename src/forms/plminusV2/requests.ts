/** What each family asks of the question service. */
import type { EvenBlock, PlminusV2Params, Span } from './record'
import type { Request } from '@/config/service/generationCalls'
import { ask } from '@/config/service/generationCalls'
import { lengths } from '@/utils/questions/counts'
import { countsOf } from '@/utils/questions/plmin'
import { mixed, within } from './record'

/**
 * Both even families share one endpoint and differ in `uniform_random`. No total is sent, since
 * `several` already carries the counts.
 */
function evenRequest(uniform_random: 1 | 2, { digits, mode, multiSort, multiNum, advance }: EvenBlock): Request {
  return ask('comprehensiveApi', {
    uniform_random,
    question_type: mode,
    sort: multiSort,
    multiple_gear: [multiNum],
    basic_advanced: advance,
    several: countsOf(digits),
  })
}

/**
 * `num_total` has to equal the sum of `few_strokes`, which `settle` ensures by recomputing
 * `strokes` after a change. Counts of 3, 2 and 1 for the lengths 1 to 3 go out with a total of 6.
 * With a single length the list is empty, and the total and the two equal limits describe the
 * numbers.
 */
function spanBody(block: Span) {
  return {
    num_min: block.mindigits,
    num_max: block.maxdigits,
    num_total: block.strokes,
    digits_strokes: mixed(block)
      ? lengths.filter(digits => within(block, digits)).map(digits => ({ few_digits: digits, few_strokes: block.digits[`digit${digits}`] ?? 0 }))
      : [],
  }
}

export const requests: Record<string, (record: PlminusV2Params) => Request> = {
  均匀题型: ({ uniformity }) => evenRequest(1, uniformity),
  随机题型: ({ random }) => evenRequest(2, random),
  小数训练: ({ decimal }) => ask('smallTrainingApi', {
    ...spanBody(decimal),
    question_type: decimal.mode,
    sort: decimal.multiSort,
    uniform_random: decimal.numCode,
    radix_point: decimal.decimal,
    basic_advanced: decimal.advance,
  }),
  // Option 4 has an endpoint of its own and sends no span. `many_less_ten` is added for option 3
  // alone, because spreading `false` adds no field.
  易错易混: ({ fallibleMix: mix }) => mix.option === 4
    ? ask('easyMixBeadsApi', { strokes_num: mix.strokeCount, type: mix.type, groups_and: mix.group })
    : ask('easyWrongMixApi', {
        ...spanBody(mix),
        ...mix.option === 3 && { many_less_ten: mix.pattern },
        question_type: mix.option,
        sort: mix.multiSort,
        basic_advanced: false,
      }),
  // For option 4 the list becomes one string, and pieces with '|' keep it: '1|2' and '3' are sent
  // as '1|2,3'. In both requests `questionForm` is the mode, while `question_type` carries the
  // option.
  扩位提速: ({ extendDigit: extension }) => extension.option === 4
    ? ask('fixedLoopApi', { questionForm: extension.mode, num_array: extension.array.join(','), loop_count: extension.loop, type: extension.type })
    : ask('increaseSpeedApi', {
        ...spanBody(extension),
        question_type: extension.option,
        questionForm: extension.mode,
        sort: extension.multiSort,
        identical: extension.multiple,
        add_number: extension.addNum,
        how_many: extension.gradeNum,
      }),
}
