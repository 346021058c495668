/*
 * Writes a template's row together with its files. New content goes under a fresh random key, the
 * row is built to point at that key, and both are handed to storeContents, whose callback saves
 * the row and queues the content file named before for removal. Without new content the row
 * carries neither a key nor a page count.
 */
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { storeContents } from '~/backend/server/storage/storeContents'
import { saveTemplateRow } from './saveTemplateRow'
import type { TemplateDetails } from './templateForms'
import { pictureOfTemplate } from './templatePicture'

const bucket = 'design-content'

export type StoredTemplate = {
  id: string
  workspace_id: string
  scope: string
  name: string
  project_type: string
  content_storage_key: string | null
  html_content: string | null
} & Record<'pages' | 'parsed_data' | 'project_data' | 'permissions', object | null>

/**
 * Gives undefined where there is no list of sheets and 0 for an empty list. Both are falsy, so
 * writeTemplate refuses either one with a 400 as soon as content was sent at all.
 */
const pagesIn = (content: object | undefined) =>
  content && 'sheets' in content && Array.isArray(content.sheets) ? content.sheets.length : undefined

/** Writes the row of a template together with its content and picture: all of it or nothing. */
export async function writeTemplate(
  call: FunctionCall,
  template: Pick<StoredTemplate, 'id' | 'workspace_id'> & Partial<StoredTemplate>,
  { name, title_en, content, thumbnail_data, ...details }: TemplateDetails,
): Promise<{ id: string }> {
  const { id, workspace_id, content_storage_key: former } = template
  if (content && !pagesIn(content)) throw new FunctionProblem(400, 'There is nothing in this template')
  const folder = `${workspace_id}/${id}`
  const key = content && `${folder}/template-${crypto.randomUUID()}.json`
  const picture = pictureOfTemplate(template, thumbnail_data)
  const title = title_en ?? name ?? template.name
  const row = {
    ...details,
    id,
    workspace_id,
    ...(template.scope && { scope: template.scope }),
    ...(template.project_type && { project_type: template.project_type }),
    name: title ?? 'Untitled',
    title_en: title ?? 'Untitled',
    ...(key && { content_storage_key: key, page_count: pagesIn(content) }),
    ...picture.columns,
  }
  const files = [
    ...(key
      ? [{ place: { bucket, name: key }, type: 'application/json', content: new Blob([JSON.stringify(content)]) }]
      : []),
    ...picture.files,
  ]
  await storeContents(files, call.caller, call.backend, async (sql) => {
    await saveTemplateRow(sql, row)
    // Somebody may just be reading it.
    const at = new Date(Date.now() + 3_600_000)
    // The old file goes only when new content replaces it and it lies in this template's own
    // folder. The slash matters: with folder `w/t1`, a key `w/t10/a.json` does not match.
    if (key && former?.startsWith(`${folder}/`))
      await runLater(sql, 'remove-files', { bucket, names: [former] }, { at })
  })
  return { id }
}
