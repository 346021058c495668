import { DropdownMenu as Primitive } from 'radix-ui'
import type { DropdownMenuProps } from './DropdownMenu'
import type { Opened } from './lateOverlay'
import { MenuContent, menuSurface } from './MenuContent'
import { usePhysicalSide } from './sides'

/** The menu itself, with all that it takes to place it and to walk it by keys. */
export function OpenedMenu({
  trigger,
  entries,
  align = 'end',
  side = 'bottom',
  isOpen,
  defaultOpen,
  onOpenChange,
}: Opened<DropdownMenuProps>) {
  const physicalSide = usePhysicalSide(side)
  return (
    <Primitive.Root modal={false} open={isOpen} defaultOpen={defaultOpen} onOpenChange={onOpenChange}>
      <Primitive.Trigger asChild>{trigger}</Primitive.Trigger>
      <Primitive.Portal>
        <Primitive.Content
          side={physicalSide}
          align={align}
          sideOffset={4}
          collisionPadding={8}
          onCloseAutoFocus={(event) => {
            // What the choice has opened keeps the focus.
            if (document.activeElement?.matches('input, textarea, [contenteditable]')) event.preventDefault()
          }}
          className={menuSurface}
        >
          <MenuContent parts={Primitive} entries={entries} />
        </Primitive.Content>
      </Primitive.Portal>
    </Primitive.Root>
  )
}
