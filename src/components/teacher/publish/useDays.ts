/**
 * From which day to which a homework is for. Until somebody chooses a day it is today, or tomorrow, whenever that is: a
 * screen may stand open for a week.
 */
import type { Period } from '@/config/service/teacherCalls'
import { computed, reactive } from 'vue'
import { useLifetime } from '@/composables/useLifetime'
import { always } from '@/utils/clock'
import { Lifetime } from '@/utils/lifetime'
import { dayFromNow, today } from '@/utils/period'

const usual = (): Period => ({ start_time: today(), end_time: dayFromNow(1) })

export function useDays() {
  const life = new Lifetime(useLifetime(), always)
  const unchosen = reactive(usual())
  const chosen: Partial<Period> = reactive({ start_time: undefined, end_time: undefined })

  const look = () => void Object.assign(unchosen, usual())
  life.every(60_000, look)

  const day = (end: keyof Period) => computed({
    get: () => chosen[end] ?? unchosen[end],
    set: day => chosen[end] = day,
  })
  return { start_time: day('start_time'), end_time: day('end_time'), chosen, look }
}
