import type { CalcCfg } from '@/config/exercise'
import { beforeEach, expect, it, vi } from 'vitest'
import { toast } from '@/utils/notice'
import { Refusal, request } from '@/utils/request'
import { generate, prepare } from './generation'

vi.mock('@/utils/notice', () => ({ toast: vi.fn() }))
vi.mock('@/utils/request', async load => ({ ...await load<object>(), request: vi.fn() }))
beforeEach(() => vi.clearAllMocks())

function cfg(apiName: string): CalcCfg {
  return {
    exerciseMode: 'plminusV2',
    calcType: 'watchheartcal',
    gameType: 'practice',
    numberOfQuestion: 1,
    options: {},
    params: { calsName: '均匀题型', apiName, apiParams: { number: 1 } },
  }
}

it('asks below the path of its edition', async () => {
  vi.mocked(request).mockResolvedValue({ process: [{ list: [3, 4] }] })
  expect(await generate(cfg('comprehensiveApi'))).toMatchObject({ questions: [['3', '4']], answers: ['7'] })
  expect(request).toHaveBeenCalledWith('POST', expect.stringMatching(/\/api\/(student|teacher)\/addSubtract\/comprehensive$/), { number: 1 })
})

it('tells the user once why there are no questions', async () => {
  await expect(generate(cfg('没有'))).rejects.toThrow('Error: 【加减综合】系统内部数据传递错误')
  expect(toast).toHaveBeenCalledExactlyOnceWith('error', '【加减综合】系统内部数据传递错误')

  // The service client has spoken already.
  vi.mocked(request).mockRejectedValue(new Refusal('题数有误', true))
  await expect(generate(cfg('comprehensiveApi'))).rejects.toThrow('Error: 题数有误')
  expect(toast).toHaveBeenCalledOnce()
})

it('warns of a record that cannot be sent', () => {
  expect(prepare('plminusV2', '扩位提速', 10, { extendDigit: { option: 4, array: [] } })).toBeUndefined()
  expect(toast).toHaveBeenCalledExactlyOnceWith('warning', '数组不能为空')
})
