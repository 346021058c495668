import { useQuery } from '@tanstack/react-query'
import { CalendarSearch } from 'lucide-react'
import { Link } from 'react-router'
import { askedTimesQuery, timesAddress } from '~/modules/calendar/services/schedulingSessions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useToday } from '~/shared/ui/useToday'

/** What the person has asked guests for, with how many have answered: the way back there. */
export function AskedTimes({ onChosen }: { onChosen?: () => void }) {
  const { t } = useTranslation('calendarTimes')
  const { data: asked = [] } = useQuery(askedTimesQuery(useWorkspaceId(), useToday()))
  if (asked.length === 0) return null
  const title = t('asked', 'Times asked for')
  return (
    <section aria-label={title} className="px-2 pt-4">
      <h3 className="px-2 pb-1 text-xs font-medium text-subtle-foreground">{title}</h3>
      {asked.map(({ id, title: name, participants }) => (
        <Link
          key={id}
          to={timesAddress(id)}
          onClick={onChosen}
          className="ring-inset-focus flex h-8 items-center gap-2.5 rounded-md px-2 text-sm hover:bg-hover pointer-coarse:h-11"
        >
          <CalendarSearch size={16} aria-hidden className="shrink-0 text-subtle-foreground" />
          <span className="min-w-0 flex-1 truncate">{name || t('meeting', 'Meeting')}</span>
          <span className="tnum text-xs text-subtle-foreground">{participants[0]?.count ?? 0}</span>
        </Link>
      ))}
    </section>
  )
}
