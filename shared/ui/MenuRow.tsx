import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { classes } from './classes'

type Props = {
  icon?: LucideIcon
  label: string
  onClick: () => void
  suffix?: ReactNode
  disabled?: boolean
  variant?: 'default' | 'destructive'
}

/** One choice of a menu that opens as a sheet. */
export function MenuRow({ icon: Icon, label, onClick, suffix, disabled = false, variant = 'default' }: Props) {
  const isDestructive = variant === 'destructive'
  return (
    <button
      type="button"
      disabled={disabled}
      onClick={onClick}
      className={classes(
        'ring-inset-focus flex min-h-11 w-full items-center gap-3 px-4 text-start text-base hover:bg-hover disabled:opacity-50',
        isDestructive && 'text-red-text',
      )}
    >
      {Icon && <Icon size={18} aria-hidden className={isDestructive ? undefined : 'text-muted-foreground'} />}
      <span className="min-w-0 flex-1 truncate">{label}</span>
      {suffix}
    </button>
  )
}
