import type { HomeworkSettings } from './publishSettings'
import { expect, it, vi } from 'vitest'
import { checkHomeworkSettings, getPublishPeriods } from './publishSettings'

const createSettings = (changes: Partial<HomeworkSettings>): HomeworkSettings => ({ title: '作业', start_time: '2026-12-23', end_time: '2026-12-23', ruls: 'once', arrange_week: [], ...changes })

it.each<[Partial<HomeworkSettings>, string[]]>([
  [{ end_time: '2026-12-25' }, ['2026-12-23 00:00:00 2026-12-25 23:59:59']],
  // The teacher has selected a weekday before switching from every week to every day. The weekday has no effect then.
  [{ ruls: 'dayOnce', arrange_week: [5] }, ['2026-12-23 00:00:00 2026-12-24 00:00:00']],
  [{ ruls: 'dayOnce', start_time: '2026-12-31', end_time: '2027-01-01' }, ['2026-12-31 00:00:00 2027-01-01 00:00:00', '2027-01-01 00:00:00 2027-01-02 00:00:00']],
  [{ ruls: 'weekly', end_time: '2027-01-03', arrange_week: [5, 1] }, ['2026-12-25 00:00:00 2026-12-26 00:00:00', '2026-12-28 00:00:00 2026-12-29 00:00:00', '2027-01-01 00:00:00 2027-01-02 00:00:00']],
])('returns the start and end of each published homework: %j', (changes, expected) => {
  expect(getPublishPeriods(createSettings(changes)).map(({ start_time, end_time }) => `${start_time} ${end_time}`)).toEqual(expected)
})

it('begins and ends a day at 00:00:00, even if the clocks change at midnight', () => {
  vi.stubEnv('TZ', 'Africa/Cairo')
  expect(getPublishPeriods(createSettings({ ruls: 'dayOnce', start_time: '2026-04-24', end_time: '2026-04-24' }))).toEqual([{ start_time: '2026-04-24 00:00:00', end_time: '2026-04-25 00:00:00' }])
  vi.unstubAllEnvs()
})

it.each<[Partial<HomeworkSettings>, string, object]>([
  [{ title: ' ' }, '请选择班级', { refusal: '请输入作业标题 ' }],
  [{ title: '长'.repeat(201) }, '', { refusal: '作业标题不能超过200个字' }],
  [{ title: ` ${'长'.repeat(200)} ` }, '', {}],
  [{}, '请选择班级', { refusal: '请选择班级' }],
  [{ start_time: '2026-12-22' }, '', { refusal: '开始时间已经过了，请重新选择' }],
  [{ start_time: '2026-12-21', end_time: '2026-12-22' }, '', { refusal: '结束时间已经过了，请重新选择' }],
  [{ ruls: 'weekly' }, '', { refusal: '请勾选指定日期' }],
  [{ ruls: 'weekly', arrange_week: [1] }, '', { refusal: '当前指定日期未在时间范围内' }],
  [{ ruls: 'dayOnce', end_time: '2027-01-05' }, '', {}],
  [{ ruls: 'dayOnce', end_time: '2027-01-06' }, '', { warning: '系统检测时间范围超过14天以上，会自动截取前14天范围内' }],
  [{ end_time: '2027-12-23' }, '', {}],
])('checks the homework settings: %j', (changes, targetError, expected) => {
  expect(checkHomeworkSettings(createSettings(changes), targetError, '2026-12-23')).toEqual(expected)
  expect(getPublishPeriods(createSettings({ ...changes, ruls: 'dayOnce' })).length).toBeLessThanOrEqual(14)
})
