import { DropdownMenu as Primitive } from 'radix-ui'
import type { ReactElement } from 'react'
import { MenuContent, menuSurface } from './MenuContent'
import type { MenuEntry } from './menuEntries'
import { usePhysicalSide, type Side } from './sides'

type Props = {
  /** The button that opens it. */
  trigger: ReactElement
  entries: MenuEntry[]
  align?: 'start' | 'center' | 'end'
  side?: Side
  /** Only for a menu that something else opens as well; others look after themselves. */
  isOpen?: boolean
  onOpenChange?: (isOpen: boolean) => void
}

export function DropdownMenu({ trigger, entries, align = 'end', side = 'bottom', isOpen, onOpenChange }: Props) {
  const physicalSide = usePhysicalSide(side)
  return (
    <Primitive.Root modal={false} open={isOpen} onOpenChange={onOpenChange}>
      <Primitive.Trigger asChild>{trigger}</Primitive.Trigger>
      <Primitive.Portal>
        <Primitive.Content
          side={physicalSide}
          align={align}
          sideOffset={4}
          collisionPadding={8}
          className={menuSurface}
        >
          <MenuContent parts={Primitive} entries={entries} />
        </Primitive.Content>
      </Primitive.Portal>
    </Primitive.Root>
  )
}
