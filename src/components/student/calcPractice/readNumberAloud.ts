import type { Drill } from './drill'
import type { BasicOptions } from '@/config/drills'
import { speechSpeed } from '@/utils/questions/basic'
import { convertSound } from '@/utils/spokenNumbers'

/** Reads the number of a question aloud: as a whole, or digit by digit. The question has only one number. */
export function readNumberAloud(drill: Drill, { readTopicMode, speed }: Pick<BasicOptions['tingshuxieshu'], 'readTopicMode' | 'speed'>): Promise<void> {
  return drill.speakOperand(convertSound(drill.operands[0]!, readTopicMode !== 'join'), speechSpeed[speed])
}
