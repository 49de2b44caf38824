// @vitest-environment happy-dom
import type { Practice } from './usePractice'
import type { CalcOptionsRow } from '@/config/exercise'
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { storeAttemptResults } from '@/components/student/unsentResults'
import { useStore } from '@/store'
import { loadDrillComponent } from './drillComponents'
import { usePractice } from './usePractice'

const storedAttempt = vi.hoisted(() => ({ isUnsent: true, submit: vi.fn(async () => true) }))
vi.mock('@/components/student/unsentResults', async () => ({
  removedResultCount: (await import('vue')).ref(0),
  storeAttemptResults: vi.fn(() => storedAttempt),
}))
vi.mock('@/composables/useView', () => ({ useView: () => () => {} }))
vi.mock('@/utils/notice', () => ({ beforeLeavingDialog: async () => true, preloadLeavingDialog() {}, toast() {} }))
vi.mock('@/utils/taps', () => ({ ignoreSecondTapOfDoubleTap() {}, ignoreTapsAfterChanges: () => () => {} }))
vi.mock('./drillComponents', () => ({ loadDrillComponent: vi.fn(async () => ({})) }))

const drill = {
  title: '加法',
  data: { exerciseMode: 'settopic', calcType: 'watchheartcal', gameType: 'practice', options: { rollupduration: 1 } },
  qa: { questions: [['1', '2']], answers: ['3'], userAnswers: [], questions1: [], answers1: [], userAnswers1: [] },
} as unknown as CalcOptionsRow

beforeEach(() => void vi.useFakeTimers())

interface PracticeSettings {
  drills?: CalcOptionsRow[]
  /** Asks only the questions that have no right answer yet. */
  onlyWrong?: boolean
  onHomeworkCompleted?: () => unknown
}

/** Runs the first drill of a practice to its end, in 10 s. Returns a function that returns the displayed result. */
async function finishDrill({ drills = [drill], onlyWrong, onHomeworkCompleted }: PracticeSettings = {}) {
  let practice!: Practice
  mount({ setup: () => void (practice = usePractice({ onHomeworkCompleted })), render: () => null })
  useStore().getUserInfo = async () => void (useStore().userInfo = { userInfo: { account: 'anna' } } as never)
  useStore().token = 'a'
  void practice.run(drills, { submitTo: { homework: 5, tasks: drills.map((_, index) => index) }, onlyWrong })
  const getView = <Name extends 'drill' | 'result'>(name: Name) => {
    const view = practice.currentView.value
    if (view.view !== name)
      throw new Error(`The practice shows "${view.view}"`)
    return view as Extract<typeof view, { view: Name }>
  }
  await vi.waitFor(() => getView('drill'))
  // The result is stored together with the child's account.
  expect(useStore().user).toBeDefined()
  getView('drill').onEnd(10)
  await vi.waitFor(() => expect(storedAttempt.submit).toHaveBeenCalledTimes(1))
  return () => getView('result')
}

it('can still submit an unsent result if the drill to repeat couldn\'t be loaded', async () => {
  storedAttempt.isUnsent = true
  const getResult = await finishDrill()
  await vi.waitFor(() => expect(getResult().retrySubmission).toBeDefined())
  vi.mocked(loadDrillComponent).mockRejectedValueOnce(new Error('offline'))
  getResult().repeat(false)
  await vi.waitFor(() => expect(loadDrillComponent).toHaveBeenCalledTimes(2))
  await vi.advanceTimersByTimeAsync(1000)
  getResult().retrySubmission!()
  await vi.waitFor(() => expect(storedAttempt.submit).toHaveBeenCalledTimes(2))
})

it('stores the duration of a repeated drill with this drill', async () => {
  const correctDrill = { ...drill, qa: { ...drill.qa, userAnswers: ['3'] } }
  await finishDrill({ drills: [correctDrill, drill], onlyWrong: true })
  const [,, results] = vi.mocked(storeAttemptResults).mock.lastCall!
  expect(results).toMatchObject([{ duration: 0 }, { duration: 10 }])
})

it.each([
  ['opens the poster automatically', false, 1],
  ['doesn\'t open the poster while a screen is loading that the student has requested', true, 0],
])('%s', async (_, isScreenLoading, expectedCalls) => {
  storedAttempt.isUnsent = false
  const openPoster = vi.fn()
  await finishDrill({ onHomeworkCompleted: openPoster })
  useStore().isScreenLoading = isScreenLoading
  await vi.advanceTimersByTimeAsync(3000)
  expect(openPoster).toHaveBeenCalledTimes(expectedCalls)
})
