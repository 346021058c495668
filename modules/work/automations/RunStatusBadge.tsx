/*
 * Maps the status of a run to an icon, a colour and a translated word, and draws them as a small
 * pill.
 */
import { Check, Clock, LoaderCircle, SkipForward, X, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { toneClasses, type Tone } from '~/shared/ui/tones'

type Props = {
  /**
   * A plain string, so a status missing from the table below is allowed.
   */
  status: string
  /** On phones the sign stands alone. */
  isBrief?: boolean
}

/** How a run ended, or that it goes on. */
export function RunStatusBadge({ status, isBrief }: Props) {
  const { t } = useTranslation('automations')
  const known: Record<string, [LucideIcon, Tone, string]> = {
    completed: [Check, 'green', t('common:i18n.completed', 'Completed')],
    failed: [X, 'red', t('common:i18n.failed', 'Failed')],
    running: [LoaderCircle, 'blue', t('common:i18n.running', 'Running')],
    skipped: [SkipForward, 'neutral', t('common:i18n.conditionsNotMet', 'Conditions not met')],
    pending: [Clock, 'neutral', t('common:i18n.pending', 'Pending')],
  }
  // An unknown status is shown as it came: `queued` would give a neutral clock with the word
  // `queued`. The icon turns for `running` alone, and a brief badge keeps its word for screen
  // readers on phones.
  const [Icon, tone, label] = known[status] ?? [Clock, 'neutral', status]
  return (
    <span
      className={classes(
        'inline-flex h-5 shrink-0 items-center gap-1 rounded-full ps-1.5 pe-2 text-xs font-medium whitespace-nowrap',
        toneClasses[tone].soft,
      )}
    >
      <Icon size={12} className={status === 'running' ? 'animate-spin' : undefined} aria-hidden />
      <span className={isBrief ? 'max-sm:sr-only' : undefined}>{label}</span>
    </span>
  )
}
