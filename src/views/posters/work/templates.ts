/*
 * Lists the poster templates with the text keys of their titles and descriptions, and finds one by
 * its id.
 */
import { type ShareTemplate, templateOf } from '../template'

export type UserItemTemplateId = 'record-archive-1' | 'record-archive-2' | 'index'

type UserItemShareTemplate = ShareTemplate<UserItemTemplateId>

export const DEFAULT_USER_ITEM_SHARE_TEMPLATE_ID = 'record-archive-1'

/**
 * The tuple type asks for at least one template, so an empty list does not compile.
 */
export const USER_ITEM_SHARE_TEMPLATES: readonly [
  UserItemShareTemplate,
  ...UserItemShareTemplate[],
] = [
  {
    id: DEFAULT_USER_ITEM_SHARE_TEMPLATE_ID,
    titleKey: 'share_user_item_template_record_archive_1',
    descriptionKey: 'share_user_item_template_record_archive_1_desc',
  },
  {
    id: 'record-archive-2',
    titleKey: 'share_user_item_template_record_archive_2',
    descriptionKey: 'share_user_item_template_record_archive_2_desc',
  },
  {
    id: 'index',
    titleKey: 'share_user_item_template_index',
    descriptionKey: 'share_user_item_template_index_desc',
  },
]

/**
 * Takes any string; callers go on with the id of the returned template, which is sure to be a
 * UserItemTemplateId.
 */
export const getUserItemShareTemplate = (id: string): UserItemShareTemplate =>
  templateOf(USER_ITEM_SHARE_TEMPLATES, id)
