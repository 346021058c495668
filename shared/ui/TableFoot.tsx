import type { ReactNode } from 'react'
import { classes } from './classes'

type Props = { columns: { id: string; isEnd?: boolean }[]; tracks: string; cells: Record<string, ReactNode> }

/** The sums of a table, which stay in view below its rows. */
export function TableFoot({ columns, tracks, cells }: Props) {
  return (
    <div role="rowgroup" className="sticky bottom-0 z-sticky border-t border-foreground bg-card">
      <div
        role="row"
        style={{ gridTemplateColumns: tracks }}
        className="grid h-10 items-center font-semibold whitespace-nowrap"
      >
        <div role="cell" />
        {columns.map(({ id, isEnd }) => (
          <div key={id} role="cell" className={classes('min-w-0 truncate px-3', isEnd && 'tnum text-end')}>
            {cells[id]}
          </div>
        ))}
        <div role="cell" />
      </div>
    </div>
  )
}
