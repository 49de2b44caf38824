import type { Family } from '../families'
import type { Heads } from './common'
import { ask } from '@/config/service/generationCalls'
import { listed } from '../options'
import { flag, heads, length, onlyBig } from './common'

interface EstimateChoices {
  /** Number of digits of the dividend. */
  dividend: number
  /** Number of digits of the divisor. */
  divisor: number
  /** Only for divisors with one digit. */
  type1: Heads
  /**
   * Methods for estimating with longer divisors. The child divides by the first digit of the divisor (csgs), by the
   * first digit plus 1 (csgs1), or by the first two digits (csgs2).
   */
  type2: ('csgs' | 'csgs1' | 'csgs2')[]
}

/** Creates the question family 估商训练: the child estimates the first digit of a quotient. */
export function estimate(isTeacher: boolean): Family<EstimateChoices> {
  return {
    name: '估商训练',
    initial: () => ({ dividend: 2, divisor: isTeacher ? 1 : 2, type1: ['big', 'small'], type2: ['csgs', 'csgs1', 'csgs2'] }),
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
