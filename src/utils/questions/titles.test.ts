/*
 * Checks how drill configurations become titles and how one generated list becomes two when two
 * questions are asked at the same time. The first test feeds configurations from one factory to
 * the title function. The other two check the twins condition and the list split separately.
 */
import type { CalcCfg } from '@/config/exercise'
import { expect, it } from 'vitest'
import { authTwins, createEmptyQuestionSet, sliceQa } from './questionSets'
import { getExerciseTitle } from './titles'

/**
 * `changes` is spread last and shallowly, so an `options` in it replaces the empty default as a
 * whole. The cast lets rows give only the params that a title needs.
 */
function createCfg(exerciseMode: CalcCfg['exerciseMode'], calcType: CalcCfg['calcType'], changes: object = {}) {
  return { exerciseMode, calcType, gameType: 'practice', numberOfQuestion: 10, options: {}, ...changes } as CalcCfg
}
const twoQuestionsAtOnce = { options: { twins: true } }
const questionType = (calsName: string) => ({ params: { calsName, apiName: '', apiParams: {} } })

// A numeric level gets the suffix 级, so 10 becomes "10级", while 段位 isn't a number and stays as it
// is. 打百子 has no entry in the form table, so its title is just the drill name.
it.each([
  [createCfg('leveldrill', 'watchheartcal', { params: { mode: '等级鉴定', level: 10 } }), '级别出题 · 等级鉴定 · 10级 · 看心算'],
  [createCfg('expertdrill', 'lightningcal', { params: { mode: '能手专项', level: 3 }, ...twoQuestionsAtOnce }), '能手出题 · 能手专项 · 3级 · 闪电算 · 一脑双算'],
  [createCfg('leveldrillV2', 'watchbeadcal', { params: { calsName: '等级鉴定', apiName: 'levelIssueSetApi', apiParams: { data: { mode: '等级鉴定', level: '段位' } } } }), '级别训练 · 等级鉴定 · 段位 · 看珠算'],
  [createCfg('plminusV2', 'listenheartcal', { ...questionType('小数训练'), isListen: true }), '加减综合 · 小数训练 · 听珠算'],
  [createCfg('formulasV2', 'listenheartcal', questionType('口诀训练')), '口诀训练 · 听心算'],
  [createCfg('settopic', 'marathon', { params: { calc: '除算' } }), '综合题型 · 除算 · 马拉松'],
  [createCfg('basic', 'timer'), '基本功 · 看数写数'],
  [createCfg('dbz', 'dbz'), '打百子'],
  [createCfg('drawbead', 'drawbead', twoQuestionsAtOnce), '画珠训练'],
])('returns the title of drill %#', (cfg, title) => {
  expect(getExerciseTitle(cfg)).toBe(title)
})

it('asks two questions at the same time only in 闪电算, and only if the user chose it', () => {
  expect(authTwins(createCfg('plminusV2', 'lightningcal', twoQuestionsAtOnce))).toBe(true)
  // The first configuration lacks the option, and the other two have it with a different
  // calculation type, so the filter must leave nothing.
  expect([createCfg('plminusV2', 'lightningcal'), createCfg('plminusV2', 'marathon', twoQuestionsAtOnce), createCfg('drawbead', 'drawbead', twoQuestionsAtOnce)].filter(authTwins)).toEqual([])
})

// With 9 of 10 requested questions, the first list gets 4 and the second 5. An odd or zero
// requested count isn't split, even with twins on.
it.each([
  [10, 10, true, 5, 5],
  [9, 10, true, 4, 5],
  [9, 9, true, 9, 0],
  [4, 0, true, 4, 0],
  [10, 10, false, 10, 0],
])('splits %i questions (%i requested, two at the same time: %s) into lists of %i and %i', (questionCount, requestedCount, isTwins, firstCount, secondCount) => {
  const texts = Array.from({ length: questionCount }, (_, index) => `${index}`)
  const generatedQa = { questions: texts.map(text => [text]), answers: texts, statistics: ['kept'] }
  const { answers, answers1, questions1, statistics } = sliceQa(generatedQa, requestedCount, isTwins)
  // Joining both lists must give the original order, so no question is lost or repeated at the
  // split.
  expect([...answers, ...answers1]).toEqual(texts)
  expect([answers.length, answers1.length, questions1.length]).toEqual([firstCount, secondCount, secondCount])
  // Statistics survive only if the second list stays empty.
  expect(statistics).toEqual(secondCount ? undefined : ['kept'])
  expect(sliceQa({ questions: [], answers: [] }, requestedCount, isTwins)).toMatchObject(createEmptyQuestionSet())
})
