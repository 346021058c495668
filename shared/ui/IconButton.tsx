import { LoaderCircle, type LucideIcon } from 'lucide-react'
import type { ComponentProps, MouseEvent } from 'react'
import { buttonVariants, type ButtonSize, type ButtonVariant } from './Button'
import { classes } from './classes'
import type { Side } from './sides'
import { Tooltip } from './Tooltip'
import { useOneAct } from './useOneAct'

type Props = Omit<ComponentProps<'button'>, 'className' | 'children' | 'title' | 'onClick'> & {
  onClick?: (event: MouseEvent<HTMLButtonElement>) => unknown
  icon: LucideIcon
  /** What it does: read aloud, and shown as tooltip. */
  label: string
  shortcut?: string
  variant?: Exclude<ButtonVariant, 'link'>
  size?: ButtonSize
  /** 18 in the frame and in toolbars. */
  iconSize?: 14 | 16 | 18 | 20
  /** As with a worded button: it does its act once. */
  loading?: boolean
  tooltipSide?: Side
}

const sizes: Record<ButtonSize, string> = { xs: 'size-6', sm: 'size-7', md: 'size-8', lg: 'size-10' }

export function IconButton({
  icon: Icon,
  label,
  shortcut,
  variant = 'ghost',
  size = 'md',
  iconSize = size === 'xs' ? 14 : 16,
  loading,
  onClick,
  disabled,
  tooltipSide,
  ...button
}: Props) {
  const { isBusy, press } = useOneAct(loading, onClick)
  return (
    <Tooltip text={label} shortcut={shortcut} side={tooltipSide}>
      <button
        type="button"
        aria-label={label}
        {...button}
        onClick={press}
        disabled={disabled || isBusy}
        aria-busy={isBusy || undefined}
        className={classes(
          'touch-target relative inline-flex shrink-0 items-center justify-center rounded-md transition-colors duration-fast disabled:opacity-50 aria-pressed:bg-hover aria-pressed:text-foreground',
          buttonVariants[variant],
          sizes[size],
        )}
      >
        {isBusy ? (
          <LoaderCircle size={iconSize} className="animate-spin" aria-hidden />
        ) : (
          <Icon size={iconSize} aria-hidden />
        )}
      </button>
    </Tooltip>
  )
}
