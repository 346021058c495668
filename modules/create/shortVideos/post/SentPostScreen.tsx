import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { CircleCheck, Share2 } from 'lucide-react'
import { useState } from 'react'
import { useParams } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { StoredFilmPlayer } from '~/modules/create/shortVideos/film/FilmPlayer'
import { filmBucket } from '~/modules/create/shortVideos/film/mediaStorage'
import { useFilmToShare } from '~/modules/create/shortVideos/film/useFilmSharing'
import { captionFor, useHashtagSet, wordsFor } from '~/modules/create/shortVideos/sharing/hashtags'
import { SocialShareModal } from '~/modules/create/shortVideos/sharing/SocialShareModal'
import { showXpGain, useGamification } from '~/modules/create/shortVideos/progress/useGamification'
import { CopyButton } from './CopyButton'

const sentPostQuery = (id: string) =>
  queryOptions({
    queryKey: ['glinto-distributions', id],
    queryFn: async ({ signal }) => {
      const post = backendClient.from('glinto_distributions').select().eq('id', id)
      return (await post.abortSignal(signal).maybeSingle().throwOnError()).data
    },
  })

type SentPost = Database['public']['Tables']['glinto_distributions']['Row']

/** A post that an administrator asks the team to share. Each colleague may open it, whatever else they may do. */
export function SentPostScreen() {
  const { t } = useTranslation('glinto')
  const { id = '' } = useParams()
  const query = useQuery(sentPostQuery(id))
  return (
    <Page title={t('sent.title', 'Share this post')}>
      <QueryView query={query}>
        {(post) => (post ? <Sent post={post} /> : <EmptyState title={t('post.gone', 'This post no longer exists')} />)}
      </QueryView>
    </Page>
  )
}

/** The film of the post, else the picture that came with it. */
function useSentMedia({ video_url, thumbnail_url, media_url }: SentPost) {
  const paths = [video_url, thumbnail_url].filter((path) => path !== null)
  const { getUrl } = useBatchSignedUrls(paths, filmBucket)
  const film = video_url ? getUrl(video_url) : null
  const picture = media_url && resolveMediaSrc(media_url)
  const address = film ?? picture
  return {
    film,
    poster: (thumbnail_url && getUrl(thumbnail_url)) ?? undefined,
    picture,
    async read() {
      if (!address) return undefined
      const answer = await fetch(address)
      if (!answer.ok) throw new Error('The post could not be read')
      return answer.blob()
    },
  }
}

function Sent({ post }: { post: SentPost }) {
  const { t } = useTranslation('glinto')
  const userId = useUserId()
  const queryClient = useQueryClient()
  const tags = useHashtagSet()
  const media = useSentMedia(post)
  const sharing = useFilmToShare(media.read)
  const [isWordsOnly, setWordsOnly] = useState(false)
  const { refreshData } = useGamification()
  const share = useMutation({
    mutationFn: async () =>
      (await backendClient.rpc('share_glinto_distribution', { p_id: post.id }).throwOnError()).data,
    meta: { failureTitle: t('sent.failed', 'Your sharing could not be recorded. Try again.') },
    onSuccess: async (counted) => {
      showXpGain(counted[0])
      await Promise.all([refreshData(), queryClient.invalidateQueries({ queryKey: ['glinto-distributions'] })])
    },
  })
  const isDone = post.shared_by.includes(userId)
  const isAsked = post.recipient_ids.includes(userId)
  const caption = captionFor(post, tags) || post.headline
  return (
    <div className="mx-auto grid max-w-read gap-5 py-5">
      <h2 className="heading text-xl wrap-anywhere">{post.headline}</h2>
      {media.film ? (
        <StoredFilmPlayer src={media.film} poster={media.poster} label={t('preview.film', 'Video of this post')} />
      ) : (
        media.picture && <img src={media.picture} alt="" className="max-h-120 max-w-full rounded-lg" />
      )}
      <p className="rounded-md border bg-card p-4 text-base whitespace-pre-wrap wrap-anywhere">{caption}</p>
      <div className="flex flex-wrap items-center gap-2">
        <Button
          variant="primary"
          icon={Share2}
          loading={false}
          onClick={() => (media.film || media.picture ? sharing.open() : setWordsOnly(true))}
        >
          {t('share.title', 'Share')}
        </Button>
        <CopyButton text={caption} />
        {isDone ? (
          <span className="inline-flex items-center gap-1.5 text-sm text-green-text">
            <CircleCheck size={16} aria-hidden />
            {t('sent.done', 'You have shared it')}
          </span>
        ) : (
          isAsked && (
            <Button icon={CircleCheck} loading={share.isPending} onClick={() => share.mutate()}>
              {t('post.markShared', 'I have shared it')}
            </Button>
          )
        )}
      </div>
      {(sharing.film || isWordsOnly) && (
        <SocialShareModal
          media={sharing.film}
          title={post.headline}
          contentType={media.film ? 'video' : 'static'}
          wordsFor={(network) => {
            const words = wordsFor(post, tags, network)
            return { ...words, caption: words.caption || post.headline }
          }}
          onComplete={() => isAsked && !isDone && share.mutate()}
          onClose={() => {
            sharing.close()
            setWordsOnly(false)
          }}
        />
      )}
    </div>
  )
}
