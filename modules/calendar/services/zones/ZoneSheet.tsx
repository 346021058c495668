import { X } from 'lucide-react'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Sheet } from '~/shared/ui/Sheet'
import { AddZone } from './AddZone'
import { DayStep } from './DayStep'
import { type PlannerProps, useZonePlanner } from './useZonePlanner'
import { cellTones, NoOverlap } from './ZoneTable'

/** So that one's morning is what one sees first. */
const showWorkingDay = (hour: number) => (row: HTMLElement | null) => {
  if (hour === 6) row?.scrollIntoView({ block: 'start' })
}

/** On a phone: the places side by side, the hours below each other. */
export function ZoneSheet({ onClose, ...props }: PlannerProps & { onClose: () => void }) {
  const planner = useZonePlanner(props)
  const { t, places, plan, now, describe, take, nameOf, remove } = planner
  const isBest = now && plan.best && now.from >= plan.best.from && now.from < plan.best.to
  const columns = { gridTemplateColumns: `repeat(${places.length}, minmax(6.5rem, 1fr))` }
  const own = 'sticky start-0 z-1 bg-popover'
  return (
    <Sheet
      title={t('calendar.zones.title', 'Find a time across timezones')}
      onClose={onClose}
      footer={
        <>
          <p className="min-w-0 flex-1 text-sm">
            {now && <span className="tnum block font-medium">{describe(now.from).time}</span>}
            {now && (
              <span className={classes('block text-xs', isBest ? 'text-green-text' : 'text-muted-foreground')}>
                {isBest ? t('calendar.zones.bestForEveryone', 'Best for everyone') : describe(now.from).status}
              </span>
            )}
          </p>
          <AddZone variant="secondary" onAdd={planner.add} />
        </>
      }
    >
      <div className="flex justify-center py-2">
        <DayStep {...planner} />
      </div>
      {!plan.best && (
        <div className="px-4 pb-2">
          <NoOverlap t={t} />
        </div>
      )}
      <div className="overflow-x-auto px-4">
        <div className="sticky top-0 z-2 grid w-full min-w-max gap-x-2 bg-popover py-2 text-center" style={columns}>
          {places.map((place, at) => (
            <div key={place.zone + place.city} className={classes('min-w-0 text-xs', at === 0 && own)}>
              <p className="truncate text-sm font-medium">{nameOf(place)}</p>
              {place.names.length > 0 && <p className="truncate text-muted-foreground">{place.city}</p>}
              {place.isAdded && (
                <IconButton
                  icon={X}
                  size="xs"
                  label={t('calendar.zones.remove', 'Remove {{city}}', { city: place.city })}
                  onClick={() => remove(place)}
                />
              )}
            </div>
          ))}
        </div>
        {Array.from({ length: 24 }, (_, hour) => {
          const said = describe(hour * 60)
          const isNow = now !== undefined && Math.floor(now.from / 60) === hour
          const isClosest = plan.closest.some(({ from, to }) => from < hour * 60 + 60 && to > hour * 60)
          return (
            <button
              // oxlint-disable-next-line react/no-array-index-key -- a day has the same hours always
              key={hour}
              ref={showWorkingDay(hour)}
              type="button"
              aria-pressed={isNow}
              aria-label={[said.time, said.status, said.reason].filter(Boolean).join(', ')}
              onClick={() => take(hour * 60)}
              className={classes(
                'tnum grid h-11 w-full min-w-max gap-x-2 rounded-sm text-sm',
                isNow && 'outline-2 -outline-offset-1 outline-primary',
                !isNow && isClosest && 'outline-2 -outline-offset-1 outline-primary/60 outline-dashed',
              )}
              style={columns}
            >
              {plan.rows.map((cells, at) => {
                const cell = cells[hour]
                return (
                  <span
                    // oxlint-disable-next-line react/no-array-index-key -- the cells have the order of their places
                    key={at}
                    className={classes(
                      'flex items-center justify-center',
                      at === 0 && own,
                      cell && cellTones[cell.status],
                    )}
                  >
                    {`${String(cell?.hour ?? 0).padStart(2, '0')}:${cell?.minute ?? '00'}`}
                  </span>
                )
              })}
            </button>
          )
        })}
      </div>
    </Sheet>
  )
}
