import {
  buildMeetingSlots,
  clockText,
  mergeSlotBands,
  type MeetingSlot,
  minuteIn,
  minutesOff,
  rateMinutes,
  type SlotStatus,
} from '~/packages/core/calendar/meetingSlots'
import { zonedWallTimeToDate } from '~/packages/core/calendar/zonedTime'

/** People who live by one clock. */
export type ZonePlace = { zone: string; city: string; names: string[]; isOwn?: boolean; isAdded?: boolean }

/** By which the free times are found, too. */
const hours = { workStartHour: 9, workEndHour: 17 }
const hour = 60

/** A span of the day in minutes. */
export type DaySpan = { from: number; to: number }
export type ZonePlan = {
  bands: { status: SlotStatus; from: number; to: number }[]
  /** The longest time that suits everyone; without one, those that come closest to it. */
  best: DaySpan | undefined
  closest: DaySpan[]
  /** For each place what its clock shows at each hour of one's own day. */
  rows: { hour: number; minute: string; status: SlotStatus }[][]
}

const minuteOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3))
const offIn = (zone: string, instant: number, minutes: number) =>
  minutesOff(minuteIn(zone, instant), minutes, hours.workStartHour, hours.workEndHour)

export const instantOn = (day: string, minute: number, zone: string): number =>
  zonedWallTimeToDate(day, clockText(minute), zone).getTime()

/** A day of one's own, as the clocks of all places show it. */
export function planZones(day: string, minutes: number, own: string, places: ZonePlace[]): ZonePlan {
  const zones = places.map(({ zone }) => zone)
  const slots = buildMeetingSlots({
    ...hours,
    date: day,
    organizerTimeZone: own,
    timeZones: zones,
    durationMin: minutes,
  })
  const bands = mergeSlotBands(slots).map(({ status, startTime, slots: { length } }) => ({
    status,
    from: minuteOf(startTime),
    to: minuteOf(startTime) + length * 30,
  }))
  const lengthOf = ({ from, to }: DaySpan) => to - from
  const [best] = bands
    .filter(({ status }) => status === 'green')
    .toSorted((one, other) => lengthOf(other) - lengthOf(one))
  const instants = Array.from({ length: 24 }, (_, at) => instantOn(day, at * hour, own))
  return {
    bands,
    best,
    closest: best ? [] : closestOf(slots, zones, minutes),
    rows: zones.map((zone) =>
      instants.map((instant) => {
        const [shown = '', minute = ''] = clockText(minuteIn(zone, instant)).split(':')
        return { hour: Number(shown), minute, status: rateMinutes(offIn(zone, instant, hour)) }
      }),
    ),
  }
}

function closestOf(slots: MeetingSlot[], zones: string[], minutes: number): DaySpan[] {
  const off = slots.map(({ startUtcMs }) => Math.max(...zones.map((zone) => offIn(zone, startUtcMs, minutes))))
  const least = Math.min(...off)
  const spans: DaySpan[] = []
  for (const [at, one] of off.entries()) {
    if (one !== least) continue
    const last = spans.at(-1)
    if (last?.to === at * 30) last.to += 30
    else spans.push({ from: at * 30, to: at * 30 + 30 })
  }
  return spans
}

/** The place that a time suits least, and how far it lies from the working day there. */
export function worstPlace(
  places: ZonePlace[],
  instant: number,
  minutes: number,
): { place: ZonePlace; status: SlotStatus; side: 'before' | 'after' | 'over'; away: number } | undefined {
  const [worst] = places
    .map((place) => ({ place, off: offIn(place.zone, instant, minutes) }))
    .toSorted((one, other) => other.off - one.off)
  if (!worst || worst.off === 0) return undefined
  const start = minuteIn(worst.place.zone, instant)
  const before = hours.workStartHour * 60 - start
  const after = start - hours.workEndHour * 60
  const status = rateMinutes(worst.off)
  if (before > 0 && before >= worst.off) return { place: worst.place, status, side: 'before', away: before }
  return { place: worst.place, status, side: after < 0 ? 'over' : 'after', away: Math.max(0, after) }
}
