import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import type { Protection } from '~/modules/documents/screen/storedDocument'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useObservable } from '~/shared/editor/observable'
import { changeRow } from '~/shared/records/changeRow'

/** How others find the open document, and how that is changed. */
export function useProtection() {
  const { t } = useTranslation('editor')
  const { project, isStored, isGuest, protection } = useDocumentEditor()
  const now = useObservable(protection)
  const isThere = useObservable(isStored)
  const userId = useUserId()
  const { canAccess } = useModuleAccess()
  const store = useMutation({
    mutationFn: async (next: Protection) => {
      await changeRow('workspace_document_projects', project.id, {
        is_protected: next.isProtected,
        opens_read_only: next.opensReadOnly,
      })
      protection.set(next)
    },
    meta: { failureTitle: t('protect.failed', 'The protection could not be changed') },
  })
  return {
    ...now,
    /** Before the first word there is nothing to protect. */
    isReady: isThere && !isGuest && !store.isPending,
    mayProtect: !project.created_by || project.created_by === userId || canAccess('create', 'manage'),
    change: (changes: Partial<Protection>, onDone: () => void) =>
      store.mutate({ ...protection.get(), ...changes }, { onSuccess: onDone }),
  }
}
