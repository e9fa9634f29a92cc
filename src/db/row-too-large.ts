import { t } from '@/i18n/i18n'

export const keptHereMessage = (): string => t('record_row_kept_here')

/** The server would refuse the row, so nothing was written. The message is for the user. */
export class RowTooLarge extends Error {
  constructor() {
    super(t('record_row_too_large'))
  }
}
