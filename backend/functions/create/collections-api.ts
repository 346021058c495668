import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'

const most = 500

/* Each trade has a category of its own: the first collection of each stands for it. */
const find = `
  with recursive below as (
    select $2::text as id union select c.id::text from workspace_template_categories c join below b on c.parent_id::text = b.id where $5
  ), found as (
    select c.id, c.name, c.slug, c.description, c.category_id, c.is_published, c.workspace_id, c.sort_order, c.bundle_enabled, c.settings,
      c.created_at, c.updated_at, row_number() over (partition by c.category_id order by c.sort_order, c.name) as place
    from workspace_template_collections c
    where c.workspace_id::text = $1 and is_in_season(c) and ($2::text is null or c.category_id::text in (select id from below))
      and ($3::boolean is null or coalesce(c.is_published, false) = $3) and ($4::text is null or c.id::text = any (string_to_array($4, ',')))
      and ($6::text is null or c.name ilike '%' || literal_pattern($6) || '%')
  )
  select id, name, slug, description, category_id, is_published, workspace_id, sort_order, bundle_enabled, settings, created_at, updated_at
  from found where not $7 or place = 1 order by sort_order, name`

/** Collections of templates: those of a workspace, as far as the caller sees them, or the published ones of the catalogue. */
export default edgeFunction(async ({ request, userId, asCaller, asService }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const search = new URL(request.url).searchParams
  const numberOf = (name: string, usual: number) => Math.max(0, Math.floor(Number(search.get(name) ?? usual)) || 0)
  const workspaceId = search.get('workspace_id')
  const isPublished = search.get('is_published')
  const filters = [
    search.get('category_id'),
    workspaceId ? isPublished && isPublished === 'true' : true,
    search.get('ids') || null,
    search.get('include_descendants') === 'true',
    search.get('search')?.trim() || null,
    search.get('featured_per_industry') === 'true',
  ]
  const part = `limit ${Math.min(most, numberOf('limit', most) || most)} offset ${numberOf('offset', 0)}`
  if (workspaceId) return asCaller((sql) => sql.query(`${find} ${part}`, [workspaceId, ...filters]))
  return asService(async (sql) => {
    const [owner] = await sql.query<{ id: string }>('select internal.catalogue_owner() as id')
    return sql.query(`${find} ${part}`, [owner?.id ?? '', ...filters])
  })
})
