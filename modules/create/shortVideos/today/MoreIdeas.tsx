import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Sheet } from '~/shared/ui/Sheet'
import { useToday } from '~/shared/ui/useToday'
import { contentTypes, sourceOf, type ContentType } from '~/modules/create/shortVideos/posts'
import { fetchSuggestionsBySource, trendsQuery, type TrendItem } from '~/modules/create/shortVideos/postsData'
import { usePostInView } from '~/modules/create/shortVideos/usePostInView'
import { useScriptWriting } from '~/modules/create/shortVideos/useScriptWriting'
import { fallbackTrends } from './fallbackTrends'
import { SuggestionCard } from './SuggestionCard'

const eventTypes = { news: 'trending', trend: 'trending', holiday: 'holiday' } as const

type Props = { kind: 'local' | 'trends'; onClose: () => void }

/** Ideas of the place, or what people talk about now. */
export function MoreIdeas({ kind, onClose }: Props) {
  const { t } = useTranslation('glinto')
  const title = kind === 'local' ? t('today.local', 'Local ideas') : t('today.trends', 'Trends')
  return (
    <Sheet title={title} onClose={onClose}>
      <div className="grid gap-3 p-4">{kind === 'local' ? <LocalIdeas /> : <Trends />}</div>
    </Sheet>
  )
}

function LocalIdeas() {
  const { t } = useTranslation('glinto')
  const userId = useUserId()
  const { open } = usePostInView()
  const query = useQuery({
    queryKey: ['glinto-posts', 'local', userId],
    queryFn: async () => {
      const [local, holidays] = await Promise.all([
        fetchSuggestionsBySource(userId, ['local'], 10),
        fetchSuggestionsBySource(userId, ['holiday'], 5),
      ])
      return [...local, ...holidays]
    },
  })
  return (
    <QueryView query={query} size="panel" empty={<Trends badge={t('source.local', 'Local')} most={5} />}>
      {(posts) =>
        posts.map((post) => {
          const { label, tone } = sourceOf(post.source_type)
          return (
            <SuggestionCard
              key={post.id}
              badge={t(label.key, label.english)}
              tone={tone}
              variant={post.source_type}
              title={post.headline}
              subtitle={post.why_it_matters ?? ''}
              onClick={() => open(post.id)}
            />
          )
        })
      }
    </QueryView>
  )
}

function Trends({ badge, most }: { badge?: string; most?: number }) {
  const { t } = useTranslation('glinto')
  const today = useToday()
  const query = useQuery(trendsQuery(useUserId()))
  const write = useScriptWriting()
  const [contentType, setContentType] = useState<ContentType>('video')
  const names: Record<TrendItem['type'], string> = {
    news: t('trend.news', 'News'),
    trend: t('source.trending', 'Trending'),
    holiday: t('source.holiday', 'Holiday'),
  }
  const lasting = fallbackTrends.map(({ title, description, contentAngle }): TrendItem => ({
    type: 'trend',
    title: t(title.key, title.english),
    description: t(description.key, description.english),
    contentAngle: t(contentAngle.key, contentAngle.english),
  }))
  return (
    <QueryView
      // Without an answer there are subjects that fit at any time.
      query={query.isError && !query.data ? { ...query, data: lasting } : query}
      size="panel"
      empty={<EmptyState size="panel" title={t('trend.none', 'Nothing new right now')} />}
    >
      {(trends) => (
        <>
          <SegmentedRadioGroup
            label={t('trend.make', 'Write it as')}
            options={contentTypes.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
            value={contentType}
            disabled={write.isPending}
            onChange={setContentType}
          />
          {trends.slice(0, most).map(({ type, title, description, contentAngle }) => (
            <SuggestionCard
              key={title}
              badge={badge ?? names[type]}
              tone={badge ? 'teal' : type === 'holiday' ? 'pink' : 'orange'}
              variant={badge ? 'local' : type === 'holiday' ? 'holiday' : 'trending'}
              title={title}
              subtitle={`${description}. ${contentAngle}.`}
              disabled={write.isPending}
              onClick={() =>
                write.mutate({
                  eventType: eventTypes[type],
                  eventTitle: title,
                  eventDescription: `${description}\n\nContent angle: ${contentAngle}`,
                  contentType,
                  scheduledDate: today,
                })
              }
            />
          ))}
        </>
      )}
    </QueryView>
  )
}
