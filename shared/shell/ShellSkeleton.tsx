/*
 * Draws a still picture of the application frame: a top strip, a rail from the md width up, a
 * navigation panel from lg up, the page area, and a bottom strip below md. It takes no props and
 * holds no state, and it is hidden from screen readers.
 */
import { Skeleton } from '~/shared/ui/Skeleton'

/** The regions of the frame while its code is on its way. */
export function ShellSkeleton() {
  // The classes h-topbar, w-rail and h-tabbar also size TopBar and TabBar; change them together,
  // or the layout jumps when the real frame takes over.
  return (
    <div aria-hidden className="flex h-dvh flex-col bg-frame">
      <div className="h-topbar shrink-0" />
      <div className="flex min-h-0 flex-1">
        <div className="on-ink hidden w-rail shrink-0 animate-skeleton flex-col items-center gap-2 pt-2 md:flex">
          {Array.from({ length: 6 }, (_, item) => (
            <span key={item} className="size-8 rounded-md bg-muted" />
          ))}
        </div>
        <div className="flex min-w-0 flex-1 overflow-hidden rounded-t-lg bg-background md:rounded-se-none">
          <div className="hidden w-nav shrink-0 animate-skeleton space-y-4 border-e bg-sidebar p-4 pt-6 lg:block">
            {['w-1/2', 'w-3/4', 'w-2/3', 'w-1/2'].map((width, row) => (
              <span key={row} className={`block h-2.5 rounded-full bg-muted ${width}`} />
            ))}
          </div>
          <div className="min-w-0 flex-1 overflow-hidden px-4 md:px-6">
            <span className="my-5 block h-4 w-40 animate-skeleton rounded-full bg-muted" />
            <Skeleton rows={16} />
          </div>
        </div>
      </div>
      <div className="h-tabbar shrink-0 md:hidden" />
    </div>
  )
}
