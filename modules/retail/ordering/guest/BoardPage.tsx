/*
 * Shows order numbers in large type, in columns by state. BoardPage queries the board by its slug
 * and leaves the waiting to GuestDoor, which calls back with the board once there is one. Numbers
 * then draws the venue's sign, name and columns from that single object and keeps no state of its
 * own.
 */
import { useQuery } from '@tanstack/react-query'
import { GuestDoor } from '~/modules/retail/services/guests/GuestDoor'
import { VenueSign } from '~/modules/retail/services/guests/GuestFrame'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { brandRules } from '~/shared/brand/brandRules'
import { classes } from '~/shared/ui/classes'
import { boardQuery, type Board } from './orderingData'

/** For a screen in the venue: whose order is ready and who is called, by number alone. */
export function BoardPage({ slug }: { slug: string }) {
  return <GuestDoor query={useQuery(boardQuery(slug))}>{(board) => <Numbers board={board} />}</GuestDoor>
}

function Numbers({ board }: { board: Board }) {
  const { t } = useTranslation('guests')
  const { venue } = board
  // Preparing and ready stay even when they are empty, so the screen keeps its shape. The third
  // column exists only while somebody is called: with called = [] there are two columns, with
  // called = [12] three of equal width from the md breakpoint on.
  const columns = [
    { title: t('board.preparing', 'Preparing'), numbers: board.preparing, look: 'text-muted-foreground' },
    { title: t('board.ready', 'Ready'), numbers: board.ready, look: 'text-green-text' },
    ...(board.called.length > 0
      ? [{ title: t('board.called', 'Your table is free'), numbers: board.called, look: 'text-primary-text' }]
      : []),
  ]
  // The brand rules are written only when the venue has a primary colour. The polite live region
  // lets screen readers announce changed numbers without interrupting.
  return (
    <div className="flex min-h-dvh flex-col bg-background">
      <title>{venue.name}</title>
      {venue.settings.primary_color && <style>{brandRules(venue.settings.primary_color)}</style>}
      <header className="flex h-20 shrink-0 items-center gap-4 border-b bg-card px-8">
        <VenueSign venue={venue} size={36} />
        <h1 className="heading text-2xl">{venue.name}</h1>
      </header>
      <main className="grid flex-1 auto-cols-fr gap-px bg-border md:grid-flow-col" aria-live="polite">
        {columns.map(({ title, numbers, look }) => (
          <section key={title} className="bg-card p-8">
            <h2 className="heading text-3xl">{title}</h2>
            <ul className={classes('heading tnum mt-6 flex flex-wrap gap-x-10 gap-y-4 text-[64px] leading-none', look)}>
              {numbers.map((number) => (
                <li key={number}>{number}</li>
              ))}
            </ul>
          </section>
        ))}
      </main>
    </div>
  )
}
