import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from './classes'
import { Popover } from './Popover'

type Props = {
  /** What is filtered by: "Issued". */
  label: string
  /** What is asked for: "Since March 15". */
  value: string
  onRemove: () => void
  /** Keeps its value while it has no effect. */
  isResting?: boolean
  isOpen?: boolean
  onOpenChange?: (isOpen: boolean) => void
  /** Where the value is chosen. */
  children: ReactNode
}

export function FilterChip({ label, value, onRemove, isResting, isOpen, onOpenChange, children }: Props) {
  const { t } = useTranslation('common')
  return (
    <span
      className={classes(
        'inline-flex h-7 max-w-72 shrink-0 items-center rounded-md border border-input/70 bg-card text-sm',
        isResting && 'opacity-50',
      )}
    >
      <Popover
        label={label}
        isOpen={isOpen}
        onOpenChange={onOpenChange}
        trigger={
          <button
            type="button"
            className="flex h-full min-w-0 items-center gap-1 rounded-s-md ps-2.5 pe-1.5 whitespace-nowrap hover:bg-hover"
          >
            <span className="text-muted-foreground">{label}</span>
            <span className="min-w-0 truncate font-medium">{value}</span>
          </button>
        }
      >
        {children}
      </Popover>
      <button
        type="button"
        aria-label={t('removeFilter', 'Remove the filter {{label}}', { label })}
        onClick={onRemove}
        className="flex h-full items-center rounded-e-md ps-0.5 pe-1.5 text-subtle-foreground hover:text-foreground"
      >
        <X size={14} aria-hidden />
      </button>
    </span>
  )
}
