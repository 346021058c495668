import type { ReactNode } from 'react'

/** The properties of a record, one below the other. */
export function PropertyList({ children }: { children: ReactNode }) {
  return <dl className="min-w-0">{children}</dl>
}
