import { registerSaver } from '~/packages/core/boot/openWork'
import { backendClient } from '~/packages/db/backendClient'
import { onHubChange, onHubJoin } from '~/shared/live/hubListeners'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { type Draft, dropOldDrafts, removeDraft } from './drafts'
import { findLostDraft, keepDraft } from './keepDraft'
import { createPersistence, type PersistenceState } from './persistence'
import { createSaveDocument, type SaveDocument } from './saveDocument'
import { startAutosave } from './startAutosave'

export type Written =
  | { outcome: 'saved'; version_number: number }
  /** Somebody has saved a version that this work is not based on. Nothing was written. */
  | { outcome: 'newer' }
  | { outcome: 'failed' }

/** What an editor says of its document, so that it is saved, kept and brought back. */
export type EditedDocument<Content> = {
  id: string
  workspaceId: string
  /** The kind of editor, by which its drafts are told apart. */
  editorType: string
  /** The stored version that was opened; null before the first save. */
  version: number | null
  isReadOnly?: boolean
  /** The content as it is now, in the form in which it is stored. */
  read: () => Content
  /** Puts other content in its place, as one step that can be undone. */
  replace: (content: Content) => void | Promise<void>
  /** Stores content as the next version after the one that it is based on. */
  write: (content: Content, basedOn: number | null) => Promise<Written>
  /** Finishes what is being done. A save interrupts neither a gesture nor typing. */
  commitInteraction?: (isSaving: boolean) => void
  onSaved?: () => void
  /** After the last save of an editor that was left. */
  onLeft?: () => void
}

export type DocumentSession<Content> = {
  persistence: PersistenceState
  saveDocument: SaveDocument
  /** The stored version that the open document goes on from. */
  version: () => number | null
  /** Somebody has saved a version that this work does not know. Nothing is written over it. */
  isOutdated: Observable<boolean>
  /** Work that a closed browser had not saved. */
  findDraft: () => Promise<Draft<Content> | undefined>
  restoreDraft: (draft: Draft<Content>) => Promise<void>
  removeDraft: () => void
  /** Gives unsaved changes up, as the person has decided. */
  discard: () => void
  /**
   * While several people write at once, one page saves for all. The others rest: what that one saves is theirs, too. A page
   * that no longer rests saves what it has.
   */
  rest: (isResting: boolean) => void
  /** Saves from now on by itself; gives back how to leave. */
  start: () => () => void
}

/** Last saves of editors that were left. Whoever opens the document again waits for them. */
const lastSaves = new Map<string, Promise<unknown>>()

export const lastSaveOf = (documentId: string): Promise<unknown> => lastSaves.get(documentId) ?? Promise.resolve()

/** Keeps a document for as long as it is open in this tab: saving, drafts, newer versions, and leaving with unsaved work. */
export function createDocumentSession<Content>(
  document: EditedDocument<Content>,
  persistence: PersistenceState = createPersistence(),
): DocumentSession<Content> {
  const { id, workspaceId, editorType, isReadOnly = false, read, commitInteraction } = document
  const isOutdated = createObservable(false)
  const opened = isReadOnly ? undefined : read()
  let { version } = document
  let isResting = false

  async function performSave() {
    if (isOutdated.get()) return false
    const result = await document.write(read(), version)
    if (result.outcome === 'saved') version = result.version_number
    isOutdated.set(result.outcome === 'newer')
    return result.outcome === 'saved'
  }
  const save = createSaveDocument({
    persistence,
    performSave,
    commitInteraction: () => commitInteraction?.(true),
    onSaved: document.onSaved,
  })
  const saveDocument: SaveDocument = async (reason) => (isResting && reason === 'autosave' ? undefined : save(reason))

  async function saveOrThrow(): Promise<void> {
    if ((await saveDocument('autosave')) === false) throw new Error('The document could not be saved')
  }

  /** Who has changes of their own learns of a newer version when they are saved. */
  function noticeNewerVersion(row: { [column: string]: unknown }): void {
    const newest = row.id === id && typeof row.current_version === 'number' ? row.current_version : 0
    if (newest <= (version ?? 0)) return
    const { isDirty, isSaving } = persistence.state.get()
    if (isResting) {
      version = newest
      persistence.markSaved()
    } else if (!isDirty && !isSaving) isOutdated.set(true)
  }

  /** Of what was saved while nobody told this page of it. */
  async function askForNewerVersion(): Promise<void> {
    const { data } = await backendClient
      .from('studio_projects')
      .select('id, current_version')
      .eq('id', id)
      .maybeSingle()
    if (data) noticeNewerVersion(data)
  }

  function start(): () => void {
    const stops = [
      onHubChange(workspaceId, (change) => noticeNewerVersion(change.new)),
      onHubJoin(workspaceId, () => void askForNewerVersion()),
    ]
    const stopListening = () => stops.forEach((stop) => stop())
    if (isReadOnly) return stopListening
    void dropOldDrafts()
    const stopDraft = keepDraft({ id, editorType, persistence, read, basedOn: () => version })
    const stopAutosave = startAutosave(persistence, saveDocument)
    const forgetSaver = registerSaver(saveOrThrow)
    const askToStay = (event: BeforeUnloadEvent) => {
      commitInteraction?.(true)
      if (isResting || !persistence.state.get().isDirty) return
      event.preventDefault()
      void saveDocument('autosave')
    }
    window.addEventListener('beforeunload', askToStay)
    return () => {
      stopListening()
      window.removeEventListener('beforeunload', askToStay)
      forgetSaver()
      stopAutosave()
      const lastSave = saveDocument('autosave').finally(() => {
        stopDraft()
        if (lastSaves.get(id) === lastSave) lastSaves.delete(id)
        document.onLeft?.()
      })
      lastSaves.set(id, lastSave)
    }
  }

  return {
    persistence,
    saveDocument,
    isOutdated,
    start,
    version: () => version,
    findDraft: () => findLostDraft(id, opened as Content),
    async restoreDraft(draft) {
      await document.replace(draft.content)
      version = draft.basedOn
    },
    removeDraft: () => void removeDraft(id),
    discard() {
      persistence.resetPersistence()
      void removeDraft(id)
    },
    rest(resting) {
      if (isResting && !resting) persistence.markDirty()
      isResting = resting
    },
  }
}
