/**
 * Form of 加减综合, the drill for addition and subtraction chains such as 12+5-3. An operand of a chain is a 笔 (stroke).
 */
import type { Side } from '../form'
import { familyForm } from '../families'
import { decimals } from './decimals'
import { even } from './even'
import { extension } from './extension'
import { mix } from './mix'

export function families(isTeacher: boolean) {
  return {
    uniformity: even('均匀题型', 1, isTeacher),
    random: even('随机题型', 2, isTeacher),
    decimal: decimals(isTeacher),
    fallibleMix: mix(isTeacher),
    extendDigit: extension(isTeacher),
  }
}

export function plminusV2(role: Side) {
  return familyForm({
    mode: 'plminusV2',
    title: '加减综合',
    common: {
      kind: 'chain',
      modes: ['看心算', '听心算', '闪电算', '马拉松', '看珠算', '听珠算'],
      layouts: ['看心算', '马拉松'],
      written: ['画珠训练'],
      strokes: 0,
      twins: true,
    },
    families: families(role === 'teacher'),
  })
}
