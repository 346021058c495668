import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { Sheet } from '~/shared/ui/Sheet'
import { useIsMobile, useMatchMedia } from '~/shared/ui/useMatchMedia'

type Props = { title: string; onClose: () => void; children: ReactNode }

/** Details beside a list, or over it where there is no room. */
export function HubAside({ title, onClose, children }: Props) {
  const { t } = useTranslation('brand')
  const isWide = useMatchMedia('(width >= 80rem)')
  const isMobile = useIsMobile()
  if (!isWide) {
    return (
      <Sheet title={title} side={isMobile ? 'bottom' : 'end'} isModal={isMobile} onClose={onClose}>
        {children}
      </Sheet>
    )
  }
  return (
    <aside aria-label={title} className="flex w-panel shrink-0 flex-col border-s bg-background">
      <header className="flex h-12 shrink-0 items-center gap-1 border-b ps-4 pe-2">
        <h2 className="heading min-w-0 flex-1 truncate text-lg">{title}</h2>
        <IconButton icon={X} iconSize={18} label={t('common:close', 'Close')} onClick={onClose} />
      </header>
      <div className="min-h-0 flex-1 overflow-y-auto bg-inherit">{children}</div>
    </aside>
  )
}
