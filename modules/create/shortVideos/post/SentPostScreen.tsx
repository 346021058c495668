import { queryOptions, useMutation, useQuery } from '@tanstack/react-query'
import { ArrowUpRight, CircleCheck, Download } from 'lucide-react'
import { useParams } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { Button, buttonVariants } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { wholeCaption } from '~/modules/create/shortVideos/posts'
import { showXpGain, useGamification } from '~/modules/create/shortVideos/progress/useGamification'
import { CopyButton } from './CopyButton'

/** Where people paste a post. They take no words by their address. */
const networks = {
  Instagram: 'https://www.instagram.com/',
  TikTok: 'https://www.tiktok.com/upload',
  LinkedIn: 'https://www.linkedin.com/feed/?shareActive=true',
  Facebook: 'https://www.facebook.com/',
}

const sentPostQuery = (id: string) =>
  queryOptions({
    queryKey: ['glinto-distributions', id],
    queryFn: async ({ signal }) => {
      const post = backendClient.from('glinto_distributions').select().eq('id', id)
      return (await post.abortSignal(signal).maybeSingle().throwOnError()).data
    },
  })

/** A post that an administrator asks the team to share. Each colleague may open it, whatever else they may do. */
export function SentPostScreen() {
  const { t } = useTranslation('glinto')
  const { id = '' } = useParams()
  const userId = useUserId()
  const query = useQuery(sentPostQuery(id))
  const { refreshData } = useGamification()
  const share = useMutation({
    mutationFn: async () => (await backendClient.rpc('share_glinto_distribution', { p_id: id }).throwOnError()).data,
    meta: { failureTitle: t('sent.failed', 'It could not be noted that you shared it') },
    onSuccess: async (counted) => {
      showXpGain(counted[0])
      await Promise.all([refreshData(), query.refetch()])
    },
  })
  return (
    <Page title={t('sent.title', 'Share this post')}>
      <QueryView query={query}>
        {(post) =>
          post ? (
            <div className="mx-auto grid max-w-read gap-5 py-5">
              <h2 className="heading text-xl wrap-anywhere">{post.headline}</h2>
              {post.media_url && (
                <img src={resolveMediaSrc(post.media_url)} alt="" className="max-h-120 max-w-full rounded-lg" />
              )}
              <p className="rounded-md border bg-card p-4 text-base whitespace-pre-wrap wrap-anywhere">
                {wholeCaption(post) || post.headline}
              </p>
              <div className="flex flex-wrap items-center gap-2">
                <CopyButton text={wholeCaption(post) || post.headline} />
                {post.media_url && (
                  <a
                    href={resolveMediaSrc(post.media_url)}
                    download
                    className={classes(
                      'touch-target relative inline-flex h-7 items-center gap-1.5 rounded-md px-2.5 text-sm font-medium',
                      buttonVariants.secondary,
                    )}
                  >
                    <Download size={14} aria-hidden />
                    {t('sent.picture', 'Download picture')}
                  </a>
                )}
                {post.shared_by.includes(userId) ? (
                  <span className="inline-flex items-center gap-1.5 text-sm text-green-text">
                    <CircleCheck size={16} aria-hidden />
                    {t('sent.done', 'You have shared it')}
                  </span>
                ) : (
                  post.recipient_ids.includes(userId) && (
                    <Button size="sm" icon={CircleCheck} loading={share.isPending} onClick={() => share.mutate()}>
                      {t('post.markShared', 'I have shared it')}
                    </Button>
                  )
                )}
              </div>
              <div className="grid gap-2 text-sm text-muted-foreground">
                <p>{t('sent.how', 'Copy the caption, open your network and paste it there')}</p>
                <ul className="flex flex-wrap gap-2">
                  {Object.entries(networks).map(([name, href]) => (
                    <li key={name}>
                      <a
                        href={href}
                        target="_blank"
                        rel="noopener noreferrer"
                        className={classes(
                          'touch-target relative inline-flex h-8 items-center gap-1.5 rounded-md px-3 font-medium',
                          buttonVariants.secondary,
                        )}
                      >
                        {name}
                        <ArrowUpRight size={14} aria-hidden />
                      </a>
                    </li>
                  ))}
                </ul>
              </div>
            </div>
          ) : (
            <EmptyState title={t('post.gone', 'This post is not there any more')} />
          )
        }
      </QueryView>
    </Page>
  )
}
