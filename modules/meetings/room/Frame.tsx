import type { ReactNode } from 'react'

/** Ink to the edges, in both themes. */
export const Frame = ({ children }: { children: ReactNode }) => (
  <div className="dark">
    <main className="on-ink flex h-dvh items-center justify-center overflow-y-auto">{children}</main>
  </div>
)
