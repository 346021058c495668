import type { ReactNode } from 'react'
import { classes } from '~/shared/ui/classes'

/** Stays at the foot of a guest's page, above what their phone keeps for itself. Off where the same stands beside the page. */
export const GuestFoot = ({ isBeside, children }: { isBeside?: boolean; children: ReactNode }) => (
  <div
    className={classes(
      isBeside && 'lg:hidden',
      'sticky bottom-0 z-sticky mt-auto border-t bg-card px-4 pt-4 pb-[max(1rem,var(--safe-area-inset-bottom))]',
    )}
  >
    {children}
  </div>
)

/** The one act of a page, as wide as the phone. */
export const wideButton =
  'flex h-13 w-full items-center justify-center gap-3 rounded-md px-4 text-lg font-medium transition-colors duration-fast disabled:opacity-50'
export const mainButton = `${wideButton} bg-primary text-primary-foreground hover:bg-primary-hover`
export const quietButton = `${wideButton} border border-input/70 bg-card hover:bg-muted`
