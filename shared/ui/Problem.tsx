import type { ReactNode } from 'react'

/** What is wrong in a form, below the part that it is about. Fields say it themselves, by `problem`. */
export function Problem({ size = 'md', children }: { size?: 'sm' | 'md'; children: ReactNode }) {
  return (
    <p role="alert" className={size === 'sm' ? 'text-xs text-red-text' : 'text-sm text-red-text'}>
      {children}
    </p>
  )
}
