import { comma } from '~/packages/core/languages/comma'
import { useInfiniteQuery } from '@tanstack/react-query'
import { History } from 'lucide-react'
import { leadSourceName } from '~/packages/core/customers/leadSourceName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MarkedText } from '~/shared/ui/MarkedText'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useNow } from '~/shared/ui/useNow'
import { Timeline, type TimelineItem } from '~/shared/ui/Timeline'
import { activityTypeLabel } from './activityTypes'
import { CallRecording } from './CallRecording'
import { recordTimelineQuery } from './recordTimelineQuery'
import { timelineLines, type TimelineLine } from './timelineLines'
import { atOf, linkOf, lookOf, minutesOf, recordingOf, sourceOf } from './timelineSentences'
import { useChangeText, type FieldWords } from './useChangeText'
import { useNames } from './useNames'
import { withWrittenSum } from './withWrittenSum'

type Props = FieldWords & {
  /** As the schema calls it in `recorded`: "deal". */
  kind: string
  recordId: string
}

/** What happened with a record: what members changed, and with customers calls, mails and visits. */
export function RecordTimeline({ kind, recordId, ...words }: Props) {
  const { t, i18n } = useTranslation()
  const query = useInfiniteQuery(recordTimelineQuery(kind, recordId))
  const lines = timelineLines(query.data?.pages.flat() ?? [])
  // To the minute: what has just happened is no longer to come.
  const soon = useNow().getTime() + 60_000
  const coming = lines.filter((line) => Date.parse(line.happened_at) > soon)
  const nameOf = useNames(lines)
  const { timeline } = useAllFeatures()
  const changeText = useChangeText(words)
  const list = new Intl.ListFormat(i18n.language, { type: 'unit' })

  const itemOf = (line: TimelineLine): TimelineItem => {
    const { icon, tone, sentence } = lookOf(line, recordId, timeline)
    const minutes = minutesOf(line)
    const recording = recordingOf(line)
    const link = linkOf(line)
    const values = {
      who: nameOf(line.actor_id),
      contact: line.contact_name || t('crm:timeline.theContact', 'the contact'),
      subject: (line.record?.name ?? line.title) || t('crm:timeline.untitled', 'without a title'),
      title: line.title,
      number: Number(line.title).toLocaleString(i18n.language),
      label: activityTypeLabel(line.activity_type, t),
      record: line.record?.name,
      source: leadSourceName(sourceOf(line), t),
      changes: list.format(line.changes.map(changeText)),
    }
    const words = <MarkedText text={t(sentence.key, sentence.english)} values={values} marks={{ b: <b /> }} />
    return {
      id: line.id,
      at: atOf(line),
      icon,
      tone,
      sentence: (
        <>
          {link ? (
            <TextLink isPlain to={link}>
              {words}
            </TextLink>
          ) : (
            words
          )}
          {minutes !== undefined && comma() + t('common:minutes', '{{count}} min', { count: minutes })}
        </>
      ),
      text: (line.source === 'activity' || line.activity_type.startsWith('proposal_')) &&
        (line.description || recording) && (
          <>
            {line.description && withWrittenSum(line.description, i18n.language)}
            {recording && <CallRecording recording={recording} />}
            <span className="mt-2 block empty:hidden">
              <FeatureParts place={`timeline ${line.activity_type}`} recordId={line.id} isQuiet />
            </span>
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
            {coming.length > 0 && (
              <section className="mb-4 rounded-md border bg-card px-4 pt-2">
                <h2 className="heading text-base">{t('crm:timeline.coming', 'Still to come')}</h2>
                <Timeline items={coming.toReversed().map(itemOf)} />
              </section>
            )}
            <Timeline items={lines.slice(coming.length).map(itemOf)} />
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
