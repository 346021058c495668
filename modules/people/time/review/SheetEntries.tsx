import { useQuery } from '@tanstack/react-query'
import { ownEntriesQuery, type Timesheet } from '~/modules/people/time/timeData'
import { clockOf } from '~/modules/people/time/typedTimes'
import { useLength } from '~/modules/people/time/useLength'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { QueryView } from '~/shared/ui/QueryView'

/** What stands in a handed-in week as it is now. */
export function SheetEntries({ sheet }: { sheet: Timesheet }) {
  const { t, i18n } = useTranslation('time')
  const length = useLength()
  const query = useQuery(ownEntriesQuery(sheet.workspace_id, sheet.user_id, sheet.period_start, sheet.period_end))
  return (
    <QueryView
      query={query}
      size="panel"
      empty={<p className="text-sm text-muted-foreground">{t('noEntries', 'There are no entries in this week')}</p>}
    >
      {(entries) => (
        <ul className="grid gap-1 text-sm">
          {entries.map(({ id, start_time, end_time, description, project, site, is_elsewhere, duration_seconds }) => (
            <li key={id} className="flex gap-3">
              <span className="tnum w-36 shrink-0 text-muted-foreground">
                {new Date(start_time).toLocaleDateString(i18n.language, { weekday: 'short' })} {clockOf(start_time)}–
                {clockOf(end_time ?? start_time)}
              </span>
              <span className="min-w-0 flex-1 truncate">
                {[description, project?.name, site?.name ?? (is_elsewhere && t('elsewhere', 'Elsewhere'))]
                  .filter(Boolean)
                  .join(' · ')}
              </span>
              <span className="tnum">{length(duration_seconds ?? 0)}</span>
            </li>
          ))}
        </ul>
      )}
    </QueryView>
  )
}
