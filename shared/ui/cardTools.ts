import { createContext, type ReactNode } from 'react'

/** What a page that people arrange puts into the title row of the cards within. */
export const CardTools = createContext<{ start?: ReactNode; end?: ReactNode }>({})
