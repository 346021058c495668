import type { ReactNode } from 'react'

/** An address or a number: written from left to right in every language, and cut off at its end. */
export function Latin({ children }: { children: ReactNode }) {
  return (
    <span dir="ltr" className="tnum block truncate rtl:text-end">
      {children}
    </span>
  )
}
