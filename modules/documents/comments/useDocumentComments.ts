import { useComments } from '~/modules/create/services/comments/useComments'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'

/** What is said about the open document, and how the person joins in. */
export function useDocumentComments() {
  const { project, isReadOnly } = useDocumentEditor()
  return useComments({
    id: project.id,
    workspaceId: project.workspace_id,
    kind: 'document',
    address: `/create/document-editor?id=${project.id}`,
    canComment: true,
    canSettle: !isReadOnly,
  })
}
