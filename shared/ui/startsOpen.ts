import { createContext } from 'react'

/** Whether properties begin as fields: the person has just asked for them. */
export const StartsOpen = createContext(false)
