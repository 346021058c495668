import { comma } from '~/packages/core/languages/comma'
import { uploads } from '~/modules/files/services/upload/uploads'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { formatsOf, isFileAcceptedForClass } from '~/modules/brand/services/fileClasses'
import { brandUploadStep } from '~/modules/brand/hub/storeBrandFile'
import { hubLists } from '~/modules/brand/hub/useHubChanges'
import { showToast } from '~/shared/ui/showToast'
import type { useFolder } from './useFolder'

/** Brings files into a section, and says which ones do not belong there. */
export function useBrandUpload(assetClass: string, { folderId, isPrivate }: ReturnType<typeof useFolder>) {
  const { t } = useTranslation('brand')
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  return (files: File[], target = folderId) => {
    const refused = files.filter((file) => !isFileAcceptedForClass(file, assetClass))
    if (refused.length > 0) {
      showToast({
        kind: 'error',
        title: t(
          'brandHub.filesRejectedWrongType',
          'Some files were skipped — only {{formats}} are allowed here. Rejected: {{names}}',
          { formats: formatsOf(assetClass), names: refused.map(({ name }) => name).join(comma()) },
        ),
      })
    }
    const accepted = files.filter((file) => !refused.includes(file)).map((file) => ({ file }))
    const step = brandUploadStep(assetClass, isPrivate(target))
    if (accepted.length > 0) uploads.add(accepted, { workspaceId, userId, folderId: target, step, lists: hubLists })
  }
}
