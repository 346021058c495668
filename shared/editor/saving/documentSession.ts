import { registerSaver } from '~/packages/core/boot/openWork'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { onHubChange, onHubJoin } from '~/shared/live/hubListeners'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { goesOn, remote, type SharedDocument } from '~/shared/editor/together/sharedDocument'
import { type Draft, dropOldDrafts, removeDraft } from './drafts'
import { findLostDraft, keepDraft } from './keepDraft'
import { keepLastSave } from './lastSaves'
import { createPersistence, type PersistenceState } from './persistence'
import { createSaveDocument, type SaveDocument } from './saveDocument'
import { startAutosave } from './startAutosave'
import { createRefusalTeller, type Refusal, refusalWords } from './tellRefusal'

export type Written =
  | { outcome: 'saved'; version_number: number }
  /** Somebody has saved a version that this work is not based on. Nothing was written. */
  | { outcome: 'newer' }
  | ({ outcome: 'failed' } & Refusal)

/** What an editor says of its document, so that it is saved, kept and brought back. */
export type EditedDocument<Content> = {
  id: string
  workspaceId: string
  /** The kind of editor, by which its drafts are told apart. */
  editorType: string
  /** The stored version that was opened; null before the first save. */
  version: number | null
  /** Where several people write at once: what they write into. */
  shared?: SharedDocument
  isReadOnly?: boolean
  /** What the editor has to know beside the content to open it without a connection. */
  row?: unknown
  /** The content as it is now, in the form in which it is stored. */
  read: () => Content
  /** The same for the draft in this browser, where that can't hold all of it at once. */
  readDraft?: () => Content
  /** The content as it was opened, where that can still be told later: most editors have changed it by then. */
  opened?: () => Content
  /** Puts other content in its place, as one step that can be undone. */
  replace: (content: Content) => void | Promise<void>
  /** Stores content as the next version after the one that it is based on, with the log of what was written together. */
  write: (content: Content, basedOn: number | null, sharedLog?: string) => Promise<Written>
  /** Finishes what is being done. A save interrupts neither a gesture nor typing. */
  commitInteraction?: (isSaving: boolean) => void
  /**
   * Asked before the person is told of a version that this work does not know: whether the editor has brought both together.
   */
  rejoin?: () => Promise<boolean>
  /** Ends with the joining of others that is under way. What is saved before is missing in what they write together. */
  joined?: () => Promise<void>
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
  /** Saves from now on what is written together, for an editor that was open alone before. */
  share: (shared: SharedDocument) => void
  /** Parts from the others for a while, or comes back to them. What is written meanwhile is kept, and so is theirs. */
  setLive: (isLive: boolean) => void
  /** Saves from now on by itself; gives back how to leave. */
  start: () => () => void
}

const savedElsewhere = () =>
  translations.t(
    'editor:outdated.project',
    'This project has been saved somewhere else. Your changes here are not saved.',
  )

/** Keeps a document for as long as it is open in this tab: saving, drafts, newer versions, and leaving with unsaved work. */
export function createDocumentSession<Content>(
  document: EditedDocument<Content>,
  persistence: PersistenceState = createPersistence(),
): DocumentSession<Content> {
  const { id, workspaceId, editorType, isReadOnly = false, read, commitInteraction } = document
  const first = isReadOnly || document.opened ? undefined : read()
  const opened = document.opened ?? (() => first as Content)
  const isOutdated = createObservable(false)
  const tellRefusal = createRefusalTeller()
  let shared: SharedDocument | undefined
  let base: { version: number | null } = { version: document.version }
  /** Another page saves what is written together. */
  let isResting = false
  let isStarted = false
  /** What others write waits until the person wants to hear of them again. */
  let isAway = false
  let isRestoring = false
  let leaveOthers: ((isForAWhile?: boolean) => void) | undefined
  let markShared = () => undefined as void
  const whenShared = new Promise<void>((resolve) => (markShared = resolve))

  async function performSave(isAutosave: boolean): Promise<boolean> {
    await document.joined?.()
    if (isOutdated.get()) throw new Error(savedElsewhere())
    const [together, basis] = [shared, base]
    const content = isResting && isAutosave ? undefined : read()
    // Whoever opens the document next reads what was written together, so nothing is saved that is missing there.
    if (together && !(await together.send())) return false
    if (!content) return true
    const result = await document.write(content, basis.version, together?.log)
    void tellRefusal(result.outcome === 'failed' ? result : undefined)
    const isNewer = result.outcome === 'newer'
    if (isNewer && (await (together ? together.catchUp() : document.rejoin?.()))) return performSave(isAutosave)
    if (result.outcome === 'saved') basis.version = result.version_number
    // Meanwhile somebody may have come, with whom this work goes on.
    if (together !== shared) return performSave(isAutosave)
    // Where people write together only that says whether it has ended; it may not have answered just now.
    if (!isNewer || !together) isOutdated.set(isNewer)
    if (result.outcome === 'saved') void together?.send()
    if (isOutdated.get()) throw new Error(savedElsewhere())
    if (result.outcome === 'failed' && result.refusal) throw new Error(await refusalWords(result.refusal))
    return result.outcome === 'saved'
  }
  const saveDocument = createSaveDocument({
    persistence,
    performSave,
    commitInteraction: () => commitInteraction?.(true),
    onSaved: document.onSaved,
  })

  async function saveOrThrow(): Promise<void> {
    if ((await saveDocument('autosave')) === false) throw new Error('The document could not be saved')
  }

  /** Who has changes of their own learns of a newer version when they are saved. */
  function noticeNewerVersion(row: { [column: string]: unknown }): void {
    const newest = row.id === id && typeof row.current_version === 'number' ? row.current_version : 0
    const { isDirty, isSaving } = persistence.state.get()
    if (newest <= (base.version ?? 0) || isSaving) return
    // A colleague may have saved what is written here together.
    if (shared) void (isAway || shared.catchUp())
    else if (!isDirty) void tellOfNewer()
  }

  async function tellOfNewer(): Promise<void> {
    if (!(await document.rejoin?.())) isOutdated.set(true)
  }

  /** One page saves for all who write. When it goes, the next one saves what is left. */
  async function rest(isNowResting: boolean): Promise<void> {
    if (isResting === isNowResting) return
    isResting = isNowResting
    if (!isResting && !(await shared?.catchUp())?.isSaved) persistence.markDirty()
  }

  function writeTogether({ ydoc, join }: SharedDocument): typeof leaveOthers {
    const follow = (_: unknown, origin: unknown) => {
      if (origin !== remote || !isResting) persistence.markDirty(origin === remote)
    }
    if (!isReadOnly) ydoc.on('update', follow)
    const leave = join((isNowResting) => void rest(isNowResting))
    return (isForAWhile) => {
      ydoc.off('update', follow)
      leave(isForAWhile)
    }
  }

  /** Whoever wrote alone leaves a version behind, unless others have written as well: their pages save for all. */
  async function saveLast(): Promise<unknown> {
    const lastSave = saveDocument('autosave')
    if (!isAway || !shared) return lastSave
    await lastSave
    let isAlone = true
    const notice = () => (isAlone = false)
    shared.ydoc.on('update', notice)
    const found = await shared.catchUp()
    shared.ydoc.off('update', notice)
    if (found?.isSaved !== false || !isAlone) return undefined
    isResting = false
    persistence.markDirty()
    return saveDocument('autosave')
  }

  function setLive(isLive: boolean): void {
    if (!shared || isAway === !isLive) return
    isAway = !isLive
    if (isLive) {
      leaveOthers = writeTogether(shared)
      void rest(false)
    } else {
      leaveOthers?.(true)
      // A version holds what all have written, and this page no longer knows that.
      isResting = true
    }
  }

  function share(next: SharedDocument): void {
    leaveOthers?.()
    shared = base = next
    isResting = false
    isOutdated.set(false)
    const tell = async () => {
      const isOver = next.isOutdated.get()
      if (isOver && (isRestoring || (await document.rejoin?.()))) return
      if (shared === next) isOutdated.set(isOver)
    }
    next.isOutdated.subscribe(() => void tell())
    if (next.isOutdated.get()) void tell()
    markShared()
    if (!isStarted) return
    leaveOthers = writeTogether(next)
    if (!isReadOnly && !next.isSaved) persistence.markDirty()
  }
  if (document.shared) share(document.shared)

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
    const stopListening = () => {
      isStarted = false
      stops.forEach((stop) => stop())
    }
    isStarted = true
    leaveOthers = shared && writeTogether(shared)
    if (isReadOnly) {
      return () => {
        stopListening()
        leaveOthers?.()
      }
    }
    void dropOldDrafts()
    const basedOn = () => base.version
    const drafted = { id, editorType, row: document.row, read: document.readDraft ?? read }
    const stopDraft = keepDraft({ ...drafted, persistence, basedOn, shared: () => shared })
    const stopAutosave = startAutosave(persistence, saveDocument)
    if (shared?.isSaved === false) persistence.markDirty()
    const forgetSaver = registerSaver(saveOrThrow)
    const askToStay = (event: BeforeUnloadEvent) => {
      commitInteraction?.(true)
      const { isDirty, isForOthers } = persistence.state.get()
      if (!isDirty || ((isResting || isForOthers) && !shared?.unsent())) return
      event.preventDefault()
      void saveDocument('autosave')
    }
    window.addEventListener('beforeunload', askToStay)
    return () => {
      stopListening()
      window.removeEventListener('beforeunload', askToStay)
      forgetSaver()
      stopAutosave()
      const end = () => {
        stopDraft()
        leaveOthers?.()
        document.onLeft?.()
      }
      keepLastSave(id, saveLast().finally(end))
    }
  }

  return {
    persistence,
    saveDocument,
    isOutdated,
    start,
    share,
    setLive,
    version: () => base.version,
    async findDraft() {
      const draft = await findLostDraft(id, opened)
      // What was written together goes on there.
      if (draft?.shared && !shared) await whenShared
      if (!draft?.shared || !shared || !goesOn(draft.shared.log, shared.log)) return draft
      // What was written together is here already.
      await removeDraft(id)
      return undefined
    },
    async restoreDraft(draft) {
      isRestoring = true
      // The others go on with what is newer, and get nothing of this before both are brought together.
      if (draft.basedOn !== base.version) shared?.isOutdated.set(true)
      await document.replace(draft.content)
      base.version = draft.basedOn
      isRestoring = false
      if (shared?.isOutdated.get()) await tellOfNewer()
    },
    removeDraft: () => void removeDraft(id),
    discard() {
      persistence.resetPersistence()
      void removeDraft(id)
    },
  }
}
