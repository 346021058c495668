/*
 * Shows a readiness as a small pill of icon, words and tint. The status picks its entry from a
 * fixed table, and the label found there is translated while rendering, so it follows the current
 * language. The tints for 'available' and 'beta' use colour variables from CampaignThemeStyle and
 * need an ancestor with the theme class; 'comingSoon' uses the general muted colours.
 */
import { CircleCheck, Clock, Handshake, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { classes } from '~/shared/ui/classes'
import type { Readiness } from './campaign'

/**
 * Keyed by Readiness, so a newly added readiness fails to compile until it has a look here.
 */
const looks: Record<Readiness, { icon: LucideIcon; label: Text; tint: string }> = {
  available: {
    icon: CircleCheck,
    label: text('studio:tessalyMigrationPreview.status.available', 'Ready now'),
    tint: 'bg-[hsl(var(--tessaly-ok-soft))] [&>svg]:text-[hsl(var(--tessaly-ok))]',
  },
  beta: {
    icon: Handshake,
    label: text('studio:tessalyMigrationPreview.status.beta', 'Guided setup'),
    tint: 'bg-[hsl(var(--tessaly-beta-soft))] [&>svg]:text-[hsl(var(--tessaly-beta))]',
  },
  comingSoon: {
    icon: Clock,
    label: text('studio:tessalyMigrationPreview.status.comingSoon', 'Coming soon'),
    tint: 'bg-muted text-muted-foreground',
  },
}

type Props = { status: Readiness; className?: string; size?: 'default' | 'sm' }

/** Whether people can use something today. */
export function MigrationStatusBadge({ status, className, size = 'default' }: Props) {
  const { t } = useTranslation('studio')
  // The icon is renamed with a capital letter because JSX would take a lower-case name for an HTML
  // element.
  const { icon: Icon, label, tint } = looks[status]
  return (
    <span
      className={classes(
        'inline-flex shrink-0 items-center gap-1 rounded-full border font-medium whitespace-nowrap',
        size === 'sm' ? 'px-1.5 py-0.5 text-2xs' : 'px-2.5 py-1 text-xs',
        tint,
        className,
      )}
    >
      <Icon size={size === 'sm' ? 12 : 14} aria-hidden />
      {t(label.key, label.english)}
    </span>
  )
}
