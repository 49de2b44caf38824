import { iconOptions } from '@/utils/abacus/picture'

/** The bead picture that a setting names. */
export const beadIcon = (graph: string) => iconOptions.find(({ value }) => value === graph)?.icon ?? 'zhuzi/ananas'
