import type { Family } from '../families'
import type { Fields } from '../form'
import type { Span } from './span'
import { ask } from '@/config/service/generationCalls'
import { halfWidth } from '@/utils/numbers'
import { counts } from '@/utils/questions/counts'
import { counted, signs } from '../options'
import { tooFew, wholeModes } from '../questions'
import { canSubtract, noneToSubtract, otherOrder, sign, sort } from './signs'
import { farthest, inAll, lengthsIn, mixed, perLength, settleSpan, shortest, spanBody } from './span'

interface ExtendedChainChoices extends Span {
  /** Where digits are added: 1 at the start, 2 at the end, 3 in the middle. 4: no digits are added (定数循环). */
  option: number
  multiSort: number
  /** The digit that is added. */
  addNum: number
  /** Number of digits that are added in the middle. */
  gradeNum: number
  /** Whether all digits of an operand are the same, such as 444. */
  multiple: boolean
  mode: number
  /** The user's numbers for 定数循环. */
  array: string[]
  /** How many times the user's numbers are repeated in a question. */
  loop: number
  /** Order of the user's numbers. 1: random. 2: as entered. */
  type: number
}

/** Returns whether the user selected 定数循环, which repeats the user's own numbers. */
const isLoop = ({ option }: ExtendedChainChoices) => option === 4

function findLoopError({ array, loop, mode, type }: ExtendedChainChoices, isTeacher: boolean) {
  const numbers = array.flatMap(text => text.split('|')).filter(Boolean).map(BigInt)
  if (!numbers.length)
    return '数组不能为空'
  const operandCount = numbers.length * loop
  if (mode > 2 && operandCount < 2)
    return tooFew('减法', 2)
  const allowsSubtraction = (orderedNumbers: bigint[]) => canSubtract(Array.from({ length: loop }, () => orderedNumbers).flat())
  const isMixedChain = mode === 1 || mode === (isTeacher ? 4 : 3)
  if (!isMixedChain || operandCount < 2 || (type === 2 && allowsSubtraction(numbers)))
    return
  // If descending order allows no subtraction, no other order does.
  if (!allowsSubtraction([...numbers].sort((a, b) => a < b ? 1 : -1)))
    return '这些数没有可减的，请换几个数或增加循环次数'
  return type === 2 && otherOrder
}

/**
 * Creates the question family 扩位提速: each question is asked a second time with extra digits. The option 定数循环 repeats the
 * user's own numbers instead.
 */
export function extension(isTeacher: boolean): Family<ExtendedChainChoices> {
  const lengthLimitFields = [{ ...shortest, apart: !isTeacher }, farthest]
  const addedDigitFields: Fields<ExtendedChainChoices> = [
    { at: 'gradeNum', label: '档数', kind: 'number', min: 0, max: 9, when: ({ option }) => option === 3 },
    { at: 'addNum', label: '添数', kind: 'number', min: ({ option }) => option === 1 ? 1 : 0, max: 9 },
  ]
  const countFields = perLength({ stepped: true })
  return {
    name: '扩位提速',
    initial: () => ({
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
      ...isTeacher && { maxdigits: 1, loop: 5, mode: 3 },
    }),
    fields: [
      { at: 'option', kind: 'choice', options: counted('首档添数', '尾档添数', '中间添数', '定数循环') },
      { when: choices => !isLoop(choices), fields: [
        ...isTeacher ? [{ ...sign, apart: true }, inAll, ...lengthLimitFields, ...countFields, ...addedDigitFields] : [...lengthLimitFields, ...addedDigitFields, inAll, ...countFields],
        { when: mixed, fields: [sort, { at: 'multiple', label: '多档同数', kind: 'switch' }] },
      ] },
      { when: isLoop, fields: [
        {
          at: 'array',
          row: '数组',
          kind: 'text',
          apart: true,
          placeholder: '可输入任意一组数，数与数之间用逗号隔开',
          // In the student edition, "|" also separates numbers. The service splits the text at this character.
          clean: text => halfWidth(text).replace(isTeacher ? /[^\d,]/g : /[^\d,|]/g, ''),
          read: text => text.split(',').filter(Boolean),
          show: (array: string[]) => array.join(','),
        },
        { at: 'loop', row: '', label: '循环', after: '次', kind: 'number', min: 1, max: 50, stepped: true },
        // Code 3 is 连减 (subtraction) for a teacher, but 加减 (mixed) for a student. The service knows the sender's role.
        { ...sign, options: isTeacher ? signs : counted('综合', '连加', '加减') },
        { at: 'type', row: '类型', kind: 'choice', options: counted('随机排序', '数组顺序排序') },
      ] },
    ],
    settle: (choices, changed, previousValue) => {
      // If the user taps the selected option again, keep the other choices.
      if (changed === 'option' && previousValue !== choices.option && !isLoop(choices)) {
        choices.addNum = choices.option === 1 ? 1 : 0
        if (isTeacher && choices.option === 3)
          choices.mindigits = choices.maxdigits = 2
      }
      settleSpan(choices, changed, { width: 2 })
    },
    refusal: (choices) => {
      if (isLoop(choices))
        return findLoopError(choices, isTeacher)
      // Students can't choose subtractions for these questions, so there is nothing to check.
      return isTeacher && noneToSubtract(choices.mode, choices.multiSort, lengthsIn(choices))
    },
    request: choices => isLoop(choices)
      ? ask('fixedLoopApi', { questionForm: choices.mode, num_array: choices.array.join(','), loop_count: choices.loop, type: choices.type })
      : ask('increaseSpeedApi', {
          ...spanBody(choices),
          question_type: choices.option,
          questionForm: choices.mode,
          sort: choices.multiSort,
          identical: choices.multiple,
          add_number: choices.addNum,
          how_many: choices.gradeNum,
        }),
    questions: choices => ({
      ...(isTeacher || !isLoop(choices)) && { modes: wholeModes },
      twins: false,
      extended: isLoop(choices) ? 'loop' : 'pairs',
    }),
  }
}
