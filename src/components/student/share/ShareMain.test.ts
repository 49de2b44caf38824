// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { clickButtons } from '@/testing/buttons'
import ShareMain from './ShareMain.vue'

// Returns a text instead of drawing a picture. The text contains the user name, so the test can
// check whose poster was shared.
vi.mock('@/utils/canvas/poster', () => ({ drawShareImg: async ({ userName }: { userName: string }) => `poster of ${userName}` }))

it('shares the poster with both buttons', async () => {
  vi.useFakeTimers()
  const sharedPictures: string[] = []
  vi.stubGlobal('phoneShell', { share: ({ file }: { file: string }) => sharedPictures.push(file) })
  const page = mount(ShareMain, { props: { params: { userName: '林小满' } as never } })
  // Advancing by 0 ms also runs pending promise callbacks, so the page can settle before the
  // clicks.
  await vi.advanceTimersByTimeAsync(0)
  await clickButtons(page, '微信', '朋友圈')
  expect(sharedPictures).toEqual(['poster of 林小满', 'poster of 林小满'])
})
