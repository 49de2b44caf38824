/** Plans the numbers of a question: four at a time, an addition first, then three by a pattern of signs. */
import type { FormulaCfg } from '../rules'
import { pick, shuffle } from '@/utils/random'

/** A number before it has a value. */
export interface PlannedStroke {
  digits: number
  symb: number
  /** It must show the practised formula. */
  putout: boolean
}

const usual = {
  symbMinusModes: [[1, 1, -1], [1, -1, 1], [-1, 1, 1], [1, -1, 1], [-1, 1, -1], [-1, -1, 1]],
  symbMinusModes2: [[-1, 1], [1, -1], [-1, -1]],
  symbPlusModes: [[1, -1, 1], [1, 1, -1], [-1, 1, -1], [1, -1, 1], [1, -1, 1], [1, -1, -1]],
  symbPlusModes2: [[1, -1], [1, 1], [-1, 1]],
}

function drawSigns(cfg: FormulaCfg | undefined, two: boolean) {
  const key = `symb${cfg?.symbol === -1 ? 'Minus' : 'Plus'}Modes${two ? '2' : ''}` as keyof typeof usual
  const modes = cfg?.[key] ?? usual[key]
  return key === 'symbPlusModes2' && modes.length === 1 ? shuffle(modes[0]!) : pick(modes)
}

/** The length that a group of four should begin with: about the mean, but two digits where the formula needs them. */
function firstLength(cfg: FormulaCfg | undefined, lengths: readonly number[]) {
  const mean = lengths.reduce((sum, length) => sum + length, 0) / lengths.length
  const needsTens = (cfg?.param2DigitsLimits?.find(([digits]) => digits > 1)?.[1] ?? 0) >= 1
  return (lengths.length < 4 && mean < 1.5) || (needsTens && mean < 1.7) ? 2 : Math.round(mean)
}

/** Orders numbers of the given lengths and gives each a sign. One of the first group's may be the one that shows the formula. */
export function planSigns(cfg: FormulaCfg | undefined, lengths: readonly number[]): PlannedStroke[] {
  const rest = [...lengths].sort((a, b) => a - b)
  const take = (fits: (length: number) => boolean, otherwise: number) => {
    const length = pick(rest.filter(fits)) ?? otherwise
    rest.splice(rest.indexOf(length), 1)
    return length
  }
  const plan: PlannedStroke[] = []
  let signs: number[] = []
  while (rest.length) {
    const [shortest, longest] = [rest[0]!, rest.at(-1)!]
    const position = plan.length % 4
    if (!position) {
      const wanted = firstLength(cfg, rest)
      plan.push({ digits: take(length => length >= wanted, longest), symb: 1, putout: false })
      signs = drawSigns(cfg, rest.length === 2)
      continue
    }
    const previous = plan.at(-1)!.digits
    const symb = cfg && lengths.length % 4 === 2 && rest.length === 1 ? cfg.symbol : signs[position - 1]!
    const digits = symb > 0
      ? take(length => length >= previous, longest)
      : take(length => cfg ? length === shortest : length <= previous, shortest)
    plan.push({ digits, symb, putout: false })
  }

  const able = plan.slice(1, 4).filter(({ symb }) => symb === cfg?.symbol)
  if (able.length)
    pick(able).putout = true
  return plan
}
