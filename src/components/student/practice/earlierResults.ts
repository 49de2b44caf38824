/** Results of earlier runs that the service hasn't taken yet. */
import type { Target } from '@/store/unsent'
import { student } from '@/api'
import { fetchStages } from '@/api/stages'
import { useStore } from '@/store'
import { alert, toast } from '@/utils/notice'
import { Refusal } from '@/utils/request'
import { drop, handIn, isOnItsWay } from './submission'

/** What is on its way, and the session in which that began: once it has ended, no answer comes. */
let underway: { token: string, sent: Promise<boolean> } | undefined

/**
 * Hands in what the signed-in child earned before its session, the line or the page ended. Tells whether nothing is left;
 * what can't be sent now waits on.
 */
export function handInEarlier(): Promise<boolean> {
  const { token } = useStore()
  if (underway?.token !== token) {
    const mine = underway = { token, sent: sendAll().finally(() => underway = underway === mine ? undefined : underway) }
  }
  return underway.sent
}

async function sendAll() {
  const store = useStore()
  const waiting = () => store.unsentResults.filter(own => own.account === store.user?.account)
  for (const own of waiting().filter(own => !isOnItsWay(own))) {
    try {
      own.tried = true
      await handIn(own)
      toast('success', `“${own.title}”的成绩已经提交`)
    }
    catch (error) {
      // Nothing else would reach the service now either.
      if (!(error instanceof Refusal && error.refused))
        return false
      if (!await isGone(own.target).catch(() => false))
        continue
      drop(own)
      void alert(`“${own.title}”已经过期或被老师撤销，成绩不能提交了`)
    }
  }
  return !waiting().length
}

/** A refusal may only mean that the service is busy. What it no longer lists takes no result any more. */
async function isGone(target: Target) {
  if ('stage' in target)
    return !(await fetchStages()).some(({ id, subThrough }) => id === target.stage && subThrough.some(({ id }) => id === target.subStage))
  const { data, total } = (await student.getStudentHomeworks({ expired: 0, page: 1, limit: 100 })).list
  return data.length >= total && !data.some(({ id }) => id === target.homework)
}
