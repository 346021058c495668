import { colon } from '~/packages/core/languages/colon'
import { Clock, Hourglass, TriangleAlert, Zap, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SupportTicket } from '~/shared/tickets/ticket'
import { text, type Text } from '~/packages/core/text'
import { jsonObject } from '~/packages/db/jsonObject'
import { classes } from '~/shared/ui/classes'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import { Tooltip } from '~/shared/ui/Tooltip'

type BadgeProps = { icon: LucideIcon; tone: Tone; label: string; tooltip?: string }

function Badge({ icon: Icon, tone, label, tooltip }: BadgeProps) {
  const badge = (
    <span
      className={classes(
        'inline-flex h-5 items-center gap-1 rounded-full px-2 text-xs font-medium whitespace-nowrap',
        toneClasses[tone].soft,
      )}
    >
      <Icon size={12} aria-hidden />
      {label}
    </span>
  )
  return tooltip ? <Tooltip text={tooltip}>{badge}</Tooltip> : badge
}

/** How serious the AI takes a ticket to be; nothing for one like most. */
export function AiSeverityBadge({ level, reason }: { level?: string; reason?: string }) {
  const { t } = useTranslation('support')
  const known = level?.toLowerCase()
  if (known !== 'critical' && known !== 'serious') return null
  const label = known === 'critical' ? t('ai.critical', 'AI: Critical') : t('ai.serious', 'AI: Serious')
  return (
    <Badge icon={TriangleAlert} tone={known === 'critical' ? 'red' : 'amber'} label={label} tooltip={reason?.trim()} />
  )
}

const timings: Record<string, { label: Text; icon: LucideIcon; tone: Tone } | undefined> = {
  now: { label: text('support:ai.now', 'Answer now'), icon: Zap, tone: 'red' },
  today: { label: text('support:ai.today', 'Answer today'), icon: Clock, tone: 'orange' },
  this_week: { label: text('support:ai.thisWeek', 'This week is enough'), icon: Clock, tone: 'neutral' },
  can_wait: { label: text('support:ai.canWait', 'Can wait'), icon: Hourglass, tone: 'neutral' },
}

/** How soon the AI would answer, and what it would do. */
export function TimingBadge({ timing, suggestedAction }: { timing?: string; suggestedAction?: string }) {
  const { t } = useTranslation('support')
  const known = timings[timing?.toLowerCase() ?? '']
  if (!known) return null
  const action = suggestedAction && `${t('i18n.suggestedAction', 'Suggested action')}${colon()}${suggestedAction}`
  return <Badge {...known} label={t(known.label.key, known.label.english)} tooltip={action} />
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : undefined)

/** What the AI said when the ticket came. Without a provider nothing shows. */
export function AiBadges({ ticket }: { ticket: Pick<SupportTicket, 'custom_fields'> }) {
  const { ai_severity, ai_severity_reason, ai_timing, ai_suggested_action } = jsonObject(ticket.custom_fields)
  return (
    <>
      <AiSeverityBadge level={textOf(ai_severity)} reason={textOf(ai_severity_reason)} />
      <TimingBadge timing={textOf(ai_timing)} suggestedAction={textOf(ai_suggested_action)} />
    </>
  )
}
