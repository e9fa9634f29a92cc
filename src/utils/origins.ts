/*
 * Looks up an origin's display name, with 未知 for codes the map lacks.
 */
import { ORIGIN_NAMES } from '@/constants/origins'

export const getOrigin = (code: string): string => ORIGIN_NAMES.get(code) ?? '未知'
