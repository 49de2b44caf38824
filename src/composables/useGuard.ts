import type { Trace } from '@/utils/changes'
import { onDeactivated } from 'vue'
import { useStore } from '@/store'
import { Changes } from '@/utils/changes'
import { toast } from '@/utils/notice'
import { useLifetime } from './useLifetime'

interface Guarded {
  /** Shown when the work fails, besides what the service client has said; or made from the failure. */
  fail?: string | ((error: Error) => string)
  /** Shown when it succeeds. */
  done?: string
  /** False leaves the screen usable meanwhile. */
  overlay?: boolean
  /** For what mustn't be done twice: reads again whether it is done, when the reply was lost. */
  trace?: Trace
}

/**
 * One request at a time. The function it gives runs `work` and tells whether it succeeded. It refuses at once
 * while an earlier one runs, covers the screen, and releases both whatever happens. Once the screen has gone it
 * never answers, so what follows it needs no check:
 *
 *     const guard = useGuard()
 *     if (await guard(() => store.logout(), { fail: '退出失败，请稍后再试！' }))
 *       router.replace({ name: 'login' })
 */
export function useGuard() {
  const store = useStore()
  const life = useLifetime()
  const changes = new Changes()
  let busy = false
  let uncover = () => {}
  // A screen that is kept alive doesn't cover the next one.
  onDeactivated(() => uncover())

  async function run(work: () => Promise<unknown>, { fail, done, overlay = true, trace }: Guarded) {
    busy = true
    uncover = overlay ? store.cover() : () => {}
    const disown = life.own(uncover)
    try {
      const isDone = await (trace ? changes.make(work, trace) : work().then(() => true))
      if (!isDone && !life.ended)
        toast('warning', '没有收到回复，可能已经成功，请先确认')
      else if (done && !life.ended)
        toast('success', done)
      return !!isDone
    }
    catch (error) {
      if (fail && !life.ended)
        toast('error', typeof fail === 'string' ? fail : fail(error as Error))
      return false
    }
    finally {
      busy = false
      disown()
      uncover()
    }
  }

  return (work: () => Promise<unknown>, how: Guarded = {}): Promise<boolean> =>
    busy ? Promise.resolve(false) : life.of(run(work, how))
}
