/** 加减综合: chains of additions and subtractions. One number of a chain is a 笔, one place of a number a 位. */
import type { Side } from '../form'
import { familyForm } from '../families'
import { decimals } from './decimals'
import { even } from './even'
import { extension } from './extension'
import { mix } from './mix'

export function families(teacher: boolean) {
  return {
    uniformity: even('均匀题型', 1, teacher),
    random: even('随机题型', 2, teacher),
    decimal: decimals(teacher),
    fallibleMix: mix(teacher),
    extendDigit: extension(teacher),
  }
}

export function plminusV2(side: Side) {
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
    families: families(side === 'teacher'),
  })
}
