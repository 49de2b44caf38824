import type { ReplyDataOf, studentCalls } from '@/config/service'
import type { Certificate } from '@/utils/canvas/certificate'

export interface Award {
  key: string
  /** Whether the child has earned the certificate. */
  active: boolean
  certificate: Certificate
}

/** Returns the certificates from teachers, followed by those for practising. Some of the latter aren't earned yet. */
export function createAwardList(
  { rewardList }: Pick<ReplyDataOf<typeof studentCalls.getUserData>, 'rewardList'>,
  { awardList }: Pick<ReplyDataOf<typeof studentCalls.awardList>, 'awardList'>,
  childName: string,
  institutionsName: string,
): Award[] {
  return [
    ...rewardList.map(({ id, title, description, conclusion, create_time: date }) => ({
      key: `teacher${id}`,
      active: true,
      certificate: { name: childName, institutionsName, title, description, conclusion, date },
    })),
    ...awardList.map(({ id, name: title, active, date }) => ({
      key: `system${id}`,
      active,
      certificate: { name: childName, institutionsName, title, description: '', conclusion: '', useCustom: false, date },
    })),
  ]
}
