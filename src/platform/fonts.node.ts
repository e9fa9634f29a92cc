import type { FontActivator, FontRegistrar } from './fonts'

export const usesFontFiles = false
export const fontActivator: FontActivator | null = null
export const fontRegistrar: FontRegistrar | null = null
export const mayHaveFont = (_family: string): boolean => true
