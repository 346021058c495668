/*
 * Calls the backend for the film of a template and then redirects to the editor under the same id.
 * OpeningEditor is shown until the answer comes, and holds an error with a retry button if the
 * call fails.
 */
import { useQuery } from '@tanstack/react-query'
import { Navigate, useSearchParams } from 'react-router'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { failureText } from '~/shared/notices/showFailure'
import { ErrorState } from '~/shared/ui/ErrorState'

/** A template is edited as a film with the same id, which is made when it is first opened. */
export function EditedFilmTemplate({ id }: { id: string }) {
  const { t } = useTranslation('videos')
  const [search] = useSearchParams()
  const made = useQuery({
    queryKey: ['film-of-template', id],
    // The call is not repeated by itself after a failure, only by the button. With gcTime 0 its
    // answer is dropped on leaving, so a later opening calls again.
    queryFn: () => callFunction('save-template', { id }),
    gcTime: 0,
    retry: false,
  })
  // A panel named in the address is carried over to the editor.
  const panel = search.get('panel')
  if (made.data)
    return <Navigate to={`/create/video-editor/editor?design=${id}${panel ? `&panel=${panel}` : ''}`} replace />
  return (
    <OpeningEditor>
      {made.isError && (
        <ErrorState
          title={t('templates.failedToOpenTemplate', 'Failed to open template')}
          text={failureText(made.error)}
          onRetry={() => void made.refetch()}
        />
      )}
    </OpeningEditor>
  )
}
