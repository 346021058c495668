import { createContext, useContext } from 'react'
import type { ExternalAccess } from '~/shared/editor/store/externalAccess'

export const EmbedAccess = createContext<ExternalAccess | undefined>(undefined)

/** What the visitor of another site may open here, and how. */
export function useEmbedAccess(): ExternalAccess {
  const access = useContext(EmbedAccess)
  if (!access) throw new Error('This page was opened without an access')
  return access
}
