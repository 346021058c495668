import { Tag as TagIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import { ticketTypes } from './supportTickets'

/** A type that is not known shows in its own words. */
export function TicketTypeBadge({ type }: { type: string }) {
  const { t } = useTranslation('common')
  const known = ticketTypes[type]
  const Icon = known?.icon ?? TagIcon
  const label = known
    ? t(known.label.key, known.label.english)
    : t(`i18n.ticketType.${type}`, type.replaceAll('_', ' '))
  return (
    <span
      className={classes(
        'inline-flex h-5 items-center gap-1 rounded-full border px-2 text-xs font-medium whitespace-nowrap capitalize',
        toneClasses[known?.tone ?? 'neutral'].text,
      )}
    >
      <Icon size={12} aria-hidden />
      {label}
    </span>
  )
}
