import type { ReactNode } from 'react'
import { classes } from './classes'
import { WaitingFigure } from './WaitingFigure'

export type Figure = {
  label: string
  /** Undefined while it is being worked out. */
  value: string | undefined
  /** A few words after the figure: "+18%", "2 invoices". */
  note?: ReactNode
  /** An amount of money takes more room than its label, also while it is being worked out. */
  isAmount?: boolean
}

/** At most four figures above a list. On phones two stand side by side, and one that is too long for that has a line of its own. */
export function FigureStrip({ figures }: { figures: Figure[] }) {
  return (
    <dl className="flex shrink-0 flex-wrap gap-x-4 gap-y-2 px-(--part-margin,1rem) pb-3 whitespace-nowrap md:gap-x-12 md:px-(--part-margin,1.5rem)">
      {figures.map(({ label, value, note, isAmount }) => (
        <div key={label} className="min-w-fit shrink-0 max-md:basis-[calc(50%-.5rem)]">
          <dt className="text-xs text-muted-foreground">{label}</dt>
          <dd className="tnum mt-0.5 flex flex-wrap items-baseline gap-x-2">
            {value === undefined ? (
              <WaitingFigure look={classes('my-2 h-3', isAmount ? 'w-28' : 'w-full')} />
            ) : (
              <bdi className="heading text-xl">{value}</bdi>
            )}
            {note && <span className="text-xs font-medium text-muted-foreground max-md:whitespace-normal">{note}</span>}
          </dd>
        </div>
      ))}
    </dl>
  )
}
