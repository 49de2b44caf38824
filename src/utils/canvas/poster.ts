/** The poster of a finished homework, which a child can send to others. */
import type { RadarRow } from './chart'
import { toast } from '../notice'
import { spentTime } from '../practice/result'
import { chartText, drawChart } from './chart'
import { posterBars, posterRadar } from './chartLook'
import { blank, calcFontSize, fontFor, jpegOf, loadImg, write } from './index'

export interface ShareParams {
  userName: string
  /** The institution. */
  pName: string
  /** Days practised. */
  totalCount: number
  radarData: RadarRow[]
  data: {
    homework: { title: string }
    /** Seconds. */
    totalTime: number
    totalSmallCount: number
    incorrectTotalCount: number
    /** Such as "85%". */
    correctRate: string
  }
  /** Address of the picture, or empty. */
  qrcode: string
}

/** The title that a child has earned; none below 60 %. */
export function getDesignation({ correctRate }: { correctRate: string }): string {
  const rate = Number(correctRate.replaceAll('%', ''))
  if (!(rate >= 60 && rate <= 100))
    return ''
  return rate < 80 ? '心算新手' : rate < 90 ? '心算熟手' : rate < 100 ? '心算能手' : '心算达人'
}

async function loadCode(address: string) {
  try {
    // The address stays the same when the picture changes.
    return address && await loadImg(`${address}?v=${Date.now()}`)
  }
  catch {
    toast('error', '获取二维码失败！')
  }
}

/** Draws the poster; gives a JPEG data URL. */
export async function drawShareImg({ userName, pName, totalCount, radarData, data, qrcode }: ShareParams): Promise<string> {
  const honour = getDesignation(data)
  const days = `累计做题${totalCount}天`
  const title = Array.from(data.homework.title).slice(0, 18).join('')
  const figures = `总题数${data.totalSmallCount}题 答对${data.totalSmallCount - data.incorrectTotalCount}题 用时${spentTime(data.totalTime)}`
  const invitation = '扫码跟我做同学吧！'

  const [background, code] = await Promise.all([
    loadImg('./pixi/student/share_bg.png'),
    loadCode(qrcode),
    fontFor(`${userName}同学：“${honour}”${days}${title}${figures}${invitation}${pName}${chartText(radarData)}`),
  ])

  const context = blank(750, 1334)
  context.drawImage(background, 0, 0)
  if (code)
    context.drawImage(code, 102, 1050, 180, 180)
  context.save()
  const isBars = radarData.length <= 2
  context.translate(isBars ? 94 : 82, isBars ? 570 : 610)
  const look = isBars ? posterBars : posterRadar
  context.scale(590 / look.width, 480 / look.height)
  drawChart(context, radarData, look)
  context.restore()

  const ink = '#B63300'
  const lineWidth = 555.26
  write(context, [{ text: userName, px: 54, colour: ink, underlined: true }, { text: '同学：', px: 38, colour: ink, gap: 8 }], { x: 102, y: 280, width: lineWidth })
  if (honour)
    write(context, [{ text: `“${honour}”`, px: 84, colour: ink }], { x: 0, y: 395, width: 750, centre: 750 })
  write(context, [{ text: days, px: 38, colour: ink }], { x: 250, y: 460, width: 400 })

  const px = calcFontSize(context, figures, 30, lineWidth)
  for (const [text, y] of [[title, 520], [figures, 585]] as const) {
    write(context, [{ text, px, colour: ink }], { x: 102, y, width: lineWidth })
    context.fillStyle = '#FFA31B'
    context.fillRect(102, y + 8, lineWidth, 8)
  }

  write(context, [{ text: invitation, px: 24, colour: '#FFFFFF' }], { x: 338, y: 1142, width: 216 })
  write(context, [{ text: pName, px: 34, colour: ink }], { x: 346, y: 1220, width: 306 })
  return jpegOf(context)
}
