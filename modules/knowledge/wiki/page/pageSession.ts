import { registerSaver } from '~/packages/core/boot/openWork'
import { removeDraft } from '~/shared/editor/saving/drafts'
import { findLostDraft, keepDraft } from '~/shared/editor/saving/keepDraft'
import { createSaveDocument, type SaveDocument } from '~/shared/editor/saving/saveDocument'
import { startAutosave } from '~/shared/editor/saving/startAutosave'
import { type ReadPage, readPage, writeBlocks } from '~/modules/knowledge/wiki/pagesData'
import { createOpenPage, type OpenPage, type UnsavedPage } from './openPage'

/** Colleagues see what is written while it is being written. */
const pace = { quietTime: 600, longestWait: 1500 }

export type PageSession = {
  id: string
  page: OpenPage
  saveDocument: SaveDocument
  /** Gives up what can't be stored here, as the person has kept it elsewhere. */
  discard: () => void
  /** Reads what was stored while nobody told this page of it. */
  catchUp: () => Promise<void>
  /** Saves by itself from now on. Gives back how to leave. */
  start: () => () => void
}

/** Pages that still have something to save, also after one has gone on to another one. */
const sessions = new Map<string, PageSession>()

const draftOf = (pageId: string) => `wiki-page/${pageId}`

export async function openSession(
  read: ReadPage,
  storeTitle: (id: string, title: string) => Promise<{ updated_at: string }>,
): Promise<PageSession> {
  const { id, workspace_id, can_edit: canEdit } = read
  const open = sessions.get(id)
  if (open) {
    open.page.receive(read.blocks)
    return open
  }
  const page = createOpenPage(read.blocks, read.title ?? '')
  const { persistence } = page
  const lost = canEdit ? await findLostDraft<UnsavedPage | undefined>(draftOf(id), () => undefined) : undefined
  if (lost?.content) page.restore(lost.content)
  /** Counts the saves, so that nothing is taken for gone that was stored while the page was being read. */
  let saves = 0
  let catching: Promise<void> | undefined

  async function performSave(): Promise<boolean> {
    saves += 1
    const title = page.unsavedTitle()
    if (title !== undefined) {
      const { updated_at } = await storeTitle(id, title)
      page.takeTitle(title, updated_at)
    }
    await page.save((changes, writer) => writeBlocks(id, changes, writer))
    saves += 1
    return true
  }
  const saveDocument = createSaveDocument({ persistence, performSave, commitInteraction: () => undefined })

  async function readAgain(): Promise<void> {
    const before = saves
    const now = await readPage(workspace_id, id)
    if (!now) return
    if (before !== saves) {
      await new Promise((resolve) => setTimeout(resolve, pace.quietTime))
      return readAgain()
    }
    const known = new Set(now.blocks.map((block) => block.id))
    const gone = page.storedIds().filter((blockId) => !known.has(blockId))
    page.receive(
      now.blocks,
      gone.map((blockId) => ({ id: blockId })),
    )
  }

  let isLeft = false
  let stop: (() => void) | undefined
  function begin(): () => void {
    sessions.set(id, session)
    const stopDraft = keepDraft({
      id: draftOf(id),
      editorType: 'wiki',
      persistence,
      read: page.unsaved,
      basedOn: () => null,
    })
    const stopAutosave = startAutosave(persistence, saveDocument, pace)
    const forgetSaver = registerSaver(async () => {
      if ((await saveDocument('autosave')) === false) throw new Error('The page could not be saved')
    })
    const askToStay = (event: BeforeUnloadEvent) => {
      if (!persistence.state.get().isDirty) return
      event.preventDefault()
      void saveDocument('autosave')
    }
    window.addEventListener('beforeunload', askToStay)
    const stopFollowing = persistence.state.subscribe(end)
    if (page.isTouched()) void saveDocument('autosave')
    else void removeDraft(draftOf(id))
    return () => {
      stopFollowing()
      stopDraft()
      stopAutosave()
      forgetSaver()
      window.removeEventListener('beforeunload', askToStay)
      sessions.delete(id)
    }
  }
  /** A page that was left goes on until all of it is saved. */
  function end(): void {
    if (!isLeft || persistence.state.get().isDirty) return
    stop?.()
    stop = undefined
  }

  const session: PageSession = {
    id,
    page,
    saveDocument,
    discard() {
      persistence.resetPersistence()
      void removeDraft(draftOf(id))
    },
    catchUp() {
      catching ??= readAgain().finally(() => (catching = undefined))
      return catching
    },
    start() {
      if (!canEdit) return () => undefined
      isLeft = false
      stop ??= begin()
      return () => {
        isLeft = true
        void saveDocument('autosave')
        end()
      }
    },
  }
  return session
}
