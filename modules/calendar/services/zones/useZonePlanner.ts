import { comma } from '~/packages/core/languages/comma'
import { useState } from 'react'
import { browserZone, dateToZonedWallTime, timeZoneOffsetMinutes } from '~/packages/core/calendar/zonedTime'
import { minuteIn, type SlotStatus } from '~/packages/core/calendar/meetingSlots'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { moveForm, spanOfForm, type EventFormValues } from '~/modules/calendar/services/form/eventForm'
import { useToday } from '~/shared/ui/useToday'
import { useZonePlaces, type AddedCity } from './useZonePlaces'
import { type DaySpan, instantOn, planZones, worstPlace, type ZonePlace } from './zonePlan'

export type PlannerProps = {
  values: EventFormValues
  onChange: (changes: Partial<EventFormValues>) => void
  added: AddedCity[]
  setAdded: (added: AddedCity[]) => void
}

/** What the planner shows on a day, in words as well, and how a time reaches the form. */
export function useZonePlanner({ values, onChange, added, setAdded }: PlannerProps) {
  const { t, i18n } = useTranslation('comms')
  const own = browserZone()
  const span = spanOfForm(values)
  const chosen = span && dateToZonedWallTime(span.start, own)
  const today = useToday()
  const [day, setDay] = useState(chosen?.date ?? today)
  const minutes = span ? Math.min(24 * 60, (span.end.getTime() - span.start.getTime()) / 60_000) : 60
  const places = useZonePlaces(values.invitedMemberIds, day, added)
  const plan = planZones(day, minutes, own, places)
  const time = new Intl.DateTimeFormat(i18n.language, { timeStyle: 'short' })
  const statuses: Record<SlotStatus, string> = {
    green: t('calendar.zones.worksForAll', 'Works for all'),
    amber: t('calendar.zones.edgeOfDay', 'Edge of day'),
    red: t('calendar.zones.offHours', 'Off-hours'),
  }
  const nameOf = ({ names, city }: ZonePlace) => names.join(comma()) || city

  /** When it would be, how it suits everyone, and why. */
  const describe = (minute: number): { time: string; status: string; reason: string | undefined } => {
    const start = instantOn(day, minute, own)
    const worst = worstPlace(places, start, minutes)
    const there = worst && {
      time: time.format(
        new Date(start + (timeZoneOffsetMinutes(worst.place.zone, start) - timeZoneOffsetMinutes(own, start)) * 60_000),
      ),
      name: nameOf(worst.place),
      length: new Intl.NumberFormat(i18n.language, {
        style: 'unit',
        unit: 'hour',
        unitDisplay: 'long',
        maximumFractionDigits: 1,
      }).format(worst.away / 60),
    }
    const reasons = there && {
      before: t('calendar.zones.before', '{{time}} for {{name}}, {{length}} before work', there),
      after: worst.away
        ? t('calendar.zones.after', '{{time}} for {{name}}, {{length}} after work', there)
        : t('calendar.zones.rightAfter', '{{time}} for {{name}}, right after work', there),
      over: t('calendar.zones.over', '{{time}} for {{name}}, and it ends after work', there),
    }
    return {
      time: time.formatRange(start, start + minutes * 60_000),
      status: statuses[worst?.status ?? 'green'],
      reason: worst && reasons?.[worst.side],
    }
  }
  const take = (minute: number) => {
    const start = instantOn(day, minute, own)
    onChange(moveForm(values, { start: new Date(start), end: new Date(start + minutes * 60_000) }))
  }
  /** Where the form stands on this day. */
  const now: DaySpan | undefined =
    span && chosen?.date === day
      ? { from: minuteIn(own, span.start.getTime()), to: minuteIn(own, span.start.getTime()) + minutes }
      : undefined
  /** How far a place is ahead of one's own, as "+7". */
  const aheadOf = ({ zone }: ZonePlace) => {
    const noon = instantOn(day, 12 * 60, own)
    const hours = (timeZoneOffsetMinutes(zone, noon) - timeZoneOffsetMinutes(own, noon)) / 60
    return hours === 0 ? undefined : new Intl.NumberFormat(i18n.language, { signDisplay: 'always' }).format(hours)
  }
  return {
    t,
    day,
    setDay,
    places,
    plan,
    now,
    statuses,
    nameOf,
    aheadOf,
    describe,
    take,
    remove: (place: ZonePlace) =>
      setAdded(added.filter(({ city, zone }) => city !== place.city || zone !== place.zone)),
    add: (city: AddedCity) => setAdded([...added.filter((one) => one.city !== city.city), city]),
  }
}

export type ZonePlanner = ReturnType<typeof useZonePlanner>
