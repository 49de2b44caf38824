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
import { countAnswers } from '@/utils/practice/judge'
import { copyWithoutUserAnswers, mergeAnswersOfRepeatedDrills, selectWrongQuestions } from '@/utils/practice/wrongQuestions'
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

interface DrillView {
  view: 'drill'
  drill: Component
  row: CalcOptionsRow
  position: number
  onEnd: (seconds: number) => void
}

interface ResultView {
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

type View = { view: 'main' } | DrillView | ResultView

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

/**
 * Loads the components of all drills, and the dialog for leaving. If they were loaded later, a student who goes offline
 * during the attempt could neither continue nor leave.
 */
function importDrillsAndLeavingDialog(drills: CalcOptionsRow[]) {
  return Promise.all([
    Promise.all(drills.map(({ data }) => loadDrillComponent(data.calcType))),
    preloadLeavingDialog(),
  ])
}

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
  function confirmLeaving() {
    leaveConfirmation = beforeLeavingDialog(isResultUnsent() ? '成绩还没有提交，请确认是否离开？' : undefined)
    return leaveConfirmation
  }

  async function runDrills(rows: readonly CalcOptionsRow[], { submitTo, onlyWrong = false }: RunOptions = {}) {
    const fullDrills = onlyWrong ? rows : rows.map(copyWithoutUserAnswers)
    const drillsToRun = selectWrongQuestions(fullDrills)
    if (!drillsToRun.length)
      return toast('warning', '这里没有要做的题目')
    if (fullDrills.some(({ data }) => !hasSettings(data)))
      return toast('error', cannotStartMessage)
    startNewLifetime()
    let components: Component[] = []
    async function loadComponents(loadingLife: Lifetime) {
      const [[drillComponents]] = await Promise.all([
        loadModuleOrReloadPage(loadingLife, () => importDrillsAndLeavingDialog(drillsToRun.map(({ row }) => row))),
        // The result is stored together with the user's account, so the account must be known.
        submitTo && !store.user && store.getUserInfo(),
      ])
      components = drillComponents
    }
    if (!await guard(loadComponents, { errorMessage: error => error.message, isCancellable: true }))
      return

    /** Duration of each drill in seconds. The key is the drill's index in `fullDrills`. */
    const durations = new Map<number, number>()
    for (const [position, { row, index }] of drillsToRun.entries()) {
      const seconds = await runDrill(components[position]!, row, position)
      durations.set(index, seconds)
    }
    return showAndSubmitResult(mergeAnswersOfRepeatedDrills(fullDrills, drillsToRun), durations, submitTo)
  }

  /** Shows a drill until the student has finished it. Returns its duration in seconds. */
  function runDrill(drill: Component, row: CalcOptionsRow, position: number): Promise<number> {
    return attemptLife.unlessEnded(new Promise((onEnd) => {
      currentView.value = { view: 'drill', drill, row, position, onEnd }
    }))
  }

  /** Shows the result and submits it. Closes the result automatically only if it completes the homework. */
  async function showAndSubmitResult(rows: CalcOptionsRow[], durations: Map<number, number>, submitTo?: SubmissionTarget) {
    const results = rows.map((row, index) => countAnswers(row, durations.get(index) ?? 0))
    const storedAttempt = submitTo && storeAttemptResults(rows[0]!.title.split(' · ')[0]!, submitTo, results)
    /** Lifetime of the automatic closing. Ends when the student uses the result screen, which then stays open. */
    const autoCloseLife = new Lifetime(attemptLife)
    const resultView: ResultView = {
      view: 'result',
      rows,
      seconds: sumBy(results, ({ duration }) => duration),
      repeat: async (onlyWrong) => {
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
    if (!storedAttempt || !await submitUntilDone(storedAttempt, resultView))
      return
    await autoCloseLife.wait(3000)
    if (await autoCloseLife.unlessEnded(leaveConfirmation))
      return
    const outcome = await attemptLife.unlessEnded(Promise.resolve(onHomeworkCompleted?.()))
    if (!isNavigationFailure(outcome))
      currentView.value = { view: 'main' }
  }

  /**
   * Submits the displayed result, and retries until this succeeds. Returns whether the homework is complete then. Adds
   * the duration of earlier attempts to the displayed duration.
   */
  async function submitUntilDone(storedAttempt: StoredAttempt, initialView: ResultView): Promise<boolean> {
    let resultView = initialView
    while (true) {
      const submissionLife = new Lifetime(attemptLife)
      if (storedAttempt.isUnsent)
        submissionLife.onEnd(store.showLoadingOverlay())
      const isHomeworkComplete = await attemptLife.unlessEnded(storedAttempt.submit((earlierSeconds) => {
        resultView = { ...initialView, seconds: initialView.seconds + earlierSeconds }
        if (!submissionLife.hasEnded)
          currentView.value = resultView
      }))
      submissionLife.end()
      if (!storedAttempt.isUnsent)
        return isHomeworkComplete
      if (store.token)
        toast('error', '提交用户数据失败!')
      else
        toast('warning', '重新登录后，成绩会自动提交')
      await waitForRetry(storedAttempt, resultView)
    }
  }

  /** Shows a retry button. Waits until the student taps it, or until the result was submitted in the background. */
  function waitForRetry(storedAttempt: StoredAttempt, resultView: ResultView): Promise<void> {
    return attemptLife.unlessEnded(new Promise((retry) => {
      currentView.value = { ...resultView, retrySubmission: retry }
      attemptLife.onEnd(watch(() => storedAttempt.isUnsent, () => retry(), { once: true }))
    }))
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
