/** What drills and ways to play are called on the screen. */
import type { CalcCfg, GameType } from '@/config/exercise'
import { calcTypeFormal } from '@/config/drills'

export const gameTypeFormal: Record<GameType, { label: string }> = {
  emigrated: { label: '闯关' },
  practice: { label: '练习' },
  athletics: { label: '竞技' },
}

/** The drill's name; listening with an abacus on show has a name of its own. */
export function displayName({ calcType, isListen }: Pick<CalcCfg, 'calcType' | 'isListen'>): string {
  return calcType === 'listenheartcal' && isListen ? '听珠算' : calcTypeFormal[calcType]?.label ?? ''
}
