import type { ReplyDataOf, studentCalls } from '@/config/service'
import type { Certificate } from '@/utils/canvas/certificate'

export interface Award {
  key: string
  /** Whether the child has earned the certificate. */
  active: boolean
  certificate: Certificate
}

/**
 * Returns all certificates of a child: first the certificates from teachers, then the certificates for practising, also
 * if they aren't earned yet.
 */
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
