import { classes } from './classes'

const widths = ['w-3/5', 'w-2/5', 'w-1/2', 'w-1/3']

/** Rows in the place of a list that is on its way. */
export function Skeleton({ rows = 4 }: { rows?: number }) {
  return (
    <div aria-hidden className="animate-skeleton">
      {Array.from({ length: rows }, (_, row) => (
        <div key={row} className="flex h-10 items-center gap-3 border-b">
          <span className="size-5 rounded-sm bg-muted" />
          <span className={classes('h-2.5 rounded-full bg-muted', widths[row % widths.length])} />
          <span className="ms-auto h-2.5 w-16 rounded-full bg-muted" />
        </div>
      ))}
    </div>
  )
}
