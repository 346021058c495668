import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showToast } from '~/shared/ui/showToast'
import { type KnowledgeDocument, shownName } from '~/modules/knowledge/documents/documents'
import { changeDocument, idOf } from '~/modules/knowledge/documents/documentsData'
import { AccessDialog } from './AccessDialog'

type Props = {
  document: Pick<KnowledgeDocument, 'id' | 'entity_id' | 'entity_type' | 'name' | 'metadata'>
  limitedBy?: string
  address?: string
  onClose: () => void
}

/** Who can open a document or a page. */
export function DocumentAccessDialog({ document, ...more }: Props) {
  const { t } = useTranslation('kb')
  const workspaceId = useWorkspaceId()
  const restrict = async (next: boolean) => {
    const change = { action: 'sync-restriction', isRestricted: String(next) }
    await changeDocument('PUT', workspaceId, idOf(document), change)
    showToast({
      title: next
        ? t('access.restricted', 'Document is now restricted')
        : t('access.public', 'Document is now public to the workspace'),
    })
  }
  return (
    <AccessDialog
      id={idOf(document)}
      name={shownName(document)}
      isRestricted={document.metadata.is_restricted === true}
      onRestrict={restrict}
      {...more}
    />
  )
}
