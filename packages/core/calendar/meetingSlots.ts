import { timeZoneOffsetMinutes, zonedWallTimeToDate } from './zonedTime'

/** Within working hours, shortly before or after them, or neither. */
export type SlotStatus = 'green' | 'amber' | 'red'
export type MeetingSlot = { startTime: string; startUtcMs: number; status: SlotStatus }
export type SlotBand = { status: SlotStatus; startTime: string; endTime: string; slots: MeetingSlot[] }

const day = 24 * 60
/** So long before and after work a meeting is still possible. */
const edge = 120

/** How many minutes of a meeting lie outside of working hours, at the end where there are more. */
export function minutesOff(start: number, duration: number, workStartHour: number, workEndHour: number): number {
  return Math.max(0, workStartHour * 60 - start, start + duration - workEndHour * 60)
}

export const rateMinutes = (off: number): SlotStatus => (off === 0 ? 'green' : off <= edge ? 'amber' : 'red')

/** What a clock in the zone shows, in minutes since its midnight. */
export const minuteIn = (timeZone: string, instant: number): number =>
  (((instant / 60_000 + timeZoneOffsetMinutes(timeZone, instant)) % day) + day) % day

export const clockText = (minute: number): string =>
  [Math.floor(minute / 60) % 24, minute % 60].map((part) => String(part).padStart(2, '0')).join(':')

type Wish = {
  /** A day of the organizer. */
  date: string
  organizerTimeZone: string
  timeZones: string[]
  durationMin: number
  workStartHour?: number
  workEndHour?: number
  stepMin?: number
}

/** All times of a day at which a meeting could begin, and how it would suit the places from which people come. */
export function buildMeetingSlots({
  date,
  organizerTimeZone,
  timeZones,
  durationMin,
  workStartHour = 8,
  workEndHour = 18,
  stepMin = 30,
}: Wish): MeetingSlot[] {
  const zones = [...new Set([organizerTimeZone, ...timeZones])].filter(Boolean)
  return Array.from({ length: Math.ceil(day / stepMin) }, (_, at) => {
    const startTime = clockText(at * stepMin)
    const startUtcMs = zonedWallTimeToDate(date, startTime, organizerTimeZone).getTime()
    const off = zones.map((zone) => minutesOff(minuteIn(zone, startUtcMs), durationMin, workStartHour, workEndHour))
    return { startTime, startUtcMs, status: rateMinutes(Math.max(...off)) }
  })
}

/** Neighbouring slots of one status as one. */
export function mergeSlotBands(slots: MeetingSlot[], stepMin = 30): SlotBand[] {
  const bands: SlotBand[] = []
  for (const slot of slots) {
    const [hours = 0, minutes = 0] = slot.startTime.split(':').map(Number)
    const endTime = clockText(hours * 60 + minutes + stepMin)
    const last = bands.at(-1)
    if (last?.status === slot.status) {
      last.slots.push(slot)
      last.endTime = endTime
    } else bands.push({ status: slot.status, startTime: slot.startTime, endTime, slots: [slot] })
  }
  return bands
}
