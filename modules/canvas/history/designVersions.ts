import { createContext, useContext } from 'react'
import type { DesignVersion } from '~/shared/editor/versions/versions'
import type { DesignPage } from '~/shared/drawing/page/designPage'

/** What the history does with the stored versions of the open design. */
export type DesignVersions = {
  read: (version: DesignVersion) => Promise<DesignPage[]>
  restore: (version: DesignVersion) => Promise<void>
}

export const DesignVersionsContext = createContext<DesignVersions | undefined>(undefined)

/** Nothing for those who may not go back to one. */
export const useDesignVersions = () => useContext(DesignVersionsContext)
