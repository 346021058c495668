import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { WaysIn } from './waysInData'

/** In words where somebody's access has ended, and when. */
export function useEndedAccess() {
  const { t, i18n } = useTranslation('onboarding')
  const dayOf = new Intl.DateTimeFormat(i18n.language, { dateStyle: 'long' })
  return ({ name, ended_at, is_deleted }: WaysIn['ended'][number]): string => {
    // Access ends with the midnight after the last day.
    const day = dayOf.format(Date.parse(ended_at) - 1)
    return is_deleted
      ? t('ways.deleted', '{{name}} was deleted on {{day}}. If that was a mistake, support can bring it back.', {
          name,
          day,
        })
      : t('ways.ended', 'Your access to {{name}} ended on {{day}}. Ask an administrator there if you still need it.', {
          name,
          day,
        })
  }
}
