import { Popover } from 'radix-ui'
import { useRef, type ReactNode } from 'react'

type Props = {
  isOpen: boolean
  onClose: () => void
  /** The field it hangs from. */
  field: ReactNode
  /** Lists are as wide as their field; calendars and colours are as wide as they need. */
  fitsField?: boolean
  /** The focus stays in the field, unless what opens is worked with by itself. */
  takesFocus?: boolean
  label?: string
  children: ReactNode
}

/** What opens below a field: a list, a calendar, colours. */
export function FieldPopover({ isOpen, onClose, field, fitsField, takesFocus, label, children }: Props) {
  const anchor = useRef<HTMLDivElement>(null)
  return (
    <Popover.Root open={isOpen} onOpenChange={(open) => !open && onClose()}>
      <Popover.Anchor ref={anchor} className="min-w-0">
        {field}
      </Popover.Anchor>
      <Popover.Portal>
        <Popover.Content
          align="start"
          sideOffset={4}
          collisionPadding={8}
          role={takesFocus ? 'dialog' : 'presentation'}
          aria-label={label}
          onOpenAutoFocus={(event) => !takesFocus && event.preventDefault()}
          onCloseAutoFocus={(event) => {
            event.preventDefault()
            if (takesFocus) anchor.current?.querySelector<HTMLElement>('input, button')?.focus()
          }}
          onInteractOutside={(event) => {
            if (event.target instanceof Node && anchor.current?.contains(event.target)) event.preventDefault()
          }}
          className={
            fitsField
              ? 'z-popover w-max max-w-(--radix-popover-content-available-width) min-w-(--radix-popover-trigger-width) animate-pop rounded-lg bg-popover p-1 text-sm text-popover-foreground shadow-md outline-none data-[state=closed]:animate-leave'
              : 'z-popover animate-pop rounded-lg bg-popover p-3 text-sm text-popover-foreground shadow-md outline-none data-[state=closed]:animate-leave'
          }
        >
          {children}
        </Popover.Content>
      </Popover.Portal>
    </Popover.Root>
  )
}
