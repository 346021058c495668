import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Tag } from '~/shared/ui/Tag'

type Props = {
  icon: ReactNode
  label: string
  description: string
  /** Whether it can be used here. */
  supported: boolean
  disabled?: boolean
  onClick: () => void
}

/** One kind of file, or service, that a project can come from. */
export function ImportSourceEntry({ icon, label, description, supported, disabled, onClick }: Props) {
  const { t } = useTranslation('projects')
  return (
    <button
      type="button"
      aria-disabled={!supported || undefined}
      disabled={disabled}
      onClick={onClick}
      className={classes(
        'flex w-full items-center gap-3 rounded-md border p-2.5 text-start transition-colors duration-fast disabled:opacity-50',
        supported ? 'hover:bg-hover' : 'cursor-default opacity-60',
      )}
    >
      <span
        className={classes(
          'flex size-9 shrink-0 items-center justify-center rounded-md bg-muted',
          !supported && 'text-muted-foreground grayscale',
        )}
      >
        {icon}
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate text-sm font-medium">{label}</span>
        <span className="block truncate text-xs text-muted-foreground">{description}</span>
      </span>
      {!supported && <Tag>{t('download.comingSoon', 'Coming soon')}</Tag>}
    </button>
  )
}
