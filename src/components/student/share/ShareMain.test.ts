// @vitest-environment client
import { expect, it, vi } from 'vitest'
import { clickButtons } from '@/testing/buttons'
import { renderComponent, stubBrowserGlobals } from '@/testing/renderComponent'
import ShareMain from './ShareMain.vue'

vi.mock('@/utils/canvas/poster', () => ({ drawShareImg: async ({ userName }: { userName: string }) => `poster of ${userName}` }))

it('shares the poster with both buttons', async () => {
  stubBrowserGlobals()
  vi.useFakeTimers()
  const sharedPictures: string[] = []
  vi.stubGlobal('window', { phoneShell: { share: ({ file }: { file: string }) => sharedPictures.push(file) } })
  const { page } = renderComponent(ShareMain, { params: { userName: '林小满' } })
  await vi.advanceTimersByTimeAsync(0)
  await clickButtons(page, '微信', '朋友圈')
  expect(sharedPictures).toEqual(['poster of 林小满', 'poster of 林小满'])
})
