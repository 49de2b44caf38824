import type { TextPosition } from './index'
import { parseTime } from '../dates'
import { convertToGreyscale, drawTextLine, loadFontForText, loadImg } from './index'

export interface Certificate {
  name: string
  /** Name of the award. Shown between description and conclusion. */
  title: string
  description: string
  conclusion: string
  /** If false, standard texts replace description and conclusion. */
  useCustom?: boolean
  institutionsName: string
  /** Date and time as sent by the service. */
  date: string
  /** Positions of name and institution. By default, the positions on a child's own certificate. */
  textPositions?: CertificateTextPositions
}

interface CertificateTextPositions {
  name: TextPosition
  institution: TextPosition
}

export const certificateSize = { width: 1760, height: 1001 }

/** Positions on a child's own certificate, where name and institution are centred on their lines. */
const awardTextPositions: CertificateTextPositions = {
  name: { x: 160, y: 566.5, maxWidth: 1440, centringWidth: 1440 },
  institution: { x: 205, y: 812, maxWidth: 1000, centringWidth: 360 },
}

/** Positions on a teacher's certificate template, where name and institution are aligned left. */
export const templateTextPositions: CertificateTextPositions = {
  name: { x: 739.333, y: 566.5, maxWidth: 860 },
  institution: { x: 213.996, y: 812, maxWidth: 1000 },
}

/** Returns the texts before and after the title. */
function getTextsAroundTitle({ description, conclusion, useCustom = true, institutionsName }: Certificate) {
  return useCustom ? [description, conclusion] as const : [`在${institutionsName}荣获`, '特颁此证'] as const
}

/** Returns all characters of the certificate, so that their font can be loaded before drawing. */
export function getCertificateCharacters(certificate: Certificate): string {
  const { name, title, institutionsName } = certificate
  return `${name}${title}${getTextsAroundTitle(certificate).join('')}${institutionsName}“”，/UNITDATE0123456789`
}

/**
 * Loads the background and the font, and returns a function that draws the certificate. The drawing always has the size
 * `certificateSize`, so a smaller picture needs a scaled context. A certificate that isn't earned yet is grey.
 */
export async function createCertificatePainter(certificate: Certificate, isEarned: boolean): Promise<(context: CanvasRenderingContext2D) => void> {
  const { name, title, institutionsName, textPositions = awardTextPositions } = certificate
  const [textBefore, textAfter] = getTextsAroundTitle(certificate)
  const date = parseTime(certificate.date, '{y}/{m}/{d}')
  const [background] = await Promise.all([
    loadImg('./pixi/student/share2_bg.png'),
    loadFontForText(getCertificateCharacters(certificate)),
  ])

  return (context: CanvasRenderingContext2D) => {
    const { width, height } = certificateSize
    const black = '#000000'
    context.drawImage(background, 0, 0, width, height)
    drawTextLine(context, [{ text: name, fontSize: 92, colour: '#ec6100' }], textPositions.name)
    drawTextLine(context, [
      { text: textBefore, fontSize: 39, colour: black },
      { text: `“${title}”`, fontSize: 64, colour: '#f3752a', raisedBy: 4 },
      { text: `，${textAfter}`, fontSize: 39, colour: black },
    ], { x: 120, y: 684, maxWidth: 1520, centringWidth: 1520 })
    drawTextLine(context, [{ text: institutionsName, fontSize: 38, colour: black }], textPositions.institution)
    drawTextLine(context, [{ text: date, fontSize: 38, colour: black }], { x: 1355, y: 812, maxWidth: 300 })
    drawTextLine(context, [{ text: 'UNIT', fontSize: 32, colour: black }], { x: 340.664, y: 875, maxWidth: 200 })
    drawTextLine(context, [{ text: 'DATE', fontSize: 32, colour: black }], { x: 1427.336, y: 875, maxWidth: 200 })
    if (!isEarned)
      convertToGreyscale(context)
  }
}
