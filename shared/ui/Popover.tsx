import { Popover as Primitive } from 'radix-ui'
import { useState, type ReactElement, type ReactNode } from 'react'
import { usePhysicalSide, type Side } from './sides'

type Props = {
  trigger: ReactElement
  /** What it is about, for screen readers. */
  label: string
  align?: 'start' | 'center' | 'end'
  side?: Side
  /** Without it the popover looks after itself. */
  isOpen?: boolean
  onOpenChange?: (isOpen: boolean) => void
  /** A function receives what closes the popover. */
  children: ReactNode | ((close: () => void) => ReactNode)
}

export function Popover({ trigger, label, align = 'start', side = 'bottom', isOpen, onOpenChange, children }: Props) {
  const [isOpenItself, setOpenItself] = useState(false)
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
          collisionPadding={8}
          className="z-popover max-h-(--radix-popper-available-height) w-80 max-w-[calc(100vw-1rem)] animate-pop overflow-y-auto rounded-lg bg-popover p-4 text-sm text-popover-foreground shadow-md outline-none data-[state=closed]:animate-leave"
        >
          {typeof children === 'function' ? children(() => change(false)) : children}
        </Primitive.Content>
      </Primitive.Portal>
    </Primitive.Root>
  )
}
