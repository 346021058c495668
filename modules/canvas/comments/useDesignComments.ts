import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useComments } from '~/modules/create/services/comments/useComments'
import { designAddress } from '~/shared/editor/projects/openProjectByType'

/** What is said about the open design. */
export function useDesignComments() {
  const { designId, effectiveWorkspaceId, isViewerRole, hasAccount, beStored } = useCanvasEditor()
  return useComments({
    id: designId,
    workspaceId: effectiveWorkspaceId,
    kind: 'design',
    address: designAddress(designId),
    canComment: hasAccount,
    canSettle: !isViewerRole,
    beStored,
  })
}
