import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { readContent } from '~/backend/functions/create/projects/designFiles'
import { lockProject, type ProjectRow } from '~/backend/functions/create/projects/projectRow'
import { thumbnailAddress, thumbnails } from '~/backend/functions/create/projects/thumbnail'
import { copyFiles } from '~/backend/server/storage/copyFiles'
import { sizeInUnit } from '~/packages/core/documents/pageUnits'
import { saveTemplateRow } from './saveTemplateRow'

type Rules = { template_permission?: object; source_px_per_inch?: number; source_unit?: string; details?: unknown }
type Content = {
  pages?: { width: number; height: number }[]
  designMetadata?: Rules
  legacy_svg_pages?: { svg_content?: string; svg?: string }[]
}

const blank = { width: 1080, height: 1080 }

/** Pages that were only drawings when they were stored: each keeps its drawing, which becomes elements when it is opened. */
const drawnPages = ({ legacy_svg_pages = [] }: Content, size: typeof blank) =>
  legacy_svg_pages.map(({ svg_content, svg }, index) => {
    return { ...size, id: `page-${index + 1}`, name: `Page ${index + 1}`, elements: [], svg: svg_content ?? svg }
  })

type Film = {
  resolution?: typeof blank
  duration?: number
  slides?: unknown[]
  /** What those may change who begin a film from it. */
  restrictions?: object
}

/** Films keep all of themselves in one place, and what their author allows beside it. */
function rowOfFilm({ restrictions = {}, ...film }: Film) {
  const { width, height } = film.resolution ?? blank
  return {
    project_type: 'video',
    width,
    height,
    resolution_width: width,
    resolution_height: height,
    duration_ms: Math.round(film.duration ?? 0),
    page_count: film.slides?.length ?? 1,
    permissions: restrictions,
    project_data: film,
  }
}

/** The columns that follow from the pages of a design, and from what its author allows. */
export function rowOfDesign(
  content: Content,
  { canvas_width, canvas_height }: Partial<Pick<ProjectRow, 'canvas_width' | 'canvas_height'>> = {},
) {
  const metadata = content.designMetadata ?? {}
  const size = { width: canvas_width ?? blank.width, height: canvas_height ?? blank.height }
  const pages = content.pages?.length ? content.pages : drawnPages(content, size)
  return {
    ...sizeInUnit(pages[0] ?? size, metadata),
    project_type: 'design',
    page_count: pages.length,
    pages,
    permissions: metadata.template_permission ?? {},
    project_data: metadata,
  }
}

/** What a template says of itself, beside what it holds. */
export type TemplateWords = { description?: string | null; category?: string | null; tags?: string[] }

/**
 * Writes what the design of a template holds into the template of the same id: its row, pages, picture and rules, all of them
 * or nothing. Others use a published one, whose picture therefore is a copy.
 */
export async function keepTemplate(
  call: FunctionCall,
  id: string,
  status: 'draft' | 'published',
  words: TemplateWords = {},
): Promise<void> {
  const design = await call.asCaller((sql) => lockProject(sql, id))
  const content: Content & Film = JSON.parse((await readContent(call, id)).content) ?? {}
  const shown = design.thumbnail_url?.split('?')[0]?.split('/design-thumbnails/')[1]
  const picture =
    status === 'published' && shown ? `${design.workspace_id}/${id}/template-${Date.now()}.jpg` : undefined
  const row = {
    ...(design.kind === 'video' ? rowOfFilm(content) : rowOfDesign(content, design)),
    ...words,
    id,
    workspace_id: design.workspace_id,
    scope: 'tenant',
    status,
    name: design.name,
    title_en: design.name,
    // One that nobody has saved yet keeps the picture with which it was made.
    ...(design.thumbnail_url && { thumbnail_url: picture ? thumbnailAddress(picture) : design.thumbnail_url }),
  }
  const files = picture && shown ? [[shown, picture] as const] : []
  const copies = files.map(([from, to]) => ({
    source: { bucket: thumbnails, name: from },
    target: { bucket: thumbnails, name: to },
  }))
  await copyFiles(copies, call.caller, call.backend, async (sql) => {
    await saveTemplateRow(sql, row)
    await sql.query(`update ${design.stored_in} set status = $2, has_unpublished_changes = false where id = $1`, [
      id,
      status,
    ])
  })
}
