import { useQuery } from '@tanstack/react-query'
import { Lock } from 'lucide-react'
import { Navigate, useNavigate } from 'react-router'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { callFunction } from '~/packages/db/callFunction'
import { backendClient } from '~/packages/db/backendClient'
import { failureText } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { beginFromAddress } from './beginFrom'

type Found = 'document' | 'closed'

/** A template is edited as a document with the same id, which is made when it is first opened. */
async function openTemplate(id: string): Promise<Found> {
  const known = backendClient.from('workspace_document_projects').select('id').eq('id', id).maybeSingle()
  if ((await known).data) return 'document'
  const { data } = await backendClient.from('design_templates').select('scope').eq('id', id).maybeSingle()
  if (data?.scope !== 'tenant') return 'closed'
  try {
    await callFunction('save-template', { id })
    return 'document'
  } catch (error) {
    // Who may only look at templates cannot open them to be written in.
    if (/403|may not|denied|policy/i.test(failureText(error))) return 'closed'
    throw error
  }
}

/** A template of the workspace, to be changed. */
export function EditedTextTemplate({ id }: { id: string }) {
  const { t } = useTranslation('editor')
  const navigate = useNavigate()
  const canMake = useModuleAccess().canAccess('create', 'contribute')
  const found = useQuery({
    queryKey: ['document-of-template', id],
    queryFn: () => openTemplate(id),
    gcTime: 0,
    retry: false,
  })
  if (found.data === 'document') return <Navigate to={`/create/document-editor?id=${id}`} replace />
  return (
    <OpeningEditor>
      {found.isError && (
        <ErrorState
          title={t('templates:notOpened', 'The template could not be opened')}
          text={failureText(found.error)}
          onRetry={() => void found.refetch()}
        />
      )}
      {found.data === 'closed' && (
        <EmptyState
          icon={Lock}
          title={t('textTemplates.closed', 'You may not change this template')}
          text={canMake ? t('textTemplates.closedText', 'You can start a document of your own from it.') : undefined}
          actions={
            <>
              <Button onClick={() => void navigate(`/create/document-editor?mode=blank&templates=1&opened=${id}`)}>
                {t('textTemplates.read', 'Read it')}
              </Button>
              {canMake && (
                <Button variant="primary" onClick={() => void navigate(beginFromAddress(id))}>
                  {t('templates:use', 'Use template')}
                </Button>
              )}
            </>
          }
        />
      )}
    </OpeningEditor>
  )
}
