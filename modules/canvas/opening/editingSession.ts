import type { Saved } from '~/modules/canvas/together/shareDesign'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { type CanvasEditor, createCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { openDesign, type OpenDesign } from '~/modules/canvas/editor/openDesign'
import { tellRestriction } from '~/modules/canvas/editor/permissions/tellRestriction'
import { countElements } from '~/modules/canvas/history/designStates'
import { actionsBetween } from '~/modules/canvas/history/undoSteps'
import { contentToSave, createPictureStore } from '~/modules/canvas/saving/designSaving'
import { keepPicture } from '~/modules/canvas/saving/keepPicture'
import { createStageView } from '~/modules/canvas/stage/stageView'
import { assetTracker } from '~/shared/drawing/media/assetTracker'
import { downscaleImageForUpload } from '~/shared/drawing/media/downscaleImageForUpload'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import { uploadToAssetsBucket } from '~/shared/drawing/media/uploadMedia'
import { contentOf, type Design, type DesignContent, metadataOf } from '~/shared/drawing/stored/design'
import { createDesignProject, type NewDesign } from '~/modules/create/services/createDesignProject'
import { storeByAccess } from '~/shared/editor/store/externalAccess'
import { saveDesign } from '~/modules/create/services/store/saveDesign'
import { trackBoardEvent } from '~/modules/canvas/whiteboard/trackBoardEvent'
import { text } from '~/packages/core/text'
import { createObservable } from '~/shared/editor/observable'
import { createDocumentSession, type DocumentSession } from '~/shared/editor/saving/documentSession'
import type { FormerDesign } from '~/shared/editor/versions/versionsData'
import { createRefusalTeller } from '~/shared/editor/saving/tellRefusal'
import type { SharedDocument } from '~/shared/editor/together/sharedDocument'
import { keptRow } from './keptDesign'
import { type Company, meetColleagues } from './meetColleagues'

const restoreLabel = text('editor:history.restore', 'Restore changes')
const returnLabel = text('editor:history.returnTo', 'Restore a version')

export type EditingSession = DocumentSession<DesignContent> & {
  editor: CanvasEditor
  /** Goes back to the pages of an earlier version and their size on paper, as one step that can be undone. */
  returnTo: (former: FormerDesign) => void
}

type Opening = {
  design: Design
  region?: string
  pages: DesignPage[]
  /** Opened from this browser: what was done there waits to be saved. */
  isKept?: boolean
  /** Nothing of it is stored yet. */
  isNew?: boolean
  isReadOnly: boolean
  isGuest: boolean
  userId: string
  accessToken?: string
  onReload: () => void
}

/** The row of a new design holds how it began. The work itself follows in a file, however large it is. */
async function makeDesignRow(design: Design, begun: Pick<NewDesign, 'pages' | 'designMetadata'>): Promise<void> {
  const { id, name, workspace_id, folder_id, product_mode, canvas_width, canvas_height } = design
  const size = { width: canvas_width ?? undefined, height: canvas_height ?? undefined }
  const kind = { product_mode: product_mode ?? undefined }
  await createDesignProject({ id, name, workspace_id, folder_id, ...size, ...kind, ...begun })
  if (product_mode === 'whiteboard') void trackBoardEvent('board_created', { boardId: id })
}

function returnTo(open: OpenDesign, { pages, metadata: { source_px_per_inch, source_unit } }: FormerDesign): void {
  open.commitInteraction()
  open.suppressHistory()
  open.restore({ label: returnLabel, actions: actionsBetween(open.store.pages.get(), pages) })
  open.changeRules(returnLabel, { ...open.metadata.get(), source_px_per_inch, source_unit })
  open.resumeHistory()
}

/** All that lives for as long as a design is open in this tab. */
export function createEditingSession(opening: Opening): EditingSession {
  const { design, region, pages, isKept = false, isNew = false, isReadOnly, isGuest, userId } = opening
  const { accessToken, onReload } = opening
  const { id: designId, workspace_id: workspaceId } = design
  const open = openDesign(pages, {
    isReadOnly,
    projectType: design.book_type ?? undefined,
    // Of older designs only the row says so.
    metadata: { ...(design.is_pdf_import && { source_file: { kind: 'pdf' } }), ...metadataOf(contentOf(design)) },
    onRefused: tellRestriction,
  })
  const { persistence, commitInteraction, store } = open
  const isStored = createObservable(!isNew)
  const kept = keptRow(design, region, isNew)
  const withStoredPictures = createPictureStore(storeMedia)
  const together = createObservable<SharedDocument | undefined>(undefined)
  const now = () => ({
    // Colleagues see what is being tried, too, and it goes back for all.
    pages: together.get() ? store.pages.get() : open.withoutTrial(),
    metadata: open.metadata.get(),
  })
  /** The design as it was opened or saved last, and the version that holds it so. */
  let saved = { ...now(), version: isKept ? Infinity : (design.current_version ?? 0) }
  let company: Company | undefined
  const tellRefusal = createRefusalTeller()
  together.subscribe(() => {
    const refusal = together.get()?.refusal
    refusal?.subscribe(() => void tellRefusal(refusal.get()))
  })
  const session = createDocumentSession<DesignContent>(
    {
      id: designId,
      workspaceId,
      editorType: 'design',
      version: design.current_version ?? null,
      isReadOnly,
      row: kept,
      read: () => contentToSave(design, now()),
      async replace({ pages: former = [], designMetadata }) {
        const restored = await withFreshMedia(former, designId)
        open.restore({ label: restoreLabel, actions: actionsBetween(store.pages.get(), restored) })
        if (designMetadata) open.setMetadata(designMetadata)
      },
      async write(content, current_version, sharedLog) {
        await makeRow(content)
        const written = now()
        const row = { id: designId, workspace_id: workspaceId, region, accessToken, current_version, sharedLog }
        const { source_template_id: template } = written.metadata
        // A template that was taken and given up again is told of, too.
        const source_template_id = template ?? (saved.metadata.source_template_id && null)
        const parts = countElements(written.pages)
        const [first] = written.pages
        const size = { canvas_width: first?.width, canvas_height: first?.height }
        const result = await saveDesign(row, await withStoredPictures(content), { source_template_id, ...size, parts })
        if (result.outcome === 'saved') saved = { ...written, version: result.version_number }
        // An address that is half written fits no rule yet, and nobody has to hear of it.
        const isHalfWritten = result.outcome === 'failed' && !!result.withheld && !!open.state.get().editingId
        return isHalfWritten ? { outcome: 'failed' } : result
      },
      commitInteraction,
      rejoin: async () => (await company?.rejoin()) ?? false,
      joined: async () => company?.joined(),
      onSaved() {
        window.dispatchEvent(new Event('zorvex:design-saved'))
        picture.afterSave()
      },
      onLeft: () => void (isStored.get() && picture.keep()),
    },
    persistence,
  )
  const picture = keepPicture({
    design,
    isReadOnly,
    isGuest,
    accessToken,
    firstPage: () => now().pages[0],
    version: session.version,
  })

  /** The row is made with the first save: a design that was only looked at leaves nothing behind. */
  async function makeRow({ designMetadata }: DesignContent): Promise<void> {
    if (isStored.get()) return
    // Of work from a closed browser nobody knows how it began.
    const begun = isKept ? pages.slice(0, 1).map((page) => ({ ...page, elements: [] })) : pages
    await makeDesignRow(design, { pages: begun, designMetadata })
    kept.isNew = false
    isStored.set(true)
  }

  async function storeMedia(file: File) {
    if (accessToken) return storeByAccess(accessToken, (await downscaleImageForUpload(file)) ?? file)
    const stored = await uploadToAssetsBucket(file, userId)
    // The server lists the files of guests when they save.
    if (stored && !isGuest) void assetTracker({ ...stored, name: file.name, userId, workspaceId, designId })
    return stored
  }

  // Work of a closed browser may have begun with an older version than this one.
  const basis = (isGoingOn: boolean): Saved | undefined =>
    isGoingOn || (session.version() ?? 0) >= saved.version ? saved : undefined

  function start(): () => void {
    const stop = session.start()
    const meet = () => {
      company ??= meetColleagues({ designId, design: open, session, basis, together, isGuest, onRefused: onReload })
    }
    // Nobody else is told of a person who came by a link of their own, and nobody finds what is not stored yet.
    if (!accessToken && isStored.get()) meet()
    const stopWaiting = isStored.subscribe(meet)
    if (isKept) persistence.markDirty()
    else if (!isStored.get()) persistence.markNew()
    return () => {
      stopWaiting()
      company?.leave()
      company = undefined
      stop()
    }
  }

  return {
    ...session,
    start,
    editor: createCanvasEditor(createStageView(open), {
      designId,
      effectiveWorkspaceId: workspaceId,
      productMode: design.product_mode ?? undefined,
      folderId: design.folder_id,
      isGuest,
      hasAccount: !accessToken,
      offersExport: design.can_export !== false,
      hydratedDesignMetadata: metadataOf(contentOf(design)),
      isStored,
      async beStored() {
        if (!isStored.get() && !(await session.saveDocument('manual')))
          throw new Error('The design could not be stored')
      },
      saveDocument: session.saveDocument,
      async keepPicture() {
        await session.saveDocument('autosave')
        await picture.keep()
      },
      storeMedia,
      together,
    }),
    returnTo: (former) => returnTo(open, former),
  }
}
