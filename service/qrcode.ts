import { renderSVG } from 'uqr'

/** A QR code as an SVG picture, with the light edge that a camera needs and the size that a canvas asks for. */
export const qrPicture = (text: string) => renderSVG(text, { border: 4 }).replace('<svg ', '<svg width="400" height="400" ')
