/*
 * Checks the moves in the rule list, then the questions and stroke plans made from it. The random
 * source is seeded once for the whole run, so what a test draws depends on the tests before it.
 * Questions are therefore checked by their shape and by replaying them, not by exact values.
 */
import type { FormulaRule } from '../rules'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { replay } from '@/testing/replay'
import { drawFrom, seeded } from '@/utils/random'
import { FormulasQAGenerator } from '../index'
import { appears } from '../rules'
import everyRule from './formulasConfig'
import { baseRndStrokeSettingHandler } from './signPlan'

beforeAll(() => drawFrom(seeded(11)))
afterAll(() => drawFrom())

/** The moves of a rule on one line: "4: 6; 9: 6", by digit. */
function moves({ inputF }: Pick<FormulaRule, 'inputF'>) {
  // Sorts a copy, because the tests share the rule objects.
  return [...inputF]
    .sort((a, b) => a.d - b.d)
    .map(({ d, p, n }) => `${d}: ${[...p.toSorted((a, b) => a - b), ...n.toSorted((a, b) => b - a)].join(' ')}`.trim())
    .join('; ')
}

// A carry rule lists tens-rod moves, target less digit: 6 to 15 gives 9, 3 to -6 gives -9. The
// space matters: "10 的组合" and "10的组合" are different rules.
it.each([
  ['10的组合', '1: 4; 2: 3; 3: 2; 4: 1'],
  ['6-9的组合', '6: 9; 7: 8; 8: 7; 9: 6'],
  ['10的分解', '5: -1; 6: -2; 7: -3; 8: -4; 9: -5'],
  ['6~9的分解', '0: -6; 1: -7; 2: -8; 3: -9'],
  ['10 的组合', '1: 9; 2: 8; 3: 7; 4: 6; 5: 5; 6: 4; 7: 3; 8: 2; 9: 1'],
  ['10 的分解', '0: -1; 1: -2; 2: -3; 3: -4; 4: -5; 5: -6; 6: -7; 7: -8; 8: -9'],
  ['1-5上下珠', '0: 5; 1: 5; 2: 5; 3: 5; 4: 5; 5: 1 2 3 4 -5; 6: -5; 7: -5; 8: -5; 9: -5'],
])('%s works on %s', (name, expected) => {
  expect(moves(everyRule.find(rule => rule.name === name)!)).toBe(expected)
})

// In the last case one stroke meets the one-digit minimum, and neither of the other two has the
// two digits needed next.
it.each([
  ['口数不能为0', () => new FormulasQAGenerator(4, 2, 0).genQA()],
  ['在参数1 或者使用同位下，用1位出题至少要有2口', () => new FormulasQAGenerator(4, 1, 1).genQA()],
  ['在参数1下，不能用1位出题', () => new FormulasQAGenerator(38, 1, 5).genQA()],
  ['参数2下至少有1口2位数', () => new FormulasQAGenerator(38, 0, 0, everyRule, [1, 1, 1]).genQA()],
])('refuses: %s', (message, make) => {
  expect(make).toThrow(`预检程序提示：${message}`)
})

it('makes a question of one number', () => {
  for (let i = 0; i < 50; i++) {
    expect(String(new FormulasQAGenerator(1, 3, 1).genQA().sum)).toMatch(/^[2-4][2-4][1-4]$/)
    expect(String(new FormulasQAGenerator(1, 3, 1, everyRule, undefined, 1).genQA().sum)).toMatch(/^([1-4])\1\1$/)
  }
})

it('practises every formula in four strokes that it plans itself', () => {
  // Of 5 * 37 = 185 questions, at least 176 must show their formula.
  const made: string[] = []
  for (let round = 0; round < 5; round++) {
    everyRule.slice(0, 37).forEach((rule, i) => {
      const { questions } = new FormulasQAGenerator(i + 1, 2, 4).genQA()
      // Math.abs keeps a minus sign from counting as a digit.
      expect(questions.map(value => `${Math.abs(value)}`.length)).toEqual([2, 2, 2, 2])
      let shown = false
      replay(questions, (value, d, left) => shown ||= appears(rule, value, d, left))
      if (shown)
        made.push(rule.name)
    })
  }
  // A flipped sign may lose the one stroke that was to show it.
  expect(made.length).toBeGreaterThan(0.95 * 5 * 37)
})

it('plans signs in groups of four that begin with an addition', () => {
  const [, , , five, , , , takesOne] = everyRule
  for (let i = 0; i < 20; i++) {
    const signs = baseRndStrokeSettingHandler(takesOne!.cfg, [1, 2, 1, 2, 1, 1]).map(stroke => stroke.symb)
    // Six strokes make a group of four and one of two, so the fifth sign is 1 again.
    expect(signs).toEqual([1, 1, -1, -1, 1, -1])
    // Sorted, so the plan may hand out the lengths in any order.
    expect(baseRndStrokeSettingHandler(five!.cfg, [1, 3, 2]).map(stroke => stroke.digits).sort()).toEqual([1, 2, 3])
  }
})
