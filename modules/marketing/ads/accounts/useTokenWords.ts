/*
 * Puts the token status and days worked out by adTokenStatus into a translated sentence.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdTokenStatus } from '~/modules/marketing/ads/ads'

/** How long a sign-in still holds, in words. */
export function useTokenWords() {
  const { t } = useTranslation('ads')
  return ({ status, days }: AdTokenStatus): string => {
    if (status === 'unknown') return t('token.unknown', 'Token expiry unknown')
    if (status === 'expired') return t('token.expired', 'Token expired - reconnect required')
    // Has to come before the texts that count days: a sign-in that renews itself can be valid
    // without any, as with Google at ten hours left.
    if (days === undefined) return t('token.renews', 'Auto-refreshing')
    if (status === 'warning') {
      // The count picks the form: 1 gives 'day', 3 gives 'days'.
      return t('token.ends', {
        defaultValue_one: 'Expires in {{count}} day - reconnect soon',
        defaultValue_other: 'Expires in {{count}} days - reconnect soon',
        count: days,
      })
    }
    return t('token.valid', {
      defaultValue_one: 'Valid for {{count}} day',
      defaultValue_other: 'Valid for {{count}} days',
      count: days,
    })
  }
}
