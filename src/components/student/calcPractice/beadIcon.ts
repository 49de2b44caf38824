import { iconOptions } from '@/utils/abacus/abacusDisplay'

/** Returns the picture for a bead shape, such as "cherry". Unknown shapes get the default picture. */
export const getBeadIcon = (beadShape: string): string => iconOptions.find(({ value }) => value === beadShape)?.icon ?? 'zhuzi/ananas'
