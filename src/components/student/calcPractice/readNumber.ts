import type { Drill } from './drill'
import type { BasicOptions } from '@/config/drills'
import { speechSpeed } from '@/utils/questions/basic'
import { convertSound } from '@/utils/speech'

/** Reads a question's only number aloud, as a whole or digit by digit. */
export function readNumber(drill: Drill, { readTopicMode, speed }: Pick<BasicOptions['tingshuxieshu'], 'readTopicMode' | 'speed'>) {
  return drill.read(convertSound(drill.operands[0]!, readTopicMode !== 'join'), speechSpeed[speed])
}
