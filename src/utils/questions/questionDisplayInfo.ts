import type { QaInfo } from '@/config/exercise'

const symbols = { plminus: '+-', multi: 'x', divis: '÷' } as const

/**
 * Creates the record that describes how a question is displayed. `format` is the question on one line, such as "7x8=".
 * `changes` replaces default values.
 */
export function createQuestionDisplayInfo(operation: QaInfo['type'], format: string, changes: Partial<QaInfo> = {}): QaInfo {
  return {
    type: operation,
    symbol: symbols[operation],
    isFill: false,
    isDislocation: false,
    isAnsCol: false,
    isRemainderBtn: false,
    format,
    fillCol: { o: '', t: '', tt: '', f: '', key: '', fs: '' },
    disCol: [],
    ansCol: [],
    contrast: {},
    ...changes,
  }
}
