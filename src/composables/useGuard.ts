import type { Trace } from '@/utils/changes'
import { onDeactivated } from 'vue'
import { useStore } from '@/store'
import { Changes, keptDoubts } from '@/utils/changes'
import { lay, layers, stay } from '@/utils/layers'
import { Lifetime } from '@/utils/lifetime'
import { toast } from '@/utils/notice'
import { tellFailure } from '@/utils/request'
import { onlyOnce } from '@/utils/taps'
import { isUnasked } from '@/utils/unasked'
import { useLifetime } from './useLifetime'

/** Its lifetime ends when it is called off. */
type Work = (life: Lifetime) => Promise<unknown>

interface Guarded {
  /** Shown when the work fails and the service hasn't named its reason; or made from the failure. */
  fail?: string | ((error: Error) => string)
  /** Shown when it succeeds. */
  done?: string
  /** False leaves the screen usable meanwhile. */
  overlay?: boolean
  /** For what mustn't be done twice: reads again whether it is done, when the reply was lost. */
  trace?: Trace
  /** It changes nothing, so the phone's back key may call it off. */
  recallable?: boolean
}

/**
 * One request at a time. The function it gives runs `work` and tells whether it succeeded. It refuses at once
 * while an earlier one runs, covers the screen, and releases both whatever happens. The views that it covers stay until
 * then, also when the back key is pressed, and so does a screen on which something mustn't be done twice. Once the
 * screen has gone it never answers, so what follows needs no check:
 *
 *     const guard = useGuard()
 *     if (await guard(() => store.logout(), { fail: '退出失败，请稍后再试！' }))
 *       router.replace({ name: 'login' })
 */
export function useGuard() {
  const store = useStore()
  const life = useLifetime()
  const changes = new Changes(keptDoubts)
  let running: Lifetime | undefined
  let covering: Lifetime | undefined
  // A screen that is kept alive doesn't cover the next one.
  onDeactivated(() => covering?.end())

  async function run(work: Work, { fail, done, overlay = true, trace, recallable }: Guarded) {
    const mine = running = new Lifetime(life)
    const calledOff = new Promise<false>(resolve => mine.own(() => resolve(false)))
    if (overlay) {
      stay()
      covering = new Lifetime(mine)
      covering.own(store.cover())
      if (layers.length || trace)
        covering.own(lay({ back: () => recallable && mine.end() }))
    }

    async function succeeds() {
      try {
        const isDone = await (trace ? changes.make(() => work(mine), trace) : work(mine).then(() => true))
        if (!isDone && !mine.ended)
          toast('error', '没有收到回复，可能已经成功，请先确认')
        else if (done && !mine.ended)
          toast('success', done)
        return !!isDone
      }
      catch (error) {
        if (fail && !mine.ended)
          tellFailure(error, typeof fail === 'string' ? fail : fail(error as Error))
        return false
      }
    }
    const succeeded = await Promise.race([succeeds(), calledOff])
    mine.end()
    return succeeded
  }

  return async (work: Work, how: Guarded = {}): Promise<boolean> => {
    // It keeps nobody from anything.
    if (isUnasked())
      return life.of(work(new Lifetime(life)).then(() => true, () => false))
    if (running && !running.ended)
      return false
    onlyOnce()
    return life.of(run(work, how))
  }
}
