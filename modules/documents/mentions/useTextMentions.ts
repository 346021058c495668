import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { showToast } from '~/shared/ui/showToast'
import { giveAccess, notifyDocMentions } from './notifyDocMentions'

/** So long the offer stays to let somebody in. */
const patience = 30_000

/** Tells a colleague who was just named in the text, and offers to let in whoever cannot open it yet. */
export function useTextMentions() {
  const { t } = useTranslation('review')
  const { editor, project, name, naming, isStored } = useDocumentEditor()
  const people = useWorkspacePeople()

  async function tell(personId: string): Promise<void> {
    const { $from } = editor.state.selection
    const mention = {
      workspaceId: project.workspace_id,
      documentId: project.id,
      // A new document has its name only after this.
      documentTitle: naming.next() ?? name,
      people: [personId],
      preview: $from.parent.textContent,
    }
    try {
      const closed = await notifyDocMentions(mention)
      const person = people.find(({ id }) => closed.includes(id))
      if (!person) return
      const letIn = async () => {
        try {
          await giveAccess(project.id, personId)
          await notifyDocMentions(mention)
          showToast({ title: t('mentions.letIn', '{{name}} can read it now', { name: person.name }) })
        } catch {
          showToast({ kind: 'error', title: t('mentions.notLetIn', 'Access could not be given') })
        }
      }
      showToast({
        kind: 'info',
        title: t('mentions.closed', '{{name}} cannot open this document yet', { name: person.name }),
        text: t('mentions.untold', 'They hear of your words once they can.'),
        action: { label: t('mentions.giveAccess', 'Give access'), onClick: () => void letIn() },
        duration: patience,
      })
    } catch (error) {
      // The text is what counts.
      console.warn('[notifyDocMentions] in-app insert failed:', error)
    }
  }

  /** A new document has an address for others with its first save. */
  return (personId: string): void => {
    if (isStored.get()) return void tell(personId)
    const stop = isStored.subscribe(() => {
      stop()
      void tell(personId)
    })
  }
}
