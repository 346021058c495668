import { useRef, useState, type KeyboardEvent, type PointerEvent } from 'react'
import type { VenueTable } from '~/modules/retail/services/tablesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { useNow } from '~/shared/ui/useNow'
import { clockOf, type Reservation } from '~/modules/retail/services/reservationsData'
import { sizeOf, type TableState } from './floorPlan'

type Props = {
  table: VenueTable
  state: TableState
  since: string | null
  /** Who comes next, if they come soon. */
  booking?: Reservation
  /** The width of a step of the grid, in pixels. */
  step: number
  isChosen: boolean
  isEditing: boolean
  onChoose: () => void
  onMove: (x: number, y: number) => void
}

const colors: Record<TableState | 'booked', string> = {
  booked: 'bg-teal-soft border-teal/40 text-teal-text',
  free: 'bg-card border-border text-foreground',
  seated: 'bg-card border-blue/40 text-blue-text',
  new: 'bg-blue-soft border-blue/40 text-blue-text',
  preparing: 'bg-blue-soft border-blue/40 text-blue-text',
  served: 'bg-blue-soft border-blue/40 text-blue-text',
  ready: 'bg-green-soft border-green/40 text-green-text',
  no_order: 'bg-amber-soft border-amber/60 text-amber-text',
  late: 'bg-amber-soft border-amber/60 text-amber-text',
}

/** Seats along both long sides. */
function Seats({ count, step }: { count: number; step: number }) {
  const sides = [Math.ceil(count / 2), Math.floor(count / 2)]
  return sides.map((seats, side) => (
    <span
      key={side}
      aria-hidden
      className={classes('absolute inset-x-0 flex justify-evenly px-1', side === 0 ? '-top-3.5' : '-bottom-3.5')}
    >
      {Array.from({ length: seats }, (_, seat) => (
        <span key={seat} className="h-1.5 rounded-full bg-input/60" style={{ width: step * 1.15 }} />
      ))}
    </span>
  ))
}

/** A table as it stands in the room. It moves only while the plan is edited, by the pointer or the arrow keys. */
export function PlannedTable({
  table,
  state: present,
  since,
  booking,
  step,
  isChosen,
  isEditing,
  onChoose,
  onMove,
}: Props) {
  const { t } = useTranslation('retail')
  const now = useNow()
  const state = present === 'free' && booking ? 'booked' : present
  const start = useRef<{ x: number; y: number }>(undefined)
  const [moved, setMoved] = useState({ x: 0, y: 0 })
  const { width, height } = sizeOf(table)
  const words: Record<TableState | 'booked', string> = {
    booked: t('floor.booked', 'Booked {{time}}', { time: clockOf(booking?.reservation_time ?? '') }),
    free: t('floor.free', 'Free'),
    seated: t('floor.seated', 'Seated'),
    new: t('floor.new', 'New order'),
    preparing: t('kitchen.preparing', 'Preparing'),
    ready: t('kitchen.ready', 'Ready'),
    served: t('floor.served', 'Not paid'),
    no_order: t('floor.noOrder', 'No order yet'),
    late: t('floor.late', 'Waits too long'),
  }
  /** A round table has no room for more than its number and the minutes: its colour says the rest. */
  const isTight = table.shape === 'round' && since !== null
  const minutes = since ? Math.max(0, Math.floor((now.getTime() - Date.parse(since)) / 60_000)) : undefined
  const move = (x: number, y: number) => onMove(Math.max(0, table.position_x + x), Math.max(0, table.position_y + y))
  const drag = (event: PointerEvent) => {
    if (!start.current) return
    setMoved({
      x: Math.round((event.clientX - start.current.x) / step),
      y: Math.round((event.clientY - start.current.y) / step),
    })
  }
  const drop = () => {
    if (start.current && (moved.x !== 0 || moved.y !== 0)) move(moved.x, moved.y)
    start.current = undefined
    setMoved({ x: 0, y: 0 })
  }
  const press = (event: KeyboardEvent) => {
    const by = { ArrowLeft: [-1, 0], ArrowRight: [1, 0], ArrowUp: [0, -1], ArrowDown: [0, 1] }[event.key]
    if (!by || !isEditing) return
    event.preventDefault()
    move(by[0] ?? 0, by[1] ?? 0)
  }
  const rows = {
    left: (table.position_x + moved.x) * step,
    top: (table.position_y + moved.y) * step,
    width: (table.shape === 'round' ? width - 0.6 : width) * step,
    height: (table.shape === 'round' ? height - 0.6 : height) * step,
  }
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      title={isTight && !isEditing ? words[state] : undefined}
      onClick={onChoose}
      onKeyDown={press}
      onPointerDown={(event) => {
        if (!isEditing) return
        event.currentTarget.setPointerCapture(event.pointerId)
        start.current = { x: event.clientX, y: event.clientY }
      }}
      onPointerMove={drag}
      onPointerUp={drop}
      onPointerCancel={drop}
      style={rows}
      className={classes(
        'floor-table absolute flex flex-col items-center justify-center border text-xs',
        table.shape === 'round' ? 'rounded-full' : 'rounded-lg',
        isEditing ? 'cursor-move touch-none bg-card' : colors[state],
        isChosen && 'outline-2 outline-primary',
      )}
    >
      <Seats count={table.capacity} step={step} />
      <span className={classes('heading shrink-0', state === 'booked' ? 'text-lg leading-5' : 'text-2xl')}>
        {table.table_number}
      </span>
      {isEditing ? (
        <span className="text-muted-foreground">
          {t('floor.seats', '{{count}} seats', { count: table.capacity, defaultValue_one: '{{count}} seat' })}
        </span>
      ) : (
        <>
          <span
            className={classes(
              isTight && 'sr-only',
              'line-clamp-2 max-w-full shrink-0 px-1 leading-4',
              state === 'free' ? 'text-muted-foreground' : 'font-medium',
            )}
          >
            {words[state]}
          </span>
          {state === 'booked' && (
            <span className="tnum leading-4">
              {t('floor.guests', '{{count}} guests', {
                count: booking?.party_size ?? 0,
                defaultValue_one: '{{count}} guest',
              })}
            </span>
          )}
          {minutes !== undefined && (
            <span className="tnum">{t('floor.minutes', '{{count}} min', { count: Math.min(minutes, 999) })}</span>
          )}
        </>
      )}
    </button>
  )
}
