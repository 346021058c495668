/*
 * Turns a waiting import into a stored draft and redirects to the editor. The component runs
 * takeImport as a query keyed by the address's parameters, and shows either the opening screen or
 * an error with a retry button until an address comes back. The film is handed over through the
 * shared pendingImportProject, which is read after the recording import and emptied at the end.
 */
import { useQuery } from '@tanstack/react-query'
import { Navigate, useSearchParams } from 'react-router'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import type { TrackNames } from '~/modules/videos/model/addCommands'
import { useTrackNames } from '~/modules/videos/screen/useTrackNames'
import { importRecordingFromQuery } from '~/modules/videos/services/importRecordingFromQuery'
import { pendingImportProject } from '~/modules/videos/services/pendingImportProject'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { failureText } from '~/shared/notices/showFailure'
import { ErrorState } from '~/shared/ui/ErrorState'
import { beginFilm } from './beginFilm'

/** Takes over the film that another module has handed on, or the recording that the address names. */
async function takeImport(query: string, names: TrackNames): Promise<string> {
  // What the address names counts, whatever could not be taken over before.
  await importRecordingFromQuery(query)
  // Read only after the await, so that a film set during the import is seen.
  const film = pendingImportProject.current
  if (!film) return '/create/video-editor/editor'
  const tracks = film.tracks.map((track) => ({ ...track, name: names[track.type] }))
  const address = await beginFilm({ ...film, tracks })
  // Emptied only once the draft is written: if beginFilm throws, the film is still there for the
  // retry.
  pendingImportProject.current = undefined
  return address
}

export function ImportedFilm() {
  const { t } = useTranslation('videos')
  const names = useTrackNames()
  const [search] = useSearchParams()
  const query = search.toString()
  // Each run that finds a film begins a new project, so the result is never treated as stale and
  // failures are not retried automatically. The network mode lets it start even offline.
  const begun = useQuery({
    queryKey: ['imported-film', query],
    queryFn: () => takeImport(query, names),
    networkMode: 'always',
    staleTime: 'static',
    gcTime: 0,
    retry: false,
  })
  if (begun.data) return <Navigate to={begun.data} replace />
  return (
    <OpeningEditor>
      {begun.isError && (
        <ErrorState
          title={t('import.notOpened', 'The recording could not be opened')}
          text={failureText(begun.error)}
          onRetry={() => void begun.refetch()}
        />
      )}
    </OpeningEditor>
  )
}
