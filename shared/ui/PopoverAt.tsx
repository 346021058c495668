import { Popover } from 'radix-ui'
import type { ReactNode } from 'react'
import { classes } from './classes'
import { edgeRoom } from './edgeRoom'

type Props = {
  /** In the window. Give a new one when it has moved. */
  place: DOMRect
  side?: 'top' | 'bottom'
  align?: 'start' | 'center'
  /** Choices below the caret; else tools on ink. */
  isList?: boolean
  /** Names a small dialog, which takes the focus. Pressing Esc closes it. */
  label?: string
  onClose?: () => void
  children: ReactNode
}

const looks = {
  list: 'w-64 bg-popover p-1 text-popover-foreground',
  tools: 'on-ink flex items-center gap-0.5 p-1',
  dialog: 'w-80 max-w-[calc(100vw-1rem)] bg-popover p-4 text-popover-foreground',
}

/** Something beside the text that is being written, or the part of it that is chosen. The focus stays where it is. */
export function PopoverAt(props: Props) {
  const { place, side = 'bottom', align = 'center', isList = false, label, onClose, children } = props
  const keepFocus = label ? undefined : (event: Event) => event.preventDefault()
  return (
    <Popover.Root open onOpenChange={(isOpen) => !isOpen && onClose?.()}>
      <Popover.Anchor virtualRef={{ current: { getBoundingClientRect: () => place } }} />
      <Popover.Portal>
        <Popover.Content
          role={label ? 'dialog' : 'presentation'}
          aria-label={label}
          side={side}
          align={align}
          sideOffset={isList ? 4 : 12}
          collisionPadding={edgeRoom()}
          onOpenAutoFocus={keepFocus}
          onCloseAutoFocus={keepFocus}
          onInteractOutside={(event) => event.preventDefault()}
          className={classes(
            'z-popover animate-pop rounded-lg text-sm shadow-md outline-none',
            looks[label ? 'dialog' : isList ? 'list' : 'tools'],
          )}
        >
          {children}
        </Popover.Content>
      </Popover.Portal>
    </Popover.Root>
  )
}
