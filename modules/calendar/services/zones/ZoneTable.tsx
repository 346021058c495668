import { colon } from '~/packages/core/languages/colon'
import { comma } from '~/packages/core/languages/comma'
import { X } from 'lucide-react'
import { type KeyboardEvent, type MouseEvent, useState } from 'react'
import type { SlotStatus } from '~/packages/core/calendar/meetingSlots'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { useReadingDirection } from '~/shared/ui/useReadingDirection'
import { AddZone } from './AddZone'
import { DayStep } from './DayStep'
import { type PlannerProps, useZonePlanner, type ZonePlanner } from './useZonePlanner'
import type { DaySpan } from './zonePlan'

export const cellTones: Record<SlotStatus, string> = {
  green: 'bg-green-soft text-green-text font-medium',
  amber: 'bg-amber-soft text-amber-text font-medium',
  red: 'bg-red-soft/60 text-muted-foreground',
}
const solid: Record<SlotStatus, string> = { green: 'bg-green', amber: 'bg-amber', red: 'bg-red/50' }

const dayLength = 24 * 60
const percent = (minutes: number) => `${(minutes / dayLength) * 100}%`
/** Not narrower than an hour, which is what one presses. */
const placeOf = ({ from, to }: DaySpan) => ({
  insetInlineStart: percent(from),
  width: percent(Math.min(Math.max(60, to - from), dayLength - from)),
})

/** The hours of a day in all places, each by its own clock. A press takes one. */
export function ZoneTable(props: PlannerProps) {
  const planner = useZonePlanner(props)
  const { t, places, statuses, aheadOf, nameOf, remove } = planner
  const isLong = places.length > 6
  return (
    <div className="w-177">
      <div className="flex items-center gap-2">
        <h3 className="heading flex-1 text-md">{t('comms:calendar.zones.title', 'Find a time across timezones')}</h3>
        <DayStep {...planner} />
      </div>
      {!planner.plan.best && <NoOverlap t={t} />}
      <div className={classes('grid grid-cols-[8.5rem_1fr]', isLong && 'max-h-88 overflow-y-auto pe-1')}>
        <div className="mt-9 grid auto-rows-[2.5rem] items-center">
          {places.map((place) => (
            <div
              key={place.isAdded ? place.city : place.zone}
              className="group/place flex min-w-0 items-center gap-1 pe-2"
            >
              <div className="min-w-0 flex-1 leading-tight">
                <p className="truncate text-sm font-medium" title={nameOf(place)}>
                  {nameOf(place)}
                </p>
                <p className="truncate text-xs text-muted-foreground">
                  {[place.names.length > 0 && place.city, aheadOf(place) && `${aheadOf(place)} h`]
                    .filter(Boolean)
                    .join(comma())}
                </p>
              </div>
              {place.isAdded && (
                <span className="opacity-0 group-focus-within/place:opacity-100 group-hover/place:opacity-100 pointer-coarse:opacity-100">
                  <IconButton
                    icon={X}
                    size="xs"
                    label={t('comms:calendar.zones.remove', 'Remove {{city}}', { city: place.city })}
                    onClick={() => remove(place)}
                  />
                </span>
              )}
            </div>
          ))}
          <p className="self-start pt-1 text-xs text-muted-foreground">
            {t('comms:calendar.zones.everyone', 'Everyone')}
          </p>
        </div>
        <Hours {...planner} isLong={isLong} />
      </div>
      <div className="mt-2 flex min-h-8 items-center gap-4 text-xs text-muted-foreground">
        <span className="sr-only">{t('comms:calendar.zones.workingHours', 'Working hours')}</span>
        {(['green', 'amber', 'red'] as const).map((status) => (
          <span key={status} className="flex items-center gap-1.5">
            <span aria-hidden className={classes('size-2 rounded-xs', solid[status])} />
            {statuses[status]}
          </span>
        ))}
        <span className="ms-auto">
          <AddZone onAdd={planner.add} />
        </span>
      </div>
    </div>
  )
}

/** One control over all rows: arrows move by half an hour, Enter takes the time. */
function Hours({ t, plan, now, describe, take, isLong }: ZonePlanner & { isLong: boolean }) {
  const isBackwards = useReadingDirection() === 'rtl'
  const [pointed, setPointed] = useState<number>()
  const at = pointed ?? now?.from ?? plan.best?.from ?? 9 * 60
  const said = describe(at)
  const hourAt = ({ clientX, currentTarget }: MouseEvent) => {
    const { left, right, width } = currentTarget.getBoundingClientRect()
    const hour = Math.floor(((isBackwards ? right - clientX : clientX - left) / width) * 24)
    return Math.min(23, Math.max(0, hour)) * 60
  }
  const press = (event: KeyboardEvent) => {
    const later = isBackwards ? 'ArrowLeft' : 'ArrowRight'
    const earlier = isBackwards ? 'ArrowRight' : 'ArrowLeft'
    const moves: Record<string, number> = { [later]: at + 30, [earlier]: at - 30, Home: 0, End: dayLength - 30 }
    const next = moves[event.key]
    if (next !== undefined) setPointed(Math.min(dayLength - 30, Math.max(0, next)))
    else if (event.key === 'Enter' || event.key === ' ') take(at)
    else return
    event.preventDefault()
  }
  return (
    <div className="relative">
      <Marks {...{ t, plan, now, describe }} />
      <div
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- the hours of all places are its track
        role="slider"
        tabIndex={0}
        aria-label={t('comms:calendar.zones.start', 'Begins at')}
        aria-valuemin={0}
        aria-valuemax={dayLength - 30}
        aria-valuenow={at}
        aria-valuetext={[said.time, said.status, said.reason].filter(Boolean).join(comma())}
        onKeyDown={press}
        onPointerMove={(event) => setPointed(hourAt(event))}
        onPointerLeave={() => setPointed(undefined)}
        onBlur={() => setPointed(undefined)}
        onClick={(event) => take(hourAt(event))}
        className="focus-ring relative cursor-pointer rounded-sm"
      >
        {plan.rows.map((cells, row) => (
          // oxlint-disable-next-line react/no-array-index-key -- the rows have the order of their places
          <div
            key={row}
            aria-hidden
            className="tnum grid h-10 grid-cols-[repeat(24,minmax(0,1fr))] py-0.5 text-center text-xs"
          >
            {cells.map(({ hour, status }, cell) => (
              <span
                // oxlint-disable-next-line react/no-array-index-key -- a day has the same hours always
                key={cell}
                className={classes(
                  'flex items-center justify-center first:rounded-s-sm last:rounded-e-sm',
                  cellTones[status],
                )}
              >
                {hour}
              </span>
            ))}
          </div>
        ))}
        <div aria-hidden className="relative mt-2 mb-2 h-1.5">
          {plan.bands.map(({ from, to, status }) => (
            <span
              key={from}
              className={classes('absolute inset-y-0', solid[status])}
              style={{ insetInlineStart: percent(from), width: `calc(${percent(to - from)} - 1px)` }}
            />
          ))}
        </div>
        {plan.closest.map((span) => (
          <span
            key={span.from}
            aria-hidden
            className="absolute inset-y-0 rounded-sm border-2 border-dashed border-primary/60"
            style={placeOf(span)}
          />
        ))}
        {now && (
          <span aria-hidden className="absolute inset-y-0 rounded-sm border-2 border-primary" style={placeOf(now)} />
        )}
        {pointed !== undefined && (
          <span
            aria-hidden
            className="absolute inset-y-0 rounded-sm bg-foreground/10"
            style={placeOf({ from: pointed, to: pointed + 60 })}
          />
        )}
      </div>
      {pointed !== undefined && (
        <div
          aria-hidden
          className={classes(
            'on-ink pointer-events-none absolute z-tooltip rounded-md px-2.5 py-1.5 text-xs whitespace-nowrap shadow-md',
            // What scrolls would cut it off.
            isLong ? 'bottom-6' : 'top-full',
          )}
          style={
            pointed < 12 * 60
              ? { insetInlineStart: percent(pointed + 60) }
              : { insetInlineEnd: percent(dayLength - pointed) }
          }
        >
          <p className="font-medium">{`${said.time}, ${said.status.toLowerCase()}`}</p>
          {said.reason && <p className="text-muted-foreground">{said.reason}</p>}
        </div>
      )}
    </div>
  )
}

/** Above the hours: the time that was chosen, and the one that suits everyone. */
function Marks({ t, plan: { best }, now, describe }: Pick<ZonePlanner, 't' | 'plan' | 'now' | 'describe'>) {
  const chip = now && (
    <span className="tnum rounded-sm bg-primary px-2 py-1 text-xs font-medium text-primary-foreground">
      {describe(now.from).time}
    </span>
  )
  /** Both need room for some hours. */
  const isNear = now && best && Math.abs(now.from - best.from) < 5 * 60
  const isBest = now && best && now.from >= best.from && now.from < best.to
  const bestWords = t('comms:calendar.zones.bestForEveryone', 'Best for everyone')
  const word = best && (
    <span className="tnum text-xs font-medium text-green-text">
      {/* Beside another time it would seem to speak of that one. */}
      {isNear && !isBest ? [describe(best.from).time, bestWords].join(colon()) : bestWords}
    </span>
  )
  const place = (minute: number) => ({
    className: 'absolute bottom-2 flex items-center gap-2 whitespace-nowrap',
    style:
      minute < 15 * 60
        ? { insetInlineStart: percent(minute) }
        : { insetInlineEnd: percent(Math.max(0, dayLength - minute - 60)) },
  })
  const isFirst = now && best && best.from < now.from && best.to <= now.from
  return (
    <div className="relative h-9">
      {isNear ? (
        <div {...place(Math.min(now.from, best.from))}>
          {isFirst && word}
          {chip}
          {!isFirst && word}
        </div>
      ) : (
        <>
          {best && <div {...place(best.from)}>{word}</div>}
          {now && <div {...place(now.from)}>{chip}</div>}
        </>
      )}
    </div>
  )
}

/** Why nothing is marked as the best. */
export const NoOverlap = ({ t }: Pick<ZonePlanner, 't'>) => (
  <p className="text-xs text-muted-foreground">
    {t(
      'comms:calendar.zones.noOverlap',
      'No time fits everyone’s working hours on this day — the closest options are highlighted.',
    )}
  </p>
)
