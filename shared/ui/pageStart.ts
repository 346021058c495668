import { createContext, type ReactNode } from 'react'

/** What the frame puts before the title of a page: the button that brings back its navigation panel. */
export const PageStart = createContext<ReactNode>(null)
