import { useLayoutEffect, useRef, useState } from 'react'
import type { OpenOrder } from '~/modules/retail/services/ordersData'
import type { Reservation } from '~/modules/retail/services/reservationsData'
import type { VenueTable } from '~/modules/retail/services/tablesData'
import { classes } from '~/shared/ui/classes'
import { areasOf, stateOf } from './floorPlan'
import type { FloorAlert } from './floorData'
import { PlannedTable } from './PlannedTable'

type Props = {
  tables: VenueTable[]
  orders: OpenOrder[]
  alerts: FloorAlert[]
  chosen: string | undefined
  isEditing: boolean
  /** Who comes to a table next. */
  bookingOf: (table: VenueTable) => Reservation | undefined
  onChoose: (id: string) => void
  onMove: (table: VenueTable, x: number, y: number) => void
}

/** A table never gets narrower than 88 pixels; then the plan scrolls. */
const [smallest, usual] = [88 / 5, 24]

/** The areas beside each other, scaled to their room. */
export function FloorPlan({ tables, orders, alerts, chosen, isEditing, bookingOf, onChoose, onMove }: Props) {
  const box = useRef<HTMLDivElement>(null)
  const [room, setRoom] = useState(0)
  useLayoutEffect(() => {
    if (!box.current) return
    const observer = new ResizeObserver(([entry]) => entry && setRoom(entry.contentRect.width))
    observer.observe(box.current)
    return () => observer.disconnect()
  }, [])
  const areas = areasOf(tables, isEditing ? 4 : 0)
  const columns = areas.reduce((sum, area) => sum + area.columns + 1, 0)
  const step = isEditing ? usual : Math.min(30, Math.max(smallest, room / Math.max(1, columns)))
  return (
    <div ref={box} className="scroll-region px-4 pb-6 md:px-6">
      <div className="flex min-h-full w-max">
        {areas.map((area, place) => (
          <section key={area.id} aria-label={area.name} className={classes(place > 0 && 'border-s ps-5', 'pe-5')}>
            <h2 className="mb-8 h-6 text-sm font-semibold">{area.name}</h2>
            <div
              className={classes('relative', isEditing && 'floor-grid')}
              style={{ width: area.columns * step, height: area.rows * step }}
            >
              {area.tables.map((table) => (
                <PlannedTable
                  key={table.id}
                  table={table}
                  {...stateOf(table, orders, alerts)}
                  booking={bookingOf(table)}
                  step={step}
                  isChosen={table.id === chosen}
                  isEditing={isEditing}
                  onChoose={() => onChoose(table.id)}
                  onMove={(x, y) => onMove(table, x, y)}
                />
              ))}
            </div>
          </section>
        ))}
      </div>
    </div>
  )
}
