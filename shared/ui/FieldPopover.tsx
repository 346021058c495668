import { Popover } from 'radix-ui'
import { useRef, type ReactNode } from 'react'
import { classes } from './classes'
import { edgeRoom } from './edgeRoom'

type Props = {
  isOpen: boolean
  onClose: () => void
  /** The field it hangs from. */
  field: ReactNode
  /** For what has buttons of its own, as a calendar; a list leaves the focus in its field. */
  label?: string
  /** Where the focus goes on, in place of the field: the text that was changed from here. */
  leadBack?: () => void
  children: ReactNode
}

/** What opens below a field: a list, a calendar, colours. */
export function FieldPopover({ isOpen, onClose, field, label, leadBack, children }: Props) {
  const anchor = useRef<HTMLDivElement>(null)
  const hasFocus = useRef(false)
  return (
    <Popover.Root open={isOpen} onOpenChange={(open) => !open && onClose()}>
      <Popover.Anchor ref={anchor} className="min-w-0">
        {field}
      </Popover.Anchor>
      <Popover.Portal>
        <Popover.Content
          align="start"
          sideOffset={4}
          collisionPadding={edgeRoom()}
          role={label ? 'dialog' : 'presentation'}
          aria-label={label}
          onOpenAutoFocus={(event) => event.preventDefault()}
          onFocus={() => (hasFocus.current = true)}
          onEscapeKeyDown={() => {
            // At once: what is typed next belongs to the text, not to what is closing.
            if (hasFocus.current && leadBack) leadBack()
          }}
          onCloseAutoFocus={(event) => {
            event.preventDefault()
            if (hasFocus.current && leadBack) leadBack()
            else if (hasFocus.current) anchor.current?.querySelector<HTMLElement>('input, button')?.focus()
            hasFocus.current = false
          }}
          onInteractOutside={(event) => {
            if (event.target instanceof Node && anchor.current?.contains(event.target)) event.preventDefault()
            else hasFocus.current = false
          }}
          className={classes(
            'z-popover max-w-(--radix-popover-content-available-width) animate-pop rounded-lg bg-popover text-sm text-popover-foreground shadow-md outline-none data-[state=closed]:animate-leave',
            label
              ? 'max-h-(--radix-popover-content-available-height) overflow-y-auto p-3'
              : 'w-max min-w-(--radix-popover-trigger-width) p-1',
          )}
        >
          {children}
        </Popover.Content>
      </Popover.Portal>
    </Popover.Root>
  )
}
