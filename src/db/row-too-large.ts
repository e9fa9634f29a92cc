import { t } from '@/i18n/i18n'
import { ToldFailure } from '@/i18n/known-reason'

export const keptHereMessage = (): string => t('record_row_kept_here')

/** The server would refuse the row, so nothing was written. */
export class RowTooLarge extends ToldFailure {
  constructor() {
    super('record_row_too_large')
  }
}
