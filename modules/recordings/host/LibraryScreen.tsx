import { useQuery } from '@tanstack/react-query'
import { Clapperboard, Folder, FolderPlus, Pencil, Trash2, Video } from 'lucide-react'
import { useState } from 'react'
import { Link, useNavigate, useSearchParams } from 'react-router'
import { folderColorClass } from '~/modules/files/services/folders'
import {
  foldersQuery,
  libraryQuery,
  type ListedRecording,
  type RecordingFolder,
  useRecordingChanges,
} from '~/modules/recordings/services/recordingsData'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { clockText } from '~/shared/recording/clockText'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Tabs } from '~/shared/ui/Tabs'
import { AiStatusBadge } from './AiStatusBadge'
import { FolderDialog } from './FolderDialog'

/** What a library holds, in five figures. */
export function RecordingLibraryAnalytics({ recordings }: { recordings: ListedRecording[] }) {
  const { t, i18n } = useTranslation('social')
  const count = (isCounted: (recording: ListedRecording) => unknown) =>
    recordings.filter(isCounted).length.toLocaleString(i18n.language)
  const views = recordings.reduce((sum, { view_count }) => sum + (view_count ?? 0), 0)
  return (
    <div className="mb-4">
      <FigureStrip
        figures={[
          { label: t('cardTotalRecordings', 'Total recordings'), value: count(() => true) },
          { label: t('statTotalViews', 'Total views'), value: views.toLocaleString(i18n.language) },
          { label: t('statTranscribed', 'Transcribed'), value: count(({ has_transcript }) => has_transcript) },
          { label: t('statSummarised', 'Summarised'), value: count(({ summary }) => summary) },
          { label: t('statWithClips', 'With clips'), value: count(({ clips }) => clips?.length) },
        ]}
      />
      <p className="text-xs text-muted-foreground">
        {t(
          'analyticsDesc2',
          'A live snapshot of your library. Per-viewer watch time and drop-off arrive as recordings collect more plays.',
        )}
      </p>
    </div>
  )
}

/** All films that were made to be shown, in the person's folders. */
export function LibraryScreen() {
  const { t } = useTranslation('social')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const [params, setParams] = useSearchParams()
  const { canAccess } = useModuleAccess()
  const canEdit = canAccess('create', 'contribute')
  const recordings = useQuery(libraryQuery(workspaceId))
  const { data: folders = [] } = useQuery(foldersQuery(workspaceId))
  const { askToDeleteFolder } = useRecordingChanges()
  const [edited, setEdited] = useState<RecordingFolder | 'new'>()
  const userId = useUserId()
  const folder = folders.find(({ id }) => id === params.get('folder'))
  const isMine = params.get('folder') === 'mine'
  const open = (id: string) => setParams(id === 'all' ? {} : { folder: id }, { replace: true })
  const remove = async (gone: RecordingFolder) => {
    if (await askToDeleteFolder(gone)) open('all')
  }
  const record = canEdit && (
    <Button variant="primary" icon={Video} onClick={() => void navigate('/create/social/record')}>
      {t('newRecording', 'New Recording')}
    </Button>
  )
  return (
    <Page
      title={t('recordings', 'Recordings')}
      ground="sheet"
      actions={
        <>
          {canEdit && (
            <IconButton icon={FolderPlus} label={t('newFolder', 'New folder')} onClick={() => setEdited('new')} />
          )}
          {record}
        </>
      }
    >
      <QueryView
        query={recordings}
        errorTitle={t('recordingsNotLoaded', 'The recordings could not be loaded')}
        empty={
          <EmptyState
            icon={Clapperboard}
            title={t('noRecordings', 'No recordings yet')}
            text={t('recordingsUse', 'Record a talk or a message once, and send it by its link.')}
            actions={record}
          />
        }
      >
        {(rows) => (
          <>
            <RecordingLibraryAnalytics recordings={rows} />
            {(folders.length > 0 || isMine || rows.some(({ creator_id }) => creator_id !== userId)) && (
              <div className="mb-4 flex items-center gap-2">
                <div className="min-w-0 flex-1">
                  <Tabs
                    label={t('folders', 'Folders')}
                    tabs={[
                      { value: 'all', label: t('allRecordings', 'All'), count: rows.length },
                      {
                        value: 'mine',
                        label: t('myRecordings', 'Mine'),
                        count: rows.filter(({ creator_id }) => creator_id === userId).length,
                      },
                      ...folders.map(({ id, name, color }) => ({
                        value: id,
                        label: name,
                        mark: <Folder size={16} aria-hidden className={folderColorClass(color)} />,
                        count: rows.filter(({ folder_id }) => folder_id === id).length,
                      })),
                    ]}
                    value={folder?.id ?? (isMine ? 'mine' : 'all')}
                    onChange={open}
                  />
                </div>
                {folder && (
                  <MoreMenu
                    name={folder.name}
                    entries={[
                      { label: t('editFolder', 'Edit folder'), icon: Pencil, onSelect: () => setEdited(folder) },
                      { label: t('delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void remove(folder) },
                    ]}
                  />
                )}
              </div>
            )}
            <Films
              films={rows.filter(
                ({ folder_id, creator_id }) =>
                  (!folder || folder_id === folder.id) && (!isMine || creator_id === userId),
              )}
              folders={folders}
              canEdit={canEdit}
            />
          </>
        )}
      </QueryView>
      {edited && <FolderDialog folder={edited === 'new' ? undefined : edited} onClose={() => setEdited(undefined)} />}
    </Page>
  )
}

type FilmsProps = { films: ListedRecording[]; folders: RecordingFolder[]; canEdit: boolean }

function Films({ films, folders, canEdit }: FilmsProps) {
  const { t } = useTranslation('social')
  const userId = useUserId()
  const { change, askToDelete } = useRecordingChanges()
  const { getUrl } = useBatchSignedUrls(
    films.flatMap(({ poster_url }) => poster_url ?? []),
    'recordings',
  )
  if (films.length === 0)
    return <EmptyState icon={Clapperboard} title={t('emptyFolder', 'Nothing in this folder yet')} />
  return (
    <ul className="grid grid-cols-[repeat(auto-fill,minmax(15rem,1fr))] gap-x-4 gap-y-6">
      {films.map((film) => {
        const { id, title, poster_url, duration_seconds, created_at, creator_id } = film
        const picture = poster_url && getUrl(poster_url)
        return (
          <li key={id} className="min-w-0 [contain-intrinsic-size:auto_13rem] [content-visibility:auto]">
            <Link to={`/create/social/r/${id}`} className="block">
              <span className="relative block aspect-video overflow-hidden rounded-lg bg-muted">
                {picture && <img src={picture} alt="" loading="lazy" className="size-full object-cover" />}
                {duration_seconds !== null && (
                  <span className="on-ink tnum absolute end-2 bottom-2 rounded-sm px-1.5 text-xs">
                    {clockText(duration_seconds * 1000)}
                  </span>
                )}
              </span>
              <span className="mt-2 block truncate text-sm font-medium">{title}</span>
            </Link>
            <div className="flex items-center gap-2 text-xs text-muted-foreground">
              <Day value={created_at} />
              <AiStatusBadge recording={film} />
              <span className="flex-1" />
              {canEdit && creator_id === userId && (
                <MoreMenu
                  size="sm"
                  name={title}
                  entries={[
                    folders.length > 0 && {
                      label: t('moveToFolder', 'Move to a folder'),
                      entries: [
                        {
                          label: t('noFolder', 'No folder'),
                          checked: !film.folder_id,
                          onSelect: () => change.mutate({ id, folder_id: null }),
                        },
                        ...folders.map((folder) => ({
                          label: folder.name,
                          checked: film.folder_id === folder.id,
                          onSelect: () => change.mutate({ id, folder_id: folder.id }),
                        })),
                      ],
                    },
                    { label: t('delete', 'Delete'), danger: true, onSelect: () => void askToDelete(film) },
                  ]}
                />
              )}
            </div>
          </li>
        )
      })}
    </ul>
  )
}
