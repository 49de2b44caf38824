import type { SettopicParams } from '@/config/dataConfig/generatorSettings'
import type { CalcCfg } from '@/config/exercise'
import { expect, it, vi } from 'vitest'
import { createSettopicRecord } from '@/forms/settopic/record'
import { generateQuestions } from './questions'

// Generating pauses on a slow machine. The pause needs a browser function that is missing in this test.
vi.mock('@/utils/idle', () => ({ waitForBrowserIdle: async () => {} }))

it('continues to swap the two factors in the next question set, but changes nothing if generating fails', async () => {
  const params: SettopicParams = createSettopicRecord(false, '乘算')
  params.multi.diy = { multiplicand: { digits: 3, frac: '0' }, multiplier: { digits: 1, frac: '0' }, isMultiSwitch: true }
  const cfg = { exerciseMode: 'settopic', calcType: 'watchheartcal', gameType: 'practice', numberOfQuestion: 3, options: {}, params } as CalcCfg
  const generateFirstFactorLengths = async () => (await generateQuestions(cfg)).questions.map(([firstFactor]) => firstFactor!.length)

  expect(await generateFirstFactorLengths()).toEqual([1, 3, 1])
  expect(params.multi.diy.multiplicand.digits).toBe(1)
  const { multiplier } = params.multi.diy
  multiplier.digits = 0
  await expect(generateQuestions(cfg)).rejects.toThrow('请选择')
  multiplier.digits = 3
  expect(await generateFirstFactorLengths()).toEqual([3, 1, 3])
})
