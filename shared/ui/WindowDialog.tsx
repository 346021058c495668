import { X } from 'lucide-react'
import { Dialog as Primitive } from 'radix-ui'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from './IconButton'
import { keepsOpen } from './overlayFocus'
import { useFocusReturn } from './useFocusReturn'

type Props = {
  title: string
  /** Beside the title: what it is about. */
  note?: ReactNode
  /** In the middle of the head, such as the steps of a wizard. */
  head?: ReactNode
  onClose: () => void
  children: ReactNode
}

/** For work that needs the whole window for a while, with what it makes in view. Closing loses nothing: keep what was typed. */
export function WindowDialog({ title, note, head, onClose, children }: Props) {
  const { t } = useTranslation('common')
  const { remember, leadBack } = useFocusReturn()
  return (
    <Primitive.Root open onOpenChange={(next) => !next && onClose()}>
      <Primitive.Portal>
        <Primitive.Overlay className="fixed inset-0 z-modal flex animate-fade bg-scrim sm:p-4">
          <Primitive.Content
            aria-modal
            aria-describedby={undefined}
            onCloseAutoFocus={leadBack}
            onOpenAutoFocus={(event) => {
              event.preventDefault()
              remember()
              if (event.currentTarget instanceof HTMLElement) event.currentTarget.focus()
            }}
            onPointerDownOutside={(event) => event.preventDefault()}
            onInteractOutside={(event) => keepsOpen(event) && event.preventDefault()}
            className="flex min-h-0 w-full min-w-0 animate-pop flex-col overflow-hidden bg-popover pt-[max(var(--safe-area-inset-top),var(--inset-top,0px))] pb-[var(--safe-area-inset-bottom)] text-popover-foreground shadow-lg outline-none sm:rounded-xl sm:py-0"
          >
            <header className="flex min-h-14 shrink-0 flex-wrap items-center gap-x-3 border-b ps-4 pe-3 max-sm:pt-2 sm:ps-6">
              <Primitive.Title className="heading min-w-0 truncate text-xl max-sm:flex-1 sm:max-w-[45%]">
                {title}
              </Primitive.Title>
              {note && <span className="min-w-0 truncate text-sm text-muted-foreground max-sm:hidden">{note}</span>}
              {head && <div className="order-last w-full min-w-0 sm:order-none sm:ms-auto sm:w-auto">{head}</div>}
              <span className={head ? 'ms-auto sm:ms-3' : 'ms-auto'}>
                <Primitive.Close asChild>
                  <IconButton icon={X} iconSize={18} label={t('close', 'Close')} />
                </Primitive.Close>
              </span>
            </header>
            {children}
          </Primitive.Content>
        </Primitive.Overlay>
      </Primitive.Portal>
    </Primitive.Root>
  )
}
