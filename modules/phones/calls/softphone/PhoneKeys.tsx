import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { classes } from '~/shared/ui/classes'

/** Below everything on phones, where the thumb is; below the name elsewhere. */
export const PhoneKeys = ({ children }: { children: ReactNode }) => (
  <div className="on-ink order-last flex shrink-0 gap-2 bg-frame px-4 pt-4 pb-[max(2rem,var(--safe-area-inset-bottom))] md:order-none md:pt-0 md:pb-4">
    {children}
  </div>
)

type Props = {
  icon: LucideIcon
  label: string
  onClick: () => void
  look?: 'plain' | 'red' | 'green' | 'main'
  isPressed?: boolean
  /** Its words are longer than those of the others. */
  isWide?: boolean
}

const looks = {
  plain: 'bg-muted text-foreground hover:bg-raised aria-pressed:bg-primary-soft aria-pressed:text-primary-text',
  red: 'bg-destructive text-destructive-foreground hover:bg-destructive/90',
  green: 'bg-green text-frame hover:opacity-90',
  main: 'bg-primary text-primary-foreground hover:bg-primary-hover',
}

export const PhoneKey = ({ icon: Icon, label, onClick, look = 'plain', isPressed, isWide }: Props) => (
  <button
    type="button"
    aria-pressed={isPressed}
    onClick={onClick}
    className={classes(
      isWide ? 'flex-[2]' : 'flex-1',
      'flex h-18 min-w-0 flex-col items-center justify-center gap-1.5 rounded-lg text-sm font-medium md:h-14 md:gap-1 md:rounded-md md:text-xs',
      looks[look],
    )}
  >
    <Icon size={20} aria-hidden />
    <span className="max-w-full truncate px-1">{label}</span>
  </button>
)
