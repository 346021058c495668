import type { DesignPage } from '~/modules/create/services/page/designPage'
import { type CanvasEditor, createCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import { tellRestriction } from '~/modules/canvas/editor/permissions/tellRestriction'
import { actionsBetween } from '~/modules/canvas/history/undoSteps'
import { createDesignSaving, type DesignSaving } from '~/modules/canvas/saving/designSaving'
import { keepPicture } from '~/modules/canvas/saving/keepPicture'
import { keepRecoveryDraft } from '~/modules/canvas/saving/keepRecoveryDraft'
import {
  type CanvasRecoveryDraft,
  purgeRecoveryDrafts,
  removeRecoveryDraft,
} from '~/modules/canvas/saving/recoveryDraft'
import { createSaveDocument } from '~/modules/canvas/saving/saveDocument'
import { startAutosave } from '~/modules/canvas/saving/startAutosave'
import { createStageView } from '~/modules/canvas/stage/stageView'
import { assetTracker } from '~/modules/create/services/media/assetTracker'
import { downscaleImageForUpload } from '~/modules/create/services/media/downscaleImageForUpload'
import { uploadToAssetsBucket } from '~/modules/create/services/media/uploadMedia'
import { contentOf, type Design, metadataOf } from '~/modules/create/services/store/design'
import { storeByAccess } from '~/modules/create/services/store/externalAccess'
import { registerSaver } from '~/packages/core/boot/openWork'
import { text } from '~/packages/core/text'
import { onHubChange } from '~/shared/live/hubListeners'

const restoreLabel = text('editor:history.restore', 'Restore changes')
const returnLabel = text('editor:history.returnTo', 'Restore a version')

/** Last saves of editors that were left. Whoever opens the design again waits for them. */
const lastSaves = new Map<string, Promise<unknown>>()

export const lastSaveOf = (designId: string): Promise<unknown> => lastSaves.get(designId) ?? Promise.resolve()

export type EditingSession = {
  editor: CanvasEditor
  saving: DesignSaving
  restore: (draft: CanvasRecoveryDraft) => void
  /** Goes back to the pages of an earlier version, as one step that can be undone. */
  returnTo: (pages: DesignPage[]) => void
  /** Gives unsaved changes up, as the person has decided. */
  discard: () => void
  /** Saves from now on by itself; gives back how to leave. */
  start: () => () => void
}

type Opening = {
  design: Design
  region?: string
  pages: DesignPage[]
  isReadOnly: boolean
  isGuest: boolean
  userId: string
  accessToken?: string
}

/** All that lives for as long as a design is open in this tab. */
export function createEditingSession(opening: Opening): EditingSession {
  const { design, region, pages, isReadOnly, isGuest, userId, accessToken } = opening
  const { id: designId, workspace_id: workspaceId } = design
  const open = openDesign(pages, {
    isReadOnly,
    projectType: design.book_type ?? undefined,
    metadata: metadataOf(contentOf(design)),
    onRefused: tellRestriction,
  })
  const { persistence, commitInteraction, store } = open
  const saving = createDesignSaving(design, { region, accessToken }, open)
  const picture = keepPicture({
    design,
    isGuest,
    accessToken,
    firstPage: () => store.pages.get()[0],
    version: saving.version,
  })
  const performSave = async () => {
    const result = await saving.performSave()
    if (result) picture.afterSave()
    return result
  }
  const saveDocument = createSaveDocument({
    persistence,
    performSave,
    commitInteraction: () => commitInteraction(true),
  })

  async function storeMedia(file: File) {
    if (accessToken) return storeByAccess(accessToken, (await downscaleImageForUpload(file)) ?? file)
    const stored = await uploadToAssetsBucket(file, userId)
    // The server lists the files of guests when they save.
    if (stored && !isGuest) void assetTracker({ ...stored, name: file.name, userId, workspaceId, designId })
    return stored
  }

  async function saveOrThrow(): Promise<void> {
    if ((await saveDocument('autosave')) === false) throw new Error('The design could not be saved')
  }

  /** Who has changes of their own learns of a newer version when they are saved. */
  function noticeNewerVersion({ id, current_version }: Partial<Design>): void {
    const { isDirty, isSaving } = persistence.state.get()
    if (id !== designId || isDirty || isSaving) return
    if ((current_version ?? 0) > (saving.version() ?? 0)) saving.isOutdated.set(true)
  }

  function start(): () => void {
    const stopListening = onHubChange(workspaceId, ({ table, new: row }) => {
      if (table === 'workspace_design_projects') noticeNewerVersion(row)
    })
    if (isReadOnly) return stopListening
    purgeRecoveryDrafts()
    const stopDraft = keepRecoveryDraft(open, designId, saving.version)
    const stopAutosave = startAutosave(persistence, saveDocument)
    const forgetSaver = registerSaver(saveOrThrow)
    const askToStay = (event: BeforeUnloadEvent) => {
      commitInteraction(true)
      if (!persistence.state.get().isDirty) return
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
        if (lastSaves.get(designId) === lastSave) lastSaves.delete(designId)
        void picture.keep()
      })
      lastSaves.set(designId, lastSave)
    }
  }

  return {
    start,
    saving,
    editor: createCanvasEditor(createStageView(open), {
      designId,
      effectiveWorkspaceId: workspaceId,
      productMode: design.product_mode ?? undefined,
      isGuest,
      offersExport: design.can_export !== false,
      hydratedDesignMetadata: metadataOf(contentOf(design)),
      saveDocument,
      storeMedia,
    }),
    restore(draft) {
      open.run({ label: restoreLabel, actions: actionsBetween(store.pages.get(), draft.pages) })
      if (draft.designMetadata) open.setMetadata(draft.designMetadata)
      saving.continueFrom(draft.basedOn)
    },
    returnTo(former) {
      commitInteraction()
      open.run({ label: returnLabel, actions: actionsBetween(store.pages.get(), former) })
    },
    discard() {
      persistence.resetPersistence()
      removeRecoveryDraft(designId)
    },
  }
}
