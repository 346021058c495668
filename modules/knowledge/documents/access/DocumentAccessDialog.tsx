import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CopyField } from '~/shared/sharing/CopyField'
import { SharePeople } from '~/shared/sharing/SharePeople'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { Switch } from '~/shared/ui/Switch'
import { type KnowledgeDocument, shownName } from '~/modules/knowledge/documents/documents'
import { changeDocument, idOf } from '~/modules/knowledge/documents/documentsData'
import { accessRoles, useAccess } from './useAccess'

type Props = {
  document: Pick<KnowledgeDocument, 'id' | 'entity_id' | 'entity_type' | 'name' | 'metadata'>
  /** Where those who may open it do so, if it has a page of its own. */
  address?: string
  onClose: () => void
}

/** Opens a document to everybody in the workspace, or to certain people alone. */
export function DocumentAccessDialog({ document, address, onClose }: Props) {
  const { t } = useTranslation('kb')
  const workspaceId = useWorkspaceId()
  const access = useAccess(idOf(document))
  const [isRestricted, setRestricted] = useState(document.metadata.is_restricted === true)
  const restrict = useMutation({
    mutationFn: async (next: boolean) =>
      changeDocument('PUT', workspaceId, idOf(document), { action: 'sync-restriction', isRestricted: String(next) }),
    onMutate: setRestricted,
    onSuccess: (_, next) =>
      showToast({
        title: next
          ? t('access.restricted', 'Document is now restricted')
          : t('access.public', 'Document is now public to the workspace'),
      }),
    onError: (_, next) => setRestricted(!next),
    onSettled: access.refresh,
    meta: { failureTitle: t('access.notChanged', 'Who may open the document could not be changed') },
  })
  return (
    <Dialog title={t('access.title', 'Who can open “{{name}}”', { name: shownName(document) })} onClose={onClose}>
      <div className="grid gap-6">
        <Switch
          label={t('access.restrict', 'Only certain people')}
          help={
            isRestricted
              ? t('access.restrictedHelp', 'Others find it neither in lists nor in answers of the AI')
              : t('access.openHelp', 'Everybody who works with Knowledge can open it')
          }
          value={isRestricted}
          onChange={restrict.mutate}
        />
        {isRestricted && (
          <SharePeople
            isQuiet
            words={access.words}
            grants={access.grants}
            roles={accessRoles}
            busyId={access.busyId}
            onGrant={access.grant}
            onChangeRole={access.changeRole}
            onRemove={access.remove}
            others={t('access.administrators', 'Administrators can always open it.')}
          />
        )}
        {address && <CopyField label={t('access.link', 'Link')} value={`${location.origin}${address}`} />}
      </div>
    </Dialog>
  )
}
