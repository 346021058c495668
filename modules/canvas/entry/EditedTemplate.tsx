import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Navigate, useSearchParams } from 'react-router'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { withBack } from '~/shared/editor/projects/openProjectByType'
import { fetchTemplateContent } from '~/shared/drawing/templates/templateContent'
import { backendClient } from '~/packages/db/backendClient'
import { ErrorState } from '~/shared/ui/ErrorState'
import { DesignEditor } from './DesignEditor'
import { MissingTemplate } from './MissingTemplate'

type Found = 'design' | 'catalogue' | 'none' | 'unreadable'

/** A template is edited as a design with the same id, which is made when it is first opened. */
async function findDesignOf(id: string): Promise<Found> {
  const { data: design, error } = await backendClient
    .from('workspace_design_projects')
    .select('id')
    .eq('id', id)
    .maybeSingle()
  if (error && error.code !== '22P02') throw error
  if (design) return 'design'
  const template = await fetchTemplateContent(id)
  if (!template) return 'none'
  const { name, pages, workspaceId, designMetadata } = template
  if (!workspaceId) return 'catalogue'
  const [first] = pages
  if (!first) return 'unreadable'
  const { width, height } = first
  const content = { pages, designMetadata, width, height }
  await createDesignProject({ id, name, workspace_id: workspaceId, book_type: 'template', ...content })
  return 'design'
}

/** A template of the workspace, to be changed. From one of the catalogue a design begins. */
export function EditedTemplate({ id }: { id: string }) {
  const { t } = useTranslation('templates')
  const [search] = useSearchParams()
  const found = useQuery({ queryKey: ['design-of-template', id], queryFn: () => findDesignOf(id), gcTime: 0 })
  if (found.isError) {
    return (
      <OpeningEditor>
        <ErrorState
          title={t('notOpened', 'The template could not be opened')}
          text={t('common:connectionLost', 'The connection to the server was lost.')}
          onRetry={() => void found.refetch()}
        />
      </OpeningEditor>
    )
  }
  if (!found.data) return <OpeningEditor />
  if (found.data === 'catalogue')
    return <Navigate to={withBack(`/create/editor?from=${id}`, search.get('back'))} replace />
  if (found.data !== 'design') return <MissingTemplate isThere={found.data === 'unreadable'} />
  return <DesignEditor key={id} designId={id} />
}
