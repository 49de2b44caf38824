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

interface Host {
  /** The student has left a drill half-way, or the result, and the host's own view is back. */
  onLeft?: (left: {
    /** Something was handed in since that view was last on show. */
    handedIn: boolean
  }) => unknown
  /** Something that had to wait was handed in while the host's own view is on show. */
  onArrived?: () => unknown
  /**
   * The run has completed its homework: called three seconds after that, unless the student is busy with something
   * else by then. The result stays on show until the promise is settled.
   */
  onCompleted?: () => unknown
}

interface RunOptions {
  /** Where the results go; also those of every further run that begins on the result screen. */
  submit?: Goal
  /** Asks only what isn't right yet. */
  onlyWrong?: boolean
}

/** What a practice shows. */
type Shown
  = | { view: 'main' }
    | { view: 'drill', drill: Component, row: CalcOptionsRow, position: number, ended: (seconds: number) => void }
    | {
      view: 'result'
      rows: CalcOptionsRow[]
      seconds: number
      again: (onlyWrong: boolean) => void
      stay: () => void
      /** Of what is handed in. */
      kept?: KeptRun
      /** Tries again after a failure. */
      send?: () => void
    }

export type Practice = ReturnType<typeof usePractice>

/** Without them numbers would pass unseen. Only numbers that are to be drawn need none. */
const hasSettings = ({ calcType, options }: CalcCfg) => !!options && (calcType === 'drawbead' || Object.keys(options).length > 0)

const cannotBegin = '这个练习打不开，请告诉老师'

/** Runs lists of drills, one after the other, and ends with their result. */
export function usePractice({ onLeft, onArrived, onCompleted }: Host = {}) {
  const store = useStore()
  const host = useLifetime()
  const guard = useGuard()
  const shown = shallowRef<Shown>({ view: 'main' })
  /** Everything that the present run waits for. */
  let life = new Lifetime(host)
  /** The student's answer to the latest question whether to leave. */
  let leaving = Promise.resolve(false)
  /** What had been handed in when the host's own view was last read. */
  let known = departures.value

  watch(() => shown.value.view === 'drill', running => store.visibleAside = !running)
  host.own(() => store.visibleAside = true)

  const isOwnView = () => shown.value.view === 'main'
  // It is read again when nothing else goes on there.
  watch([departures, isOwnView], async () => {
    await host.of(quietMoment())
    if (known === departures.value || !isOwnView())
      return
    known = departures.value
    onArrived?.()
  })

  function begin() {
    life.end()
    life = new Lifetime(host)
    leaving = Promise.resolve(false)
  }

  const isUnsent = () => shown.value.view === 'result' && !!shown.value.kept?.waits
  const askToLeave = () => leaving = beforeLeavingDialog(isUnsent() ? '成绩还没有提交，请确认是否离开？' : undefined)

  async function run(rows: readonly CalcOptionsRow[], { submit, onlyWrong = false }: RunOptions = {}) {
    const list = onlyWrong ? rows : rows.map(withoutAnswers)
    const asked = wrongRun(list)
    if (!asked.length)
      return toast('warning', '这里没有要做的题目')
    if (list.some(({ data }) => !hasSettings(data)))
      return toast('error', cannotBegin)
    begin()
    // All before the first begins, so that a lost line can neither stop a run half-way nor hold the student in it.
    let drills: Component[] = []
    const load = async (loading: Lifetime) => [[drills]] = await Promise.all([
      fetchPart(loading, () => Promise.all([
        Promise.all(asked.map(({ row }) => loadDrill(row.data.calcType))),
        loadLeavingDialog(),
      ])),
      // What is earned is somebody's.
      submit && !store.user && store.getUserInfo(),
    ])
    if (!await guard(load, { fail: error => error.message, recallable: true }))
      return

    /** Seconds by position in the list. */
    const times = new Map<number, number>()
    for (const [position, { row, index }] of asked.entries())
      times.set(index, await life.of(new Promise<number>(ended => shown.value = { view: 'drill', drill: drills[position]!, row, position, ended })))

    return conclude(merge(list, asked), times, submit)
  }

  /** Shows the result and hands it in. The student stays there unless that completed the homework. */
  async function conclude(rows: CalcOptionsRow[], times: Map<number, number>, submit?: Goal) {
    const results = rows.map((row, index) => judge(row, times.get(index) ?? 0))
    const moving = new Lifetime(life)
    const seconds = sumBy(results, ({ duration }) => duration)
    const kept = submit && keepResult(rows[0]!.title.split(' · ')[0]!, submit, results)
    const result: Extract<Shown, { view: 'result' }> = {
      view: 'result',
      rows,
      seconds,
      again: async (onlyWrong: boolean) => {
        // The wrong questions alone keep the other answers, and hand them in with theirs.
        if (onlyWrong || !isUnsent() || await life.of(askToLeave()))
          void run(rows, { submit, onlyWrong })
      },
      stay: () => moving.end(),
      kept,
    }
    shown.value = result
    if (!kept || !await send(kept))
      return
    await moving.wait(3000)
    if (await moving.of(leaving))
      return
    await life.of(Promise.resolve(onCompleted?.()))
    shown.value = { view: 'main' }

    /** Settles once it has arrived. Tells whether that completed the homework. */
    async function send(kept: KeptRun): Promise<boolean> {
      const sending = new Lifetime(life)
      if (kept.waits)
        sending.own(store.cover())
      const completed = await life.of(kept.send((earlier) => {
        result.seconds = seconds + earlier
        if (!sending.ended)
          shown.value = { ...result }
      }))
      sending.end()
      if (!kept.waits)
        return completed
      void (store.token ? toast('error', '提交用户数据失败!') : toast('warning', '重新登录后，成绩会自动提交'))
      // Until the student asks for it, or the returning line or another tab has seen to it.
      await life.of(new Promise<void>((again) => {
        shown.value = { ...result, send: again }
        life.own(watch(() => kept.waits, () => again(), { once: true }))
      }))
      return send(kept)
    }
  }

  /** Nothing more of the run is judged or handed in. */
  function close() {
    if (isUnsent())
      void sendWaiting()
    begin()
    shown.value = { view: 'main' }
    const handedIn = known !== departures.value
    known = departures.value
    onLeft?.({ handedIn })
  }

  const leave = useView(() => shown.value.view !== 'main' && shown.value.view, {
    ask: askToLeave,
    // Whom the service has signed out can't stay, and loses no result.
    loses: () => !!store.token && (shown.value.view === 'drill' || isUnsent()),
    close,
  })

  /** The drill that was to come up can't. */
  function fail(error: unknown) {
    console.error(error)
    toast('error', cannotBegin)
    close()
  }

  return { shown, run, leave, fail }
}
