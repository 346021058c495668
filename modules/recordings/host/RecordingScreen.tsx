import { useQuery } from '@tanstack/react-query'
import { Clapperboard, Link2, Scissors } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useNavigate, useParams, useSearchParams } from 'react-router'
import { RenameDialog } from '~/modules/create/services/projects/RenameDialog'
import { FilmLayout } from '~/modules/recordings/services/film/FilmLayout'
import { FilmPlayer } from '~/modules/recordings/services/film/FilmPlayer'
import { Highlights } from '~/modules/recordings/services/film/Highlights'
import type { Recording } from '~/modules/recordings/services/recordings'
import { recordingQuery, useRecordingChanges } from '~/modules/recordings/services/recordingsData'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { backendClient } from '~/packages/db/backendClient'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { Person } from '~/shared/people/Person'
import { createPlayer, type Player } from '~/shared/recording/player'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { AiStatusBadge } from './AiStatusBadge'
import { fetchRecordingBlob, filmAddress } from './filmFile'
import { MemberComments } from './MemberComments'
import { useMemberComments } from './useMemberComments'
import { RecordingAiActionsMenu } from './RecordingAiActionsMenu'
import { ShareFilmDialog } from './ShareFilmDialog'
import { useAiActions } from './useAiActions'
import { WrittenParts } from './WrittenParts'

/** One film, with all that was made of it and said about it. */
export function RecordingScreen() {
  const { t } = useTranslation('social')
  const { id = '' } = useParams()
  const query = useQuery(recordingQuery(id))
  if (query.data) return <OpenedRecording key={id} recording={query.data} />
  return (
    <Page title={t('recording', 'Recording')} path={<BackToList href="/create/social/recordings" />}>
      <QueryView query={query} errorTitle={t('recordingNotLoaded', 'The recording could not be loaded')}>
        {() => (
          <EmptyState
            icon={Clapperboard}
            title={t('recordingGone', 'This recording can’t be found')}
            text={t('recordingGoneText', 'It may have been deleted, or only its author can see it.')}
          />
        )}
      </QueryView>
    </Page>
  )
}

/** Starts where a link says, as one from Catch Up does. */
function useLinkedMoment(player: Player) {
  const [params] = useSearchParams()
  const at = Number(params.get('t') ?? Number.NaN)
  useEffect(() => {
    if (Number.isFinite(at)) player.seek(at, false)
  }, [player, at])
}

function OpenedRecording({ recording }: { recording: Recording }) {
  const { t } = useTranslation('social')
  const navigate = useNavigate()
  const userId = useUserId()
  const { isAdminOrOwner, canAccess } = useModuleAccess()
  const canEdit = canAccess('create', 'contribute') && (recording.creator_id === userId || isAdminOrOwner)
  const [player] = useState(createPlayer)
  const [isSharing, setSharing] = useState(false)
  const [isRenaming, setRenaming] = useState(false)
  const { askToDelete, change } = useRecordingChanges()
  const ai = useAiActions(recording, canEdit)
  const talk = useMemberComments(recording)
  const files = [recording.storage_path, recording.poster_url].flatMap((name) => name ?? [])
  const { getUrl } = useBatchSignedUrls(files, 'recordings')
  useLinkedMoment(player)
  const countPlay = () => void backendClient.rpc('count_film_play', { p_recording_id: recording.id }).then()
  const remove = async () => {
    if (await askToDelete(recording)) void navigate('/create/social/recordings')
  }
  const edit = async () => {
    const src = await filmAddress(recording, 3600)
    const query = new URLSearchParams({ import: 'true', src: src ?? '', title: recording.title })
    if (src) void navigate(`/create/video-editor?${query}`)
  }
  const download = async () => {
    const film = await fetchRecordingBlob(recording)
    const ending = recording.storage_path?.split('.').at(-1) ?? (film.type === 'video/webm' ? 'webm' : 'mp4')
    await saveBlobToDevice(film, `${recording.title}.${ending}`)
  }
  const clips = recording.clips ?? []
  const src = (recording.storage_path ? getUrl(recording.storage_path) : null) ?? recording.url
  return (
    <Page
      title={recording.title}
      ground="sheet"
      scrolls={false}
      path={<BackToList href="/create/social/recordings" />}
      beside={<AiStatusBadge recording={recording} />}
      actions={
        <>
          {ai.isOffered && <RecordingAiActionsMenu onAction={ai.start} busyAction={ai.busy} />}
          <MoreMenu
            entries={[
              { label: t('downloadFilm', 'Download video'), onSelect: () => void download() },
              canEdit && { label: t('rename', 'Rename'), onSelect: () => setRenaming(true) },
              canEdit && { label: t('delete', 'Delete'), danger: true, onSelect: () => void remove() },
            ]}
          />
          {canAccess('create', 'contribute') && (
            <Button icon={Scissors} loading={false} onClick={edit}>
              {t('editFilm', 'Edit video')}
            </Button>
          )}
          {canEdit && (
            <Button variant="primary" icon={Link2} onClick={() => setSharing(true)}>
              {t('share', 'Share')}
            </Button>
          )}
        </>
      }
    >
      <FilmLayout
        film={
          <>
            <p className="flex flex-wrap items-center gap-x-2 pb-3 text-sm text-muted-foreground">
              <Person id={recording.creator_id} />
              <Day value={recording.created_at} />
              <span className="tnum">
                {t('views', {
                  count: recording.view_count,
                  defaultValue_one: '{{count}} view',
                  defaultValue_other: '{{count}} views',
                })}
              </span>
            </p>
            <FilmPlayer
              player={player}
              src={src}
              poster={recording.poster_url && getUrl(recording.poster_url)}
              seconds={recording.duration_seconds}
              clips={clips}
              comments={talk.comments}
              onPlay={countPlay}
            />
          </>
        }
        comments={<MemberComments talk={talk} player={player} isOwner={recording.creator_id === userId} />}
      >
        <Highlights clips={clips} player={player} src={src} />
        <WrittenParts recording={recording} player={player} ai={ai} canEdit={canEdit} />
      </FilmLayout>
      {isRenaming && (
        <RenameDialog
          title={t('renameRecording', 'Rename recording')}
          name={recording.title}
          onRename={(title) => change.mutate({ id: recording.id, title })}
          onClose={() => setRenaming(false)}
        />
      )}
      {isSharing && <ShareFilmDialog recording={recording} onClose={() => setSharing(false)} />}
    </Page>
  )
}
