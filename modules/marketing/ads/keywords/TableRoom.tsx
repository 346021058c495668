import type { ReactNode } from 'react'

/** Room for a long table within the page of a record: it scrolls by itself and draws only what is in view. */
export const TableRoom = ({ children }: { children: ReactNode }) => (
  <div className="relative flex flex-col max-md:-mx-4 md:h-[calc(100dvh-20rem)] md:min-h-80 md:short:h-auto">
    {children}
  </div>
)
