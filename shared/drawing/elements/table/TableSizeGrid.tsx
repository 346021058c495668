import type { KeyboardEvent } from 'react'
import { classes } from '~/shared/ui/classes'

export type TableSize = { columns: number; rows: number }

const most = 8
const steps: Record<string, [columns: number, rows: number] | undefined> = {
  ArrowRight: [1, 0],
  ArrowLeft: [-1, 0],
  ArrowDown: [0, 1],
  ArrowUp: [0, -1],
}
const within = (count: number) => Math.min(most, Math.max(1, count))

type Props = {
  /** As far as it is swept out. */
  size?: TableSize
  onSize: (size: TableSize | undefined) => void
  onChoose: (size: TableSize) => void
  nameOf: (size: TableSize) => string
}

/** Sweeps out the size of a new table: by the pointer, or with arrow keys and Enter. */
export function TableSizeGrid({ size, onSize, onChoose, nameOf }: Props) {
  const { columns, rows } = size ?? { columns: 1, rows: 1 }
  const move = (event: KeyboardEvent<HTMLElement>) => {
    const [across, down] = steps[event.key] ?? []
    if (across === undefined || down === undefined) return
    event.preventDefault()
    const next = { columns: within(columns + across), rows: within(rows + down) }
    onSize(next)
    event.currentTarget.querySelectorAll('button')[(next.rows - 1) * most + next.columns - 1]?.focus()
  }
  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the buttons are within
    <div className="grid w-max grid-cols-8" onKeyDown={move} onPointerLeave={() => onSize(undefined)}>
      {Array.from({ length: most * most }, (_, index) => {
        const own = { columns: (index % most) + 1, rows: Math.floor(index / most) + 1 }
        const isIn = !!size && own.columns <= columns && own.rows <= rows
        return (
          <button
            key={index}
            type="button"
            tabIndex={own.columns === columns && own.rows === rows ? 0 : -1}
            aria-label={nameOf(own)}
            title={`${own.rows}×${own.columns}`}
            onPointerEnter={() => onSize(own)}
            onFocus={() => onSize(own)}
            onClick={() => onChoose(own)}
            className="group/cell p-0.5 outline-none"
          >
            <span
              className={classes(
                'block size-5 rounded-sm border group-focus-visible/cell:outline-2',
                isIn && 'border-primary bg-primary-soft',
              )}
            />
          </button>
        )
      })}
    </div>
  )
}
