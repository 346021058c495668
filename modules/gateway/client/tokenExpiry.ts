/*
 * Turns the end of a token into a label and two flags, measured against a `now` that the caller
 * passes in.
 */
import type { fillPlaceholders } from '~/packages/core/languages/fillPlaceholders'

export type TokenExpiry = { label: string; isExpired: boolean; isExpiringSoon: boolean }

type Write = (key: string, english: string, values?: Parameters<typeof fillPlaceholders>[1]) => string

const day = 86_400_000

/** How long a token still holds. */
export function tokenExpiryLabel(expiresAt: string | null, now: Date, t: Write, locale?: string): TokenExpiry {
  if (!expiresAt) return { label: t('gateway:expiry.never', 'Never'), isExpired: false, isExpiringSoon: false }
  const end = new Date(expiresAt)
  const left = end.getTime() - now.getTime()
  if (left < 0) return { label: t('gateway:expiry.expired', 'Expired'), isExpired: true, isExpiringSoon: false }
  // Counts begun spans of 24 hours, not calendar dates: 25 hours left make 2 and read "2d left",
  // while 24 hours or less make 1 or 0 and read as today.
  const days = Math.ceil(left / day)
  const is = { isExpired: false, isExpiringSoon: days <= 7 }
  if (days <= 1) return { label: t('gateway:expiry.today', 'Expires today'), ...is }
  if (days <= 30) return { label: t('gateway:expiry.left', '{{count}}d left', { count: days }), ...is }
  return { label: end.toLocaleDateString(locale, { dateStyle: 'medium' }), ...is }
}
