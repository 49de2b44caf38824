import type { Component } from 'vue'
import type { Goal, KeptRun } from '@/components/student/results'
import type { CalcCfg, CalcOptionsRow } from '@/config/exercise'
import { sumBy } from 'es-toolkit'
import { shallowRef, watch } from 'vue'
import { departures, keepResult, sendWaiting } from '@/components/student/results'
import { quietMoment } from '@/composables/quietMoment'
import { useGuard } from '@/composables/useGuard'
import { fetchPart } from '@/composables/useLatePart'
import { useLifetime } from '@/composables/useLifetime'
import { useView } from '@/composables/useView'
import { useStore } from '@/store'
import { Lifetime } from '@/utils/lifetime'
import { beforeLeavingDialog, loadLeavingDialog, toast } from '@/utils/notice'
import { judge } from '@/utils/practice/judge'
import { merge, withoutAnswers, wrongRun } from '@/utils/practice/wrongRun'
import { loadDrill } from './drills'

/** Callbacks of the screen that contains the practice. */
interface ScreenCallbacks {
  /** The student has closed a running drill or a result. The screen's own content is visible again. */
  onLeft?: (left: {
    /** Whether a result was submitted since the screen's own content was last visible. */
    handedIn: boolean
  }) => unknown
  /** An unsent result was submitted while the screen's own content is visible. */
  onArrived?: () => unknown
  /**
   * The attempt has completed its homework. Called 3 s after the submission, but not if the student does something else
   * until then. The result stays visible until the returned promise resolves.
   */
  onCompleted?: () => unknown
}

interface RunOptions {
  /** Where the results are submitted, also if the student repeats the drills. If missing, nothing is submitted. */
  submit?: Goal
  /** Asks only the questions that have no right answer yet. */
  onlyWrong?: boolean
}

type View
  = | { view: 'main' }
    | { view: 'drill', drill: Component, row: CalcOptionsRow, position: number, ended: (seconds: number) => void }
    | {
      view: 'result'
      rows: CalcOptionsRow[]
      seconds: number
      again: (onlyWrong: boolean) => void
      stay: () => void
      /** The stored result. Missing if this practice doesn't submit its results. */
      kept?: KeptRun
      /** Submits the result again. Only set after a failed submission. */
      send?: () => void
    }

export type Practice = ReturnType<typeof usePractice>

/**
 * Returns whether the drill has its settings. Without them, its numbers would disappear immediately. Only the drill
 * 画珠 (drawing beads) needs no settings.
 */
const hasSettings = ({ calcType, options }: CalcCfg) => !!options && (calcType === 'drawbead' || Object.keys(options).length > 0)

const cannotStartMessage = '这个练习打不开，请告诉老师'

/** Runs drills one after the other, then shows and submits their result. `PracticeView` displays the current step. */
export function usePractice({ onLeft: onClosed, onArrived: onUnsentResultSubmitted, onCompleted: onHomeworkCompleted }: ScreenCallbacks = {}) {
  const store = useStore()
  const screenLife = useLifetime()
  const guard = useGuard()
  const currentView = shallowRef<View>({ view: 'main' })
  /** Lifetime of the current attempt. When it ends, all pending work of the attempt is cancelled. */
  let attemptLife = new Lifetime(screenLife)
  /** The answer to the latest dialog "Do you want to leave?". */
  let leaveConfirmation = Promise.resolve(false)
  /** `removedResultCount` when the screen last loaded its data. If the counter has changed, this data is outdated. */
  let lastKnownCount = departures.value

  watch(() => currentView.value.view === 'drill', isRunning => store.visibleAside = !isRunning)
  screenLife.own(() => store.visibleAside = true)

  const isScreenContentVisible = () => currentView.value.view === 'main'
  watch([departures, isScreenContentVisible], async () => {
    // The screen reloads its data, so wait until the user isn't busy.
    await screenLife.of(quietMoment())
    if (lastKnownCount === departures.value || !isScreenContentVisible())
      return
    lastKnownCount = departures.value
    onUnsentResultSubmitted?.()
  })

  function startNewLifetime() {
    attemptLife.end()
    attemptLife = new Lifetime(screenLife)
    leaveConfirmation = Promise.resolve(false)
  }

  const isResultUnsent = () => currentView.value.view === 'result' && !!currentView.value.kept?.waits
  const confirmLeaving = () => leaveConfirmation = beforeLeavingDialog(isResultUnsent() ? '成绩还没有提交，请确认是否离开？' : undefined)

  async function runDrills(rows: readonly CalcOptionsRow[], { submit: submitTo, onlyWrong = false }: RunOptions = {}) {
    const fullDrills = onlyWrong ? rows : rows.map(withoutAnswers)
    const drillsToRun = wrongRun(fullDrills)
    if (!drillsToRun.length)
      return toast('warning', '这里没有要做的题目')
    if (fullDrills.some(({ data }) => !hasSettings(data)))
      return toast('error', cannotStartMessage)
    startNewLifetime()
    // Load everything before the first drill starts, because the network connection may be lost later.
    let components: Component[] = []
    const load = async (loading: Lifetime) => [[components]] = await Promise.all([
      fetchPart(loading, () => Promise.all([
        Promise.all(drillsToRun.map(({ row }) => loadDrill(row.data.calcType))),
        loadLeavingDialog(),
      ])),
      // The result is stored together with the user's account, so the account must be known.
      submitTo && !store.user && store.getUserInfo(),
    ])
    if (!await guard(load, { fail: error => error.message, recallable: true }))
      return

    /** Duration of each drill in seconds. The key is the drill's index in `fullDrills`. */
    const durations = new Map<number, number>()
    for (const [position, { row, index }] of drillsToRun.entries())
      durations.set(index, await attemptLife.of(new Promise<number>(onEnd => currentView.value = { view: 'drill', drill: components[position]!, row, position, ended: onEnd })))

    return showAndSubmitResult(merge(fullDrills, drillsToRun), durations, submitTo)
  }

  /** Shows the result and submits it. Closes the result automatically only if it completes the homework. */
  async function showAndSubmitResult(rows: CalcOptionsRow[], durations: Map<number, number>, submitTo?: Goal) {
    const results = rows.map((row, index) => judge(row, durations.get(index) ?? 0))
    /** Lifetime of the automatic closing. Ends when the student uses the result screen, which then stays open. */
    const autoCloseLife = new Lifetime(attemptLife)
    const seconds = sumBy(results, ({ duration }) => duration)
    const storedAttempt = submitTo && keepResult(rows[0]!.title.split(' · ')[0]!, submitTo, results)
    const resultView: Extract<View, { view: 'result' }> = {
      view: 'result',
      rows,
      seconds,
      again: async (onlyWrong: boolean) => {
        // Repeating only the wrong questions needs no dialog, because the other answers are kept and submitted too.
        if (onlyWrong || !isResultUnsent() || await attemptLife.of(confirmLeaving()))
          void runDrills(rows, { submit: submitTo, onlyWrong })
      },
      stay: () => autoCloseLife.end(),
      kept: storedAttempt,
    }
    currentView.value = resultView
    if (!storedAttempt || !await submitUntilDone(storedAttempt))
      return
    await autoCloseLife.wait(3000)
    if (await autoCloseLife.of(leaveConfirmation))
      return
    await attemptLife.of(Promise.resolve(onHomeworkCompleted?.()))
    currentView.value = { view: 'main' }

    /** Submits the result, and retries until this succeeds. Returns whether the homework is complete then. */
    async function submitUntilDone(unsentAttempt: KeptRun): Promise<boolean> {
      const submission = new Lifetime(attemptLife)
      if (unsentAttempt.waits)
        submission.own(store.cover())
      const isHomeworkComplete = await attemptLife.of(unsentAttempt.send((earlierSeconds) => {
        resultView.seconds = seconds + earlierSeconds
        if (!submission.ended)
          currentView.value = { ...resultView }
      }))
      submission.end()
      if (!unsentAttempt.waits)
        return isHomeworkComplete
      void (store.token ? toast('error', '提交用户数据失败!') : toast('warning', '重新登录后，成绩会自动提交'))
      // Wait until the student taps the retry button, or until the result has been submitted in the background.
      await attemptLife.of(new Promise<void>((retry) => {
        currentView.value = { ...resultView, send: retry }
        attemptLife.own(watch(() => unsentAttempt.waits, () => retry(), { once: true }))
      }))
      return submitUntilDone(unsentAttempt)
    }
  }

  /** Ends the attempt and shows the screen's own content. An unsent result is submitted in the background. */
  function closePractice() {
    if (isResultUnsent())
      void sendWaiting()
    startNewLifetime()
    currentView.value = { view: 'main' }
    const hasSubmittedResult = lastKnownCount !== departures.value
    lastKnownCount = departures.value
    onClosed?.({ handedIn: hasSubmittedResult })
  }

  const leaveView = useView(() => currentView.value.view !== 'main' && currentView.value.view, {
    ask: confirmLeaving,
    // Don't ask after the session has expired, because the user must sign in again. The result stays on the device.
    loses: () => !!store.token && (currentView.value.view === 'drill' || isResultUnsent()),
    close: closePractice,
  })

  /** Closes the practice with an error message, because a drill can't be displayed. */
  function closeAfterError(error: unknown) {
    console.error(error)
    toast('error', cannotStartMessage)
    closePractice()
  }

  return { shown: currentView, run: runDrills, leave: leaveView, fail: closeAfterError }
}
