/** Names of the drills and game types, as they are shown on the screen. */
import type { CalcCfg, GameType } from '@/config/exercise'
import { calcTypeFormal } from '@/config/drills'

export const gameTypeFormal: Record<GameType, { label: string }> = {
  emigrated: { label: '闯关' },
  practice: { label: '练习' },
  athletics: { label: '竞技' },
}

/** Returns the name of a drill. If `isListen` is set, the drill 听心算 is called 听珠算. */
export function getDrillName({ calcType, isListen }: Pick<CalcCfg, 'calcType' | 'isListen'>): string {
  return calcType === 'listenheartcal' && isListen ? '听珠算' : calcTypeFormal[calcType]?.label ?? ''
}
