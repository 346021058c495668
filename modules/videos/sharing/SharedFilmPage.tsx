import { useQuery } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import { useState } from 'react'
import { Said } from '~/modules/create/services/comments/CommentThread'
import type { DesignComment } from '~/modules/create/services/comments/designComment'
import { ReplyForm } from '~/modules/create/services/comments/ReplyForm'
import { callShared, logDownload } from '~/modules/create/services/visitors/sharedDesignData'
import { SignoffButtons } from '~/modules/create/services/visitors/SignoffButtons'
import { useOtherViewers } from '~/modules/create/services/visitors/useOtherViewers'
import { useSharedDesignEngagement } from '~/modules/create/services/visitors/useSharedDesignEngagement'
import { useSharedFeedback } from '~/modules/create/services/visitors/useSharedFeedback'
import { useViewerIdentity } from '~/modules/create/services/visitors/useViewerIdentity'
import { WatchedFilm } from '~/modules/recordings/services/film/WatchedFilm'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { FilmComment } from '~/packages/core/recordings/film'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import type { OpenShare } from '~/shared/sharing/openShare'
import { MadeBy } from '~/shared/sharing/SharedBar'
import { isRefusal, useRefusal } from '~/shared/sharing/useRefusal'
import { Button } from '~/shared/ui/Button'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { FilmNotReady } from './PlayedFilm'

type Props = {
  share: OpenShare
  /** The link was refused after it had opened. */
  onRefused: () => void
}

/** Addresses of files are good for four hours. */
const renewal = 2 * 3600_000

const asFilmComment = ({ id, content, author, createdAt, second }: DesignComment): FilmComment => ({
  id,
  text: content,
  author_name: author.name,
  guest_id: null,
  user_id: author.id,
  avatar_url: author.avatar ?? null,
  emoji: null,
  timestamp_seconds: second ?? null,
  mentioned_user_ids: null,
  reactions: {},
  created_at: createdAt.toISOString(),
})

/** A film as visitors watch it, on any device: they comment on its moments, and approve it or ask for changes. */
export function SharedFilmPage({ share, onRefused }: Props) {
  const { t } = useTranslation('sharing')
  const { design, access, mayComment } = share
  const { name, thumbnail_url: poster } = design
  const film = useQuery({
    queryKey: ['shared-film', access],
    queryFn: () => callShared<{ film_url?: string | null }>('resolve-shared-design-assets', access),
    staleTime: renewal,
  })
  const address = film.data?.film_url ? resolveMediaSrc(film.data.film_url) : null
  const { identity, setGuestName } = useViewerIdentity()
  const feedback = useSharedFeedback(access, identity)
  const { viewers } = useOtherViewers({
    shareLinkId: share.shareLinkId,
    shown: { name: identity.name || t('viewer.guest', 'Guest'), avatar: identity.avatar },
    enabled: film.isSuccess,
    onFeedback: () => void feedback.readAgain(),
  })
  useSharedDesignEngagement({ access, pageId: design.id, enabled: address !== null })
  useRefusal(isRefusal(feedback.refusal) ? feedback.refusal : film.error, onRefused)

  const asksName = identity.isAnonymous && !identity.name
  const say = async (said: Omit<Parameters<typeof feedback.addComment>[0], 'name'>, typed: string) => {
    await feedback.addComment({ ...said, name: typed || identity.name })
    if (typed) setGuestName(typed)
  }
  const save = (href: string) => {
    // Some browsers write no MP4.
    const ending = /\.webm(\?|$)/.test(href) ? 'webm' : 'mp4'
    Object.assign(document.createElement('a'), { href, download: `${name}.${ending}` }).click()
    logDownload(access)
  }
  return (
    <WatchedFilm
      title={name}
      workspace={design.workspace}
      isPublic={share.isDiscoverable}
      about={
        <p className="truncate text-sm text-muted-foreground">
          <MadeBy design={design} />
        </p>
      }
      actions={
        <>
          {share.allowDownload && address && (
            <IconButton
              icon={Download}
              label={t('viewer.downloadFilm', 'Download the video')}
              onClick={() => save(address)}
            />
          )}
          {mayComment && address && (
            <div className="max-md:w-full">
              <SignoffButtons design={design} access={access} identity={identity} onName={setGuestName} />
            </div>
          )}
        </>
      }
      viewers={viewers.length + 1}
      src={address}
      poster={poster ? resolveMediaSrc(poster) : null}
      comments={feedback.comments.map(asFilmComment)}
      talk={
        mayComment || feedback.comments.length > 0
          ? {
              filmId: design.id,
              ownId: identity.id,
              asksName,
              post: mayComment
                ? ({ id, text, emoji, timestamp_seconds }, typed) =>
                    say({ id, content: emoji ? `${text} ${emoji}` : text, at_second: timestamp_seconds }, typed)
                : undefined,
              below: ({ id }) => (
                <Answers
                  id={id}
                  replies={feedback.comments.find((comment) => comment.id === id)?.replies ?? []}
                  asksName={asksName}
                  onSend={
                    mayComment
                      ? (content, typed) => say({ id: crypto.randomUUID(), content, parent_id: id }, typed)
                      : undefined
                  }
                />
              ),
            }
          : undefined
      }
      instead={
        film.isError ? (
          <ErrorState
            title={t('viewer.filmFailed', 'The video could not be loaded')}
            onRetry={() => void film.refetch()}
          />
        ) : (
          film.data && !address && <FilmNotReady />
        )
      }
    />
  )
}

type AnswersProps = {
  /** Of the comment. */
  id: string
  replies: DesignComment[]
  asksName: boolean
  /** Absent where visitors may only watch. */
  onSend?: (content: string, name: string) => Promise<unknown>
}

function Answers({ id, replies, asksName, onSend }: AnswersProps) {
  const { t } = useTranslation('sharing')
  const [isAnswering, setAnswering] = useState(false)
  const label = t('comments.reply', 'Reply')
  return (
    <div className="mt-2 grid gap-3">
      {replies.map((reply) => (
        <Said key={reply.id} comment={reply} />
      ))}
      {onSend &&
        (isAnswering ? (
          <ReplyForm
            label={label}
            draftOf={id}
            asksName={asksName}
            onSend={async (content, name) => {
              await onSend(content, name)
              setAnswering(false)
            }}
          />
        ) : (
          <span className="-ms-2">
            <Button size="xs" variant="ghost" onClick={() => setAnswering(true)}>
              {label}
            </Button>
          </span>
        ))}
    </div>
  )
}
