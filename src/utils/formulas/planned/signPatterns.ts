/**
 * Chooses which operands (strokes) of a group are subtracted. The first operand of a group is always added. A pattern
 * contains the signs of the operands after it: 1 adds, -1 subtracts.
 */
import type { FormulaCfg } from '../formulaRule'
import { pickRandom } from '@/utils/random'

function getPatternsForTwoOperands(cfg?: FormulaCfg): number[][] {
  if (cfg?.symbol === -1)
    return cfg.symbMinusModes2 ?? [[-1, 1], [1, -1], [-1, -1]]
  const patterns = cfg?.symbPlusModes2 ?? [[1, -1], [1, 1], [-1, 1]]
  if (patterns.length > 1)
    return patterns
  // The signs of a single pattern can also be used in reverse order.
  return patterns.flatMap(pattern => [[...pattern].reverse(), pattern])
}

function getPatternsForThreeOperands(cfg?: FormulaCfg): number[][] {
  if (cfg?.symbol === -1)
    return cfg.symbMinusModes ?? [[1, 1, -1], [1, -1, 1], [-1, 1, 1], [1, -1, 1], [-1, 1, -1], [-1, -1, 1]]
  return cfg?.symbPlusModes ?? [[1, -1, 1], [1, 1, -1], [-1, 1, -1], [1, -1, 1], [1, -1, 1], [1, -1, -1]]
}

function getPatterns(cfg: FormulaCfg | undefined, operandCount: number): number[][] {
  // A single operand uses the practised formula.
  if (cfg && operandCount === 1)
    return [[cfg.symbol]]
  return operandCount === 2 ? getPatternsForTwoOperands(cfg) : getPatternsForThreeOperands(cfg)
}

/** Returns the signs of the operands after the first one of a group. `operandCount` operands aren't planned yet. */
export function chooseSigns(cfg: FormulaCfg | undefined, operandCount: number): number[] {
  return pickRandom(getPatterns(cfg, operandCount)).slice(0, operandCount)
}
