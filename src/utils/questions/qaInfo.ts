/** The display record of a question that the service made. */
import type { QaInfo } from '@/config/exercise'

const symbols = { plminus: '+-', multi: 'x', divis: '÷' } as const

export function qaInfo(type: QaInfo['type'], format: string, changes: Partial<QaInfo> = {}): QaInfo {
  return {
    type,
    symbol: symbols[type],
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
