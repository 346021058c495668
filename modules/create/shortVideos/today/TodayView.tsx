import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Clapperboard, Clock, Flame, Images, MapPin, RefreshCw, TrendingUp, Video } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { Tag } from '~/shared/ui/Tag'
import { useToday } from '~/shared/ui/useToday'
import { useEntries } from '~/modules/create/shortVideos/calendar/useEntries'
import { MonthOfPosts } from '~/modules/create/shortVideos/calendar/MonthOfPosts'
import { invokeGlintoFunction } from '~/modules/create/shortVideos/coachCalls'
import {
  asContentType,
  contentTypes,
  isStillIdea,
  sourceOf,
  type ContentSuggestion,
} from '~/modules/create/shortVideos/posts'
import { SkipDialog } from '~/modules/create/shortVideos/post/SkipDialog'
import { todaysPostsQuery } from '~/modules/create/shortVideos/postsData'
import { ProgressSummary } from '~/modules/create/shortVideos/progress/ProgressContent'
import { shortVideosPath, usePostInView } from '~/modules/create/shortVideos/usePostInView'
import { useRecordPost } from '~/modules/create/shortVideos/useRecordPost'
import { MoreIdeas } from './MoreIdeas'
import { SuggestionCard } from './SuggestionCard'

/** The ideas of the day: one large, three small. */
export function TodayView({ onProgress }: { onProgress: () => void }) {
  const { t } = useTranslation('glinto')
  const day = useToday()
  const { query, isWriting, failed } = useTodaysIdeas(day)
  const { open } = usePostInView()
  const [more, setMore] = useState<'local' | 'trends'>()
  const refresh = useRefreshedIdeas(day, query.data?.length === 0)
  return (
    <div className="flex justify-center gap-10 py-5">
      <div className="w-full max-w-read min-w-0">
        <QueryView
          query={isWriting ? { ...query, data: undefined, isPending: true } : query}
          skeleton={<IdeasSkeleton />}
          errorTitle={t('today.notLoaded', 'Today’s ideas could not be loaded')}
          empty={
            failed ? (
              <ErrorState title={t('today.notLoaded', 'Today’s ideas could not be loaded')} onRetry={failed.retry} />
            ) : (
              <EmptyState
                title={t('today.none', 'No ideas left for today')}
                text={t('today.noneText', 'Ask for fresh ones, or write down one of your own')}
              />
            )
          }
        >
          {(posts) => {
            const [first, ...others] = posts
            return (
              <div className="grid gap-3">
                {first && <LargeIdea post={first} onOpen={() => open(first.id)} />}
                <div className="grid gap-3 sm:grid-cols-3">
                  {others.map((post) => (
                    <SmallIdea key={post.id} post={post} onOpen={() => open(post.id)} />
                  ))}
                </div>
              </div>
            )
          }}
        </QueryView>
        <div className="mt-5 flex flex-wrap gap-2">
          <Button icon={MapPin} onClick={() => setMore('local')}>
            {t('today.local', 'Local ideas')}
          </Button>
          <Button icon={TrendingUp} onClick={() => setMore('trends')}>
            {t('today.trends', 'Trends')}
          </Button>
          <Button icon={RefreshCw} loading={refresh.isPending} onClick={() => refresh.mutate()}>
            {t('today.refresh', 'Fresh ideas')}
          </Button>
          <span className="xl:hidden">
            <Button icon={Flame} onClick={onProgress}>
              {t('gamification.yourProgress', 'Your Progress')}
            </Button>
          </span>
        </div>
      </div>
      <Side day={day} onProgress={onProgress} />
      {more && <MoreIdeas kind={more} onClose={() => setMore(undefined)} />}
    </div>
  )
}

/** The ideas of a day. The first look at a new day has them written. */
function useTodaysIdeas(day: string) {
  const [userId, workspace_id] = [useUserId(), useWorkspaceId()]
  const queryClient = useQueryClient()
  const query = useQuery(todaysPostsQuery(userId, day))
  const isMissing = query.data?.some(({ proposed_on }) => proposed_on === day) === false
  const writing = useQuery({
    queryKey: ['glinto-ideas-of-day', userId, day],
    queryFn: async () => {
      const { is_fresh } = await invokeGlintoFunction('generate-background-content', { day, workspace_id })
      await queryClient.invalidateQueries({ queryKey: ['glinto-posts'] })
      return { isAll: is_fresh }
    },
    enabled: isMissing && !query.isFetching,
    retry: false,
    // Once there are no more for the day, asking again brings none either.
    staleTime: ({ state }) => (state.data?.isAll ? 60 * 60_000 : 0),
  })
  return {
    query,
    isWriting: isMissing && writing.isFetching,
    failed: writing.isError && { retry: () => void writing.refetch() },
  }
}

/** On wide windows the month and the progress stand beside the ideas. */
function Side({ day, onProgress }: { day: string; onProgress: () => void }) {
  const { t } = useTranslation('glinto')
  const navigate = useNavigate()
  const [month, setMonth] = useState(day)
  const { entries } = useEntries(month)
  return (
    <aside className="hidden w-72 shrink-0 content-start gap-8 xl:grid">
      <MonthOfPosts
        {...{ month, entries }}
        selected={null}
        onMonth={setMonth}
        onSelect={(chosen) => void navigate(`${shortVideosPath}?tab=calendar&day=${chosen}`)}
      />
      <section aria-label={t('gamification.yourProgress', 'Your Progress')} className="grid gap-3 border-t pt-5">
        <ProgressSummary />
        <div>
          <Button size="sm" onClick={onProgress}>
            {t('gamification.yourProgress', 'Your Progress')}
          </Button>
        </div>
      </section>
    </aside>
  )
}

function useIdeaWords(post: ContentSuggestion) {
  const { t } = useTranslation('glinto')
  const source = sourceOf(post.source_type)
  const type = contentTypes.find(({ value }) => value === asContentType(post.content_type))!
  const minutes = t('post.effort', '{{minutes}} min', { minutes: post.effort_minutes ?? 5 })
  return {
    badge: t(source.label.key, source.label.english),
    tone: source.tone,
    effort: `${minutes} · ${t(type.label.key, type.label.english)}`,
  }
}

function LargeIdea({ post, onOpen }: { post: ContentSuggestion; onOpen: () => void }) {
  const { t } = useTranslation('glinto')
  const { badge, tone, effort } = useIdeaWords(post)
  const [isSkipping, setSkipping] = useState(false)
  const { start, isWriting } = useRecordPost()
  const { showFilm, makePictures } = usePostInView()
  const isVideo = asContentType(post.content_type) === 'video'
  return (
    <article className="rounded-lg border bg-card p-5 sm:p-6">
      <div className="flex items-center gap-2 text-xs text-muted-foreground">
        <Tag color={tone}>{badge}</Tag>
        <Clock size={14} aria-hidden />
        {effort}
      </div>
      <h2 className="heading mt-3 text-2xl wrap-anywhere">{post.headline}</h2>
      {post.why_it_matters && <p className="mt-2 text-base text-muted-foreground">{post.why_it_matters}</p>}
      <div className="mt-5 flex flex-wrap gap-2">
        {post.cloud_video_url ? (
          <Button size="lg" variant="primary" icon={Clapperboard} onClick={() => showFilm(post.id)}>
            {t('preview.open', 'Open video')}
          </Button>
        ) : (
          isVideo && (
            <Button size="lg" variant="primary" icon={Video} loading={isWriting} onClick={() => start(post)}>
              {t('recorder.record', 'Record')}
            </Button>
          )
        )}
        <Button
          size="lg"
          variant={isVideo ? 'secondary' : 'primary'}
          icon={Images}
          onClick={() => makePictures(post.id)}
        >
          {t('pictures.make', 'Make images')}
        </Button>
        <Button size="lg" onClick={onOpen}>
          {t('today.open', 'Make this post')}
        </Button>
        {isStillIdea(post) && (
          <Button size="lg" variant="ghost" onClick={() => setSkipping(true)}>
            {t('skip.skip', 'Skip')}
          </Button>
        )}
      </div>
      {isSkipping && <SkipDialog id={post.id} onClose={() => setSkipping(false)} />}
    </article>
  )
}

function SmallIdea({ post, onOpen }: { post: ContentSuggestion; onOpen: () => void }) {
  const { badge, tone, effort } = useIdeaWords(post)
  const subtitle = [post.why_it_matters, effort].filter(Boolean).join('\n')
  return (
    <SuggestionCard {...{ badge, tone, subtitle }} variant={post.source_type} title={post.headline} onClick={onOpen} />
  )
}

function IdeasSkeleton() {
  const { t } = useTranslation('glinto')
  return (
    <div className="grid animate-skeleton gap-3">
      <output className="sr-only">{t('today.writing', 'Today’s ideas are being written')}</output>
      <div className="grid h-52 content-start gap-4 rounded-lg border p-6">
        <span className="h-2.5 w-24 rounded-full bg-muted" />
        <span className="h-5 w-4/5 rounded-full bg-muted" />
        <span className="h-2.5 w-3/5 rounded-full bg-muted" />
        <span className="mt-4 h-10 w-36 rounded-md bg-muted" />
      </div>
      <div className="grid gap-3 sm:grid-cols-3">
        {['first', 'second', 'third'].map((place) => (
          <div key={place} className="grid h-32 content-start gap-3 rounded-lg border p-4">
            <span className="h-2.5 w-16 rounded-full bg-muted" />
            <span className="h-3 w-4/5 rounded-full bg-muted" />
            <span className="h-2.5 w-3/5 rounded-full bg-muted" />
          </div>
        ))}
      </div>
    </div>
  )
}

/** Asks for ideas in place of those that were used or skipped. */
function useRefreshedIdeas(day: string, hasNone: boolean) {
  const { t } = useTranslation('glinto')
  const queryClient = useQueryClient()
  const workspace_id = useWorkspaceId()
  const id = 'refresh-ideas'
  return useMutation({
    mutationFn: () => {
      showToast({ id, kind: 'info', title: t('refresh.busy', 'Generating fresh ideas...'), duration: 120_000 })
      return invokeGlintoFunction('generate-background-content', { day, workspace_id })
    },
    meta: { tellsFailure: true },
    onSuccess: ({ is_fresh }) => {
      showToast(
        is_fresh
          ? {
              id,
              kind: 'info',
              title: hasNone
                ? t('refresh.none', 'Those were all for today. New ideas come tomorrow.')
                : t('refresh.fresh', 'Content is already fresh!'),
            }
          : { id, title: t('refresh.done', 'New content ideas are being generated!') },
      )
      return queryClient.invalidateQueries({ queryKey: ['glinto-posts'] })
    },
    onError: () => showToast({ id, kind: 'error', title: t('refresh.failed', 'Failed to refresh ideas') }),
  })
}
