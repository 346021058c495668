/*
 * Turns addresses of the video editor into what they should show. Old start and list addresses are
 * redirected; the editor's own address leads to an import, a template or a film by its id. For a
 * film, a stored one is read, while a newly begun one is built in memory from the size in the
 * address and handed on in the same form.
 */
import { Navigate, useSearchParams } from 'react-router'
import { OpenProject } from '~/modules/create/services/access/OpenProject'
import { projectWithoutRow } from '~/modules/create/services/access/storedProject'
import { useProjectId } from '~/modules/create/services/projects/useProjectId'
import { readFilm } from '~/modules/videos/document/storedFilm'
import { emptyFilm } from '~/modules/videos/model/film'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RouteErrorBoundary } from '~/shared/errors/RouteErrorBoundary'
import { ImportedFilm } from '~/modules/videos/starting/ImportedFilm'
import { EditedFilmTemplate } from '~/modules/videos/starting/EditedFilmTemplate'
import { OpenedFilm } from './OpenedFilm'

/**
 * Anything outside 16 to 8192 gives the usual size. A missing value becomes 0 and "abc" becomes
 * NaN, which fails both comparisons; "1080.4" is rounded to 1080.
 */
const sideOf = (text: string | null, usual: number) => {
  const side = Math.round(Number(text))
  return side >= 16 && side <= 8192 ? side : usual
}

/** Old addresses lead on with all that they say; what they leave open is a film in the usual size. */
export function FilmStart() {
  const [search] = useSearchParams()
  // The address comes last and so wins over the defaults: ?width=1080 leads on with width 1080 and
  // height 1080. Of a parameter that occurs twice, the last one stays.
  const wanted = new URLSearchParams({ mode: 'timeline', width: '1920', height: '1080', ...Object.fromEntries(search) })
  return <Navigate to={`/create/video-editor/editor?${wanted}`} replace />
}

export const FilmList = () => <Navigate to="/create/projects?kind=video" replace />

/** The editor with the film that the address names, or with a new one; also with what something else becomes a film of. */
export function FilmRoute() {
  const [search] = useSearchParams()
  // An import comes before a template if the address names both.
  if (search.get('import') === 'true') return <ImportedFilm />
  const template = search.get('template')
  return template ? <EditedFilmTemplate id={template} /> : <NamedFilm />
}

function NamedFilm() {
  const { t } = useTranslation('videos')
  const [search] = useSearchParams()
  const { id, isBegun } = useProjectId(['design', 'project'])
  const workspaceId = useWorkspaceId()
  const hasTexts = useTextsReady('videos')
  // Waits for the texts, since a new film stores its translated name and would otherwise be begun
  // without them.
  if (!hasTexts) return null
  // A new film needs a workspace to belong to; one that exists already can be opened without.
  if (isBegun && !workspaceId) return <Navigate to="/home" replace />
  const begin = () => {
    const name = t('untitled', 'Untitled video')
    const film = emptyFilm(id, name, sideOf(search.get('width'), 1920), sideOf(search.get('height'), 1080))
    return { project: projectWithoutRow('video', id, workspaceId, name), film, isNew: true }
  }
  // The id as key makes another film start with fresh state, and as resetKey it lets the boundary
  // recover from an error of the film before.
  return (
    <RouteErrorBoundary
      resetKey={id}
      fallbackRoute="/create/projects?kind=video"
      title={t('common:states.error', 'Something went wrong')}
    >
      <OpenProject
        key={id}
        id={id}
        kind="video"
        read={readFilm}
        Opened={OpenedFilm}
        begun={isBegun ? begin : undefined}
        unreadable={t('unreadable', 'This video could not be read. It is still stored, and nothing in it was changed.')}
      />
    </RouteErrorBoundary>
  )
}
