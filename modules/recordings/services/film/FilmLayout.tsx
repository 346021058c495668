import type { ReactNode } from 'react'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'

type Props = { film: ReactNode; comments?: ReactNode; children: ReactNode }

/** A film with what belongs to it below, and the comments beside it; in narrow windows they follow the film. */
export function FilmLayout({ film, comments, children }: Props) {
  const isWide = useMatchMedia('(width >= 80rem)')
  return (
    <div className="flex min-h-0 flex-1">
      <div className="min-w-0 flex-1 overflow-y-auto px-4 pb-8 md:px-6">
        {film}
        {!isWide && comments && <div className="-mx-4 flex max-h-[60dvh] flex-col border-b md:-mx-6">{comments}</div>}
        {children}
      </div>
      {isWide && comments && (
        <aside className="flex w-panel shrink-0 flex-col border-s bg-background">{comments}</aside>
      )}
    </div>
  )
}
