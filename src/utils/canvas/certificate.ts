import type { Place } from './index'
import { parseTime } from '../dates'
import { fontFor, loadImg, turnGrey, write } from './index'

export interface Certificate {
  name: string
  /** The award; stands in quotation marks between description and conclusion. */
  title: string
  description: string
  conclusion: string
  /** False puts the usual words of an institution in the place of both. */
  useCustom?: boolean
  institutionsName: string
  /** As the service writes it. */
  date: string
  /** Where the name and the institution stand, if not as on a child's own. */
  places?: CertificatePlaces
}

interface CertificatePlaces {
  name: Place
  institution: Place
}

export const certificateSize = { width: 1760, height: 1001 }

/** On a child's own certificate, in the middle of their lines. */
const awardPlaces: CertificatePlaces = {
  name: { x: 160, y: 566.5, width: 1440, centre: 1440 },
  institution: { x: 205, y: 812, width: 1000, centre: 360 },
}

/** On a teacher's template, from a fixed left edge. */
export const templatePlaces: CertificatePlaces = {
  name: { x: 739.333, y: 566.5, width: 860 },
  institution: { x: 213.996, y: 812, width: 1000 },
}

/** What stands before the title, and what after it. */
function wordsAround({ description, conclusion, useCustom = true, institutionsName }: Certificate) {
  return useCustom ? [description, conclusion] as const : [`在${institutionsName}荣获`, '特颁此证'] as const
}

/** Everything that it writes, whose font must be there before. */
export function certificateText(certificate: Certificate) {
  const { name, title, institutionsName } = certificate
  return `${name}${title}${wordsAround(certificate).join('')}${institutionsName}“”，/UNITDATE0123456789`
}

/**
 * Fetches what a certificate is drawn with. The result draws it in its own units, so that a tile and the full picture
 * differ only by the context's scale.
 */
export async function penFor(certificate: Certificate, active: boolean) {
  const { name, title, institutionsName, places = awardPlaces } = certificate
  const [before, after] = wordsAround(certificate)
  const date = parseTime(certificate.date, '{y}/{m}/{d}')
  const [background] = await Promise.all([
    loadImg('./pixi/student/share2_bg.png'),
    fontFor(certificateText(certificate)),
  ])

  return (context: CanvasRenderingContext2D) => {
    const { width, height } = certificateSize
    const ink = '#000000'
    context.drawImage(background, 0, 0, width, height)
    write(context, [{ text: name, px: 92, colour: '#ec6100' }], places.name)
    write(context, [
      { text: before, px: 39, colour: ink },
      { text: `“${title}”`, px: 64, colour: '#f3752a', lift: 4 },
      { text: `，${after}`, px: 39, colour: ink },
    ], { x: 120, y: 684, width: 1520, centre: 1520 })
    write(context, [{ text: institutionsName, px: 38, colour: ink }], places.institution)
    write(context, [{ text: date, px: 38, colour: ink }], { x: 1355, y: 812, width: 300 })
    write(context, [{ text: 'UNIT', px: 32, colour: ink }], { x: 340.664, y: 875, width: 200 })
    write(context, [{ text: 'DATE', px: 32, colour: ink }], { x: 1427.336, y: 875, width: 200 })
    if (!active)
      turnGrey(context)
  }
}
