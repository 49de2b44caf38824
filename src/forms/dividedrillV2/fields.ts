/** What can be chosen, family by family. */
import type { Fields } from '../form'
import type { DividedrillV2Params } from './record'
import { counted, digits, listed, named } from '../options'
import { withDecimals } from './record'

export function fields(teacher: boolean): Fields<DividedrillV2Params> {
  const family = (name: string) => ({ calc }: DividedrillV2Params) => calc === name
  const quoted = (text: string) => teacher ? `${text}"0"` : `${text}“0”`
  const tables = { kind: 'several', options: digits, all: ['1'], keepsOne: true } as const
  const length = { after: '位', kind: 'number', min: 1, max: 10 } as const
  const places = { after: '位小数', kind: 'number', min: 0, max: 4 } as const
  const heads = { kind: 'several', options: listed(['big', '被大(头大)'], ['small', '被小(头小)']) } as const
  const zeros = { kind: 'choice', options: listed(['zero', quoted('含')], ['noZero', quoted('不含')], ['random', '随机']) } as const
  const mode = (block: 'oneDigitDivide' | 'multidigitDivide' | 'remainderDivide' | 'divideSynthesis') =>
    ({ at: `${block}.mode`, row: '选择位数', kind: 'choice', options: counted('模式一', '模式二') } as const)

  const fill = (block: 'nineNineFill' | 'remainderFill'): Fields<DividedrillV2Params> => [
    { at: `${block}.formulas`, row: '口诀', ...tables },
    { at: `${block}.fill`, row: '填空', kind: 'several', options: listed(['bcs', '填被除数'], ['cs', '填除数'], ['s', '填商']), all: ['bcs'], keepsOne: true },
  ]
  /** Which heads there are, and whether a number of the question holds zeros. */
  const kinds = (block: 'oneDigitDivide' | 'multidigitDivide' | 'remainderDivide', mode: 1 | 2, zerosIn: string): Fields<DividedrillV2Params> => [
    { at: `${block}.diy${mode}.type1`, row: '选择题型', ...heads, all: ['big'], keepsOne: true },
    { at: `${block}.diy${mode}.type2`, row: quoted(`${zerosIn}含`), ...zeros },
  ]
  const long = (block: 'multidigitDivide' | 'remainderDivide'): Fields<DividedrillV2Params> => [
    mode(block),
    { when: record => record[block].mode === 1, fields: [
      { at: `${block}.diy1.dividend`, row: '', label: '被除数', ...length },
      { at: `${block}.diy1.divisor`, label: '除数', ...length },
      ...kinds(block, 1, '算式'),
    ] },
    { when: record => record[block].mode === 2, fields: [
      { at: `${block}.diy2.divisor`, row: '', label: '除数', ...length },
      { at: `${block}.diy2.quotient`, label: '商', ...length },
      ...kinds(block, 2, '算式'),
    ] },
  ]

  return [
    { at: 'calc', kind: 'choice', look: 'cards', options: named('九九填空', '有余填空', '估商训练', '错位相减', '1位数除', '多位数除', '有余除算', '除算综合') },
    { when: family('九九填空'), fields: fill('nineNineFill') },
    { when: family('有余填空'), fields: fill('remainderFill') },

    { when: family('估商训练'), fields: [
      { at: 'guessfisrtquotient.dividend', row: '位数选择', label: '被除数', ...length },
      { at: 'guessfisrtquotient.divisor', label: '除数', ...length, max: ({ guessfisrtquotient }) => guessfisrtquotient.dividend },
      { at: 'guessfisrtquotient.type1', row: '题型选择', ...heads, all: [], when: ({ guessfisrtquotient }) => guessfisrtquotient.divisor === 1 },
      {
        at: 'guessfisrtquotient.type2',
        row: '题型选择',
        kind: 'several',
        options: listed(['csgs', '除首估商'], ['csgs1', '除首加一估商'], ['csgs2', '除二位估商']),
        all: [],
        when: ({ guessfisrtquotient }) => guessfisrtquotient.divisor > 1,
      },
    ] },

    { when: family('错位相减'), fields: [
      { at: 'offsideMinus.type', row: '题型', kind: 'choice', options: counted('九九口诀错位减', '错位减综合') },
      { when: ({ offsideMinus }) => offsideMinus.type === 1, fields: [
        { at: 'offsideMinus.strokes', label: '笔数', kind: 'number', min: 1, max: 50 },
        { at: 'offsideMinus.formulas', row: '口诀', ...tables },
      ] },
      { when: ({ offsideMinus }) => offsideMinus.type === 2, fields: [
        { at: 'offsideMinus.cDigit', row: '选项', label: '位数', ...length, max: 50 },
        { at: 'offsideMinus.cStrokes', label: '笔数', after: '笔', kind: 'number', min: 1, max: 50 },
      ] },
    ] },

    { when: family('1位数除'), fields: [
      mode('oneDigitDivide'),
      { when: ({ oneDigitDivide }) => oneDigitDivide.mode === 1, fields: [
        { at: 'oneDigitDivide.diy1.dividend', label: '被除数', ...length, after: '位，除数1位' },
        { at: 'oneDigitDivide.diy1.divisor', row: '选择除数', ...tables },
        ...kinds('oneDigitDivide', 1, '被除数'),
      ] },
      { when: ({ oneDigitDivide }) => oneDigitDivide.mode === 2, fields: [
        { at: 'oneDigitDivide.diy2.quotient', label: '商', ...length, after: '位，除数1位' },
        { at: 'oneDigitDivide.diy2.divisor', row: '选择除数', ...tables },
        ...kinds('oneDigitDivide', 2, '商'),
      ] },
    ] },

    { when: family('多位数除'), fields: long('multidigitDivide') },
    { when: family('有余除算'), fields: long('remainderDivide') },

    { when: family('除算综合'), fields: [
      mode('divideSynthesis'),
      { when: ({ divideSynthesis }) => divideSynthesis.mode === 1, fields: [
        { at: 'divideSynthesis.diy1.dividend', row: '', label: '被除数', ...length, min: 0 },
        { at: 'divideSynthesis.diy1.divisor', label: '除数', ...length, min: 0 },
        { at: 'divideSynthesis.diy1.dividendFrac', row: '小数设置', label: '被除数', ...places },
        { at: 'divideSynthesis.diy1.divisorFrac', label: '除数', ...places },
        { at: 'divideSynthesis.diy1.answerRetain', label: '答案保留', ...places },
        { at: 'divideSynthesis.diy1.type', row: '参数设置', kind: 'choice', options: record => listed(['zc', '整除'], ['cj', '除尽'], ['cbj', '除不尽']).slice(withDecimals(record) ? 1 : 0) },
      ] },
      { when: ({ divideSynthesis }) => divideSynthesis.mode === 2, fields: [
        { at: 'divideSynthesis.diy2.divisor', row: '', label: '除数', ...length },
        { at: 'divideSynthesis.diy2.quotient', label: '商', ...length },
        { at: 'divideSynthesis.diy2.divisorFrac', row: '小数设置', label: '除数', ...places },
        { at: 'divideSynthesis.diy2.quotientFrac', label: '商', ...places },
      ] },
    ] },
  ]
}
