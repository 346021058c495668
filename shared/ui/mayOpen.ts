import { createContext } from 'react'

/** Whether the person may open the page at an address: names of records lead nowhere else. */
export const MayOpen = createContext<(address: string) => boolean>(() => true)
