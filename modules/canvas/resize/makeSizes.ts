import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { layerName } from '~/modules/canvas/editor/panels/layerRows'
import { actionsBetween } from '~/modules/canvas/history/undoSteps'
import { createDesignProject } from '~/modules/create/services/createDesignProject'
import type { PageSize } from '~/modules/create/services/sizes/pageSize'
import { createTemplate } from '~/modules/create/services/templates/createTemplate'
import { dpi, toPx } from '~/packages/core/documents/measurementUnit'
import { pageUnits } from '~/packages/core/documents/pageUnits'
import { text } from '~/packages/core/text'
import { backendClient } from '~/packages/db/backendClient'
import { drawPagePicture } from '~/shared/drawing/page/drawPagePicture'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { isStillTooLong, withWholeWords } from '~/shared/drawing/settling/fitChangedTexts'
import type { DesignMetadata } from '~/shared/drawing/stored/design'
import { resizePage } from './resizePage'

const resizeLabel = text('editor:history.resize', 'Resize')

export type WantedSize = PageSize & { key: string; name: string }

/** What found no room, to be named and to go to. */
export type LeftOver = { pageId: string; elementId: string; name: string }
export type ResizedPages = { pages: DesignPage[]; leftOver: LeftOver[] }

/** A wall may be measured in pixels of a millimetre, which is too coarse for a card. */
export const sharpnessOf = (page: DesignPage | undefined, metadata: DesignMetadata): number =>
  page ? Math.max(dpi, pageUnits(page, metadata).pxPerInch) : dpi

/** Paper has as many pixels an inch as the design had. */
export function pixelsOf({ width, height, unit }: PageSize, pxPerInch: number) {
  const lengthOf = (length: number) =>
    Math.max(1, Math.round(unit === 'px' ? length : (toPx(length, unit) * pxPerInch) / dpi))
  return { width: lengthOf(width), height: lengthOf(height) }
}

export function resizedPages(pages: DesignPage[], size: PageSize, pxPerInch: number): ResizedPages {
  const made = pages.map((page) => resizePage(page, pixelsOf(size, pxPerInch), withWholeWords))
  const leftOver = made.flatMap(({ page, overflowing }) =>
    page.elements
      .filter((element) => overflowing.includes(element.id) || isStillTooLong(element))
      .map((element) => ({ pageId: page.id, elementId: element.id, name: layerName(element) })),
  )
  return { pages: made.map(({ page }) => page), leftOver }
}

/** A page that was chosen in millimetres is known by them. */
function metadataFor(metadata: DesignMetadata, { unit }: PageSize, pxPerInch: number): DesignMetadata {
  const { source_px_per_inch: _, source_unit: __, ...rest } = metadata
  return unit === 'px' ? rest : { ...rest, source_px_per_inch: pxPerInch, source_unit: unit }
}

/** What is said of a template, which goes with its copies. */
async function readWords(id: string) {
  const words = backendClient.from('design_templates').select('description, category, tags').eq('id', id)
  const { data } = await words.maybeSingle().throwOnError()
  return data ? { ...data, tags: data.tags ?? [] } : undefined
}

export type MadeSize = { id: string; name: string; size: WantedSize; page: DesignPage; leftOver: LeftOver[] }

/** Keeps the design in another size beside the original, a template as a template. With the same id it makes no second one. */
export async function makeCopy(editor: CanvasEditor, id: string, name: string, size: WantedSize): Promise<MadeSize> {
  const { design, effectiveWorkspaceId: workspace_id, productMode: product_mode, folderId: folder_id } = editor
  const metadata = design.metadata.get()
  const source = design.withoutTrial()
  const pxPerInch = sharpnessOf(source[0], metadata)
  const { pages, leftOver } = resizedPages(source, size, pxPerInch)
  const designMetadata = metadataFor(metadata, size, pxPerInch)
  if (design.projectType === 'template') {
    const said = await readWords(editor.designId)
    await createTemplate({ id, name, workspaceId: workspace_id, pages, designMetadata, said })
  } else {
    const [first] = pages
    // Lists show it before anybody has opened the copy.
    const thumbnail_data = first && (await drawPagePicture(first).catch(() => undefined))
    const place = { id, name, workspace_id, folder_id, product_mode, book_type: design.projectType }
    await createDesignProject({
      ...place,
      ...pixelsOf(size, pxPerInch),
      pages,
      designMetadata,
      thumbnail_data,
      begins: 'copied',
    })
  }
  return { id, name, size, page: pages[0]!, leftOver }
}

/** Gives the pages that are as large as the open one another size, as one step of undo, which also brings their unit back. */
export function resizeDesign({ design }: Pick<CanvasEditor, 'design'>, size: PageSize): LeftOver[] | undefined {
  design.commitInteraction()
  const { store, state } = design
  const pages = store.pages.get()
  const open = store.page(state.get().pageId)
  const isMeant = (page: DesignPage) => page.width === open?.width && page.height === open.height
  const pxPerInch = sharpnessOf(open, design.metadata.get())
  const { pages: made, leftOver } = resizedPages(pages.filter(isMeant), size, pxPerInch)
  const byId = new Map(made.map((page) => [page.id, page]))
  const next = pages.map((page) => byId.get(page.id) ?? page)
  design.suppressHistory()
  const isDone = design.run({ label: resizeLabel, actions: actionsBetween(pages, next) })
  // Pages of another size are still as large on paper as before.
  const isLeft = size.unit === 'px' && made.length < pages.length
  if (isDone && !isLeft) design.changeRules(resizeLabel, metadataFor(design.metadata.get(), size, pxPerInch))
  design.resumeHistory()
  return isDone ? leftOver : undefined
}
