import { browserZone, dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'
import { dayAfter, weekdayOf } from './openingHours'

/** An offer of a percentage, or a time at which everything costs that much more. */
export type Promotion = {
  id: string
  name: string
  type: 'discount' | 'peak'
  percent: number
  /** 0 is Sunday. */
  days?: number[]
  start_time?: string
  end_time?: string
  start_date?: string
  end_date?: string
  active: boolean
}

function minutesIn(time: string | undefined): number | undefined {
  const [, hours, minutes] = /^(\d{1,2}):(\d{2})/.exec(time ?? '') ?? []
  return hours === undefined || Number(hours) > 23 || Number(minutes) > 59
    ? undefined
    : Number(hours) * 60 + Number(minutes)
}

/** Whether a promotion applies at an instant, by the clock of the venue. */
export function isPromotionActive(promotion: Promotion, instant = new Date(), zone = browserZone()): boolean {
  const { active, percent, days, start_date, end_date } = promotion
  if (!active || !Number.isFinite(percent) || percent <= 0) return false
  const { date, time } = dateToZonedWallTime(instant, zone)
  const [start, end, now] = [promotion.start_time, promotion.end_time, time].map(minutesIn)
  // What began in the evening is of that day, also after midnight.
  const isNightBefore = start !== undefined && end !== undefined && now !== undefined && start > end && now < end
  const day = isNightBefore ? dayAfter(date, -1) : date
  if ((start_date && day < start_date) || (end_date && day > end_date)) return false
  if (days?.length && !days.includes(weekdayOf(day))) return false
  if (start === undefined || end === undefined || now === undefined) return true
  return start <= end ? now >= start && now < end : now >= start || now < end
}

/** What holds at an instant: of several offers the best for the guest, and of several peak times the lowest. */
export function promotionsNow(promotions: Promotion[], instant: Date, zone: string) {
  const active = promotions
    .filter((one) => isPromotionActive(one, instant, zone))
    .sort((one, other) => one.percent - other.percent)
  return {
    peak: active.find(({ type }) => type === 'peak'),
    discount: active.findLast(({ type }) => type === 'discount'),
  }
}
