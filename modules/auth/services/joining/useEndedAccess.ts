import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { WaysIn } from './waysInData'

/** In words where somebody's access has ended, and when. */
export function useEndedAccess() {
  const { t, i18n } = useTranslation('onboarding')
  const day = new Intl.DateTimeFormat(i18n.language, { dateStyle: 'long' })
  return ({ name, ended_at }: WaysIn['ended'][number]): string =>
    t('ways.ended', 'Your access to {{name}} ended on {{day}}. Ask an administrator there if you still need it.', {
      name,
      // Access ends with the midnight after the last day.
      day: day.format(Date.parse(ended_at) - 1),
    })
}
