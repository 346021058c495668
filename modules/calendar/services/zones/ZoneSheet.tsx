import { colon } from '~/packages/core/languages/colon'
import { comma } from '~/packages/core/languages/comma'
import { X } from 'lucide-react'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Sheet } from '~/shared/ui/Sheet'
import { AddZone } from './AddZone'
import { DayStep } from './DayStep'
import { type PlannerProps, useZonePlanner } from './useZonePlanner'
import { cellTones, NoOverlap } from './ZoneTable'

/** So that one's morning is what one sees first. */
const showWorkingDay = (row: HTMLElement | null) => row?.scrollIntoView({ block: 'start' })

/** On a phone: the places side by side, the hours below each other. */
export function ZoneSheet({ onClose, ...props }: PlannerProps & { onClose: () => void }) {
  const planner = useZonePlanner(props)
  const { t, places, plan, now, describe, take, nameOf, remove } = planner
  const chosen = now && describe(now.from)
  const isBest = now && plan.best && now.from >= plan.best.from && now.from < plan.best.to
  // The same for names and hours, however long a name is.
  const columns = {
    gridTemplateColumns: `repeat(${places.length}, minmax(0, 1fr))`,
    minWidth: `${places.length * 7 - 0.5}rem`,
  }
  const own = 'sticky start-0 z-1 bg-popover'
  return (
    <Sheet
      title={t('comms:calendar.zones.title', 'Find a time across timezones')}
      onClose={onClose}
      footer={
        <>
          <p className="min-w-0 flex-1 text-sm">
            {chosen && <span className="tnum block font-medium">{chosen.time}</span>}
            {chosen && (
              <span className={classes('block text-xs', isBest ? 'text-green-text' : 'text-muted-foreground')}>
                {isBest
                  ? t('comms:calendar.zones.bestForEveryone', 'Best for everyone')
                  : [chosen.status, chosen.reason].filter(Boolean).join(colon())}
              </span>
            )}
          </p>
          <AddZone variant="secondary" onAdd={planner.add} />
        </>
      }
    >
      <div className="flex h-full flex-col">
        <div className="flex justify-center py-2">
          <DayStep {...planner} />
        </div>
        {!plan.best && (
          <div className="px-4 pb-2">
            <NoOverlap t={t} />
          </div>
        )}
        <div className="mx-4 min-h-0 flex-1 overflow-auto pb-2">
          <div className="sticky top-0 z-2 grid w-full gap-x-2 bg-popover py-2 text-center" style={columns}>
            {places.map((place, at) => (
              <div
                key={place.isAdded ? place.city : place.zone}
                className={classes('min-w-0 text-xs', at === 0 && own)}
              >
                <p className="truncate text-sm font-medium">{nameOf(place)}</p>
                {place.names.length > 0 && <p className="truncate text-muted-foreground">{place.city}</p>}
                {place.isAdded && (
                  <IconButton
                    icon={X}
                    size="xs"
                    label={t('comms:calendar.zones.remove', 'Remove {{city}}', { city: place.city })}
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
                ref={hour === 6 ? showWorkingDay : undefined}
                type="button"
                aria-pressed={isNow}
                aria-label={[said.time, said.status, said.reason].filter(Boolean).join(comma())}
                onClick={() => take(hour * 60)}
                className="tnum relative grid h-11 w-full scroll-mt-14 gap-x-2 text-sm"
                style={columns}
              >
                {plan.rows.map((cells, at) => {
                  const cell = cells[hour]
                  return (
                    // oxlint-disable-next-line react/no-array-index-key -- the cells have the order of their places
                    <span key={at} className={classes('grid', at === 0 && own)}>
                      <span className={classes('grid place-items-center', cell && cellTones[cell.status])}>
                        {`${String(cell?.hour ?? 0).padStart(2, '0')}:${cell?.minute ?? '00'}`}
                      </span>
                    </span>
                  )
                })}
                {(isNow || isClosest) && (
                  <span
                    className={classes(
                      'absolute inset-0 z-1 rounded-sm border-2',
                      isNow ? 'border-primary' : 'border-dashed border-primary/60',
                    )}
                  />
                )}
              </button>
            )
          })}
        </div>
      </div>
    </Sheet>
  )
}
