import { ContextMenu as Primitive } from 'radix-ui'
import type { ReactElement } from 'react'
import { edgeRoom } from './edgeRoom'
import { MenuContent, menuSurface } from './MenuContent'
import type { MenuEntry } from './menuEntries'
import { keepWriting } from './overlayFocus'

type Props = {
  entries: MenuEntry[]
  /** One element: a right click or a long press on it opens the menu. Offer the same entries behind its "⋯" button. */
  children: ReactElement
}

export function ContextMenu({ entries, children }: Props) {
  return (
    <Primitive.Root modal={false}>
      <Primitive.Trigger asChild>{children}</Primitive.Trigger>
      <Primitive.Portal>
        <Primitive.Content collisionPadding={edgeRoom()} onCloseAutoFocus={keepWriting} className={menuSurface}>
          <MenuContent parts={Primitive} entries={entries} />
        </Primitive.Content>
      </Primitive.Portal>
    </Primitive.Root>
  )
}
