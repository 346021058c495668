import type { ReactNode } from 'react'

/**
 * What can be added to a part of the sheet. It stands below the name of the part, where nothing has to move for it; on narrow
 * pages above the content.
 */
export const SheetTools = ({ children }: { children: ReactNode }) => (
  <span className="flex w-full flex-wrap gap-2 max-lg:mb-3 lg:absolute lg:start-0 lg:top-9 lg:w-35 lg:flex-col lg:items-start">
    {children}
  </span>
)
