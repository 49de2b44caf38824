import type { Component, ShallowRef } from 'vue'
import type { StoredAttempt, SubmissionTarget } from '@/components/student/unsentResults'
import type { CalcCfg, CalcOptionsRow } from '@/config/exercise'
import { sumBy } from 'es-toolkit'
import { shallowRef, watch } from 'vue'
import { isNavigationFailure } from 'vue-router'
import { removedResultCount, storeAttemptResults, submitStoredResults } from '@/components/student/unsentResults'
import { waitUntilNoDrillIsRunning } from '@/composables/avoidInterruptions'
import { useGuard } from '@/composables/useGuard'
import { loadModuleOrReloadPage } from '@/composables/useLazyComponent'
import { useLifetime } from '@/composables/useLifetime'
import { useView } from '@/composables/useView'
import { useStore } from '@/store'
import { cancelNavigation } from '@/utils/layers'
import { Lifetime } from '@/utils/lifetime'
import { beforeLeavingDialog, preloadLeavingDialog, toast } from '@/utils/notice'
import { judge } from '@/utils/practice/judge'
import { copyWithoutUserAnswers, mergeRepeatedAnswers, selectWrongQuestions } from '@/utils/practice/wrongQuestions'
import { loadDrillComponent } from './drillComponents'

/** Callbacks of the screen that contains the practice. */
interface ScreenCallbacks {
  /** A drill or a result was closed, by the student or after an error. The screen's own content is visible again. */
  onClosed?: (event: {
    /** Whether a result was submitted since the screen's own content was last visible. */
    hasSubmittedResult: boolean
  }) => unknown
  /**
   * A result was submitted, but the visible content of the screen doesn't contain it yet. For example, an unsent result
   * was submitted in the background.
   */
  onUnsentResultSubmitted?: () => unknown
  /**
   * The attempt has completed its homework. Called 3 s after the submission, but not if the student does something else
   * until then. The result stays visible until the returned promise resolves. If it resolves to a navigation failure,
   * the result stays open, because the student may have opened a question while the next screen was loading.
   */
  onHomeworkCompleted?: () => unknown
}

interface RunOptions {
  /** Where the results are submitted, also if the student repeats the drills. If missing, nothing is submitted. */
  submitTo?: SubmissionTarget
  /** Asks only the questions that have no right answer yet. */
  onlyWrong?: boolean
}

type View
  = | { view: 'main' }
    | { view: 'drill', drill: Component, row: CalcOptionsRow, position: number, onEnd: (seconds: number) => void }
    | {
      view: 'result'
      rows: CalcOptionsRow[]
      seconds: number
      repeat: (onlyWrong: boolean) => void
      keepOpen: () => void
      /** The stored result. Missing if this practice doesn't submit its results. */
      storedAttempt?: StoredAttempt
      /** Submits the result again. Only set after a failed submission. */
      retrySubmission?: () => void
    }

export interface Practice {
  currentView: ShallowRef<View>
  /** Starts a new attempt at these drills. */
  run: (drills: readonly CalcOptionsRow[], options?: RunOptions) => Promise<unknown>
  /** Closes the running drill or the result. Asks for confirmation if the student would lose work. */
  leave: () => Promise<void>
  /** Closes the practice with an error message, because a drill can't be displayed. */
  closeAfterError: (error: unknown) => void
}

/**
 * Returns whether the drill has its settings. Without them, its numbers would disappear immediately. Only the drill
 * 画珠 (drawing beads) needs no settings.
 */
const hasSettings = ({ calcType, options }: CalcCfg) => !!options && (calcType === 'drawbead' || Object.keys(options).length > 0)

const cannotStartMessage = '这个练习打不开，请告诉老师'

/** Runs drills one after the other, then shows and submits their result. `PracticeView` displays all of this. */
export function usePractice({ onClosed, onUnsentResultSubmitted, onHomeworkCompleted }: ScreenCallbacks = {}): Practice {
  const store = useStore()
  const screenLife = useLifetime()
  const guard = useGuard()
  const currentView = shallowRef<View>({ view: 'main' })
  /** Lifetime of the current attempt. When it ends, all pending work of the attempt is cancelled. */
  let attemptLife = new Lifetime(screenLife)
  /** The answer to the latest dialog "Do you want to leave?". */
  let leaveConfirmation = Promise.resolve(false)
  /** `removedResultCount` when the screen last loaded its data. If the counter has changed, this data is outdated. */
  let lastKnownCount = removedResultCount.value

  watch(() => currentView.value.view === 'drill', isRunning => store.visibleAside = !isRunning)
  screenLife.onEnd(() => store.visibleAside = true)

  const isScreenContentVisible = () => currentView.value.view === 'main'
  watch([removedResultCount, isScreenContentVisible], async () => {
    // The screen reloads its data, so wait until the user isn't busy.
    await screenLife.unlessEnded(waitUntilNoDrillIsRunning())
    if (lastKnownCount === removedResultCount.value || !isScreenContentVisible())
      return
    lastKnownCount = removedResultCount.value
    onUnsentResultSubmitted?.()
  })

  function startNewLifetime() {
    attemptLife.end()
    attemptLife = new Lifetime(screenLife)
    leaveConfirmation = Promise.resolve(false)
  }

  const isResultUnsent = () => currentView.value.view === 'result' && !!currentView.value.storedAttempt?.isUnsent
  const confirmLeaving = () => leaveConfirmation = beforeLeavingDialog(isResultUnsent() ? '成绩还没有提交，请确认是否离开？' : undefined)

  async function runDrills(rows: readonly CalcOptionsRow[], { submitTo, onlyWrong = false }: RunOptions = {}) {
    const fullDrills = onlyWrong ? rows : rows.map(copyWithoutUserAnswers)
    const drillsToRun = selectWrongQuestions(fullDrills)
    if (!drillsToRun.length)
      return toast('warning', '这里没有要做的题目')
    if (fullDrills.some(({ data }) => !hasSettings(data)))
      return toast('error', cannotStartMessage)
    startNewLifetime()
    // Load all drills and the dialog for leaving now. Otherwise a student who goes offline during the attempt could
    // neither continue nor leave.
    let components: Component[] = []
    const load = async (loading: Lifetime) => [[components]] = await Promise.all([
      loadModuleOrReloadPage(loading, () => Promise.all([
        Promise.all(drillsToRun.map(({ row }) => loadDrillComponent(row.data.calcType))),
        preloadLeavingDialog(),
      ])),
      // The result is stored together with the user's account, so the account must be known.
      submitTo && !store.user && store.getUserInfo(),
    ])
    if (!await guard(load, { errorMessage: error => error.message, isCancellable: true }))
      return

    /** Duration of each drill in seconds. The key is the drill's index in `fullDrills`. */
    const durations = new Map<number, number>()
    for (const [position, { row, index }] of drillsToRun.entries())
      durations.set(index, await attemptLife.unlessEnded(new Promise<number>(onEnd => currentView.value = { view: 'drill', drill: components[position]!, row, position, onEnd })))

    return showAndSubmitResult(mergeRepeatedAnswers(fullDrills, drillsToRun), durations, submitTo)
  }

  /** Shows the result and submits it. Closes the result automatically only if it completes the homework. */
  async function showAndSubmitResult(rows: CalcOptionsRow[], durations: Map<number, number>, submitTo?: SubmissionTarget) {
    const results = rows.map((row, index) => judge(row, durations.get(index) ?? 0))
    /** Lifetime of the automatic closing. Ends when the student uses the result screen, which then stays open. */
    const autoCloseLife = new Lifetime(attemptLife)
    const seconds = sumBy(results, ({ duration }) => duration)
    const storedAttempt = submitTo && storeAttemptResults(rows[0]!.title.split(' · ')[0]!, submitTo, results)
    const resultView: Extract<View, { view: 'result' }> = {
      view: 'result',
      rows,
      seconds,
      repeat: async (onlyWrong: boolean) => {
        // Repeating only the wrong questions needs no dialog, because the other answers are kept and submitted too.
        if (onlyWrong || !isResultUnsent() || await attemptLife.unlessEnded(confirmLeaving()))
          void runDrills(rows, { submitTo, onlyWrong })
      },
      keepOpen: () => {
        autoCloseLife.end()
        // The poster may already be loading.
        cancelNavigation()
      },
      storedAttempt,
    }
    currentView.value = resultView
    if (!storedAttempt || !await submitUntilDone(storedAttempt))
      return
    await autoCloseLife.wait(3000)
    if (await autoCloseLife.unlessEnded(leaveConfirmation))
      return
    const outcome = await attemptLife.unlessEnded(Promise.resolve(onHomeworkCompleted?.()))
    if (!isNavigationFailure(outcome))
      currentView.value = { view: 'main' }

    /** Submits the result, and retries until this succeeds. Returns whether the homework is complete then. */
    async function submitUntilDone(unsentAttempt: StoredAttempt): Promise<boolean> {
      const submission = new Lifetime(attemptLife)
      if (unsentAttempt.isUnsent)
        submission.onEnd(store.showLoadingOverlay())
      const isHomeworkComplete = await attemptLife.unlessEnded(unsentAttempt.submit((earlierSeconds) => {
        resultView.seconds = seconds + earlierSeconds
        if (!submission.hasEnded)
          currentView.value = { ...resultView }
      }))
      submission.end()
      if (!unsentAttempt.isUnsent)
        return isHomeworkComplete
      void (store.token ? toast('error', '提交用户数据失败!') : toast('warning', '重新登录后，成绩会自动提交'))
      // Wait until the student taps the retry button, or until the result has been submitted in the background.
      await attemptLife.unlessEnded(new Promise<void>((retry) => {
        currentView.value = { ...resultView, retrySubmission: retry }
        attemptLife.onEnd(watch(() => unsentAttempt.isUnsent, () => retry(), { once: true }))
      }))
      return submitUntilDone(unsentAttempt)
    }
  }

  /** Ends the attempt and shows the screen's own content. An unsent result is submitted in the background. */
  function closePractice() {
    if (isResultUnsent())
      void submitStoredResults()
    startNewLifetime()
    currentView.value = { view: 'main' }
    const hasSubmittedResult = lastKnownCount !== removedResultCount.value
    lastKnownCount = removedResultCount.value
    onClosed?.({ hasSubmittedResult })
  }

  const leaveView = useView(() => currentView.value.view !== 'main' && currentView.value.view, {
    confirmLeaving,
    // Don't ask after the session has expired, because the user must sign in again. The result stays on the device.
    hasUnsavedWork: () => !!store.token && (currentView.value.view === 'drill' || isResultUnsent()),
    close: closePractice,
  })

  function closeAfterError(error: unknown) {
    console.error(error)
    toast('error', cannotStartMessage)
    closePractice()
  }

  return { currentView, run: runDrills, leave: leaveView, closeAfterError }
}
