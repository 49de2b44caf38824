/** Form of 加减综合, the drill for add-subtract questions such as 12+5-3. 笔 (stroke) means one operand. */
import type { MultiModeForm, Role } from '../formTypes'
import type { QuestionTypesRecord } from '../questionTypeForm'
import { createFormWithQuestionTypes } from '../questionTypeForm'
import { createDecimalAddSubtractQuestionType } from './decimalAddSubtract'
import { createErrorProneAddSubtractQuestionType } from './errorProneAddSubtract'
import { createExtraDigitsAddSubtractQuestionType } from './extraDigitsAddSubtract'
import { createWholeNumberAddSubtractQuestionType } from './wholeNumberAddSubtract'

/** Creates all question types of the drill. Don't change their keys, because stored tasks contain them. */
export function createAddSubtractQuestionTypes(isTeacher: boolean) {
  return {
    uniformity: createWholeNumberAddSubtractQuestionType('均匀题型', 1, isTeacher),
    random: createWholeNumberAddSubtractQuestionType('随机题型', 2, isTeacher),
    decimal: createDecimalAddSubtractQuestionType(isTeacher),
    fallibleMix: createErrorProneAddSubtractQuestionType(isTeacher),
    extendDigit: createExtraDigitsAddSubtractQuestionType(isTeacher),
  }
}

export function plminusV2(role: Role): MultiModeForm<QuestionTypesRecord<ReturnType<typeof createAddSubtractQuestionTypes>>> {
  return createFormWithQuestionTypes({
    mode: 'plminusV2',
    title: '加减综合',
    commonProperties: {
      kind: 'chain',
      modes: ['看心算', '听心算', '闪电算', '马拉松', '看珠算', '听珠算'],
      layouts: ['看心算', '马拉松'],
      written: ['画珠训练'],
      strokes: 0,
      twins: true,
    },
    questionTypes: createAddSubtractQuestionTypes(role === 'teacher'),
  })
}
