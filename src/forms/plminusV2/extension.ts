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

interface Extension extends Span { option: number, multiSort: number, addNum: number, gradeNum: number, multiple: boolean, mode: number, array: string[], loop: number, type: number }

/** 定数循环 goes through the same numbers again and again; of the others every question comes plain and with more digits. */
const isLoop = ({ option }: Extension) => option === 4

function loopRefusal({ array, loop, mode, type }: Extension, teacher: boolean) {
  const numbers = array.flatMap(piece => piece.split('|')).filter(Boolean).map(BigInt)
  if (!numbers.length)
    return '数组不能为空'
  const count = numbers.length * loop
  if (mode > 2 && count < 2)
    return tooFew('减法', 2)
  const offers = (numbers: bigint[]) => canSubtract(Array.from({ length: loop }, () => numbers).flat())
  const someTaken = mode === 1 || mode === (teacher ? 4 : 3)
  if (!someTaken || count < 2 || (type === 2 && offers(numbers)))
    return
  // Of all orders the one that begins with the largest offers most.
  if (!offers([...numbers].sort((a, b) => a < b ? 1 : -1)))
    return '这些数没有可减的，请换几个数或增加循环次数'
  return type === 2 && otherOrder
}

export function extension(teacher: boolean): Family<Extension> {
  const range = [{ ...shortest, apart: !teacher }, farthest]
  const added: Fields<Extension> = [
    { at: 'gradeNum', label: '档数', kind: 'number', min: 0, max: 9, when: ({ option }) => option === 3 },
    { at: 'addNum', label: '添数', kind: 'number', min: ({ option }) => option === 1 ? 1 : 0, max: 9 },
  ]
  const each = perLength({ stepped: true })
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
      ...teacher && { maxdigits: 1, loop: 5, mode: 3 },
    }),
    fields: [
      { at: 'option', kind: 'choice', options: counted('首档添数', '尾档添数', '中间添数', '定数循环') },
      { when: choices => !isLoop(choices), fields: [
        ...teacher ? [{ ...sign, apart: true }, inAll, ...range, ...each, ...added] : [...range, ...added, inAll, ...each],
        { when: mixed, fields: [sort, { at: 'multiple', label: '多档同数', kind: 'switch' }] },
      ] },
      { when: isLoop, fields: [
        {
          at: 'array',
          row: '数组',
          kind: 'text',
          apart: true,
          placeholder: '可输入任意一组数，数与数之间用逗号隔开',
          // The service parts a child's numbers at "|" too.
          clean: text => halfWidth(text).replace(teacher ? /[^\d,]/g : /[^\d,|]/g, ''),
          read: text => text.split(',').filter(Boolean),
          show: (array: string[]) => array.join(','),
        },
        { at: 'loop', row: '', label: '循环', after: '次', kind: 'number', min: 1, max: 50, stepped: true },
        // The third kind is another one in each edition; the service knows whose request it is.
        { ...sign, options: teacher ? signs : counted('综合', '连加', '加减') },
        { at: 'type', row: '类型', kind: 'choice', options: counted('随机排序', '数组顺序排序') },
      ] },
    ],
    settle: (choices, changed, before) => {
      // A tap on the option that was chosen already changes nothing.
      if (changed === 'option' && before !== choices.option && !isLoop(choices)) {
        choices.addNum = choices.option === 1 ? 1 : 0
        if (teacher && choices.option === 3)
          choices.mindigits = choices.maxdigits = 2
      }
      settleSpan(choices, changed, { width: 2 })
    },
    refusal: (choices) => {
      if (isLoop(choices))
        return loopRefusal(choices, teacher)
      // A child chooses no sign here.
      return teacher && noneToSubtract(choices.mode, choices.multiSort, lengthsIn(choices))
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
      ...(teacher || !isLoop(choices)) && { modes: wholeModes },
      twins: false,
      extended: isLoop(choices) ? 'loop' : 'pairs',
    }),
  }
}
