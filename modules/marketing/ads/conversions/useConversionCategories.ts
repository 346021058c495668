import { useTranslation } from '~/packages/core/languages/useTranslation'

/** What people can have done after an ad, by Google's names for it. */
export function useConversionCategories(): Record<string, string> {
  const { t } = useTranslation('ads')
  return {
    LEAD: t('conversion.lead', 'Sent a form'),
    PURCHASE: t('conversion.purchase', 'Bought something'),
    SIGNUP: t('conversion.signup', 'Signed up'),
    BOOK_APPOINTMENT: t('conversion.booking', 'Booked a time'),
    REQUEST_QUOTE: t('conversion.quote', 'Asked for a quote'),
    CONTACT: t('conversion.contact', 'Got in touch'),
    PAGE_VIEW: t('conversion.view', 'Opened a page'),
  }
}
