/**
 * The first and last day of a new homework. The default is today and tomorrow. The default is updated every minute,
 * because the screen may stay open for several days.
 */
import type { WritableComputedRef } from 'vue'
import type { Period } from '@/config/service/teacherCalls'
import { computed, reactive } from 'vue'
import { useLifetime } from '@/composables/useLifetime'
import { alwaysRunningClock } from '@/utils/clock'
import { Lifetime } from '@/utils/lifetime'
import { addDaysToToday, getToday } from '@/utils/period'

const getDefaultPeriod = (): Period => ({ start_time: getToday(), end_time: addDaysToToday(1) })

export function useHomeworkPeriod(): Record<keyof Period, WritableComputedRef<string>> & { selectedDays: Partial<Period>, updateDefaultPeriod: () => void } {
  const life = new Lifetime(useLifetime(), alwaysRunningClock)
  const defaultPeriod = reactive(getDefaultPeriod())
  /** Undefined for a day that the teacher hasn't selected. */
  const selectedDays: Partial<Period> = reactive({ start_time: undefined, end_time: undefined })

  const updateDefaultPeriod = () => void Object.assign(defaultPeriod, getDefaultPeriod())
  life.runEvery(60_000, updateDefaultPeriod)

  const createDayRef = (field: keyof Period) => computed({
    get: () => selectedDays[field] ?? defaultPeriod[field],
    set: newDay => selectedDays[field] = newDay,
  })
  return { start_time: createDayRef('start_time'), end_time: createDayRef('end_time'), selectedDays, updateDefaultPeriod }
}
