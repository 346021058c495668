import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useBackCloses } from '~/packages/core/boot/useBackCloses'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'

type Props = { title: string; isOpen: boolean; onClose: () => void; children: ReactNode }

/** What stands at the end of the room, one at a time. On phones it comes from below. */
export function RoomPanel({ title, isOpen, onClose, children }: Props) {
  const { t } = useTranslation('meeting')
  useBackCloses(onClose, isOpen)
  if (!isOpen) return null
  return (
    <aside
      aria-label={title}
      className="on-ink fixed inset-x-0 bottom-0 z-dock flex h-[70dvh] animate-fade flex-col rounded-t-lg border-t pb-[var(--safe-area-inset-bottom)] md:static md:pb-0 md:h-auto md:w-80 md:shrink-0 md:rounded-none md:border-s md:border-t-0"
    >
      <header className="flex h-14 shrink-0 items-center gap-2 ps-4 pe-2">
        <h2 className="heading flex-1 text-lg">{title}</h2>
        <IconButton icon={X} label={t('close', 'Close')} onClick={onClose} />
      </header>
      {children}
    </aside>
  )
}
