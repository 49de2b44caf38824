import { iconOptions } from '@/utils/abacus/picture'
import { preload } from '@/utils/preload'

/** The bead picture that a setting names, fetched at once. */
export function beadIcon(graph: string) {
  const icon = iconOptions.find(({ value }) => value === graph)?.icon ?? 'zhuzi/ananas'
  preload(`./pixi/classroom/${icon}.png`)
  return icon
}
