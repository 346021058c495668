import { useState } from 'react'
import { Navigate, useSearchParams } from 'react-router'
import { OpenProject } from '~/modules/create/services/access/OpenProject'
import { filmWithoutRow, type StoredFilm, useStoredFilm } from '~/modules/videos/document/storedFilm'
import { emptyFilm } from '~/modules/videos/model/film'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RouteErrorBoundary } from '~/shared/errors/RouteErrorBoundary'
import { ImportedFilm } from '~/modules/videos/starting/ImportedFilm'
import { EditedFilmTemplate } from '~/modules/videos/starting/EditedFilmTemplate'
import { OpenedFilm } from './OpenedFilm'

const sideOf = (text: string | null, usual: number) => {
  const side = Math.round(Number(text))
  return side >= 16 && side <= 8192 ? side : usual
}

/** Old addresses lead on with all that they say; what they leave open is a film in the usual size. */
export function FilmStart() {
  const [search] = useSearchParams()
  const wanted = new URLSearchParams({ mode: 'timeline', width: '1920', height: '1080', ...Object.fromEntries(search) })
  return <Navigate to={`/create/video-editor/editor?${wanted}`} replace />
}

export const FilmList = () => <Navigate to="/create/projects?kind=video" replace />

/** The editor with the film that the address names, or with a new one; also with what something else becomes a film of. */
export function FilmRoute() {
  const [search] = useSearchParams()
  if (search.get('import') === 'true') return <ImportedFilm />
  const template = search.get('template')
  return template ? <EditedFilmTemplate id={template} /> : <NamedFilm />
}

function NamedFilm() {
  const { t } = useTranslation('videos')
  const [search] = useSearchParams()
  const named = search.get('design') ?? search.get('project')
  const workspaceId = useWorkspaceId()
  const begin = (): { stored: StoredFilm; isNamed: boolean } => {
    const id = crypto.randomUUID()
    const name = t('untitled', 'Untitled video')
    const film = emptyFilm(id, name, sideOf(search.get('width'), 1920), sideOf(search.get('height'), 1080))
    return { stored: { project: filmWithoutRow(id, workspaceId, name, film), film, isNew: true }, isNamed: false }
  }
  const [begun, setBegun] = useState(begin)
  const begunId = begun.stored.project.id
  if (named === begunId && !begun.isNamed) setBegun({ ...begun, isNamed: true })
  // Whoever asks for a new film from here gets another one.
  if (!named && begun.isNamed) setBegun(begin())
  if (!named && !workspaceId) return <Navigate to="/home" replace />
  const id = named ?? begunId
  return (
    <RouteErrorBoundary
      resetKey={id}
      fallbackRoute="/create/projects?kind=video"
      title={t('common:states.error', 'Something went wrong')}
    >
      <FilmScreen key={id} id={id} begun={id === begunId ? begun.stored : undefined} />
    </RouteErrorBoundary>
  )
}

function FilmScreen({ id, begun }: { id: string; begun?: StoredFilm }) {
  const { t } = useTranslation('videos')
  const opened = useStoredFilm(id, begun !== undefined)
  // Once it was saved elsewhere, what began here is read anew like any other.
  const stored = opened.data === undefined ? begun : opened.data
  const isUnreadable = opened.isError && !(opened.error instanceof TypeError)
  return (
    <OpenProject
      id={id}
      opened={opened}
      project={stored && stored.project}
      problem={
        isUnreadable
          ? t('unreadable', 'This film could not be read. It is still stored, and nothing in it was changed.')
          : undefined
      }
      shows={(kind) => kind === 'video'}
    >
      {(place) => stored && <OpenedFilm key={`${id} ${opened.dataUpdatedAt}`} stored={stored} {...place} />}
    </OpenProject>
  )
}
