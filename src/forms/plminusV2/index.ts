/** Form of 加减综合, the drill for add-subtract questions such as 12+5-3. 笔 (stroke) means one operand. */
import type { QuestionTypesRecord } from '../familyForm'
import type { MultiModeForm, Role } from '../form'
import { createFamilyForm } from '../familyForm'
import { createDecimalChainFamily } from './decimalChains'
import { createErrorProneChainFamily } from './errorProneChains'
import { createExtendedChainFamily } from './extendedChains'
import { createWholeNumberChainFamily } from './wholeNumberChains'

/** Creates all question types of the drill. Don't change their keys, because stored tasks contain them. */
export function createChainFamilies(isTeacher: boolean) {
  return {
    uniformity: createWholeNumberChainFamily('均匀题型', 1, isTeacher),
    random: createWholeNumberChainFamily('随机题型', 2, isTeacher),
    decimal: createDecimalChainFamily(isTeacher),
    fallibleMix: createErrorProneChainFamily(isTeacher),
    extendDigit: createExtendedChainFamily(isTeacher),
  }
}

export function plminusV2(role: Role): MultiModeForm<QuestionTypesRecord<ReturnType<typeof createChainFamilies>>> {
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
