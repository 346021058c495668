/*
 * Renders the one dialog that belongs to the current question and connects its answer to the
 * change it asks for. The parent holds the question and clears it through onClose. Folder changes
 * come from a hook in here, whereas document changes are handed in.
 */
import { Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import type { KnowledgeDocument } from './documents'
import type { DocumentFolder } from './folders'
import { MoveDialog } from './MoveDialog'
import { NameDialog } from '~/modules/knowledge/services/NameDialog'
import type { DocumentChanges } from './useDocumentChanges'
import { useFolderChanges } from './useFolderChanges'

/**
 * Both access dialogs are loaded when first asked for. Their Suspense has no fallback, so nothing
 * shows until they arrive.
 */
const DocumentAccessDialog = lazyPart(() =>
  import('./access/DocumentAccessDialog').then((file) => file.DocumentAccessDialog),
)
const FolderAccessDialog = lazyPart(() => import('./access/FolderAccessDialog').then((file) => file.FolderAccessDialog))

/** What the person is asked before something is done. */
export type KnowledgeQuestion =
  | { ask: 'new folder'; parentId: string | null }
  | { ask: 'folder name' | 'folder access'; folder: DocumentFolder }
  | { ask: 'name' | 'access'; document: KnowledgeDocument }
  | { ask: 'place'; documents: KnowledgeDocument[] }

/**
 * onClose ends the question, and onMoved runs after a move has resolved; they are separate because
 * the dialog closes before the move is finished.
 */
type Props = { question: KnowledgeQuestion; changes: DocumentChanges; onClose: () => void; onMoved: () => void }

export function KnowledgeDialogs({ question, changes, onClose, onMoved }: Props) {
  const { t } = useTranslation('kb')
  // Called before the switch, since a hook inside one of the cases would break React's fixed order
  // of hooks.
  const folders = useFolderChanges()
  // Checking ask narrows the union, so each case sees exactly the fields its question carries. A
  // new kind of question needs both a member in the type and a case here.
  switch (question.ask) {
    // parentId may be null, which makes the folder outside any other.
    case 'new folder':
      return (
        <NameDialog
          title={t('newFolder', 'New Folder')}
          action={t('createFolder', 'Create folder')}
          onSave={(name) => folders.create(name, question.parentId)}
          onClose={onClose}
        />
      )
    case 'folder name':
      return (
        <NameDialog
          title={t('renameFolder', 'Rename folder')}
          action={t('rename', 'Rename')}
          name={question.folder.name}
          onSave={(name) => folders.rename(question.folder, name)}
          onClose={onClose}
        />
      )
    case 'name':
      return (
        <NameDialog
          title={t('renameDocument', 'Rename document')}
          action={t('rename', 'Rename')}
          name={question.document.name}
          onSave={(name) => changes.rename(question.document, name)}
          onClose={onClose}
        />
      )
    // The documents were fixed when the question was asked, so a later change of the selection
    // does not alter what is moved. Whatever value the move resolves to, onMoved follows; a
    // rejected one skips it.
    case 'place':
      return (
        <MoveDialog
          count={question.documents.length}
          onMove={(folderId) => void changes.move(question.documents, folderId).then(onMoved)}
          onClose={onClose}
        />
      )
    case 'access':
      return (
        <Suspense>
          <DocumentAccessDialog document={question.document} onClose={onClose} />
        </Suspense>
      )
    case 'folder access':
      return (
        <Suspense>
          <FolderAccessDialog folder={question.folder} onClose={onClose} />
        </Suspense>
      )
  }
}
