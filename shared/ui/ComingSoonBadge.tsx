import { Clock } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from './classes'
import { Tooltip } from './Tooltip'

type Props = {
  /** When it comes, or what is missing still. */
  tooltip?: string
  size?: 'default' | 'sm'
}

export function ComingSoonBadge({ tooltip, size = 'default' }: Props) {
  const { t } = useTranslation('common')
  const badge = (
    <span
      className={classes(
        'inline-flex shrink-0 items-center gap-1 rounded-full bg-muted font-medium whitespace-nowrap text-muted-foreground',
        size === 'sm' ? 'h-4.5 px-1.5 text-2xs' : 'h-5 px-2 text-xs',
      )}
    >
      <Clock size={12} aria-hidden />
      {t('comingSoonBadge.label', 'Coming Soon')}
    </span>
  )
  return tooltip ? <Tooltip text={tooltip}>{badge}</Tooltip> : badge
}
