type Translate = (key: string, english: string, values?: { count: number }) => string

/** How long ago something was, in the largest whole unit. */
export function formatHistoryAge(at: string | number | Date, t: Translate, now = Date.now()): string {
  const seconds = Math.max(0, Math.floor((now - new Date(at).getTime()) / 1000))
  const [minutes, hours] = [Math.floor(seconds / 60), Math.floor(seconds / 3600)]
  if (seconds < 5) return t('builder:historyPanel.relativeTime.justNow', 'just now')
  if (minutes < 1) return t('builder:historyPanel.relativeTime.secondsAgo', '{{count}} s ago', { count: seconds })
  if (hours < 1) return t('builder:historyPanel.relativeTime.minutesAgo', '{{count}} min ago', { count: minutes })
  if (hours < 24) return t('builder:historyPanel.relativeTime.hoursAgo', '{{count}} h ago', { count: hours })
  return t('builder:historyPanel.relativeTime.daysAgo', '{{count}} d ago', { count: Math.floor(hours / 24) })
}
