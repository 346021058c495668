import { lockProject } from '~/backend/functions/create/projects/projectRow'
import { type FunctionCall, FunctionProblem } from '~/backend/server/functions/edgeFunction'

const make = `
  insert into workspace_design_projects (id, workspace_id, name, book_type, content, canvas_width, canvas_height, thumbnail_url,
    is_unedited)
  select id, workspace_id, coalesce(title_en, name), 'template', jsonb_build_object('pages', pages, 'designMetadata',
      case when coalesce(permissions, '{}') = '{}' then '{}' else jsonb_build_object('template_permission', permissions) end
      || coalesce(project_data, '{}')),
    (pages #>> '{0,width}')::numeric, (pages #>> '{0,height}')::numeric, thumbnail_url, true
  from design_templates
  where id = $1 and scope = 'tenant' and project_type = 'design' and jsonb_typeof(pages) = 'array'
    and not exists (select from workspace_design_projects where id = $1)
  on conflict (id) do nothing`

const makeFilm = `
  insert into video_projects (id, workspace_id, name, project_type, book_type, project_data, canvas_width, canvas_height, thumbnail_url,
    is_unedited)
  select id, workspace_id, coalesce(title_en, name), 'video', 'template',
    project_data || case when coalesce(permissions, '{}') = '{}' then '{}' else jsonb_build_object('restrictions', permissions) end,
    width, height, thumbnail_url, true
  from design_templates
  where id = $1 and scope = 'tenant' and project_type = 'video' and jsonb_typeof(project_data) = 'object'
    and not exists (select from video_projects where id = $1)
  on conflict (id) do nothing`

/** The text lies in the folder of this id already; without a file of its own it stands in the row. */
const makeDocument = `
  insert into workspace_document_projects (id, workspace_id, name, project_type, book_type, content, content_storage_key, page_settings,
    restrictions, thumbnail_url, is_unedited)
  select id, workspace_id, coalesce(title_en, name), 'document', 'template', case when content_storage_key is null then
    coalesce(parsed_data ->> 'html', html_content, '') end, content_storage_key, parsed_data -> 'page_settings',
    nullif(permissions, '{}'), thumbnail_url, true
  from design_templates
  where id = $1 and scope = 'tenant' and project_type = 'document' and not exists (select from workspace_document_projects where id = $1)
  on conflict (id) do nothing`

/** A template is changed as a design, a film or a document with the same id. Where nobody has opened it in the editor yet, that is made here, and is nobody's project until somebody edits it. */
export async function makeDesignOfTemplate({ asCaller }: FunctionCall, id: string): Promise<void> {
  await asCaller(async (sql) => {
    await sql.query(make, [id])
    await sql.query(makeFilm, [id])
    await sql.query(makeDocument, [id])
  })
}

/** The project as which a template is edited, if the caller may change it. */
export async function lockTemplate(call: FunctionCall, id: string) {
  await makeDesignOfTemplate(call, id)
  const project = await call.asCaller((sql) => lockProject(sql, id))
  if (project.book_type !== 'template') throw new FunctionProblem(400, 'This is not a template')
  return project
}
