import type { useTranslation } from '~/packages/core/languages/useTranslation'

type Words = ReturnType<typeof useTranslation>['t']

/** How long ago something was, to the nearest minute, hour or day. */
export function formatLastSeen(time: string | null | undefined, t: Words, now = new Date()): string {
  const moment = Date.parse(time ?? '')
  if (Number.isNaN(moment)) return t('ordering:seen.never', 'never')
  const minutes = Math.round((now.getTime() - moment) / 60_000)
  if (minutes < 1) return t('ordering:seen.now', 'just now')
  if (minutes < 60) {
    return t('ordering:seen.minutes', '{{count}} mins ago', { count: minutes, defaultValue_one: '{{count}} min ago' })
  }
  const hours = Math.round(minutes / 60)
  if (hours < 24) {
    return t('ordering:seen.hours', '{{count}} hours ago', { count: hours, defaultValue_one: '{{count}} hour ago' })
  }
  const days = Math.round(hours / 24)
  return t('ordering:seen.days', '{{count}} days ago', { count: days, defaultValue_one: '{{count}} day ago' })
}
