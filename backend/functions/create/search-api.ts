import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const word = v.nullish(v.pipe(v.string(), v.maxLength(200)))
const wish = v.object({
  type: v.picklist(['projects', 'templates']),
  query: word,
  workspace_id: word,
  project_type: word,
  /** Of templates: "master" for the catalogue, "tenant" for those of workspaces. */
  scope: word,
  limit: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(200)), 30),
  offset: v.optional(v.pipe(v.number(), v.integer(), v.minValue(0)), 0),
})

/* What is called like the words stands before what only mentions them. */
const rated = `case when $1 = '' or name ilike '%' || literal_pattern($1) || '%' then 1 else 0.5 end::float8`

const projects = `
  select id, left(id::text, 8) as short_id, name, thumbnail_url, canvas_width, canvas_height, null as format_label, '{}'::text[] as tags,
    coalesce(project_type, kind) as project_type, null as book_type, created_by, created_at, updated_at, count(*) over ()::int as total
  from studio_projects
  where trashed_at is null and not is_template and ($2::text is null or workspace_id::text = $2)
    and ($3::text is null or $3 in (kind, project_type)) and $4::text is null
    and ($1 = '' or name ilike '%' || literal_pattern($1) || '%')
  order by updated_at desc, id`

const templates = `
  select id, coalesce(title_en, name) as name, thumbnail_url, width, height, category, coalesce(tags, '{}') as tags,
    project_type as editor_type, source_type, page_count, true as is_published, use_count, ${rated} as rank, ${rated} as similarity,
    count(*) over ()::int as total
  from design_templates
  where status = 'published' and ($2::text is null or workspace_id::text = $2) and ($3::text is null or project_type = $3)
    and ($4::text is null or scope = $4)
    and ($1 = '' or concat_ws(' ', title_en, name, description, category, array_to_string(tags, ' ')) ilike '%' || literal_pattern($1) || '%')
  order by rank desc, use_count desc, id`

/** Finds projects or templates among those that the caller may see. What lies in the bin is left out. */
export default edgeFunction(async ({ request, userId, asCaller }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { type, query, workspace_id, project_type, scope, limit, offset } = await readBody(request, wish)
  const values = [query?.trim() ?? '', workspace_id || null, project_type || null, scope || null]
  const rows = await asCaller((sql) =>
    sql.query<{ total: number }>(
      `${type === 'projects' ? projects : templates} limit ${limit} offset ${offset}`,
      values,
    ),
  )
  return { results: rows.map(({ total: _total, ...result }) => result), total: rows[0]?.total ?? 0, limit, offset }
})
