import { ArrowLeft, X } from 'lucide-react'
import { Dialog as Primitive } from 'radix-ui'
import type { KeyboardEvent, ReactNode } from 'react'
import { classes } from './classes'
import { IconButton } from './IconButton'
import { keepsOpen } from './overlayFocus'
import { useIsMobile } from './useMatchMedia'

type Props = {
  title: string
  /** Where closing leads: "Back to the idea". */
  backLabel: string
  /** After the title, on phones in its place. */
  note?: ReactNode
  /** Icon buttons at the end of the head. */
  tools?: ReactNode
  /** Keys within it, but not within a sheet above it. */
  onKeyDown?: (event: KeyboardEvent<HTMLElement>) => void
  onClose: () => void
  /** Only the head is ink: below it one works as on any page. */
  isForWork?: boolean
  children: ReactNode
}

/** Nothing but ink around a picture that should have all attention, such as that of a camera. It fills the window. */
export function InkWindow({ title, backLabel, note, tools, onKeyDown, onClose, isForWork, children }: Props) {
  const isPhone = useIsMobile()
  return (
    <Primitive.Root open onOpenChange={(next) => !next && onClose()}>
      <Primitive.Portal>
        <Primitive.Content
          aria-modal
          aria-describedby={undefined}
          onKeyDown={(event) => {
            if (event.target instanceof Node && event.currentTarget.contains(event.target)) onKeyDown?.(event)
          }}
          onOpenAutoFocus={(event) => {
            event.preventDefault()
            if (event.currentTarget instanceof HTMLElement) event.currentTarget.focus()
          }}
          // A field that is edited in its place is left first.
          onEscapeKeyDown={(event) =>
            event.target instanceof Element && event.target.closest('[data-escapes]') && event.preventDefault()
          }
          onInteractOutside={(event) => keepsOpen(event) && event.preventDefault()}
          className={classes(
            isForWork ? 'bg-frame text-foreground' : 'on-ink',
            'fixed inset-0 z-modal flex flex-col overflow-hidden pt-[max(var(--safe-area-inset-top),var(--inset-top,0px))] pb-[var(--safe-area-inset-bottom)] outline-none',
          )}
        >
          <header
            className={classes('relative z-sticky flex h-12 shrink-0 items-center gap-1 px-2', isForWork && 'on-ink')}
          >
            <IconButton icon={isPhone ? X : ArrowLeft} iconSize={18} label={backLabel} onClick={onClose} />
            <Primitive.Title className="min-w-0 truncate px-1 text-sm font-medium max-md:sr-only md:max-w-64">
              {title}
            </Primitive.Title>
            <span className="tnum flex flex-1 items-center gap-2 text-base font-medium max-md:justify-center md:ps-3">
              {note}
            </span>
            {tools}
          </header>
          {children}
        </Primitive.Content>
      </Primitive.Portal>
    </Primitive.Root>
  )
}
