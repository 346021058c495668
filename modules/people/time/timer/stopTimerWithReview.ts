import type { Timer } from '~/modules/people/time/timeData'

type Stop = { activeTimer: Timer; description: string; stopTimer: (stopped: Timer) => void }

/** Stops a timer that says what was worked on. Without such words it runs on. What is sent is reviewed by the server. */
export function stopTimerWithReview(
  { activeTimer, description, stopTimer }: Stop,
  now = new Date(),
): { ok: boolean; reason?: 'description-required' } {
  if (!description.trim()) return { ok: false, reason: 'description-required' }
  stopTimer({ ...activeTimer, description: description.trim(), end_time: now.toISOString() })
  return { ok: true }
}
