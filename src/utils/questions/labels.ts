/** What drills and ways to play are called on the screen. */
import type { CalcCfg, CalcType, GameType } from '@/config/exercise'

export const calcTypeFormal: Record<CalcType, { label: string }> = {
  lightningcal: { label: '闪电算' },
  listenheartcal: { label: '听心算' },
  watchbeadcal: { label: '看珠算' },
  watchheartcal: { label: '看心算' },
  marathon: { label: '马拉松' },
  twins: { label: '一脑双算' },
  dsjj: { label: '定数加减' },
  dbz: { label: '打百子' },
  tingshuxieshu: { label: '听数写数' },
  tingshubozhu: { label: '听数画珠' },
  kanzhuxieshu: { label: '看珠写数' },
  drawbead: { label: '画珠训练' },
  timer: { label: '看数写数' },
}

export const gameTypeFormal: Record<GameType, { label: string }> = {
  emigrated: { label: '闯关' },
  practice: { label: '练习' },
  athletics: { label: '竞技' },
}

/** The drill's name; listening with an abacus on show has a name of its own. */
export function displayName({ calcType, isListen }: Pick<CalcCfg, 'calcType' | 'isListen'>): string {
  return calcType === 'listenheartcal' && isListen ? '听珠算' : calcTypeFormal[calcType]?.label ?? ''
}

/** The family of questions that the service was asked for. */
export const familyOf = ({ params }: CalcCfg) => params && 'calsName' in params ? params.calsName : undefined
