import { Suspense, type ComponentProps } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'

const Calendar = lazyPart(() => import('./Calendar').then((file) => file.Calendar))

/** The calendar comes when it is first opened; its place is kept. */
export function LazyCalendar(calendar: ComponentProps<typeof Calendar>) {
  return (
    <Suspense fallback={<div className="h-64 w-56 animate-skeleton rounded-md bg-muted" />}>
      <Calendar {...calendar} />
    </Suspense>
  )
}
