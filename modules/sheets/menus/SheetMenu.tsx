import { type ReactElement, useState } from 'react'
import { ContextMenu } from '~/shared/ui/ContextMenu'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useCellActions } from './useCellActions'

/** The menu behind a right click or a long press on the grid. What it offers is worked out when it opens. */
export function SheetMenu({ children }: { children: ReactElement }) {
  const [shown, setShown] = useState<MenuEntry[]>([])
  const { entries } = useCellActions()
  return (
    <ContextMenu entries={shown}>
      <div className="contents" onContextMenuCapture={() => setShown(entries())}>
        {children}
      </div>
    </ContextMenu>
  )
}
