// @vitest-environment client
import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { renderComponent, stubBrowserGlobals } from '@/testing/renderComponent'
import { useView } from './useView'

vi.mock('@/utils/notice', () => ({ cancelDialogs() {}, closeWarningsAndErrors() {} }))
vi.mock('@/utils/taps', () => ({ ignoreTapsBriefly() {} }))
stubBrowserGlobals()

it.each([
  ['closes a drill after the confirmation', 'drill', ''],
  ['doesn\'t close the result that has opened during the confirm dialog', 'result', 'result'],
])('the back arrow %s', async (_, viewDuringDialog, expectedView) => {
  const view = ref('drill')
  let confirm!: (isConfirmed: boolean) => void
  const confirmLeaving = () => new Promise<boolean>(resolve => confirm = resolve)
  let goBack!: () => Promise<void>
  renderComponent({
    setup: () => void (goBack = useView(() => view.value, { close: () => view.value = '', confirmLeaving })),
    render: () => null,
  }, {})
  const end = goBack()
  view.value = viewDuringDialog
  confirm(true)
  await end
  expect(view.value).toBe(expectedView)
})
