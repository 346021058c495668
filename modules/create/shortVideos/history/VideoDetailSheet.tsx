import { useQuery } from '@tanstack/react-query'
import { Clapperboard, Copy, Download, ExternalLink, Images, Sparkles, Trash2, Video } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { DeviceFilmPlayer, StoredFilmPlayer } from '~/modules/create/shortVideos/film/FilmPlayer'
import { useFilm } from '~/modules/create/shortVideos/film/useFilm'
import { PostPictures } from '~/modules/create/shortVideos/pictures/PostPictures'
import { picturesOf } from '~/modules/create/shortVideos/pictures/pictureDraft'
import { asContentType, type ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { postQuery } from '~/modules/create/shortVideos/postsData'
import { useRecordPost } from '~/modules/create/shortVideos/useRecordPost'
import { usePostInView } from '~/modules/create/shortVideos/usePostInView'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import type { HistoryPost } from './history'
import { useHistoryActions, useRemoval } from './useHistoryActions'

type Props = { post: HistoryPost; onClose: () => void }

/** One post out of the history, beside the list: its film or pictures, its caption, and how to go on with it. */
export function VideoDetailSheet({ post, onClose }: Props) {
  const { t } = useTranslation('glinto')
  const isOnline = useOnline()
  const query = useQuery(postQuery(post.id))
  const { remove, isRemoving } = useRemoval(onClose)
  return (
    <Sheet
      title={post.headline}
      isModal={false}
      onClose={onClose}
      actions={
        <IconButton
          icon={Trash2}
          label={t('common:delete', 'Delete')}
          loading={isRemoving}
          disabled={!isOnline}
          onClick={() => void remove([post])}
        />
      }
    >
      <div className="p-4">
        {!isOnline && !query.data ? (
          <div className="grid gap-3 text-base">
            <p className="whitespace-pre-wrap wrap-anywhere">{post.caption}</p>
            <p className="text-sm text-muted-foreground">
              {t('history.offline', 'Script, video and images are here again once you are online.')}
            </p>
          </div>
        ) : (
          <QueryView query={query} errorTitle={t('post.notLoaded', 'Could not load the script. Please try again.')}>
            {(whole) =>
              whole ? (
                <Detail key={whole.id} post={whole} isOnline={isOnline} />
              ) : (
                <EmptyState size="panel" title={t('post.gone', 'This post no longer exists')} />
              )
            }
          </QueryView>
        )}
      </div>
    </Sheet>
  )
}

function Detail({ post, isOnline }: { post: ContentSuggestion; isOnline: boolean }) {
  const { t } = useTranslation('glinto')
  const film = useFilm(post)
  const actions = useHistoryActions(post, film)
  const { open, record, showFilm, makePictures } = usePostInView()
  const recording = useRecordPost()
  const pictures = picturesOf(post.picture_data)
  const isVideo = asContentType(post.content_type) === 'video'
  const label = t('preview.film', 'Video of this post')
  return (
    <article className="grid gap-5">
      {film.film ? (
        <DeviceFilmPlayer film={film.film} label={label} size="small" />
      ) : film.src ? (
        <StoredFilmPlayer src={film.src} poster={film.poster} label={label} size="small" />
      ) : (
        <PostPictures names={pictures} />
      )}
      <div className="flex flex-wrap gap-2">
        {film.hasFilm && post.status !== 'shared' ? (
          <Button variant="primary" icon={Clapperboard} onClick={() => showFilm(post.id)}>
            {t('history.goOn', 'Continue')}
          </Button>
        ) : !isVideo || (pictures.length > 0 && !film.hasFilm) ? (
          <Button variant="primary" icon={Images} disabled={!isOnline} onClick={() => makePictures(post.id)}>
            {pictures.length > 0 && post.status !== 'shared'
              ? t('history.goOn', 'Continue')
              : t('pictures.make', 'Make images')}
          </Button>
        ) : null}
        {isVideo && (
          <Button
            icon={Video}
            loading={recording.isWriting}
            disabled={!isOnline}
            onClick={() => (post.script_content ? record(post.id) : recording.start(post))}
          >
            {film.hasFilm ? t('recorder.newTake', 'Record again') : t('recorder.record', 'Record')}
          </Button>
        )}
        {film.hasFilm && (
          <Button icon={Download} loading={false} disabled={!isOnline && !film.film} onClick={actions.saveVideo}>
            {t('history.saveVideo', 'Save video')}
          </Button>
        )}
        <Button icon={ExternalLink} onClick={() => open(post.id)}>
          {t('history.open', 'Open post')}
        </Button>
      </div>
      <section aria-labelledby="history-caption" className="grid gap-2 border-t pt-4">
        <h3 id="history-caption" className="text-sm font-semibold">
          {t('post.caption', 'Caption')}
        </h3>
        <p className="text-base whitespace-pre-wrap wrap-anywhere">{actions.caption}</p>
        <div className="flex flex-wrap gap-2">
          <Button size="sm" icon={Copy} onClick={() => void actions.copyCaption()}>
            {t('copyCaption', 'Copy caption')}
          </Button>
          <Button
            size="sm"
            icon={Sparkles}
            loading={actions.isWriting}
            disabled={!isOnline}
            onClick={actions.writeCaption}
          >
            {t('history.writeCaption', 'Write a caption from the script')}
          </Button>
        </div>
      </section>
    </article>
  )
}
