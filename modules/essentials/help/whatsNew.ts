import type { Translate } from '~/packages/core/translations'

export type WhatsNewItem = {
  id: string
  title: string
  /** "feature" is new, everything else became better. */
  type: string | null
  content: string | null
  cta_text: string | null
  cta_url: string | null
  starts_at: string | null
}

const day = 24 * 3600_000

/** How long ago something came: "Today", "3 days ago", "2w ago". */
export function formatWhatsNewAge(t: Translate, time: string | null | undefined, now: Date): string | undefined {
  const days = Math.floor((now.getTime() - Date.parse(time ?? '')) / day)
  if (Number.isNaN(days)) return undefined
  if (days <= 0) return t('common:home.learning.whatsNewToday', 'Today')
  if (days === 1) return t('common:home.learning.whatsNewYesterday', 'Yesterday')
  if (days < 7) return t('common:home.learning.whatsNewDaysAgo', '{{count}} days ago', { count: days })
  const weeks = Math.floor(days / 7)
  if (weeks < 5) return t('common:home.learning.whatsNewWeeksAgo', '{{count}}w ago', { count: weeks })
  return t('common:home.learning.whatsNewMonthsAgo', '{{count}}mo ago', { count: Math.floor(days / 30) })
}
