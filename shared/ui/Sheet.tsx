import { X } from 'lucide-react'
import { Dialog as Primitive } from 'radix-ui'
import { useRef, useState, type ReactNode } from 'react'
import { inLine } from '~/packages/core/languages/inLine'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from './classes'
import { DiscardQuestion } from './DiscardQuestion'
import { IconButton } from './IconButton'
import { focusContent, keepsOpen, leaveField } from './overlayFocus'
import { useFocusReturn } from './useFocusReturn'
import { useUnloadQuestion } from './useUnloadQuestion'

type Props = {
  title: string
  side?: 'end' | 'bottom'
  /** Off where the page beside it stays useful: it can then be clicked and scrolled, and the sheet stays open. */
  isModal?: boolean
  isOpen?: boolean
  onClose: () => void
  /** It holds what somebody has filled in and only its button stores: a key or a click beside it asks first. */
  isFilled?: boolean
  /** Icon buttons in the header, before the closing one. */
  actions?: ReactNode
  footer?: ReactNode
  /** Off for one that a press beside it closes. */
  hasClose?: boolean
  children: ReactNode
}

const sides = {
  // Below the bar that tells of a lost connection.
  end: 'inset-y-0 end-0 pt-[var(--inset-top,var(--safe-area-inset-top))] w-full animate-sheet-enter data-[state=closed]:animate-sheet-leave sm:w-[440px] sm:border-s',
  bottom:
    'inset-x-0 bottom-0 mx-auto max-h-[85dvh] max-w-form rounded-t-xl animate-sheet-up data-[state=closed]:animate-sheet-down',
}

/** Looks at something without leaving the list. */
export function Sheet({
  title,
  side = 'end',
  isModal = true,
  isOpen = true,
  onClose,
  isFilled = false,
  actions,
  footer,
  hasClose = true,
  children,
}: Props) {
  const { t } = useTranslation('common')
  const { remember, leadBack } = useFocusReturn()
  const content = useRef<HTMLDivElement>(null)
  const [isAsking, setAsking] = useState(false)
  useUnloadQuestion(isOpen && isFilled)
  const leave = () => {
    if (isFilled) return setAsking(!isAsking)
    leaveField(content.current)
    onClose()
  }
  return (
    <Primitive.Root open={isOpen} modal={isModal} onOpenChange={(next) => !next && leave()}>
      <Primitive.Portal>
        {isModal && (
          <Primitive.Overlay className="fixed inset-0 z-modal animate-fade bg-scrim data-[state=closed]:animate-leave" />
        )}
        <Primitive.Content
          ref={content}
          aria-modal={isModal || undefined}
          aria-describedby={undefined}
          data-sheet={side}
          onOpenAutoFocus={(event) => {
            remember()
            focusContent(event)
          }}
          onCloseAutoFocus={leadBack}
          // A field that is edited in its place is left first.
          onEscapeKeyDown={(event) =>
            event.target instanceof Element && event.target.closest('[data-escapes]') && event.preventDefault()
          }
          onInteractOutside={(event) => (!isModal || keepsOpen(event)) && event.preventDefault()}
          className={classes(
            'fixed z-modal flex flex-col bg-popover pb-[var(--safe-area-inset-bottom)] text-popover-foreground shadow-lg outline-none',
            sides[side],
          )}
        >
          <header className="flex h-12 shrink-0 items-center gap-1 border-b ps-4 pe-2">
            <Primitive.Title className="heading min-w-0 flex-1 truncate text-lg">{inLine(title)}</Primitive.Title>
            {actions}
            {hasClose && (
              <Primitive.Close asChild>
                <IconButton icon={X} iconSize={18} label={t('close', 'Close')} />
              </Primitive.Close>
            )}
          </header>
          <div className="min-h-0 flex-1 overflow-y-auto">{children}</div>
          {isAsking && isFilled && <DiscardQuestion onKeep={() => setAsking(false)} onDiscard={onClose} />}
          {footer && !(isAsking && isFilled) && (
            <footer className="flex shrink-0 flex-wrap items-center justify-end gap-2 border-t px-4 py-3">
              {footer}
            </footer>
          )}
        </Primitive.Content>
      </Primitive.Portal>
    </Primitive.Root>
  )
}
