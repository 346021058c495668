import { ArrowRight, TriangleAlert } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { groupAddress } from './ticketGroups'
import { useTicketGroups } from './useTicketGroups'

/** Says above the list that many customers report the same. */
export function GroupWarning() {
  const { t } = useTranslation('support')
  const { warningGroups } = useTicketGroups()
  const [first] = warningGroups
  if (!first) return null
  const others = warningGroups.length - 1
  return (
    <Link
      to={others > 0 ? '?tab=groups' : groupAddress(first.id)}
      className="ring-inset-focus flex shrink-0 items-center gap-2 border-b bg-red-soft px-4 py-2 text-sm text-red-text md:px-6"
    >
      <TriangleAlert size={16} className="shrink-0" aria-hidden />
      <span className="min-w-0 truncate">
        <span className="font-medium">
          {t('similar.many', '{{count}} tickets report the same problem', { count: first.ticket_count })}
        </span>
        : {first.subject}
      </span>
      {others > 0 && (
        <span className="shrink-0">
          {t('similar.more', {
            count: others,
            defaultValue_one: 'and {{count}} more group',
            defaultValue_other: 'and {{count}} more groups',
          })}
        </span>
      )}
      <ArrowRight size={14} className="shrink-0 rtl:-scale-x-100" aria-hidden />
    </Link>
  )
}
