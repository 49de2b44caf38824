/*
 * Checks which layout a question gets and whether the keypad offers a remainder. Questions are
 * arrays of operands with their operator in front, and the settings are partial objects, cast to
 * the full type.
 */
import type { CalcCfg } from '@/config/exercise'
import { expect, it } from 'vitest'
import { getEquationLayout, getRemainderButtonSettings, isMultiplicationOrDivision, isWrittenOnOneLine } from './equationLayout'

// A chain of three operands doesn't count as multiplication or division, yet a "÷" anywhere in it
// still selects a division layout.
it.each([
  [['12', 'x3'], true, 'MultiRow', 'MultiCol'],
  [['12', '÷3'], true, 'DivisRow', 'DivisCol'],
  [['12', '-3'], false, 'MultiRow', 'MultiCol'],
  [['12', 'x3', '÷4'], false, 'DivisRow', 'DivisCol'],
])('selects the layout of the question %j', (question, multipliesOrDivides, lineLayout, columnLayout) => {
  expect([isMultiplicationOrDivision(question), getEquationLayout(question, true), getEquationLayout(question, false)]).toEqual([multipliesOrDivides, lineLayout, columnLayout])
})

it.each<[boolean, object]>([
  [true, { params: { mode: '等级鉴定', level: 10 } }],
  [true, { params: { calsName: '等级鉴定', apiName: 'levelIssueSetApi' } }],
  [false, { params: { mode: '级别专项', level: 10 } }],
  [false, {}],
  [true, { isRepeatMulti: true }],
])('writes equations on one line: %s for the settings %j', (isOnOneLine, cfg) => {
  // The option is set to "column", so that only the exam name or `isRepeatMulti` can put the
  // equation on one line.
  expect(isWrittenOnOneLine({ options: { columnRow: 'column' }, ...cfg } as CalcCfg)).toBe(isOnOneLine)
})

it('shows the remainder key if the answer of a division can have a remainder', () => {
  const divis = { mode: 'diy1', diy1: { visibleType: 'rem' } }
  expect(getRemainderButtonSettings({ calc: '除算', divis } as never)).toEqual({ isShowRem: true, remType: 0 })
  expect(getRemainderButtonSettings({ calc: '乘算', divis } as never)).toEqual({ isShowRem: false, remType: 0 })
  // The question alone can request the remainder key, even without settings.
  expect(getRemainderButtonSettings(undefined, { type: 'divis', isRemainderBtn: true } as never)).toEqual({ isShowRem: true, remType: 1 })
})
