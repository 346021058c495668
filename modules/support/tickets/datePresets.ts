import { text } from '~/packages/core/text'
import type { Choice } from '~/shared/records/filters'

/** Times in which a ticket came, as the list can be narrowed to them. */
export const datePresets: Choice[] = [
  { value: 'today', label: text('support:date.today', 'Today') },
  { value: 'yesterday', label: text('support:date.yesterday', 'Yesterday') },
  { value: 'last_7_days', label: text('support:date.last7Days', 'Last 7 days') },
  { value: 'last_30_days', label: text('support:date.last30Days', 'Last 30 days') },
  { value: 'this_week', label: text('support:date.thisWeek', 'This week') },
  { value: 'last_week', label: text('support:date.lastWeek', 'Last week') },
  { value: 'this_month', label: text('support:date.thisMonth', 'This month') },
  { value: 'last_month', label: text('support:date.lastMonth', 'Last month') },
  { value: 'older_than_7_days', label: text('support:date.olderThan7Days', 'Older than 7 days') },
  { value: 'older_than_30_days', label: text('support:date.olderThan30Days', 'Older than 30 days') },
]

type Bounds = { after: string | null; before: string | null }

/** The instants between which a ticket came: from the first one on, and before the second. */
export function dateRangeForPreset(preset: string, now = new Date()): Bounds {
  const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()]
  const daysAgo = (days: number) => new Date(year, month, day - days).toISOString()
  const monthsAgo = (months: number) => new Date(year, month - months, 1).toISOString()
  /** Weeks begin on Monday. */
  const sinceMonday = (now.getDay() + 6) % 7
  const bounds: Record<string, [after?: string, before?: string] | undefined> = {
    today: [daysAgo(0)],
    yesterday: [daysAgo(1), daysAgo(0)],
    last_7_days: [daysAgo(7)],
    last_30_days: [daysAgo(30)],
    this_week: [daysAgo(sinceMonday)],
    last_week: [daysAgo(sinceMonday + 7), daysAgo(sinceMonday)],
    this_month: [monthsAgo(0)],
    last_month: [monthsAgo(1), monthsAgo(0)],
    older_than_7_days: [undefined, daysAgo(7)],
    older_than_30_days: [undefined, daysAgo(30)],
  }
  const [after = null, before = null] = bounds[preset] ?? []
  return { after, before }
}
