import type { Family } from '../families'
import type { Heads } from './common'
import { ask } from '@/config/service/generationCalls'
import { listed } from '../options'
import { flag, heads, length, onlyBig } from './common'

interface Estimate { dividend: number, divisor: number, type1: Heads, type2: ('csgs' | 'csgs1' | 'csgs2')[] }

/** The first digit of a quotient is estimated, from the head of the dividend or in one of three ways. */
export function estimate(teacher: boolean): Family<Estimate> {
  return {
    name: '估商训练',
    initial: () => ({ dividend: 2, divisor: teacher ? 1 : 2, type1: ['big', 'small'], type2: ['csgs', 'csgs1', 'csgs2'] }),
    fields: [
      { at: 'dividend', row: '位数选择', label: '被除数', ...length },
      { at: 'divisor', label: '除数', ...length, max: ({ dividend }) => dividend },
      { at: 'type1', row: '题型选择', ...heads, all: [], when: ({ divisor }) => divisor === 1 },
      {
        at: 'type2',
        row: '题型选择',
        kind: 'several',
        options: listed(['csgs', '除首估商'], ['csgs1', '除首加一估商'], ['csgs2', '除二位估商']),
        all: [],
        when: ({ divisor }) => divisor > 1,
      },
    ],
    refusal: ({ dividend, type1 }) => dividend === 1 && type1.join() === 'small' && onlyBig,
    request: ({ dividend, divisor, type1, type2 }) => ask('appraiserApi', {
      bcs_count: dividend,
      cs_count: divisor,
      options: {
        big: flag(type1.includes('big')),
        small: flag(type1.includes('small')),
        csgs: flag(type2.includes('csgs')),
        csgs_1: flag(type2.includes('csgs1')),
        csgs_2: flag(type2.includes('csgs2')),
      },
    }),
  }
}
