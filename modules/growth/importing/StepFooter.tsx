import type { ReactNode } from 'react'

/** The buttons of a step. They stay in view while a long step scrolls. */
export const StepFooter = ({ children }: { children: ReactNode }) => (
  <footer className="sticky -bottom-4 -mx-6 -mb-4 flex flex-wrap items-center justify-end gap-2 border-t bg-popover px-6 py-4 sm:rounded-b-xl">
    {children}
  </footer>
)
