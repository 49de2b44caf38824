import type { Reward } from '@/config/service'
import type { Certificate } from '@/utils/canvas/certificate'
import { templatePlaces } from '@/utils/canvas/certificate'
import { createNowDate, parseTime } from '@/utils/dates'

/** A certificate as its teacher sees it before anybody has got it: with today's date, and crosses for a name. */
export function templateCertificate({ title, description, conclusion }: Reward, unit: string): Certificate {
  return {
    name: 'XXX',
    title,
    description,
    conclusion,
    // A short name moves towards the middle of its line.
    institutionsName: unit.length > 6 ? unit : `   ${unit}`,
    date: parseTime(createNowDate()),
    places: templatePlaces,
  }
}
