import { useQuery } from '@tanstack/react-query'
import { sheetQuery } from '~/modules/people/time/timeData'
import { useLength } from '~/modules/people/time/useLength'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PartProps } from '~/shared/nav/feature'
import { Person } from '~/shared/people/Person'
import { dateOf } from '~/shared/ui/days'
import { SheetEntries } from './SheetEntries'

/** Beside the approval of hours: whose they are, how many, and on which days. */
export function AskedHours({ recordId }: PartProps) {
  const { i18n } = useTranslation('time')
  const length = useLength()
  const { data: [sheet] = [] } = useQuery(sheetQuery(recordId))
  if (!sheet) return null
  const week = new Intl.DateTimeFormat(i18n.language, { month: 'short', day: 'numeric' })
  return (
    <section className="grid gap-3 rounded-md bg-muted px-3 py-2.5 text-sm">
      <div className="flex items-center gap-3">
        <span className="min-w-0 truncate font-medium">
          <Person id={sheet.user_id} />
        </span>
        <span className="min-w-0 flex-1 truncate text-muted-foreground">
          {week.formatRange(dateOf(sheet.period_start), dateOf(sheet.period_end))}
        </span>
        <span className="tnum font-medium">{length(sheet.total_seconds)}</span>
      </div>
      <SheetEntries sheet={sheet} />
    </section>
  )
}
