import { ChevronDown, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from './Button'
import { classes } from './classes'
import { DropdownMenu } from './DropdownMenu'
import { IconButton } from './IconButton'
import type { MenuEntry } from './menuEntries'

type Props = {
  /** The usual action, in words. */
  children: string
  onClick: () => void
  /** Its less usual forms. */
  entries: MenuEntry[]
  icon?: LucideIcon
  variant?: 'primary' | 'secondary'
  size?: 'sm' | 'md'
  loading?: boolean
  disabled?: boolean
}

export function SplitButton({
  children,
  onClick,
  entries,
  icon,
  variant = 'secondary',
  size = 'md',
  loading = false,
  disabled,
}: Props) {
  const { t } = useTranslation('common')
  return (
    <div
      className={classes(
        'isolate inline-flex shrink-0 [&>*:first-child]:rounded-e-none [&>*:focus-visible]:z-sticky [&>*:last-child]:rounded-s-none',
        variant === 'primary' ? 'gap-px' : '[&>*:last-child]:-ms-px',
      )}
    >
      <Button variant={variant} size={size} icon={icon} onClick={onClick} loading={loading} disabled={disabled}>
        {children}
      </Button>
      <DropdownMenu
        trigger={
          <IconButton
            icon={ChevronDown}
            iconSize={14}
            label={t('moreChoices', 'More choices')}
            variant={variant}
            size={size}
            disabled={disabled || loading}
          />
        }
        entries={entries}
      />
    </div>
  )
}
