import { LoaderCircle, type LucideIcon } from 'lucide-react'
import type { ComponentProps, MouseEvent } from 'react'
import { buttonVariants, type ButtonVariant } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { useOneAct } from '~/shared/ui/useOneAct'

type Props = Omit<ComponentProps<'button'>, 'className' | 'onClick'> & {
  onClick?: (event: MouseEvent<HTMLButtonElement>) => unknown
  variant?: ButtonVariant
  /** The main buttons of a screen are larger. */
  isLarge?: boolean
  isWide?: boolean
  icon?: LucideIcon
  /** It does its act once, however often somebody taps. */
  loading?: boolean
}

/** A button for the thumb. */
export function TouchButton({ variant = 'secondary', isLarge, isWide, icon, loading, onClick, ...button }: Props) {
  const { isBusy, press } = useOneAct(loading, onClick)
  const Icon = isBusy ? LoaderCircle : icon
  return (
    <button
      type="button"
      {...button}
      onClick={press}
      disabled={button.disabled || isBusy}
      aria-busy={isBusy || undefined}
      className={classes(
        'inline-flex items-center justify-center gap-2 rounded-md font-medium whitespace-nowrap disabled:opacity-50',
        isLarge ? 'epos-button-lg' : 'epos-button px-4 text-base',
        isWide ? 'flex-1' : 'shrink-0',
        buttonVariants[variant],
      )}
    >
      {Icon && <Icon size={18} className={classes(isBusy && 'animate-spin')} aria-hidden />}
      {button.children}
    </button>
  )
}
