// @vitest-environment happy-dom
import type { Field, Fields } from '@/forms/fieldTypes'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h, reactive } from 'vue'
import { getValueAt } from '@/forms/form'
import { createOptionsFromLabels } from '@/forms/options'
import { clickButtons } from '@/testing/buttons'
import FormFields from './FormFields.vue'

// The real component imports styles, which can't be loaded outside a browser.
vi.mock('../form/SelectBox.vue', () => ({ default: {} }))

const record = { level: 'a', types: ['a'], digits: 2, order: 'a', isMixed: false, count: 5 }
const options = createOptionsFromLabels('a', 'b', 'c')

it.each<[string, Fields<typeof record>[number], string[], unknown[]]>([
  ['radio buttons', { path: 'level', kind: 'choice', options }, ['b', 'a'], ['b', 'a']],
  ['checkboxes', { path: 'types', kind: 'several', options, all: ['a'], keepsOne: true }, ['全选', '全选', 'b', 'a', 'b'], [['a', 'b', 'c'], ['a'], ['a', 'b'], ['b'], ['b']]],
  ['checkboxes for digits', { path: 'digits', kind: 'digits' }, ['5', '2', '5'], [25, 5, 5]],
  ['a button for the next option', { path: 'order', label: '转换', kind: 'cycle', options, isSingleButton: true }, ['转换', '转换', '转换'], ['b', 'c', 'a']],
  ['a switch', { path: 'isMixed', label: '进阶', kind: 'switch' }, ['进阶', '进阶'], [true, false]],
  ['buttons for larger steps', { path: 'count', kind: 'number', min: 1, max: 30, jumps: true }, ['+10', '-10', '-10', '+100'], [15, 5, 1, 30]],
])('each click on a field changes its value: %s', async (_, field, buttonNames, expectedValues) => {
  const values = reactive({ ...record })
  const page = mount(() => h(FormFields<typeof record>, { form: { fields: [field] }, record: values }))
  const storedValues: unknown[] = []
  for (const name of buttonNames) {
    await clickButtons(page, name)
    storedValues.push(getValueAt(values, (field as Field<typeof record>).path))
  }
  expect(storedValues).toEqual(expectedValues)
})
