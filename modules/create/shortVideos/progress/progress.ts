import { text, type Text } from '~/packages/core/text'

/** How many points each level takes. */
export const levelXp = 100
export const levelOf = (xp: number) => ({ level: Math.floor(xp / levelXp) + 1, xp: xp % levelXp })

type Badge = { id: string; label: Text; days?: number }

export const badges: Badge[] = [
  { id: 'streak_3', days: 3, label: text('glinto:badge.days3', '3 days in a row') },
  { id: 'streak_7', days: 7, label: text('glinto:badge.days7', '7 days in a row') },
  { id: 'streak_30', days: 30, label: text('glinto:badge.days30', '30 days in a row') },
  { id: 'streak_100', days: 100, label: text('glinto:badge.days100', '100 days in a row') },
  { id: 'first_video', label: text('glinto:badge.firstVideo', 'First video') },
  { id: 'tenth_post', label: text('glinto:badge.tenthPost', 'Tenth post') },
]

export const getBadgeDefinition = (id: string) => badges.find((badge) => badge.id === id)
/** The badge that the days in a row lead to next, of those that are still to be earned. */
export const getNextStreakBadge = (days: number, earned: string[]) =>
  badges.find((badge) => (badge.days ?? 0) > days && !earned.includes(badge.id))

export const activityNames: Record<string, Text> = {
  script_created: text('glinto:did.script', 'Script written'),
  post_shared: text('glinto:did.shared', 'Post shared'),
  static_created: text('glinto:did.static', 'Image made'),
  carousel_created: text('glinto:did.carousel', 'Carousel made'),
  onboarding_completed: text('glinto:did.onboarding', 'Questions answered'),
}

type Streak = { current_streak: number; last_active_on: string | null }

/** The days in a row as they are today: a day without any activity ends them. */
export const streakToday = (streak: Streak | null, yesterday: string): number =>
  streak?.last_active_on && streak.last_active_on >= yesterday ? streak.current_streak : 0
