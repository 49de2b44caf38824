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
  ['a switch between two texts', { path: 'isMixed', row: '填空', kind: 'switch', off: '否', on: '是' }, ['填空', '填空'], [true, false]],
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

it.each<[string, Partial<Field<object>>]>([
  ['乘数1，位数', { row: '乘数1', after: '位' }],
  ['乘数1，位数', { row: '乘数1', after: '位数' }],
  ['被除数，位小数', { row: '小数设置', label: '被除数', after: '位小数' }],
  ['被除数，位数，除数1位', { label: '被除数', after: '位，除数1位' }],
  ['笔数', { row: '笔数', after: '笔' }],
  ['最小位数', { row: '最小位数', after: '位数' }],
  ['位数', { row: '', after: '位' }],
  ['个2位数', { after: '个2位数' }],
  ['基础数', { row: '基础数' }],
])('screen readers say the label or heading of a number, and its unit if it says more: %s', (name, texts) => {
  const field = { path: 'count', kind: 'number', min: 1, max: 30, ...texts } as Fields<typeof record>[number]
  const page = mount(() => h(FormFields<typeof record>, { form: { fields: [field] }, record: reactive({ ...record }) }))
  expect(page.get('[role=spinbutton]').attributes('aria-label')).toBe(name)
})

it('a text field corrects typed text only after an input method (IME) has finished composing it', async () => {
  const values = reactive({ numbers: [] as string[] })
  const fields: Fields<typeof values> = [{ path: 'numbers', row: '数组', kind: 'text', placeholder: '', clean: text => text.replaceAll('，', ','), read: text => text.split(','), show: String }]
  const page = mount(() => h(FormFields<typeof values>, { form: { fields }, record: values }))
  const input = page.get('input')
  await input.trigger('compositionstart')
  input.element.value = '12，34'
  await input.trigger('input')
  expect(input.element.value).toBe('12，34')
  await input.trigger('compositionend')
  expect(input.element.value).toBe('12,34')
  expect(values.numbers).toEqual(['12', '34'])
})
