/** What several families ask alike. */
import { counted, listed } from '../options'

/** "big": the dividend's first digits hold the divisor; "small": they don't. */
export type Heads = ('big' | 'small')[]
export const heads = { kind: 'several', options: listed(['big', '被大(头大)'], ['small', '被小(头小)']) } as const

export const length = { after: '位', kind: 'number', min: 1, max: 10 } as const
/** Mode 1 gives the dividend, mode 2 the quotient; each keeps its own choices. */
export const mode = { at: 'mode', row: '选择位数', kind: 'choice', options: counted('模式一', '模式二') } as const

export const onlyBig = '位数相同时只有“被大”，请改选题型'
export const tooLong = '除数太长，请减少除数位数'

export const flag = (chosen: boolean) => chosen ? 1 as const : 0 as const
