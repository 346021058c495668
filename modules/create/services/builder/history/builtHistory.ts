import { createContext, useContext } from 'react'
import type { DesignVersion } from '~/shared/editor/versions/versions'
import type { PagesWith } from '~/shared/builder/pages/openPages'

/** What the history panel knows of the project that is open. */
export type BuiltHistory = {
  projectId: string
  /** Nothing was stored before the first save. */
  isStored: boolean
  read: (version: DesignVersion) => Promise<PagesWith<unknown>>
  restore: (version: DesignVersion) => Promise<void>
  /** Keeps the present work, before much of it changes at once. */
  keep: () => Promise<void>
}

export const BuiltHistoryContext = createContext<BuiltHistory | undefined>(undefined)

export function useBuiltHistory(): BuiltHistory {
  const history = useContext(BuiltHistoryContext)
  if (!history) throw new Error('No project is being built here')
  return history
}
