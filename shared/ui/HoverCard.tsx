import { HoverCard as Primitive } from 'radix-ui'
import type { ReactElement, ReactNode } from 'react'

type Props = {
  /** A link or a button: what the card shows must be reachable through it as well, for touch and keyboard. */
  trigger: ReactElement
  side?: 'top' | 'bottom'
  align?: 'start' | 'center' | 'end'
  children: ReactNode
}

export function HoverCard({ trigger, side = 'bottom', align = 'start', children }: Props) {
  return (
    <Primitive.Root openDelay={400} closeDelay={150}>
      <Primitive.Trigger asChild>{trigger}</Primitive.Trigger>
      <Primitive.Portal>
        <Primitive.Content
          side={side}
          align={align}
          sideOffset={6}
          collisionPadding={8}
          className="z-popover w-72 animate-pop rounded-lg bg-popover p-4 text-sm text-popover-foreground shadow-md data-[state=closed]:animate-leave"
        >
          {children}
        </Primitive.Content>
      </Primitive.Portal>
    </Primitive.Root>
  )
}
