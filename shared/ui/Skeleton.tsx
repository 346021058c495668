import { classes } from './classes'

const widths = ['w-3/5', 'w-2/5', 'w-1/2', 'w-1/3']

type Props = {
  rows?: number
  /** Rows of a table, lines of a card, or one word within a line. */
  size?: 'page' | 'panel' | 'inline'
}

/** In the place and shape of what is on its way. */
export function Skeleton({ rows = 4, size = 'page' }: Props) {
  if (size === 'inline') {
    return <span aria-hidden className="inline-block h-2.5 w-16 animate-skeleton rounded-full bg-muted align-middle" />
  }
  return (
    <div aria-hidden className="animate-skeleton">
      {Array.from({ length: rows }, (_, row) => (
        <div
          key={row}
          className={classes(
            'flex items-center gap-3',
            size === 'page' ? 'h-10 border-b' : 'h-9 px-4 pointer-coarse:h-11',
          )}
        >
          {size === 'page' && <span className="size-5 rounded-sm bg-muted" />}
          <span className={classes('h-2.5 rounded-full bg-muted', widths[row % widths.length])} />
          <span className="ms-auto h-2.5 w-12 rounded-full bg-muted" />
        </div>
      ))}
    </div>
  )
}
