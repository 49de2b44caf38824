import { renderSVG } from 'uqr'

/**
 * Creates a QR code as SVG. Cameras need the light border to read the code. Width and height are needed to draw the
 * code on a canvas.
 */
export const createQrCodeSvg = (text: string): string => renderSVG(text, { border: 4 }).replace('<svg ', '<svg width="400" height="400" ')
