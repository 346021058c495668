import { Popover } from 'radix-ui'
import type { ReactNode } from 'react'
import { classes } from './classes'

type Props = {
  /** In the window. Give a new one when it has moved. */
  place: DOMRect
  side?: 'top' | 'bottom'
  align?: 'start' | 'center'
  /** Choices below the caret; else tools on ink. */
  isList?: boolean
  children: ReactNode
}

/** Something beside the text that is being written, or the part of it that is chosen. The focus stays where it is. */
export function PopoverAt({ place, side = 'bottom', align = 'center', isList = false, children }: Props) {
  return (
    <Popover.Root open>
      <Popover.Anchor virtualRef={{ current: { getBoundingClientRect: () => place } }} />
      <Popover.Portal>
        <Popover.Content
          role="presentation"
          side={side}
          align={align}
          sideOffset={isList ? 4 : 12}
          collisionPadding={8}
          onOpenAutoFocus={(event) => event.preventDefault()}
          onCloseAutoFocus={(event) => event.preventDefault()}
          className={classes(
            'z-popover animate-pop rounded-lg text-sm shadow-md outline-none',
            isList ? 'w-64 bg-popover p-1 text-popover-foreground' : 'on-ink flex items-center gap-0.5 p-1',
          )}
        >
          {children}
        </Popover.Content>
      </Popover.Portal>
    </Popover.Root>
  )
}
