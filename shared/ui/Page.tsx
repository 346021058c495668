import type { ReactNode } from 'react'
import { classes } from './classes'
import { PageHead } from './PageHead'
import { useFocusOnArrival } from './useFocusOnArrival'
import { usePageTitle } from './usePageTitle'

type Props = {
  title: string
  /** What the page lies in, before its title. */
  path?: ReactNode
  /** What belongs to the title, right after it. */
  beside?: ReactNode
  /** Paper for home, boards and settings; the sheet for tables and records. */
  ground?: 'paper' | 'sheet'
  /** Icon buttons, then one primary button. */
  actions?: ReactNode
  /** Forms and settings keep to a narrow column; tables take the whole width. */
  width?: 'full' | 'form' | 'page'
  /** Off where parts of the page scroll by themselves, as a table or the columns of a board do. */
  scrolls?: boolean
  children: ReactNode
}

const widths = { full: '', form: 'mx-auto max-w-form', page: 'max-w-page' }

export function Page({
  title,
  path,
  beside,
  ground = 'paper',
  actions,
  width = 'full',
  scrolls = true,
  children,
}: Props) {
  usePageTitle(title)
  return (
    <main
      {...useFocusOnArrival()}
      className={classes(
        'flex min-h-0 min-w-0 flex-1 flex-col outline-none',
        scrolls ? 'overflow-y-auto' : 'relative overflow-hidden short:overflow-y-auto max-md:overflow-y-auto',
        ground === 'sheet' ? 'bg-card [--ground:hsl(var(--card))]' : 'bg-background',
      )}
    >
      <PageHead {...{ title, path, beside, actions }} width={widths[width]} />
      {scrolls ? (
        // Figures, tabs and tables have a margin of their own elsewhere.
        <div className={classes('w-full px-4 pb-8 [--part-margin:0px] md:px-6', widths[width])}>{children}</div>
      ) : (
        children
      )}
    </main>
  )
}
