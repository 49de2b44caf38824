import type { Data, studentCalls } from '@/config/service'
import type { Certificate } from '@/utils/canvas/certificate'

export interface Award {
  key: string
  /** Earned. */
  active: boolean
  certificate: Certificate
}

/** Every certificate of a child: those that teachers awarded, then those that are earned by practising. */
export function awardsOf(
  { rewardList }: Pick<Data<typeof studentCalls.getUserData>, 'rewardList'>,
  { awardList }: Pick<Data<typeof studentCalls.awardList>, 'awardList'>,
  name: string,
  institutionsName: string,
): Award[] {
  return [
    ...rewardList.map(({ id, title, description, conclusion, create_time: date }) => ({
      key: `teacher${id}`,
      active: true,
      certificate: { name, institutionsName, title, description, conclusion, date },
    })),
    ...awardList.map(({ id, name: title, active, date }) => ({
      key: `system${id}`,
      active,
      certificate: { name, institutionsName, title, description: '', conclusion: '', useCustom: false, date },
    })),
  ]
}
