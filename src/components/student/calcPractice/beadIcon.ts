import { iconOptions } from '@/utils/abacus/picture'

/** The bead picture that a setting names. It is fetched at once, because a number may show for a moment only. */
export function beadIcon(graph: string) {
  const icon = iconOptions.find(({ value }) => value === graph)?.icon ?? 'zhuzi/ananas'
  new Image().src = `./pixi/classroom/${icon}.png`
  return icon
}
