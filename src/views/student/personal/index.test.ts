// @vitest-environment happy-dom
import type { Certificate } from '@/utils/canvas/certificate'
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { h } from 'vue'
import { student } from '@/api'
import { useStore } from '@/store'
import { clickButtons } from '@/testing/buttons'
import { getText } from '@/testing/readQuestions'
import { getCertificateCharacters } from '@/utils/canvas/certificate'
import Profile from './index.vue'

vi.mock('@/composables/useGoBack', () => ({ useGoBack: () => () => {} }))
vi.mock('@/composables/blockPageWhileVisible', () => ({ blockPageWhileVisible() {} }))
// The real component imports styles, which can't be loaded outside a browser.
vi.mock('@/components/baseComp/form/Pagination.vue', () => ({ default: {} }))
// The real component draws the certificate on a canvas, which doesn't exist here.
vi.mock('@/components/baseComp/certificate/Diploma.vue', () => ({
  default: (certificate: Certificate & { onOpen: (picture: string) => void }) =>
    h('button', { 'aria-label': certificate.title, 'onClick': () => certificate.onOpen(certificate.title) }, getCertificateCharacters(certificate).replace(/“.*/, '；')),
}))

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => vi.useRealTimers())

it('shows the learning statistics and all certificates, and shares only earned certificates', async () => {
  const sharedPictures: string[] = []
  vi.stubGlobal('phoneShell', { share: ({ file }: { file: string }) => sharedPictures.push(file) })
  vi.spyOn(student, 'getUserData').mockResolvedValue({ totalCount: 12, day: 24, rewardList: [
    { id: 1, title: '速算小明星', description: '在比赛中获得', conclusion: '继续努力', create_time: '2026-12-24' },
  ] } as Awaited<ReturnType<typeof student.getUserData>>)
  vi.spyOn(student, 'awardList').mockResolvedValue({ loginDays: 24, totalTime: 3900, totalCount: 229, totalAwardCount: 2, awardList: [
    { id: 1, name: '一周之星', active: true, date: '2026-11-13', condition_day: 7 },
    { id: 2, name: '满月达人', active: false, date: '', condition_day: 30 },
  ] })
  const page = mount(Profile)
  useStore().institutions = { name: '小算珠' }
  await vi.advanceTimersByTimeAsync(100)
  expect(getText(page.element)).toContain('登录天数24天学习时长01时05分做题数229题成就数2个'
    + '速算小明星在比赛中获得继续努力小算珠；一周之星在小算珠荣获特颁此证小算珠；满月达人在小算珠荣获特颁此证小算珠；')
  await clickButtons(page, '满月达人')
  expect(getText(page.element)).not.toContain('分享到')
  await clickButtons(page, '一周之星', '微信', '速算小明星', '朋友圈')
  expect(sharedPictures).toEqual(['一周之星', '速算小明星'])
})
