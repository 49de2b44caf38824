import type { Component, ShallowRef } from 'vue'
import type { StoredAttempt, SubmissionTarget } from '@/components/student/unsentResults'
import type { CalcCfg, CalcOptionsRow } from '@/config/exercise'
import { sumBy } from 'es-toolkit'
import { shallowRef, watch } from 'vue'
import { isNavigationFailure } from 'vue-router'
import { storeAttemptResults, submitStoredResults } from '@/components/student/unsentResults'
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
import { submitUntilDone } from './submitUntilDone'
import { useNewSubmissions } from './useNewSubmissions'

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
  /** Duration of this attempt and of earlier attempts at the same homework tasks. */
  seconds: number
  repeat: (onlyWrong: boolean) => void
  /** Called when the student uses the result screen. Then the result isn't closed automatically. */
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

/**
 * Runs drills one after the other, then shows and submits their result. `PracticeView` displays all of this.
 *
 * All steps of an attempt wait with `attemptLife`. If the student leaves the attempt, its remaining steps never run.
 */
export function usePractice({ onClosed, onUnsentResultSubmitted, onHomeworkCompleted }: ScreenCallbacks = {}): Practice {
  const store = useStore()
  const screenLife = useLifetime()
  const guard = useGuard()
  const currentView = shallowRef<View>({ view: 'main' })
  /** Ends when the student leaves the current attempt or starts another one. */
  let attemptLife = new Lifetime(screenLife)
  /** Answer to the latest dialog "Do you want to leave?" of the current attempt. False if there was no dialog. */
  let leaveConfirmation = Promise.resolve(false)

  watch(() => currentView.value.view === 'drill', isRunning => store.visibleAside = !isRunning)
  screenLife.onEnd(() => store.visibleAside = true)
  const acknowledgeNewSubmissions = useNewSubmissions(() => currentView.value.view === 'main', onUnsentResultSubmitted)

  function endAttempt() {
    attemptLife.end()
    attemptLife = new Lifetime(screenLife)
    leaveConfirmation = Promise.resolve(false)
  }

  async function runDrills(rows: readonly CalcOptionsRow[], { submitTo, onlyWrong = false }: RunOptions = {}) {
    const fullDrills = onlyWrong ? rows : rows.map(copyWithoutUserAnswers)
    const drillsToRun = selectWrongQuestions(fullDrills)
    if (!drillsToRun.length)
      return toast('warning', '这里没有要做的题目')
    if (fullDrills.some(({ data }) => !hasSettings(data)))
      return toast('error', cannotStartMessage)
    if (currentView.value.view === 'result')
      currentView.value.keepOpen()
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
    // Not earlier, because the result of the old attempt stays open if the drills can't be loaded.
    endAttempt()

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
    /** Ends when the result must stay open, because the student uses the result screen. */
    const autoCloseLife = new Lifetime(attemptLife)
    const resultView: ResultView = {
      view: 'result',
      rows,
      seconds: sumBy(results, ({ duration }) => duration),
      repeat: onlyWrong => repeatDrills(rows, { submitTo, onlyWrong }),
      keepOpen: () => autoCloseLife.end(),
      storedAttempt,
    }
    currentView.value = resultView
    if (!storedAttempt)
      return
    const isHomeworkComplete = await submitUntilDone(storedAttempt, attemptLife, ({ earlierSeconds, retrySubmission }) => {
      currentView.value = { ...resultView, seconds: resultView.seconds + earlierSeconds, retrySubmission }
    })
    if (isHomeworkComplete)
      await closeCompletedHomework(autoCloseLife)
  }

  /** Gives the student 3 s to use the result screen. Otherwise calls `onHomeworkCompleted` and closes the result. */
  async function closeCompletedHomework(autoCloseLife: Lifetime) {
    await autoCloseLife.wait(3000)
    // If the dialog "Do you want to leave?" is open, wait for the answer. After a yes, the result is closed anyway.
    const isLeaving = await autoCloseLife.unlessEnded(leaveConfirmation)
    // The student may have requested another screen that is still loading. Then this screen must open.
    if (isLeaving || store.isScreenLoading)
      return
    // If the student uses the result screen while the next screen is loading, the next screen must not open.
    const keepNavigation = autoCloseLife.onEnd(cancelNavigation)
    const navigationResult = await attemptLife.unlessEnded(Promise.resolve(onHomeworkCompleted?.()))
    keepNavigation()
    if (!isNavigationFailure(navigationResult))
      currentView.value = { view: 'main' }
  }

  async function repeatDrills(rows: CalcOptionsRow[], options: RunOptions) {
    // Repeating only the wrong questions needs no dialog, because the other answers are kept and submitted too.
    const losesUnsentResult = !options.onlyWrong && isResultUnsent()
    if (!losesUnsentResult || await attemptLife.unlessEnded(confirmLeaving()))
      void runDrills(rows, options)
  }

  function isResultUnsent() {
    return currentView.value.view === 'result' && !!currentView.value.storedAttempt?.isUnsent
  }

  function confirmLeaving() {
    leaveConfirmation = beforeLeavingDialog(isResultUnsent() ? '成绩还没有提交，请确认是否离开？' : undefined)
    return leaveConfirmation
  }

  /** Ends the attempt and shows the screen's own content. An unsent result is submitted in the background. */
  function closePractice() {
    if (isResultUnsent())
      void submitStoredResults()
    endAttempt()
    currentView.value = { view: 'main' }
    // `onClosed` tells the screen about new submissions, so `onUnsentResultSubmitted` isn't called for them.
    const hasSubmittedResult = acknowledgeNewSubmissions()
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
