import type { DesignPage } from '~/modules/create/services/page/designPage'
import { type CanvasEditor, createCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import { tellRestriction } from '~/modules/canvas/editor/permissions/tellRestriction'
import { actionsBetween } from '~/modules/canvas/history/undoSteps'
import { contentToSave, createPictureStore } from '~/modules/canvas/saving/designSaving'
import { keepPicture } from '~/modules/canvas/saving/keepPicture'
import { createStageView } from '~/modules/canvas/stage/stageView'
import { assetTracker } from '~/modules/create/services/media/assetTracker'
import { downscaleImageForUpload } from '~/modules/create/services/media/downscaleImageForUpload'
import { withFreshMedia } from '~/modules/create/services/media/withMediaAddresses'
import { uploadToAssetsBucket } from '~/modules/create/services/media/uploadMedia'
import { contentOf, type Design, type DesignContent, metadataOf } from '~/modules/create/services/store/design'
import { storeByAccess } from '~/modules/create/services/store/externalAccess'
import { saveDesign } from '~/modules/create/services/store/saveDesign'
import { text } from '~/packages/core/text'
import { createDocumentSession, type DocumentSession } from '~/shared/editor/saving/documentSession'

const restoreLabel = text('editor:history.restore', 'Restore changes')
const returnLabel = text('editor:history.returnTo', 'Restore a version')

export type EditingSession = DocumentSession<DesignContent> & {
  editor: CanvasEditor
  /** Goes back to the pages of an earlier version, as one step that can be undone. */
  returnTo: (pages: DesignPage[]) => void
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
  const withStoredPictures = createPictureStore(storeMedia)
  const session = createDocumentSession<DesignContent>(
    {
      id: designId,
      workspaceId,
      editorType: 'design',
      version: design.current_version ?? null,
      isReadOnly,
      read: () => contentToSave(design, open),
      async replace({ pages: kept = [], designMetadata }) {
        const restored = await withFreshMedia(kept, designId)
        open.run({ label: restoreLabel, actions: actionsBetween(store.pages.get(), restored) })
        if (designMetadata) open.setMetadata(designMetadata)
      },
      write: async (content, current_version) =>
        saveDesign(
          { id: designId, workspace_id: workspaceId, region, accessToken, current_version },
          await withStoredPictures(content),
        ),
      commitInteraction,
      onSaved() {
        window.dispatchEvent(new Event('zorvex:design-saved'))
        picture.afterSave()
      },
      onLeft: () => void picture.keep(),
    },
    persistence,
  )
  const picture = keepPicture({
    design,
    isGuest,
    accessToken,
    firstPage: () => store.pages.get()[0],
    version: session.version,
  })

  async function storeMedia(file: File) {
    if (accessToken) return storeByAccess(accessToken, (await downscaleImageForUpload(file)) ?? file)
    const stored = await uploadToAssetsBucket(file, userId)
    // The server lists the files of guests when they save.
    if (stored && !isGuest) void assetTracker({ ...stored, name: file.name, userId, workspaceId, designId })
    return stored
  }

  return {
    ...session,
    editor: createCanvasEditor(createStageView(open), {
      designId,
      effectiveWorkspaceId: workspaceId,
      productMode: design.product_mode ?? undefined,
      isGuest,
      offersExport: design.can_export !== false,
      hydratedDesignMetadata: metadataOf(contentOf(design)),
      saveDocument: session.saveDocument,
      storeMedia,
    }),
    returnTo(former) {
      commitInteraction()
      open.run({ label: returnLabel, actions: actionsBetween(store.pages.get(), former) })
    },
  }
}
