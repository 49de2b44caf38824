import { iconOptions } from '@/utils/abacus/abacusDisplay'

/** Returns the bead picture for the setting `graph`, such as "cherry". Unknown settings get the default picture. */
export const getBeadIcon = (graph: string): string => iconOptions.find(({ value }) => value === graph)?.icon ?? 'zhuzi/ananas'
