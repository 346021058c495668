import { ChevronDown } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import type { MenuEntry } from '~/shared/ui/menuEntries'

type Props = {
  value: string
  onChange: (role: string) => void
  options: string[]
  size?: 'sm' | 'md'
  disabled?: boolean
  /** Without an edge, for the end of a row. */
  variant?: 'standalone' | 'inline'
  /** Further entries below the roles, such as "Remove access". */
  more?: MenuEntry[]
}

/** The names of the roles that shared things know. */
export function useRoleNames(): (role: string) => string {
  const { t } = useTranslation('common')
  const names: Record<string, string> = {
    viewer: t('sharing.roles.viewer', 'Can view'),
    commenter: t('sharing.roles.commenter', 'Can comment'),
    editor: t('sharing.roles.editor', 'Can edit'),
    manager: t('sharing.roles.manager', 'Can manage'),
    owner: t('sharing.roles.owner', 'Owner'),
  }
  return (role) => names[role] ?? role
}

/** What somebody may do with a shared thing. */
export function ShareRoleSelect(props: Props) {
  const { value, onChange, options, size = 'md', disabled, variant = 'standalone', more = [] } = props
  const { t } = useTranslation('common')
  const nameOf = useRoleNames()
  return (
    <DropdownMenu
      entries={[
        ...options.map((role) => ({
          label: nameOf(role),
          checked: role === value,
          onSelect: () => role !== value && onChange(role),
        })),
        'line',
        ...more,
      ]}
      trigger={
        <button
          type="button"
          disabled={disabled}
          aria-label={t('sharing.role', 'Access: {{role}}', { role: nameOf(value) })}
          className={classes(
            'touch-target relative flex shrink-0 items-center gap-1 rounded-md text-sm whitespace-nowrap disabled:opacity-50',
            size === 'sm' ? 'h-7' : 'h-8',
            variant === 'inline'
              ? 'px-2 text-muted-foreground hover:bg-hover hover:text-foreground'
              : 'border border-input bg-card px-2.5 shadow-xs hover:bg-muted',
          )}
        >
          {nameOf(value)}
          <ChevronDown size={14} aria-hidden />
        </button>
      }
    />
  )
}
