/*
 * Carries out what a person does with documents: adding, replacing, moving, renaming, removing,
 * reading again, opening to the AI and downloading. New files go through sourceUploads, moves and
 * reading again write to the table directly, and the other changes go through changeDocument.
 * Changes end by invalidating the document lists, so the screen follows the server and not a local
 * guess. Most failures end in a toast through fail; rename leaves its error to the caller.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { backendClient } from '~/packages/db/backendClient'
import { queryInBatches } from '~/packages/db/queryInBatches'
import { reasonOf } from '~/shared/notices/reasonOf'
import { chooseFile } from '~/shared/files/chooseFile'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { type KnowledgeDocument, type KnowledgeDocumentPage, shownName } from './documents'
import { askDocuments, changeDocument, documentLists, idOf } from './documentsData'
import { sourceUploads } from './uploads'

/** What is enough to move a document, and to put it back. */
export type PlacedDocument = Pick<KnowledgeDocument, 'id' | 'folder_id'>

/** The file of a document, for whoever may read it at this moment. */
export async function readDocumentFile(workspaceId: string, documentId: string): Promise<Blob> {
  // A refusal is thrown with the server's own reason if there is one. An answer that is not JSON
  // counts as having no reason, so a bare 502 reads "Download failed (502)".
  const answer = await askDocuments('GET', workspaceId, { documentId, action: 'download' })
  if (answer.ok) return answer.blob()
  const { error }: { error?: string } = await answer.json().catch(() => ({}))
  throw new Error(error || `Download failed (${answer.status})`)
}

/** What can be done with documents. Each says how it went. */
export function useDocumentChanges(onRemove?: (documents: KnowledgeDocument[]) => void) {
  const { t } = useTranslation('kb')
  const queryClient = useQueryClient()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const isForCustomers = useWorkspaceSettings('kb_setup').settings.isForCustomers === true
  // Only the first part of each key is given, so every cached query that begins with it is
  // invalidated, whatever its folder or page.
  const refresh = async () => {
    await Promise.all(documentLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
  }
  // Takes the title first and the error later, so that the result can be handed straight to catch.
  // The lists are read again too, as part of a change may have gone through before the error.
  const fail = (title: string) => (error: unknown) => {
    showToast({ kind: 'error', title, text: reasonOf(error) })
    void refresh()
  }
  // Tells the person itself, so a caller that gets false just stops.
  const isReachable = () => {
    if (onlineMonitor.online) return true
    showToast({ kind: 'info', title: t('upload.offline', 'Uploading needs a connection') })
    return false
  }

  // Throws instead of showing a toast, because both the move and its undo use it and report
  // through the same handler.
  async function put(documents: PlacedDocument[], folder_id: string | null): Promise<void> {
    const ids = documents.map(({ id }) => id)
    const move = (some: string[]) =>
      backendClient.from('rag_indexed_documents').update({ folder_id }).in('id', some).select('id')
    // Asking for the ids back shows which rows really changed: an update that row rules hold back
    // gives fewer rows, not an error.
    const { data } = await queryInBatches(ids, move, { atOnce: 1 })
    // The ids have to be distinct, since a repeated one comes back once and would count as
    // missing. Rows that did change stay in their new folder.
    if (data.length < ids.length) throw new Error(t('notYours', 'Some of them you can only read'))
  }

  return {
    refresh,
    isReachable,
    async upload(files: File[], folderId: string | null) {
      if (files.length === 0 || !isReachable()) return
      // This waits until the rows exist and the files are queued, not until they have arrived;
      // sending goes on in sourceUploads. A failure is handled by fail, so the refresh below runs
      // either way.
      await sourceUploads
        .add(files, { workspaceId, userId, folderId, isForCustomers })
        .catch(fail(t('upload.failed', 'The files could not be added')))
      await refresh()
    },
    replaceFile(document: KnowledgeDocument) {
      if (!isReachable()) return
      // No isForCustomers is needed here, since a replacement adds no document row and so sets no
      // visibility.
      const place = { workspaceId, userId, folderId: document.folder_id }
      const replace = async (file: File) => {
        // The document keeps its shown name but takes the ending of the new file: where that name
        // is 'Plan', a file 'v2.docx' makes it 'Plan.docx'. A file without an ending adds nothing.
        const name = shownName(document) + (/\.\w+$/.exec(file.name)?.[0] ?? '')
        // False means that the file was refused. sourceUploads then already holds the reason, and
        // the name must stay as it was.
        if (!(await sourceUploads.replace(document.entity_id, file, place))) return
        if (name !== document.name)
          await changeDocument('PUT', workspaceId, idOf(document), { action: 'rename', title: name })
        await refresh()
      }
      // The choice of a file comes back through a callback that nobody awaits, so errors have to
      // be caught right here.
      chooseFile('', (file) => void replace(file).catch(fail(t('upload.failed', 'The files could not be added'))))
    },
    async move(documents: PlacedDocument[], folderId: string | null) {
      // Documents that are already in the folder are left out, so they are neither written nor
      // counted: of 5 chosen with 2 already there, the toast speaks of 3.
      const moved = documents.filter(({ folder_id }) => folder_id !== folderId)
      if (moved.length === 0) return
      const failed = fail(t('notMoved', 'The documents could not be moved'))
      // The documents still carry the folder they had when move was called, which is all that
      // undoing needs.
      const putBack = async () => {
        // One update for each former folder: documents from A, A and B need two. No folder at all,
        // null, is a group of its own.
        for (const before of new Set(moved.map(({ folder_id }) => folder_id)))
          await put(
            moved.filter(({ folder_id }) => folder_id === before),
            before,
          )
        await refresh()
      }
      try {
        await put(moved, folderId)
      } catch (error) {
        // Leaves before the toast, so undo is offered only for a move that went through
        // completely.
        return failed(error)
      }
      await refresh()
      showToast({
        title: t('moved', {
          defaultValue_one: '{{count}} document moved',
          defaultValue_other: '{{count}} documents moved',
          count: moved.length,
        }),
        action: { label: t('common:undo', 'Undo'), onClick: () => void putBack().catch(failed) },
      })
    },
    async rename(document: KnowledgeDocument, title: string) {
      await changeDocument('PUT', workspaceId, idOf(document), { action: 'rename', title })
      await refresh()
    },
    async remove(documents: KnowledgeDocument[]) {
      // An empty list asks nothing and counts as not removed.
      const [first] = documents
      if (!first) return false
      // One real file among the chosen documents is enough for the sterner text, as that file is
      // then deleted for everybody.
      const isSure = await askToConfirm({
        title:
          documents.length === 1
            ? t('removeOne', 'Remove “{{name}}”?', { name: first.name })
            : t('removeMany', 'Remove {{count}} documents?', { count: documents.length }),
        text: documents.some(({ entity_type }) => entity_type === 'file')
          ? t('removeText', 'The file is deleted for everybody, and the AI forgets what was in it.')
          : t('removeTextOnly', 'The AI forgets what was in it. The original stays where it is.'),
        action: t('remove', 'Remove'),
      })
      if (!isSure) return false
      // Called after the person has agreed and before the first request, so the caller can react
      // while the documents still exist.
      onRemove?.(documents)
      try {
        // One after the other: the first failure ends the loop, and what was removed before it
        // stays removed.
        for (const document of documents)
          await changeDocument('DELETE', workspaceId, idOf(document), {}, 'Delete failed')
        showToast({ title: t('i18n.sourceRemoved', 'Removed from knowledge base') })
      } catch (error) {
        fail(t('i18n.failedToRemoveSource', 'Failed to remove source'))(error)
      }
      await refresh()
      // True says that the person agreed, also where a deletion failed; the toast tells that
      // difference.
      return true
    },
    async readAgain(document: KnowledgeDocument) {
      const now = new Date().toISOString()
      // This only marks the row and sets its time; no file is read or sent here. The client
      // returns its error rather than throwing it, hence no try.
      const { error } = await backendClient
        .from('rag_indexed_documents')
        .update({ status: 'processing', last_synced_at: now })
        .eq('id', document.id)
      if (error) fail(t('notRead', 'The document could not be read again'))(error)
      await refresh()
    },
    async setVisibility(document: KnowledgeDocument, visibility: 'all' | 'internal') {
      // The cached lists show the new value before the server has answered. A changed copy is
      // made, since cached data must not be altered in place.
      const change = (one: KnowledgeDocument) =>
        one.id === document.id ? { ...one, metadata: { ...one.metadata, visibility } } : one
      // Each key is a beginning, so all cached pages of this workspace are changed. A query
      // without data yet gives undefined, which is passed on as it is.
      for (const list of ['kb-folder-docs', 'knowledge-documents'])
        queryClient.setQueriesData<KnowledgeDocumentPage>(
          { queryKey: [list, workspaceId] },
          (page) => page && { ...page, documents: page.documents.map(change) },
        )
      try {
        await changeDocument('PUT', workspaceId, idOf(document), { action: 'set-visibility', visibility })
        showToast({
          title:
            visibility === 'all'
              ? t('tree.nowVisibleAll', 'Now visible to all AI tools')
              : t('tree.nowInternalOnly', 'Now internal only'),
        })
      } catch {
        showToast({ kind: 'error', title: t('tree.failedUpdateVisibility', 'Failed to update visibility') })
      }
      // No copy of the former value is kept, so after a failure it is this refresh that has to
      // bring it back.
      await refresh()
    },
    async download(document: KnowledgeDocument) {
      try {
        await saveBlobToDevice(await readDocumentFile(workspaceId, idOf(document)), document.name)
      } catch (error) {
        showToast({ kind: 'error', title: reasonOf(error) || t('downloadFailed', 'Download failed') })
      }
    },
  }
}

export type DocumentChanges = ReturnType<typeof useDocumentChanges>
