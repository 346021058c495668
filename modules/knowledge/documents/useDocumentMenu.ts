/*
 * Builds the list of menu entries for one document from what the person may do with it. Some
 * entries call the given changes at once; those that need an answer first, such as a name or a
 * folder, only pass a question to ask. An entry that does not apply stays in the list as false.
 */
import { Download, Eye, EyeOff, FolderInput, Lock, Pencil, RotateCw, Trash2, Upload } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import type { KnowledgeDocument } from './documents'
import { ownHref } from './documentsData'
import type { KnowledgeQuestion } from './KnowledgeDialogs'
import type { DocumentChanges } from './useDocumentChanges'

/** What this person can do with a document, in its row and beside its name. */
export function useDocumentMenu(changes: DocumentChanges, ask: (question: KnowledgeQuestion) => void) {
  const { t } = useTranslation('kb')
  return (document: KnowledgeDocument): MenuEntry[] => {
    // Only 'all' counts as open. A document without any visibility is therefore internal, and its
    // menu offers to open it.
    const isInternal = document.metadata.visibility !== 'all'
    // False where ownHref gives an address for the document, so no download is offered there.
    const download = !ownHref(document) && {
      label: t('download', 'Download'),
      icon: Download,
      onSelect: () => void changes.download(document),
    }
    // Without the right to edit, download is the most that is left.
    if (!document.can_edit) return [download]
    return [
      download,
      { label: t('rename', 'Rename'), icon: Pencil, onSelect: () => ask({ ask: 'name', document }) },
      {
        label: t('moveTo', 'Move to…'),
        icon: FolderInput,
        // The question about a place takes a list, so a single document goes in as a list of one.
        onSelect: () => ask({ ask: 'place', documents: [document] }),
      },
      document.can_manage && {
        label: t('access.menu', 'Who can open it'),
        icon: Lock,
        onSelect: () => ask({ ask: 'access', document }),
      },
      {
        label: isInternal
          ? t('tree.makeVisible', 'Open to all AI tools')
          : t('tree.makeInternal', 'Keep internal only'),
        icon: isInternal ? Eye : EyeOff,
        // Goes to the opposite of the present state, matching the label and icon above.
        onSelect: () => void changes.setVisibility(document, isInternal ? 'all' : 'internal'),
      },
      document.entity_type === 'file' && {
        label: t('replaceFile', 'Replace file'),
        icon: Upload,
        onSelect: () => changes.replaceFile(document),
      },
      { label: t('readAgain', 'Read again'), icon: RotateCw, onSelect: () => void changes.readAgain(document) },
      'line',
      { label: t('remove', 'Remove'), icon: Trash2, danger: true, onSelect: () => void changes.remove([document]) },
    ]
  }
}
