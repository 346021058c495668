import { text, type Text } from '~/packages/core/text'

/** The kinds of news that come from the coach. They stand in Catch up, too. */
export const coachKinds = ['reminder_short_post', 'short_post_sent', 'short_post_plan']

type GroupLabel = 'Today' | 'Yesterday' | 'ThisWeek' | 'Earlier'
export const groupNames: Record<GroupLabel, Text> = {
  Today: text('glinto:notifications.today', 'Today'),
  Yesterday: text('glinto:notifications.yesterday', 'Yesterday'),
  ThisWeek: text('glinto:notifications.thisWeek', 'This week'),
  Earlier: text('glinto:notifications.earlier', 'Earlier'),
}

export type NotificationGroup<Notice> = { label: GroupLabel; notifications: Notice[] }

/** News by days, in the order given. The week begins on Monday. */
export function groupNotificationsByDate<Notice extends { created_at: string }>(
  notifications: Notice[],
  now = new Date(),
): NotificationGroup<Notice>[] {
  const daysAgo = (days: number) => new Date(now.getFullYear(), now.getMonth(), now.getDate() - days).getTime()
  const starts: [GroupLabel, number][] = [
    ['Today', daysAgo(0)],
    ['Yesterday', daysAgo(1)],
    ['ThisWeek', daysAgo((now.getDay() + 6) % 7)],
    ['Earlier', Number.NEGATIVE_INFINITY],
  ]
  const labelOf = ({ created_at }: Notice) => starts.find(([, start]) => Date.parse(created_at) >= start)?.[0]
  return starts
    .map(([label]) => ({ label, notifications: notifications.filter((notice) => labelOf(notice) === label) }))
    .filter((group) => group.notifications.length > 0)
}
