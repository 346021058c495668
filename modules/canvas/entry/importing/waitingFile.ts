import { askProjects } from '~/modules/create/services/projectChanges'
import { loadDesign } from '~/modules/create/services/store/useCanvasDesign'
import { persistThumbnailViaApi } from '~/shared/editor/thumbnails/storeThumbnail'
import { importedPages } from '~/modules/exchange/services/importing/importedPages'
import { importProblemText, tellLoss } from '~/modules/exchange/services/importing/importProblems'
import type { PendingImport } from '~/packages/core/files/pendingImport'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import { getOmnarSession } from '~/packages/db/sessionStore'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { drawPagePicture } from '~/shared/drawing/page/drawPagePicture'
import { contentOf, type Design, metadataOf } from '~/shared/drawing/stored/design'
import { importedFiles } from './importedFiles'

type Waiting = { storageKey: string; kind: string; type: string }

/** The file of a design of which nobody has made pages yet. */
const waitingIn = (design: Design) => metadataOf(contentOf(design)).pending_import as Waiting | undefined

export async function readWaitingFile(design: Design): Promise<PendingImport | undefined> {
  const waiting = waitingIn(design)
  if (!waiting) return undefined
  const { data } = await backendClient.storage.from('design-content').download(waiting.storageKey)
  if (!data) throw new Error(`The file of ${design.id} cannot be read`)
  const { name } = design
  const file = { name, type: waiting.type, size: data.size, data: await data.arrayBuffer(), importType: waiting.kind }
  return { ...file, id: 'pending-import', timestamp: Date.now() }
}

/** Stores what was made of the file: the pages take its place. */
export async function keepPagesOfFile(
  { id, workspace_id, book_type }: Design,
  file: PendingImport,
  pages: DesignPage[],
) {
  const { width, height } = pages[0] ?? { width: 1, height: 1 }
  const designMetadata = { source_file: { type: file.type, kind: file.importType } }
  await askProjects('PUT', { id, pages, designMetadata, canvas_width: width, canvas_height: height })
  // Lists and whoever begins with it know a template by its own row.
  if (book_type !== 'template') return
  const picture = pages[0] && (await drawPagePicture(pages[0]).catch(() => undefined))
  if (picture) await persistThumbnailViaApi(id, picture, workspace_id)
  await callFunction('save-template', { id, publish: false })
}

const openFirst = () =>
  refusal(
    translations.t('projects:openFirst', 'Open it once first, so that its pages can be made from the imported file'),
  )

async function openFile(design: Design): Promise<void> {
  const file = await readWaitingFile(design)
  // A layout asks for the pictures that it only names.
  if (!file || !design.can_edit || file.importType === 'idml') throw openFirst()
  const { store, list } = importedFiles(getOmnarSession()?.user_id ?? '')
  const { measureText } = await import('~/shared/drawing/elements/text/measureText')
  const { flowThreads } = await import('~/shared/drawing/settling/flowThreads')
  const pages = await importedPages(file, { heightOf: measureText, onLoss: tellLoss, store, storeFont: store })
  if (typeof pages === 'string') throw refusal(importProblemText(pages))
  await keepPagesOfFile(design, file, flowThreads([], pages))
  await list({ workspaceId: design.workspace_id, designId: design.id })
}

/** A stored design with all of its pages, also where they still wait in the file from which it was imported. */
export async function loadWhole(id: string, opening?: Parameters<typeof loadDesign>[1]) {
  const stored = await loadDesign(id, opening)
  if (!stored || !waitingIn(stored.design)) return stored
  await openFile(stored.design)
  return loadDesign(id, opening)
}
