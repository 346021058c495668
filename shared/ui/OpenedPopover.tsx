import { Popover as Primitive } from 'radix-ui'
import { useState } from 'react'
import { classes } from './classes'
import { edgeRoom } from './edgeRoom'
import type { Opened } from './lateOverlay'
import { focusFirstField } from './overlayFocus'
import type { PopoverProps } from './Popover'
import { usePhysicalSide } from './sides'

/** The popover itself, with all that it takes to place it. One that opens without a button is drawn by it at once. */
export function OpenedPopover({
  trigger,
  label,
  align = 'start',
  side = 'bottom',
  startsInField = false,
  isWide = false,
  isOpen,
  defaultOpen = false,
  onOpenChange,
  children,
}: Opened<PopoverProps>) {
  const [isOpenItself, setOpenItself] = useState(defaultOpen)
  const physicalSide = usePhysicalSide(side)
  const change = (next: boolean) => {
    setOpenItself(next)
    onOpenChange?.(next)
  }
  return (
    <Primitive.Root open={isOpen ?? isOpenItself} onOpenChange={change}>
      <Primitive.Trigger asChild>{trigger}</Primitive.Trigger>
      <Primitive.Portal>
        <Primitive.Content
          aria-label={label}
          side={physicalSide}
          align={align}
          sideOffset={4}
          collisionPadding={edgeRoom()}
          onOpenAutoFocus={startsInField ? focusFirstField : undefined}
          className={classes(
            'z-popover max-h-(--radix-popper-available-height) max-w-[calc(100vw-1rem)] animate-pop overflow-y-auto rounded-lg bg-popover p-4 text-sm text-popover-foreground shadow-md outline-none data-[state=closed]:animate-leave',
            !isWide && 'w-80',
          )}
        >
          {typeof children === 'function' ? children(() => change(false)) : children}
        </Primitive.Content>
      </Primitive.Portal>
    </Primitive.Root>
  )
}
