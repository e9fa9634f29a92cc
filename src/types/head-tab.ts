import type { Stage, TypeKey } from './item'

/** What a tab of Home shows; -1 means any. */
export interface HeadTabFilter {
  year: number
  type: -1 | TypeKey
  status: -2 | 0 | 1 | -1
  mode: -1 | Stage
  thumb: -1 | 'unset' | number
  shia: number
  label: -1 | string
  channel: -1 | string
  desc: string
}

export interface HeadTab {
  /** A type key, or the id of a tab that the user made. */
  key: string
  hidden?: boolean
  content?: string
  filter?: HeadTabFilter
}
