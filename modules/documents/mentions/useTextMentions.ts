import { useLetIn } from '~/modules/create/services/access/useLetIn'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { notifyEntityMentions } from '~/shared/flow/mentions/notifyEntityMentions'

/** Tells a colleague who was just named in the text, once for each document. */
export function useTextMentions() {
  const { editor, project, name, naming, isStored } = useDocumentEditor()
  const letIn = useLetIn(project.id)
  const tell = (userId: string) =>
    notifyEntityMentions({
      workspaceId: project.workspace_id,
      entityType: 'document',
      entityId: project.id,
      entityLabel: 'document',
      // A new document has its name only after this.
      entityName: naming.next() ?? name,
      commentHtml: editor.state.selection.$from.parent.textContent,
      mentions: [{ userId }],
      targetUrl: `/create/document-editor?id=${project.id}`,
      letIn,
    })

  /** A new document has an address for others with its first save. */
  return (personId: string): void => {
    if (isStored.get()) return void tell(personId)
    const stop = isStored.subscribe(() => {
      stop()
      void tell(personId)
    })
  }
}
