// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { useView } from './useView'

vi.mock('@/utils/notice', () => ({ cancelDialogs() {}, closeWarningsAndErrors() {} }))
vi.mock('@/utils/taps', () => ({ ignoreTapsBriefly() {} }))

it.each([
  ['closes a drill after the confirmation', 'drill', ''],
  ['doesn\'t close the result that has opened during the confirm dialog', 'result', 'result'],
])('the back arrow %s', async (_, viewDuringDialog, expectedView) => {
  const view = ref('drill')
  let confirm!: (isConfirmed: boolean) => void
  const confirmLeaving = () => new Promise<boolean>(resolve => confirm = resolve)
  let goBack!: () => Promise<void>
  mount({
    setup: () => void (goBack = useView(() => view.value, { close: () => view.value = '', confirmLeaving })),
    render: () => null,
  })
  const end = goBack()
  view.value = viewDuringDialog
  confirm(true)
  await end
  expect(view.value).toBe(expectedView)
})
