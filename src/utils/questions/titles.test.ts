import type { CalcCfg } from '@/config/exercise'
import { expect, it } from 'vitest'
import { authTwins, emptyQa, sliceQa } from './streams'
import { getExerciseTitle } from './titles'

function cfg(exerciseMode: CalcCfg['exerciseMode'], calcType: CalcCfg['calcType'], more: object = {}) {
  return { exerciseMode, calcType, gameType: 'practice', numberOfQuestion: 10, options: {}, ...more } as CalcCfg
}
const twins = { options: { twins: true } }
const family = (calsName: string) => ({ params: { calsName, apiName: '', apiParams: {} } })

it.each([
  [cfg('leveldrill', 'watchheartcal', { params: { mode: '等级鉴定', level: 10 } }), '级别出题 · 等级鉴定 · 10级 · 看心算'],
  [cfg('expertdrill', 'lightningcal', { params: { mode: '能手专项', level: 3 }, ...twins }), '能手出题 · 能手专项 · 3级 · 闪电算 · 一脑双算'],
  [cfg('leveldrillV2', 'watchbeadcal', { params: { calsName: '等级鉴定', apiName: 'levelIssueSetApi', apiParams: { data: { mode: '等级鉴定', level: '段位' } } } }), '级别训练 · 等级鉴定 · 段位 · 看珠算'],
  [cfg('plminusV2', 'listenheartcal', { ...family('小数训练'), isListen: true }), '加减综合 · 小数训练 · 听珠算'],
  [cfg('formulasV2', 'listenheartcal', family('口诀训练')), '口诀训练 · 听心算'],
  [cfg('settopic', 'marathon', { params: { calc: '除算' } }), '综合题型 · 除算 · 马拉松'],
  [cfg('basic', 'timer'), '基本功 · 看数写数'],
  [cfg('dbz', 'dbz'), '打百子'],
  [cfg('drawbead', 'drawbead', twins), '画珠训练'],
])('titles a drill: %#', (settings, title) => {
  expect(getExerciseTitle(settings)).toBe(title)
})

it('asks a second stream only in a lightning drill that wants it', () => {
  expect(authTwins(cfg('plminusV2', 'lightningcal', twins))).toBe(true)
  expect([cfg('plminusV2', 'lightningcal'), cfg('plminusV2', 'marathon', twins), cfg('drawbead', 'drawbead', twins)].filter(authTwins)).toEqual([])
})

it.each([
  [10, 10, true, 5, 5],
  [9, 10, true, 4, 5],
  [9, 9, true, 9, 0],
  [4, 0, true, 4, 0],
  [10, 10, false, 10, 0],
])('%i questions of %i asked, twins %s: %i and %i', (made, asked, isTwins, first, second) => {
  const texts = Array.from({ length: made }, (_, at) => `${at}`)
  const data = { questions: texts.map(text => [text]), answers: texts, statistics: ['kept'] }
  const { answers, answers1, questions1, statistics } = sliceQa(data, asked, isTwins)
  expect([...answers, ...answers1]).toEqual(texts)
  expect([answers.length, answers1.length, questions1.length]).toEqual([first, second, second])
  expect(statistics).toEqual(second ? undefined : ['kept'])
  expect(sliceQa({ questions: [], answers: [] }, asked, isTwins)).toMatchObject(emptyQa())
})
