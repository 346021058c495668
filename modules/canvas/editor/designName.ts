import { createContext, useContext } from 'react'

/** What the open design is called; it may get another name while it is open. */
export const DesignNameContext = createContext('')

export const useDesignName = () => useContext(DesignNameContext)
