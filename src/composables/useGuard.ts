import { useStore } from '@/store'
import { toast } from '@/utils/notice'
import { useLifetime } from './useLifetime'

interface Guarded {
  /** Shown when the work fails, besides what the service client has said; or made from the failure. */
  fail?: string | ((error: Error) => string)
  /** Shown when it succeeds. */
  done?: string
  /** False leaves the screen usable meanwhile. */
  overlay?: boolean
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
  let busy = false

  async function run(work: () => Promise<unknown>, { fail, done, overlay = true }: Guarded) {
    busy = true
    const uncover = overlay ? store.cover() : () => {}
    const disown = life.own(uncover)
    try {
      await work()
      if (done && !life.ended)
        toast('success', done)
      return true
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
