import { dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'

/** The day whose queue somebody stands in. It ends at five in the morning, so that nobody loses their place at midnight. */
export const queueDay = (now: Date, zone: string): string =>
  dateToZonedWallTime(new Date(now.getTime() - 5 * 3_600_000), zone).date
