import type { ReactNode } from 'react'
import { Link, useLocation } from 'react-router'
import { Button, buttonVariants } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { campaignTarget, type CampaignLink } from './campaign'

type Props = {
  linkKey: CampaignLink
  children: ReactNode
  /** Only the main action of a page is the default one, in red. */
  variant?: 'default' | 'outline'
  size?: 'lg' | 'md'
  className?: string
  testId?: string
  /** In place of a way to another page. */
  onClick?: () => void
  onNavigate?: () => void
}

/** What the campaign asks people to do. */
export function CampaignCtaButton({
  linkKey,
  children,
  variant = 'default',
  size = 'lg',
  className,
  testId,
  onClick,
  onNavigate,
}: Props) {
  const { pathname } = useLocation()
  const look = variant === 'default' ? 'primary' : 'secondary'
  const marks = { 'data-tessaly-cta-target': linkKey, 'data-testid': testId }
  if (onClick) {
    return (
      <span className={className}>
        <Button variant={look} size={size} onClick={onClick} {...marks}>
          {children}
        </Button>
      </span>
    )
  }
  const target = campaignTarget(linkKey, pathname)
  return (
    <Link
      to={target}
      onClick={onNavigate}
      data-tessaly-placeholder-url={target}
      {...marks}
      className={classes(
        'touch-target relative inline-flex shrink-0 items-center justify-center rounded-md font-medium whitespace-nowrap',
        size === 'lg' ? 'h-10 px-4 text-base' : 'h-8 px-3 text-sm',
        buttonVariants[look],
        className,
      )}
    >
      {children}
    </Link>
  )
}
