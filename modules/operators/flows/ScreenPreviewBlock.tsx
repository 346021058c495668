/*
 * Frames a screen preview with its icon and title, and shows one that is not enabled faded, with a
 * dashed border and the word "hidden", while its content is still drawn.
 */
import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

type Props = {
  icon: LucideIcon
  title: string
  /** Off for a screen that the flow leaves out. */
  enabled: boolean
  compact?: boolean
  children: ReactNode
}

/**
 * The icon is renamed with a capital letter because JSX takes a lower-case tag for an HTML
 * element.
 */
export function ScreenPreviewBlock({ icon: Icon, title, enabled, compact = false, children }: Props) {
  const { t } = useTranslation('flows')
  return (
    <section
      aria-label={title}
      className={classes(
        'rounded-lg border',
        compact ? 'p-2' : 'p-4',
        enabled ? 'border-solid bg-card' : 'border-dashed bg-muted opacity-40',
      )}
    >
      <h2 className="mb-2 flex items-center gap-2 text-2xs font-medium text-muted-foreground uppercase">
        <Icon size={14} aria-hidden />
        <span className="min-w-0 flex-1 truncate">{title}</span>
        {!enabled && <span className="normal-case">{t('hidden', 'hidden')}</span>}
      </h2>
      {children}
    </section>
  )
}
