import type { ReactNode } from 'react'

/** On ink, in both themes. */
export const WindowBox = ({ children }: { children: ReactNode }) => (
  <div className="dark md:mx-2 md:mt-2">
    <div className="on-ink overflow-hidden md:rounded-lg md:shadow-md">{children}</div>
  </div>
)
