/** What the form keeps, what it begins with, and how it stays sound. */
import type { Form } from '../form'
import type { DigitCounts } from '@/config/dataConfig/params'
import { sum } from 'es-toolkit'
import { counts, lengths } from '@/utils/questions/counts'
import { sample } from '@/utils/random'
import { bounded } from '@/utils/stepper'
import { counted } from '../options'

/**
 * Unlike a `Span`, this block keeps no range and no total. How many numbers there are follows from
 * `digits` alone.
 */
export interface EvenBlock { digits: DigitCounts, mode: number, multiSort: number, multiNum: number, advance: boolean }

/** `strokes` numbers of `mindigits` to `maxdigits` digits; `digits` counts them by length when the two differ. */
export interface Span { digits: DigitCounts, mindigits: number, maxdigits: number, strokes: number }

/** One block for each family. */
export interface PlminusV2Params {
  /**
   * Name of the chosen family. `requests` and `refusals` are keyed by the same names, so a renamed
   * family must change in all of these places.
   */
  calc: string
  uniformity: EvenBlock
  random: EvenBlock
  decimal: Span & { mode: number, multiSort: number, advance: boolean, numCode: number, decimal: number }
  fallibleMix: Span & { option: number, multiSort: number, pattern: number, strokeCount: number, type: number, group: number[] }
  /**
   * Option 4 takes its numbers from `array` and repeats them `loop` times. The other options use
   * the span fields instead. `mode` serves both.
   */
  extendDigit: Span & { option: number, multiSort: number, addNum: number, gradeNum: number, multiple: boolean, mode: number, array: string[], loop: number, type: number }
}

export type SpanBlock = 'decimal' | 'fallibleMix' | 'extendDigit'

/**
 * When this is true, `strokes` is derived from `digits`. When it is false, `digits` has no effect
 * and `strokes` is the user's own total.
 */
export const mixed = (block: Span) => block.mindigits !== block.maxdigits
/** A child's numbers have one digit at least. */
export const within = ({ mindigits, maxdigits, digits }: Span, length: number) => length >= mindigits && length <= maxdigits && `digit${length}` in digits

/**
 * The order matters. `pairs` splits the list by the value that belongs to each entry, and that
 * value is stored in `group` and sent to the service.
 */
const bases = ['5的组合、6-9的组合', '5的组合、10的组合', '10的组合、6-9的组合', '5的分解、6-9的分解', '5的分解、10的分解', '10的分解、6-9的分解', '10的组合', '10的分解']
/** The pairs of formulas of 易混动珠: those of one kind, and those that are each other's opposite. */
export const pairs = (type: number) => counted(...bases).filter(({ value }) => type === 1 ? Number(value) <= 6 : Number(value) > 6)

/** What the options of 易错易混 begin with: the longest number, and how many there are of some length. */
export const widest: Record<number, number> = { 1: 3, 2: 4, 3: 2 }
/**
 * Merged into the existing counts, so lengths that aren't named here keep theirs. Option 4 has no
 * entry, and `Object.assign` then changes nothing.
 */
const begun: Record<number, DigitCounts> = { 1: { digit3: 1 }, 2: { digit3: 0 }, 3: { digit2: 2 } }

/**
 * Builds a fresh record, because `settle` changes blocks in place. The teacher's values are spread
 * last and so replace the ones above them. `strokes` has to agree with `digits` where the lengths
 * differ: the child's 6 in `fallibleMix` is 3 + 2 + 1 numbers of one, two and three digits.
 */
export function initial(teacher: boolean): PlminusV2Params {
  // A function rather than a constant, so that `uniformity` and `random` don't share one `digits`
  // object.
  const even = (): EvenBlock => teacher
    ? { digits: counts(0), mode: 4, multiSort: 1, multiNum: 1, advance: false }
    : { digits: counts(0, { digit2: 2 }), mode: 1, multiSort: 2, multiNum: 1, advance: false }
  return {
    calc: '均匀题型',
    uniformity: even(),
    random: even(),
    decimal: {
      mode: 1,
      multiSort: 2,
      advance: false,
      numCode: 1,
      digits: counts(1),
      mindigits: 1,
      maxdigits: 1,
      decimal: 0,
      strokes: 1,
      ...teacher && { mode: 4, multiSort: 1, digits: counts(1, {}, 0), mindigits: 0, maxdigits: 0, decimal: 2, strokes: 5 },
    },
    fallibleMix: {
      option: 1,
      mindigits: 1,
      maxdigits: 3,
      multiSort: 2,
      pattern: 1,
      strokeCount: 2,
      type: 1,
      group: [],
      digits: counts(1, { digit1: 3, digit2: 2 }),
      strokes: 6,
      ...teacher && { multiSort: 1, digits: counts(1, { digit3: 0 }), strokes: 2 },
    },
    extendDigit: {
      option: 1,
      mindigits: 1,
      maxdigits: 3,
      digits: counts(1, { digit1: 3 }),
      strokes: 5,
      addNum: 1,
      gradeNum: 2,
      multiSort: 2,
      multiple: false,
      array: [],
      loop: 1,
      mode: 1,
      type: 1,
      ...teacher && { maxdigits: 1, loop: 5, mode: 3 },
    },
  }
}

/**
 * Has to run before `keepSpan`, which then fits the minimum to the new maximum. For a teacher,
 * option 3 makes both ends 2, so the lengths no longer differ and `strokes` keeps its former
 * value, up to 50.
 */
function chooseMix(mix: PlminusV2Params['fallibleMix'], teacher: boolean) {
  mix.maxdigits = widest[mix.option] ?? mix.maxdigits
  if (!teacher)
    return
  Object.assign(mix.digits, begun[mix.option])
  if (mix.option === 3)
    mix.mindigits = 2
}

/**
 * Option 4 has its own list of numbers, so the span and `addNum` stay as they were for a later
 * return to another option.
 */
function chooseExtension(extension: PlminusV2Params['extendDigit'], teacher: boolean) {
  if (extension.option === 4)
    return
  extension.addNum = extension.option === 1 ? 1 : 0
  if (teacher && extension.option === 3)
    extension.mindigits = extension.maxdigits = 2
}

/** The lengths differ by `width` at most; the one that was chosen stays. */
function keepSpan(block: Span, width: number, changed: string) {
  // With a width of 2 and lengths 1 to 3, raising the minimum to 4 moves the maximum to 4, and
  // raising the maximum to 6 moves the minimum to 4. A change of some other field takes the second
  // branch, which alters nothing while the range is already valid.
  if (changed === 'mindigits')
    block.maxdigits = bounded(block.maxdigits, { min: block.mindigits, max: block.mindigits + width })
  else
    block.mindigits = bounded(block.mindigits, { min: block.maxdigits - width, max: block.maxdigits })
}

/**
 * The cap matters when the range shrinks to one length. 30 numbers of one digit and 30 of two give
 * 60, and with a single length left this becomes 50, the most the field accepts.
 */
function total(block: Span) {
  return mixed(block)
    ? sum(lengths.filter(digits => within(block, digits)).map(digits => block.digits[`digit${digits}`] ?? 0))
    : Math.min(50, block.strokes)
}

/**
 * The order of steps counts: first the defaults of a new family or option, then the range, then
 * missing counts, and the totals last, because they depend on all of these.
 */
export function settle(teacher: boolean): Form<PlminusV2Params>['settle'] {
  return (record, changed, before) => {
    const { decimal, fallibleMix: mix, extendDigit: extension } = record
    // 'fallibleMix.option' gives the block and its field. 'calc' has no dot, so `field` is empty
    // and none of the block branches below apply.
    const [name, field = ''] = changed.split('.')
    if (changed === 'calc')
      Object.assign(record, initial(teacher), { calc: record.calc })

    if (name === 'decimal')
      keepSpan(decimal, 4, field)

    if (changed === 'fallibleMix.option')
      chooseMix(mix, teacher)
    // The old pairs may not belong to the new type, so they are dropped. With 3 strokes two pairs
    // are drawn at random. With 2 the group starts empty, and `mixRefusal` holds the form back
    // until the user picks one.
    if (changed === 'fallibleMix.strokeCount' || changed === 'fallibleMix.type')
      mix.group = mix.strokeCount === 3 ? sample(pairs(mix.type).map(({ value }) => Number(value)), 2) : []
    if (name === 'fallibleMix')
      keepSpan(mix, mix.option === 3 ? 2 : 4, field)
    // Another option may have left none of a length that this one needs.
    if (mix.option === 3)
      lengths.filter(digits => within(mix, digits)).forEach(digits => mix.digits[`digit${digits}`] ||= 1)

    // Choosing the same option again keeps an `addNum` that the user has set.
    if (changed === 'extendDigit.option' && before !== extension.option)
      chooseExtension(extension, teacher)
    if (name === 'extendDigit')
      keepSpan(extension, 2, field)

    // Reads the blocks from `record` again, because after a change of `calc` the variables above
    // still point to the replaced ones.
    for (const block of [record.decimal, record.fallibleMix, record.extendDigit])
      block.strokes = total(block)
  }
}
