// @vitest-environment happy-dom

import type { StudentSelection } from './useStudentSelection'
import type { Student } from '@/config/service'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { teacher } from '@/api'
import { useStudentSelection } from './useStudentSelection'

vi.mock('@/utils/notice', () => ({}))

it('ignores the late reply for a class that is no longer selected', async () => {
  const replies = new Map<string, () => void>()
  vi.spyOn(teacher, 'getClassLists').mockReturnValue(new Promise(() => {}))
  vi.spyOn(teacher, 'classDetail').mockImplementation(({ id }) => new Promise((resolve) => {
    replies.set(id, () => resolve({ info: { student: [{ id: Number(id) } as Student] } }))
  }))
  let targets!: StudentSelection
  mount({ setup: () => void (targets = useStudentSelection('')), render: () => null })

  targets.selectClass(1)
  targets.selectClass(2)
  replies.get('2')!()
  await vi.waitFor(() => expect(targets.students).toHaveLength(1))
  replies.get('1')!()
  await new Promise(resolve => setImmediate(resolve))
  expect(targets.students[0]!.id).toBe(2)
})
