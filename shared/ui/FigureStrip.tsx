import type { ReactNode } from 'react'
import { classes } from './classes'
import { useIsMobile } from './useMatchMedia'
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

/** At most four figures above a list. */
export function FigureStrip({ figures }: { figures: Figure[] }) {
  return (
    <dl
      // Where they scroll, keys reach those at the end.
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
      tabIndex={useIsMobile() ? 0 : undefined}
      className="flex shrink-0 gap-8 overflow-x-auto px-4 pb-3 whitespace-nowrap [scrollbar-width:none] md:flex-wrap md:gap-x-12 md:gap-y-2 md:overflow-x-visible md:px-6"
    >
      {figures.map(({ label, value, note, isAmount }) => (
        <div key={label} className="shrink-0">
          <dt className="text-xs text-muted-foreground">{label}</dt>
          <dd className="tnum mt-0.5 flex items-baseline gap-2">
            {value === undefined ? (
              <WaitingFigure look={classes('my-2 h-3', isAmount ? 'w-28' : 'w-full')} />
            ) : (
              <bdi className="heading text-xl">{value}</bdi>
            )}
            {note && <span className="text-xs font-medium text-muted-foreground">{note}</span>}
          </dd>
        </div>
      ))}
    </dl>
  )
}
