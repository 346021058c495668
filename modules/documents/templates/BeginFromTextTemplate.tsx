/*
 * Makes a document from a template through a query keyed by the new document's id, then redirects
 * to the editor once the query yields a truthy result. A result of false shows that the template
 * is gone, an error offers another try, and until then only the opening frame stands.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { FileWarning } from 'lucide-react'
import { useState } from 'react'
import { Navigate, useNavigate, useSearchParams } from 'react-router'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { beginFromTemplate } from './beginFromTemplate'

/** Begins a document from the template that the address names, and opens it at an address of its own. */
export function BeginFromTextTemplate({ templateId }: { templateId: string }) {
  const { t } = useTranslation('editor')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const given = useSearchParams()[0].get('new') ?? ''
  // Fixed in state, so rerenders and retries keep one id and one query key. A `new` of 36 hex
  // digits and hyphens is taken over; `new=abc` or none gives a random UUID.
  const [id] = useState(() => (/^[\da-f-]{36}$/.test(given) ? given : crypto.randomUUID()))
  // This query writes, so 'static' keeps its cached result from being fetched again by itself, and
  // a failure waits for the button.
  const begun = useQuery({
    queryKey: ['begun-document', id],
    queryFn: () => beginFromTemplate({ id, templateId, workspaceId, queryClient }),
    enabled: workspaceId !== '',
    staleTime: 'static',
    retry: false,
  })
  // Replaces the history entry, so that going back does not land on this step again.
  if (begun.data) return <Navigate to={`/create/document-editor?id=${id}`} replace />
  const choose = (
    <Button onClick={() => void navigate('/create/document-editor?mode=blank&templates=1')}>
      {t('templates:chooseAnother', 'Choose another template')}
    </Button>
  )
  return (
    <OpeningEditor>
      {begun.isError ? (
        <ErrorState
          title={t('docEditor.failedToApplyTemplate', 'Failed to apply template')}
          text={t('opening.failedText', 'The connection to the server was lost.')}
          onRetry={() => void begun.refetch()}
        />
      ) : (
        begun.data === false && (
          <EmptyState
            icon={FileWarning}
            title={t('docEditor.failedToApplyTemplate', 'Failed to apply template')}
            text={t('textTemplates.gone', 'It may have been deleted, or it is somebody else’s draft.')}
            actions={choose}
          />
        )
      )}
    </OpeningEditor>
  )
}
