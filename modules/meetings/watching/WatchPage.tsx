import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { WebinarPlayback } from '~/packages/core/meetings/webinar'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useNow } from '~/shared/ui/useNow'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { beginsOn } from '~/modules/meetings/services/beginsOn'
import { useInkPage } from '~/modules/meetings/services/useInkPage'
import { StreamView } from './StreamView'
import { useWebinarPlayback } from './useWebinarPlayback'

/** Where people outside watch a webinar. They may come early, and need to do nothing when it begins. */
export function WatchPage({ token: meetingCode }: { token: string }) {
  const { t } = useTranslation('meeting')
  const { data, error, refetch, isFetching } = useWebinarPlayback(meetingCode)
  useInkPage()
  usePageTitle(data?.title ?? t('webinar.name', 'Webinar'))
  return (
    <main className="on-ink flex h-dvh flex-col gap-3 p-4 md:gap-4 md:p-6">
      <header className="flex min-h-8 shrink-0 items-center gap-3">
        {data?.company && <Avatar name={data.company} url={data.logo} size={28} shape="square" />}
        <h1 className="heading min-w-0 truncate text-lg md:text-xl">{data?.title}</h1>
        {data?.status === 'live' && (
          <span className="inline-flex h-6 shrink-0 items-center gap-1.5 rounded-full bg-red-soft px-2.5 text-xs font-medium text-red-text">
            <span className="size-1.5 animate-skeleton rounded-full bg-red" aria-hidden />
            {t('webinar.isLive', 'Live')}
          </span>
        )}
      </header>
      <div className="flex min-h-0 flex-1 items-center justify-center">
        {data?.status === 'live' && data.playbackUrl ? (
          <StreamView url={data.playbackUrl} meetingCode={meetingCode} onStill={refetch} />
        ) : data ? (
          <Waiting webinar={data} />
        ) : error ? (
          <div className="grid justify-items-center gap-4 text-center">
            <p className="heading text-xl">{t('webinar.failed', 'The webinar could not be reached.')}</p>
            <Button loading={isFetching} onClick={() => refetch()}>
              {t('tryAgain', 'Try again')}
            </Button>
          </div>
        ) : (
          <div className="w-full max-w-160">
            <Skeleton size="panel" rows={4} />
          </div>
        )}
      </div>
    </main>
  )
}

function Waiting({ webinar: { status, scheduledAt, company } }: { webinar: WebinarPlayback }) {
  const { t, i18n } = useTranslation('meeting')
  const now = useNow()
  if (status === 'not-found')
    return <p className="heading text-xl">{t('webinar.notFound', 'There is no webinar at this address.')}</p>
  if (status === 'ended') {
    return (
      <div className="grid gap-2 text-center">
        <p className="heading text-2xl">{t('webinar.ended', 'This webinar is over')}</p>
        <p className="text-sm text-muted-foreground">
          {company
            ? t('webinar.thanksOf', '{{company}} thanks you for watching.', { company })
            : t('webinar.thanks', 'Thank you for watching.')}
        </p>
      </div>
    )
  }
  const begin = scheduledAt && new Date(scheduledAt)
  return (
    <output className="grid gap-2 text-center">
      <span className="heading text-2xl">
        {begin && begin > now ? beginsOn(t, i18n.language, begin) : t('webinar.beginsSoon', 'Begins in a moment')}
      </span>
      <span className="text-sm text-muted-foreground">
        {t('webinar.stay', 'Leave this page open. It starts by itself.')}
      </span>
    </output>
  )
}
