import { createContext } from 'react'

export type FoldedAwayProperty = { label: string; onSelect: () => void }

/** How a property without a value waits in the menu below its list. It answers how it comes back. */
export const FoldedAway = createContext<((property: FoldedAwayProperty) => () => void) | null>(null)
