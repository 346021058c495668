import { saveTemplateRow } from '~/backend/functions/create/templates/saveTemplateRow'
import { linksInDesign } from '~/backend/functions/create/projects/designFiles'
import { thumbnailAddress, thumbnails } from '~/backend/functions/create/projects/thumbnail'
import { service } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { copyFiles } from '~/backend/server/storage/copyFiles'

/** What the copy has of the first: its pages with all rules for them, and what is said of it. */
const columns = `t.name, t.title_en, t.description, t.project_type, t.unit, t.width, t.height, t.page_count, t.tags, t.fonts_used,
  t.colors_used, t.permissions, t.pages, t.project_data, t.translations`

type Source = {
  workspace_id: string
  thumbnail_url: string | null
  picture: string | null
  content: { pages: object; project_data: object | null }
  is_there: boolean
}

const find = `
  select t.workspace_id, t.thumbnail_url, to_jsonb(c) as content,
    (select name from storage.objects where bucket_id = '${thumbnails}'
      and name = split_part(split_part(t.thumbnail_url, '/${thumbnails}/', 2), '?', 1)) as picture,
    exists (select from design_templates where id = $2 and status is distinct from 'binned') as is_there
  from design_templates t cross join lateral (select ${columns}) c
  where t.id = $1 and t.project_type = 'design' and t.pages is not null`

const noteCopy = `
  insert into studio_template_events (workspace_id, user_id, action, template_id)
  select $1, $2, action, template_id from (values ('template_created', $3::uuid), ('template_duplicated', $4::uuid)) act (action, template_id)
  where template_id is not null`

/** Puts a template with its pictures into another workspace, unless it is there already. Whoever calls has looked at the rights. */
export async function copyTemplate(
  call: FunctionCall,
  from: string,
  to: { id: string; workspace_id: string },
  /** What is said of the copy alone. */
  said: { category?: string; status?: string } = {},
): Promise<void> {
  const [source] = await call.asService((sql) => sql.query<Source>(find, [from, to.id]))
  if (!source) throw new FunctionProblem(404, 'This template cannot be used elsewhere')
  if (source.is_there) return
  const { workspace_id, picture, content } = source
  const { pages, project_data: designMetadata } = content
  // It may name any file; only those of its own workspace go along.
  const shown = { workspace_id, content: JSON.stringify({ pages, designMetadata }), isEdited: true }
  const names = Object.keys(await linksInDesign(call, shown))
  const folder = `${to.workspace_id}/templates/${to.id}/${Date.now()}`
  const files = names.map((name, at) => ({ bucket: 'assets', name, copy: `${folder}-${at}-${name.split('/').at(-1)}` }))
  const written = files.reduce(
    (text, { name, copy }) => text.replaceAll(JSON.stringify(name), JSON.stringify(copy)),
    JSON.stringify(content),
  )
  const thumbnail = `${to.workspace_id}/${to.id}/template-${Date.now()}.jpg`
  if (picture) files.push({ bucket: thumbnails, name: picture, copy: thumbnail })
  const row = {
    ...JSON.parse(written),
    ...to,
    scope: 'tenant',
    status: 'published',
    ...said,
    thumbnail_url: picture ? thumbnailAddress(thumbnail) : source.thumbnail_url,
    created_by: call.userId,
  }
  const copies = files.map(({ bucket, name, copy }) => ({ source: { bucket, name }, target: { bucket, name: copy } }))
  // Only who may read the first one learns of its copies.
  const known = workspace_id === to.workspace_id ? from : null
  await copyFiles(copies, service, call.backend, async (sql) => {
    await saveTemplateRow(sql, row)
    await sql.query(noteCopy, [to.workspace_id, call.userId, to.id, known])
  })
}
