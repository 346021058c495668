import type { EditorKind } from '~/modules/chat/unread/shouldQuietTriageAlert'

/** How somebody likes the chat. Stored in their profile, where each part changes by itself. */
export type ChatPreferences = {
  /** Colleagues by the name that they show, or in full. */
  names: { mode: 'display' | 'full_and_display' }
  /** The tone counts from 1; 0 is the yellow of the signs themselves. */
  emoji: { animateEmojis: 'hover' | 'always' | 'never'; skinTone: number }
  sounds: { isOn: boolean; volume: number }
  quietHours: QuietHours
  /** In which editors nothing shows over the work or sounds. */
  editors: { [Kind in EditorKind]?: 'on' | 'muted' }
  look: { theme: 'default' | 'brand' }
}

/** Days count from Sunday, 0. */
export type QuietHours = {
  enabled: boolean
  startTime: string
  endTime: string
  days: number[]
  /** By whose clock they were chosen, for whoever has no time zone in their profile. */
  zone?: string
}

export const usualPreferences: ChatPreferences = {
  names: { mode: 'display' },
  emoji: { animateEmojis: 'hover', skinTone: 0 },
  sounds: { isOn: true, volume: 0.5 },
  quietHours: { enabled: false, startTime: '18:00', endTime: '08:00', days: [1, 2, 3, 4, 5] },
  editors: { design: 'muted' },
  look: { theme: 'default' },
}

/** The stored parts, each with the usual values for what it lacks. */
export function readPreferences(stored: unknown): ChatPreferences {
  const parts = Object(stored ?? {}) as { [Part in keyof ChatPreferences]?: object }
  return Object.fromEntries(
    Object.entries(usualPreferences).map(([name, usual]) => [
      name,
      { ...usual, ...parts[name as keyof ChatPreferences] },
    ]),
  ) as ChatPreferences
}

const minutesOf = (clock: string) => {
  const [hours = 0, minutes = 0] = clock.split(':').map(Number)
  return hours * 60 + minutes
}

/** Whoever chooses the same time twice means a whole day: it ends a minute before. */
export function endOfQuiet({ startTime, endTime }: Pick<QuietHours, 'startTime' | 'endTime'>): string {
  if (startTime !== endTime) return endTime
  const last = (minutesOf(startTime) + 24 * 60 - 1) % (24 * 60)
  return [Math.floor(last / 60), last % 60].map((part) => String(part).padStart(2, '0')).join(':')
}

/** Whether somebody is to be left alone now. A night belongs to the day on which it begins. */
export function isQuietHoursActive(schedule: QuietHours | undefined, now = new Date()): boolean {
  if (!schedule?.enabled) return false
  const [start, end] = [minutesOf(schedule.startTime), minutesOf(schedule.endTime)]
  const minute = now.getHours() * 60 + now.getMinutes()
  const today = now.getDay()
  if (start <= end) return schedule.days.includes(today) && start <= minute && minute < end
  if (minute >= start) return schedule.days.includes(today)
  return minute < end && schedule.days.includes((today + 6) % 7)
}
