/**
 * Form of 加减综合, the drill for addition and subtraction chains such as 12+5-3. An operand of a chain is a 笔 (stroke).
 */
import type { Role } from '../form'
import { createFamilyForm } from '../familyForm'
import { createDecimalChainFamily } from './decimalChains'
import { createErrorProneChainFamily } from './errorProneChains'
import { createExtendedChainFamily } from './extendedChains'
import { createWholeNumberChainFamily } from './wholeNumberChains'

export function createChainFamilies(isTeacher: boolean) {
  return {
    uniformity: createWholeNumberChainFamily('均匀题型', 1, isTeacher),
    random: createWholeNumberChainFamily('随机题型', 2, isTeacher),
    decimal: createDecimalChainFamily(isTeacher),
    fallibleMix: createErrorProneChainFamily(isTeacher),
    extendDigit: createExtendedChainFamily(isTeacher),
  }
}

export function plminusV2(role: Role) {
  return createFamilyForm({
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
    families: createChainFamilies(role === 'teacher'),
  })
}
