import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { adButtons } from '~/packages/core/marketing/adButtons'

/** What stands on the button of an ad, by the words under which it is stored. */
export function useAdButtons(): Record<(typeof adButtons)[number], string> {
  const { t } = useTranslation('ads')
  return {
    'Learn More': t('buttons.learn', 'Learn more'),
    'Shop Now': t('buttons.shop', 'Shop now'),
    'Contact Us': t('buttons.contact', 'Contact us'),
    'Sign Up': t('buttons.sign', 'Sign up'),
  }
}
