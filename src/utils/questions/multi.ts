/** Multiplication questions: factors of given lengths, one digit against a number, or a chain of factors. */
import type { MultiCfg, OperandCfg, Question } from '@/config/dataConfig/params'
import { big, round } from '@/utils/decimal'
import { pick } from '@/utils/random'
import { another, attempt } from './attempt'
import { digits, lengthBetween, notOne, oneDigitOf, shifted } from './digits'
import { usualPlaces } from './rounding'

/** `asked` holds the questions that don't come again while there are others. */
export function multi(cfg: MultiCfg, asked = new Set<string>()): Question {
  // The exchange stays in the configuration: so the long factor alternates from question to question.
  if (cfg.mode === 'diy' && cfg.diy?.isMultiSwitch)
    [cfg.diy.multiplicand, cfg.diy.multiplier] = [cfg.diy.multiplier, cfg.diy.multiplicand]
  // Of small decimals the rounding may leave nothing.
  return another(asked, () => attempt(() => product(factorsOf(cfg)), ({ a }) => a !== '0'))
}

function product([first, ...others]: Factors): Question {
  return {
    q: [first, ...others.map(factor => `x${factor}`)],
    a: round(others.reduce((product, factor) => product.times(factor), big(first)), usualPlaces),
  }
}

type Factors = [string, ...string[]]

function factorsOf({ mode, diy, onetick, repeat }: MultiCfg): Factors {
  if (mode === 'diy' && diy)
    return diyFactors(diy)
  if (mode === 'onetick' && onetick)
    return onetickFactors(onetick)
  if (mode === 'repeat' && repeat && repeat.strokes > 0)
    return repeatFactors(repeat)
  throw new Error('数据异常')
}

const missing = { multiplicand: '请选择被乘数位数！', multiplier: '请选择乘数位数！' }

function checked(side: keyof typeof missing, cfg: OperandCfg) {
  if (!(cfg.digits > 0))
    throw new Error(missing[side])
  return cfg
}

/** The decimals are counted among the digits, of which none is 0. */
const factor = ({ digits: count, frac }: OperandCfg) => shifted(notOne(digits(count)), Number(frac))

function diyFactors({ multiplicand, multiplier }: NonNullable<MultiCfg['diy']>): Factors {
  checked('multiplicand', multiplicand)
  checked('multiplier', multiplier)
  return [factor(multiplicand), factor(multiplier)]
}

/** Here the decimals follow the digits, and some modes stand for a kind of number. */
const longFactors: Record<string, (count: number) => string> = {
  0: count => notOne(digits(count, 0)),
  1: count => `${digits(count, 0)}.${digits(1)}`,
  2: count => `${digits(count, 0)}.${digits(2)}`,
  3: count => shifted(digits(count, 0), pick([1, 2, ...(count === 1 ? [2, 2] : [0, 0])])),
  4: () => `0.0${digits(1)}`,
  5: () => `0.${digits(1)}`,
}

function onetickFactors({ mode, ...sides }: NonNullable<MultiCfg['onetick']>): Factors {
  const { digits: count, frac } = checked(mode, sides[mode])
  const long = longFactors[frac]?.(count)
  if (!long)
    throw new Error('数据异常')
  return mode === 'multiplicand'
    ? [long, oneDigitOf(sides.multiplier.value)]
    : [oneDigitOf(sides.multiplicand.value), long]
}

function repeatFactors(repeat: NonNullable<MultiCfg['repeat']>): Factors {
  const { mindigits, strokes, frac } = repeat
  checked('multiplicand', { digits: mindigits, frac })
  repeat.maxdigits = Math.max(mindigits, repeat.maxdigits)
  const next = () => factor({ digits: lengthBetween(mindigits, repeat.maxdigits), frac })
  return [next(), ...Array.from({ length: strokes - 1 }, next)]
}
