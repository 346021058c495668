import { Direction } from 'radix-ui'
import type { ReactNode } from 'react'
import { Tips } from './Tips'
import { HasTips } from './Tooltip'
import { useReadingDirection } from './useReadingDirection'

/** Stands once around all pages: menus follow the reading direction, and controls tell about themselves. */
export function KitProvider({ children }: { children: ReactNode }) {
  return (
    <Direction.Provider dir={useReadingDirection()}>
      <HasTips value>{children}</HasTips>
      <Tips />
    </Direction.Provider>
  )
}
