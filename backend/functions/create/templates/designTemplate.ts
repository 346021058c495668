import * as v from 'valibot'
import { readContent } from '~/backend/functions/create/projects/designFiles'
import { projectId, projectName } from '~/backend/functions/create/projects/projectRow'
import { saveVersion } from '~/backend/functions/create/projects/saveVersion'
import { type FunctionCall, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { storeContents } from '~/backend/server/storage/storeContents'
import { upload } from '~/backend/server/storage/upload'
import { describeTemplate, templateWords } from './describeTemplate'
import { keepTemplate, rowOfDesign } from './keepTemplate'
import { lockTemplate } from './makeDesignOfTemplate'
import { noteImport, saveTemplateRow } from './saveTemplateRow'
import { pictureOfTemplate, templatePicture } from './templatePicture'

const length = v.pipe(v.number(), v.minValue(1), v.maxValue(200_000))
const pages = v.pipe(v.array(v.looseObject({ width: length, height: length })), v.minLength(1), v.maxLength(500))

/** The page chooses the id, so that a request sent again finds what it has made. */
export const newDesignTemplate = v.object({
  ...templateWords,
  id: v.optional(projectId, () => crypto.randomUUID()),
  workspace_id: projectId,
  project_type: v.literal('design'),
  name: projectName,
  pages,
  designMetadata: v.optional(v.looseObject({}), {}),
  thumbnail_data: templatePicture,
  /** The kind of file that it was made of. */
  imported_from: v.optional(v.pipe(v.string(), v.maxLength(40))),
})

export const changedDesignTemplate = v.object({
  ...templateWords,
  name: v.exactOptional(projectName),
  status: v.exactOptional(v.picklist(['draft', 'published'])),
  pages: v.exactOptional(pages),
  /** What is not named here stays as its author left it. */
  designMetadata: v.exactOptional(v.looseObject({})),
})

/** A draft with all of its pages, or nothing. */
export async function addDesignTemplate(
  call: FunctionCall,
  {
    id,
    workspace_id,
    name,
    pages: stored,
    designMetadata,
    thumbnail_data,
    imported_from,
    ...said
  }: v.InferOutput<typeof newDesignTemplate>,
): Promise<{ id: string }> {
  const own = rowOfDesign({ pages: stored, designMetadata })
  const picture = pictureOfTemplate({ id, workspace_id }, thumbnail_data)
  const row = { ...said, ...own, id, workspace_id, scope: 'tenant', status: 'draft', name, title_en: name }
  const [known] = await call.asCaller((sql) => sql.query('select id from design_templates where id = $1', [id]))
  if (!known)
    await storeContents(picture.files, call.caller, call.backend, async (sql) => {
      await saveTemplateRow(sql, { ...row, ...picture.columns })
      if (imported_from) await noteImport(sql, row)
    })
  return { id }
}

/** New pages or rules are a version like any other: what is published waits until that is done again. */
async function savePages(
  call: FunctionCall,
  id: string,
  { pages: wanted, designMetadata }: Pick<v.InferOutput<typeof changedDesignTemplate>, 'pages' | 'designMetadata'>,
): Promise<void> {
  const { workspace_id, current_version } = await lockTemplate(call, id)
  const { bucket, content: stored } = await readContent(call, id)
  const { metadata: older, ...content } = JSON.parse(stored)
  const known = { template_permission: {}, ...content.designMetadata, ...older }
  const next = { ...content, pages: wanted ?? content.pages, designMetadata: { ...known, ...designMetadata } }
  const name = `${workspace_id}/${id}/${crypto.randomUUID()}.json`
  const request = new Request(call.backend.address, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(next),
  })
  await upload(request, { place: { bucket, name }, caller: call.caller, replace: false }, call.backend)
  const saved = await saveVersion(call, { id, content_storage_key: name, based_on: current_version })
  if (!('version_number' in saved)) throw new FunctionProblem(409, 'Somebody is changing this template right now')
}

/** Changes a template that has pages, as far as the request names it. */
export async function changeDesignTemplate(
  call: FunctionCall,
  id: string,
  { status, pages: wanted, designMetadata, ...said }: v.InferOutput<typeof changedDesignTemplate>,
): Promise<{ id: string }> {
  await lockTemplate(call, id)
  if (wanted || designMetadata) await savePages(call, id, { pages: wanted, designMetadata })
  if (Object.keys(said).length > 0) await describeTemplate(call, id, said)
  if (status) await keepTemplate(call, id, status)
  return { id }
}
