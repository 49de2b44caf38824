/** Draws the poster of a finished homework, which a child can share. */
import type { RadarRow } from './chart'
import { toast } from '../notice'
import { formatDuration } from '../practice/resultTexts'
import { drawAccuracyChart, getChartCharacters } from './chart'
import { posterBarStyle, posterRadarStyle } from './chartStyle'
import { calcFontSize, createCanvasContext, drawTextLine, loadFontForText, loadImg, toJpegDataUrl } from './index'

export interface ShareParams {
  userName: string
  /** Name of the institution. */
  pName: string
  /** Number of days on which the child has practised. */
  totalCount: number
  radarData: RadarRow[]
  data: {
    homework: { title: string }
    /** In seconds. */
    totalTime: number
    totalSmallCount: number
    incorrectTotalCount: number
    /** Such as "85%". */
    correctRate: string
  }
  /** Address of the QR code picture. Empty if there is none. */
  qrcode: string
}

/** Returns the title that a child has earned. Empty below 60 %. */
export function getDesignation({ correctRate }: { correctRate: string }): string {
  const percent = Number(correctRate.replaceAll('%', ''))
  if (!(percent >= 60 && percent <= 100))
    return ''
  return percent < 80 ? '心算新手' : percent < 90 ? '心算熟手' : percent < 100 ? '心算能手' : '心算达人'
}

async function loadQrCode(address: string) {
  try {
    // The address stays the same when the picture changes, so `v` prevents an outdated picture from the cache.
    return address && await loadImg(`${address}?v=${Date.now()}`)
  }
  catch {
    toast('error', '获取二维码失败！')
  }
}

/** Draws the poster and returns it as a JPEG data URL. */
export async function drawShareImg({ userName, pName, totalCount, radarData, data, qrcode }: ShareParams): Promise<string> {
  const designation = getDesignation(data)
  const practisedDays = `累计做题${totalCount}天`
  const homeworkTitle = Array.from(data.homework.title).slice(0, 18).join('')
  const statistics = `总题数${data.totalSmallCount}题 答对${data.totalSmallCount - data.incorrectTotalCount}题 用时${formatDuration(data.totalTime)}`
  const invitation = '扫码跟我做同学吧！'

  const [background, qrCodeImage] = await Promise.all([
    loadImg('./pixi/student/share_bg.png'),
    loadQrCode(qrcode),
    loadFontForText(`${userName}同学：“${designation}”${practisedDays}${homeworkTitle}${statistics}${invitation}${pName}${getChartCharacters(radarData)}`),
  ])

  const context = createCanvasContext(750, 1334)
  context.drawImage(background, 0, 0)
  if (qrCodeImage)
    context.drawImage(qrCodeImage, 102, 1050, 180, 180)
  context.save()
  const isBarChart = radarData.length <= 2
  context.translate(isBarChart ? 94 : 82, isBarChart ? 570 : 610)
  const chartStyle = isBarChart ? posterBarStyle : posterRadarStyle
  context.scale(590 / chartStyle.width, 480 / chartStyle.height)
  drawAccuracyChart(context, radarData, chartStyle)
  context.restore()

  const textColour = '#B63300'
  const lineWidth = 555.26
  drawTextLine(context, [{ text: userName, fontSize: 54, colour: textColour, underlined: true }, { text: '同学：', fontSize: 38, colour: textColour, spaceBefore: 8 }], { x: 102, y: 280, maxWidth: lineWidth })
  if (designation)
    drawTextLine(context, [{ text: `“${designation}”`, fontSize: 84, colour: textColour }], { x: 0, y: 395, maxWidth: 750, centringWidth: 750 })
  drawTextLine(context, [{ text: practisedDays, fontSize: 38, colour: textColour }], { x: 250, y: 460, maxWidth: 400 })

  const fontSize = calcFontSize(context, statistics, 30, lineWidth)
  for (const [text, y] of [[homeworkTitle, 520], [statistics, 585]] as const) {
    drawTextLine(context, [{ text, fontSize, colour: textColour }], { x: 102, y, maxWidth: lineWidth })
    context.fillStyle = '#FFA31B'
    context.fillRect(102, y + 8, lineWidth, 8)
  }

  drawTextLine(context, [{ text: invitation, fontSize: 24, colour: '#FFFFFF' }], { x: 338, y: 1142, maxWidth: 216 })
  drawTextLine(context, [{ text: pName, fontSize: 34, colour: textColour }], { x: 346, y: 1220, maxWidth: 306 })
  return toJpegDataUrl(context)
}
