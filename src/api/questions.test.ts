import type { SettopicParams } from '@/config/dataConfig/params'
import type { CalcCfg } from '@/config/exercise'
import { expect, it, vi } from 'vitest'
import { initial } from '@/forms/settopic/record'
import { questionsFor } from './questions'

// On a busy machine the questions take long enough for a rest, which only a page can have.
vi.mock('@/utils/idle', () => ({ idle: async () => {} }))

it('lets two factors go on trading places in the next set, but not after one that failed', async () => {
  const params: SettopicParams = initial(false, '乘算')
  params.multi.diy = { multiplicand: { digits: 3, frac: '0' }, multiplier: { digits: 1, frac: '0' }, isMultiSwitch: true }
  const cfg = { exerciseMode: 'settopic', calcType: 'watchheartcal', gameType: 'practice', numberOfQuestion: 3, options: {}, params } as CalcCfg
  const firstFactors = async () => (await questionsFor(cfg)).questions.map(([first]) => first!.length)

  expect(await firstFactors()).toEqual([1, 3, 1])
  expect(params.multi.diy.multiplicand.digits).toBe(1)
  const { multiplier } = params.multi.diy
  multiplier.digits = 0
  await expect(questionsFor(cfg)).rejects.toThrow('请选择')
  multiplier.digits = 3
  expect(await firstFactors()).toEqual([3, 1, 3])
})
