// @vitest-environment happy-dom

import type { StudentSelection } from './useStudentSelection'
import type { Student } from '@/config/service'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h } from 'vue'
import { teacher } from '@/api'
import StudentPicker from './StudentPicker.vue'
import { useStudentSelection } from './useStudentSelection'

// Mounts the student picker around a selection and checks which students remain when replies
// arrive in the wrong order, and how tapping chips changes the selection. Each test replaces
// `classDetail`, so it decides what the class contains.
vi.mock('@/utils/notice', () => ({}))
vi.mock('@/components/baseComp/form/SelectBox.vue', () => ({ default: () => null }))

function mountPicker() {
  // Assigned in `setup`, which runs during `mount`, so it is set before the function returns.
  let targets!: StudentSelection
  const picker = mount({
    setup() {
      targets = useStudentSelection('')
      return () => h(StudentPicker, { targets })
    },
  })
  return { targets, picker }
}

it('ignores the late reply for a class that is no longer selected', async () => {
  const replies = new Map<string, () => void>()
  vi.spyOn(teacher, 'getClassLists').mockReturnValue(new Promise(() => {}))
  vi.spyOn(teacher, 'classDetail').mockImplementation(({ id }) => new Promise((resolve) => {
    // Keeps each reply back under its class id, so that the test can answer class 2 before class
    // 1.
    replies.set(id, () => resolve({ info: { student: [{ id: Number(id), nickname: '林小满' } as Student] } }))
  }))
  const { targets } = mountPicker()

  targets.selectClass(1)
  targets.selectClass(2)
  replies.get('2')!()
  await vi.waitFor(() => expect(targets.students).toHaveLength(1))
  replies.get('1')!()
  // Lets the handlers of the late reply run first. Without this wait, the check could pass before
  // class 1 had a chance to replace the students.
  await new Promise(resolve => setImmediate(resolve))
  expect(targets.students[0]!.id).toBe(2)
})

it('selects and deselects single students or the whole class', async () => {
  const names = ['林小满', '王子轩', '李思涵']
  vi.spyOn(teacher, 'classDetail').mockResolvedValue({ info: { student: names.map((nickname, id) => ({ id, nickname })) } } as never)
  const { targets, picker } = mountPicker()
  targets.selectClass(1)
  // Three students and the chip 全选 for the whole class.
  await vi.waitFor(() => expect(picker.findAll('.chip')).toHaveLength(4))

  const readSelectedNames = () => picker.findAll('[aria-pressed=true]').map(chip => chip.text())
  // Each step continues from the selection before it. Deselecting 王子轩 also releases 全选, and
  // selecting him again completes the class, so 全选 is pressed once more.
  for (const [tappedName, expectedNames] of [
    ['王子轩', ['王子轩']],
    ['全选', ['全选', ...names]],
    ['王子轩', ['林小满', '李思涵']],
    ['王子轩', ['全选', ...names]],
    ['全选', []],
    ['李思涵', ['李思涵']],
  ] as const) {
    await picker.findAll('.chip').find(chip => chip.text() === tappedName)!.trigger('click')
    expect(readSelectedNames()).toEqual(expectedNames)
  }
})
