import type { Reward } from '@/config/service'
import type { Certificate } from '@/utils/canvas/certificate'
import { templateTextPositions } from '@/utils/canvas/certificate'
import { createNowDate, parseTime } from '@/utils/dates'

/** Returns the certificate as the teacher sees it before awarding it: with today's date, and XXX as the name. */
export function createCertificatePreview({ title, description, conclusion }: Reward, institutionName: string): Certificate {
  return {
    name: 'XXX',
    title,
    description,
    conclusion,
    // The spaces move a short name towards the middle of its line.
    institutionsName: institutionName.length > 6 ? institutionName : `   ${institutionName}`,
    date: parseTime(createNowDate()),
    textPositions: templateTextPositions,
  }
}
