import { createContext, type ReactNode } from 'react'

/** Around a page of the way in that is only looked at: it names no tab, and wears this mark. */
export const CardPreview = createContext<{ mark: ReactNode } | null>(null)
