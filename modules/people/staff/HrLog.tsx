import { useQuery } from '@tanstack/react-query'
import { History } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject } from '~/packages/db/jsonObject'
import { useChangeText } from '~/shared/records/timeline/useChangeText'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Timeline } from '~/shared/ui/Timeline'
import { writeDay } from '~/shared/ui/days'
import { lookOf } from './hrEvents'
import { hrLogQuery, type HrEvent } from './staffData'

/** What happened in somebody's file, for HR alone. */
export function HrLog({ employeeId }: { employeeId: string }) {
  const { t, i18n } = useTranslation('staff')
  const changeText = useChangeText({})
  const detailsOf = ({ changes, metadata }: HrEvent): string => {
    const { title, start_date, end_date } = jsonObject(metadata)
    if (typeof title === 'string') return title
    if (typeof start_date === 'string' && typeof end_date === 'string') {
      return [...new Set([start_date, end_date])].map((day) => writeDay(day, i18n.language)).join(' – ')
    }
    return Object.entries(jsonObject(changes))
      .map(([field, change]) => {
        const { from, to } = jsonObject(change)
        return changeText({ field, from: from ?? null, to: to ?? null })
      })
      .join('\n')
  }
  return (
    <QueryView
      query={useQuery(hrLogQuery(employeeId))}
      errorTitle={t('log.failed', 'The log could not be loaded')}
      empty={<EmptyState icon={History} size="panel" title={t('log.empty', 'Nothing has happened yet')} />}
    >
      {(events) => (
        <Timeline
          items={events.map((event) => {
            const { label, icon, tone } = lookOf(event.event_type)
            return {
              id: event.id,
              at: event.created_at,
              icon,
              tone,
              sentence: (
                <>
                  <b>{t(label.key, label.english)}</b> {event.actor_name}
                </>
              ),
              text: detailsOf(event) || undefined,
            }
          })}
        />
      )}
    </QueryView>
  )
}
