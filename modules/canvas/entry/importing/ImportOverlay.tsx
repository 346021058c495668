import { X } from 'lucide-react'
import { type ReactNode, useEffect, useId, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'

type Props = {
  title: string
  /** Gives up what is under way. */
  onClose: () => void
  children: ReactNode
}

/** Covers the page while a file is read, and shows how far that is. */
export function ImportOverlay({ title, onClose, children }: Props) {
  const { t } = useTranslation('projects')
  const titleId = useId()
  const box = useRef<HTMLDialogElement>(null)
  useEffect(() => box.current?.showModal(), [])
  return (
    <dialog
      ref={box}
      aria-labelledby={titleId}
      onCancel={(event) => {
        event.preventDefault()
        onClose()
      }}
      className="m-auto max-h-[min(540px,80dvh)] w-full max-w-none flex-col rounded-t-xl bg-popover pb-[var(--safe-area-inset-bottom)] text-popover-foreground shadow-lg outline-none backdrop:bg-scrim backdrop:backdrop-blur-sm open:flex max-sm:mb-0 sm:w-[560px] sm:rounded-xl"
    >
      <header className="flex items-start gap-4 ps-6 pe-4 pt-5 pb-1">
        <h1 id={titleId} className="heading min-w-0 flex-1 truncate text-xl">
          {title}
        </h1>
        <span className="fixed end-4 top-4 rounded-full bg-popover shadow-md">
          <IconButton icon={X} iconSize={18} label={t('shared.closeImport', 'Close import')} onClick={onClose} />
        </span>
      </header>
      <div className="min-h-0 flex-1 overflow-y-auto px-6 pt-3 pb-6">{children}</div>
    </dialog>
  )
}
