import { LoaderCircle, type LucideIcon } from 'lucide-react'
import type { ComponentProps, MouseEvent } from 'react'
import { classes } from './classes'
import { useOneAct } from './useOneAct'

export type ButtonVariant = 'primary' | 'secondary' | 'ghost' | 'soft' | 'danger' | 'link'
export type ButtonSize = 'xs' | 'sm' | 'md' | 'lg'

type Props = Omit<ComponentProps<'button'>, 'className' | 'onClick'> & {
  onClick?: (event: MouseEvent<HTMLButtonElement>) => unknown
  variant?: ButtonVariant
  size?: ButtonSize
  icon?: LucideIcon
  trailingIcon?: LucideIcon
  /**
   * Shows a spinner in place of the icon and keeps the width. A button that begins an act, such as sending, has it: it then
   * does so once, however often somebody clicks. So has one that ends the act in its place: a double click only begins it.
   */
  loading?: boolean
}

export const buttonVariants: Record<ButtonVariant, string> = {
  primary: 'bg-primary text-primary-foreground shadow-xs hover:bg-primary-hover',
  secondary:
    'border border-input/70 bg-card text-foreground shadow-xs hover:bg-muted dark:bg-hover dark:hover:bg-pressed',
  ghost: 'text-muted-foreground hover:bg-hover hover:text-foreground',
  soft: 'bg-hover text-foreground hover:bg-pressed',
  danger: 'bg-destructive text-destructive-foreground shadow-xs hover:bg-destructive/90',
  link: 'px-0! text-primary-text hover:underline',
}

const sizes: Record<ButtonSize, string> = {
  xs: 'h-6 gap-1 px-2 text-xs',
  sm: 'h-7 gap-1.5 px-2.5 text-sm',
  md: 'h-8 gap-1.5 px-3 text-sm',
  lg: 'h-10 gap-2 px-4 text-base',
}

export function Button({
  variant = 'secondary',
  size = 'md',
  icon: Icon,
  trailingIcon: TrailingIcon,
  loading,
  onClick,
  disabled,
  children,
  ...button
}: Props) {
  const iconSize = size === 'xs' ? 14 : 16
  const { isBusy, press } = useOneAct(loading, onClick)
  return (
    <button
      type="button"
      {...button}
      onClick={press}
      disabled={disabled || isBusy}
      aria-busy={isBusy || undefined}
      data-variant={variant}
      className={classes(
        'touch-target relative inline-flex shrink-0 items-center justify-center rounded-md font-medium whitespace-nowrap select-none transition-colors duration-fast disabled:opacity-50',
        buttonVariants[variant],
        sizes[size],
        Icon && size !== 'xs' && 'ps-2.5',
      )}
    >
      {isBusy && Icon && <LoaderCircle size={iconSize} className="animate-spin" aria-hidden />}
      {!isBusy && Icon && <Icon size={iconSize} aria-hidden />}
      {isBusy && !Icon ? (
        <>
          <span className="opacity-0">{children}</span>
          <LoaderCircle size={iconSize} className="absolute animate-spin" aria-hidden />
        </>
      ) : (
        children
      )}
      {TrailingIcon && <TrailingIcon size={iconSize} aria-hidden />}
    </button>
  )
}
