import { cssFamily } from './css-family'

/** Stands for the list of fonts that the systems have. */
export const PLATFORM_FAMILY = 'System'

/** Browsers draw what a font lacks, or a family that is gone, in the next one of the list. */
export const styleFamily = (family: string): string => `${cssFamily(family)},${PLATFORM_FAMILY}`
