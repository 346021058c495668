import { useInfiniteQuery } from '@tanstack/react-query'
import { History } from 'lucide-react'
import { Trans, useTranslation } from 'react-i18next'
import { activityTypeLabel } from '~/modules/growth/services/activityTypes'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Timeline, type TimelineItem } from '~/shared/ui/Timeline'
import { CallRecording } from './CallRecording'
import { recordTimelineQuery } from './historyData'
import { timelineLines, type TimelineLine } from './timelineLines'
import { lookOf, minutesOf, recordingOf } from './timelineSentences'
import { useChangeText } from './useChangeText'
import { useNames } from './useNames'

type Props = {
  recordId: string
  /** Of the deal, for its earlier values. */
  currency?: string | null
}

/** What happened with a contact, company or deal: what members changed, and calls, mails and visits. */
export function RecordTimeline({ recordId, currency }: Props) {
  const { t, i18n } = useTranslation()
  const query = useInfiniteQuery(recordTimelineQuery(recordId))
  const lines = timelineLines(query.data?.pages.flat() ?? [])
  const names = useNames(lines)
  const changeText = useChangeText(currency)
  const list = new Intl.ListFormat(i18n.language, { type: 'unit' })

  const itemOf = (line: TimelineLine): TimelineItem => {
    const { icon, tone, sentence } = lookOf(line, recordId)
    const minutes = minutesOf(line)
    const recording = recordingOf(line)
    const values = {
      who: names.member(line.actor_id),
      contact: names.contact(line.contact_id),
      subject: line.title,
      title: line.title,
      label: activityTypeLabel(line.activity_type, t),
      record: line.record?.name,
      changes: list.format(line.changes.map(changeText)),
    }
    return {
      id: line.id,
      at: line.happened_at,
      icon,
      tone,
      sentence: (
        <>
          <Trans t={t} i18nKey={sentence.key} defaults={sentence.english} values={values} components={{ b: <b /> }} />
          {minutes !== undefined && `, ${t('common:minutes', '{{count}} min', { count: minutes })}`}
        </>
      ),
      text: line.source === 'activity' && (line.description || recording) && (
        <>
          {line.description}
          {recording && <CallRecording recording={recording} />}
        </>
      ),
    }
  }

  return (
    <QueryView
      query={query}
      errorTitle={t('crm:timeline.failed', 'The history could not be loaded')}
      skeleton={<Skeleton rows={5} />}
    >
      {() =>
        lines.length === 0 ? (
          <EmptyState icon={History} size="panel" title={t('crm:timeline.empty', 'Nothing has happened yet')} />
        ) : (
          <>
            <Timeline items={lines.map(itemOf)} />
            {query.hasNextPage && (
              <Button size="sm" loading={query.isFetchingNextPage} onClick={() => void query.fetchNextPage()}>
                {t('crm:timeline.earlier', 'Show earlier')}
              </Button>
            )}
          </>
        )
      }
    </QueryView>
  )
}
