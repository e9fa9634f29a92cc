import type { Translate } from '@/i18n/i18n'
import { MAX_SHARED_LISTS, type SharedListError, TOO_MANY_LISTS } from '@/types/shared-list'

/** What somebody reads who gets no further list, whether a new one or that of others. */
export const newListFailure = (
  t: Translate,
  error: SharedListError | undefined,
  otherwise: string,
): string =>
  error === TOO_MANY_LISTS ? t('shared_list_too_many', { count: MAX_SHARED_LISTS }) : otherwise
