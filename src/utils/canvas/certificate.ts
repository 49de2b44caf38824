import { parseTime } from '../dates'
import { blank, fontFor, jpegOf, loadImg, write } from './index'

export interface Certificate {
  name: string
  /** The award; stands in quotation marks between description and conclusion. */
  title: string
  description: string
  conclusion: string
  institutionsName: string
  /** As the service writes it. */
  date: string
}

export const certificateSize = { width: 1760, height: 1001 }

/** Draws a certificate in its own units, so that a tile and the full picture differ only by the context's scale. */
export async function drawCertificate(context: CanvasRenderingContext2D, certificate: Certificate) {
  const { name, title, description, conclusion, institutionsName } = certificate
  const date = parseTime(certificate.date, '{y}/{m}/{d}')
  const [background] = await Promise.all([
    loadImg('./pixi/student/share2_bg.png'),
    fontFor(`${Object.values(certificate).join('')}“”，/UNITDATE0123456789`),
  ])

  const { width, height } = certificateSize
  const ink = '#000000'
  context.drawImage(background, 0, 0, width, height)
  write(context, [{ text: name, px: 92, colour: '#ec6100' }], { x: 160, y: 566.5, width: 1440, centre: 1440 })
  write(context, [
    { text: description, px: 39, colour: ink },
    { text: `“${title}”`, px: 64, colour: '#f3752a', lift: 4 },
    { text: `，${conclusion}`, px: 39, colour: ink },
  ], { x: 120, y: 684, width: 1520, centre: 1520 })

  const unit = { x: 205, width: 1000, centre: 360 }
  const day = { x: 1330, width: 250, centre: 250 }
  write(context, [{ text: institutionsName, px: 38, colour: ink }], { ...unit, y: 812 })
  write(context, [{ text: date, px: 38, colour: ink }], { ...day, y: 812 })
  write(context, [{ text: 'UNIT', px: 32, colour: ink }], { ...unit, y: 875 })
  write(context, [{ text: 'DATE', px: 32, colour: ink }], { ...day, y: 875 })
}

/** The full picture as a JPEG data URL. */
export async function certificatePicture(certificate: Certificate) {
  const context = blank(certificateSize.width, certificateSize.height)
  await drawCertificate(context, certificate)
  return jpegOf(context)
}
