import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { readContent } from '~/backend/functions/create/projects/designFiles'
import { lockProject } from '~/backend/functions/create/projects/projectRow'
import { thumbnailAddress, thumbnails } from '~/backend/functions/create/projects/thumbnail'
import { copyFiles } from '~/backend/server/storage/copyFiles'
import { sizeInUnit } from '~/packages/core/documents/pageUnits'
import { saveTemplateRow } from './saveTemplateRow'

type Rules = { template_permission?: object; source_px_per_inch?: number; source_unit?: string }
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

/**
 * Writes what the design of a template holds into the template of the same id: its row, pages, picture and rules, all of them
 * or nothing. Others use a published one, whose picture therefore is a copy.
 */
export async function keepTemplate(call: FunctionCall, id: string, status: 'draft' | 'published'): Promise<void> {
  const design = await call.asCaller((sql) => lockProject(sql, id))
  const content: Content = JSON.parse((await readContent(call, id)).content)
  const metadata = content.designMetadata ?? {}
  const { canvas_width, canvas_height } = design
  const size = { width: canvas_width ?? blank.width, height: canvas_height ?? blank.height }
  const pages = content.pages?.length ? content.pages : drawnPages(content, size)
  const shown = design.thumbnail_url?.split('?')[0]?.split('/design-thumbnails/')[1]
  const picture =
    status === 'published' && shown ? `${design.workspace_id}/${id}/template-${Date.now()}.jpg` : undefined
  const row = {
    ...sizeInUnit(pages[0] ?? size, metadata),
    id,
    workspace_id: design.workspace_id,
    scope: 'tenant',
    status,
    project_type: 'design',
    name: design.name,
    title_en: design.name,
    thumbnail_url: picture ? thumbnailAddress(picture) : design.thumbnail_url,
    page_count: pages.length,
    pages,
    permissions: metadata.template_permission ?? {},
    project_data: metadata,
  }
  const files = picture && shown ? [[shown, picture] as const] : []
  const copies = files.map(([from, to]) => ({
    source: { bucket: thumbnails, name: from },
    target: { bucket: thumbnails, name: to },
  }))
  await copyFiles(copies, call.caller, call.backend, async (sql) => {
    await saveTemplateRow(sql, row)
    await sql.query('update workspace_design_projects set status = $2, has_unpublished_changes = false where id = $1', [
      id,
      status,
    ])
  })
}
