import { useContext } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation } from 'react-router'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { BoardSkeleton } from '~/shared/ui/BoardSkeleton'
import { classes } from '~/shared/ui/classes'
import { PageStart } from '~/shared/ui/pageStart'
import { Skeleton } from '~/shared/ui/Skeleton'

/** The page that comes, as far as the navigation knows it: its title, and the shape of what stands below. */
export function PageSkeleton() {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const { current } = useNavigationSections()
  const start = useContext(PageStart)
  const isForm = current?.section === 'settings'
  const title = pathname === current?.href && pathname !== '/home' && t(current.label.key, current.label.english)
  return (
    <main
      className={classes('flex min-h-0 min-w-0 flex-1 flex-col overflow-hidden', isForm ? 'bg-background' : 'bg-card')}
    >
      <header
        className={classes('flex h-14 w-full shrink-0 items-center gap-2 px-4 md:px-6', isForm && 'mx-auto max-w-form')}
      >
        {start}
        {title ? (
          <h1 className="heading truncate text-xl">{title}</h1>
        ) : (
          <span aria-hidden className="h-4 w-48 animate-skeleton rounded-full bg-muted" />
        )}
      </header>
      {current?.isBoard && title ? (
        <BoardSkeleton />
      ) : (
        <div className={classes('w-full px-4 md:px-6', isForm && 'mx-auto max-w-form')}>
          <Skeleton rows={isForm ? 6 : 16} />
        </div>
      )}
    </main>
  )
}
