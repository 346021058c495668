import type { FunctionCall } from '~/backend/server/functions/edgeFunction'

const most = 200
const sortable = ['name', 'created_at', 'updated_at', 'use_count', 'sort_order']

/** Templates that the caller may see, under the filters of the address. */
export async function listTemplates({ asCaller }: FunctionCall, search: URLSearchParams) {
  const numberOf = (name: string, usual: number) => Math.max(0, Math.floor(Number(search.get(name) ?? usual)) || 0)
  const [limit, offset] = [Math.min(most, numberOf('limit', 60) || 60), numberOf('offset', 0)]
  const wanted = search.get('sort_by') ?? ''
  const order = sortable.includes(wanted) ? wanted : 'created_at'
  const direction = search.get('sort_dir') === 'asc' ? 'asc' : 'desc'
  const text = (name: string) => search.get(name) || null
  const rows = await asCaller((sql) =>
    sql.query<{ template: object; total: number }>(
      `with recursive below as (
         select id from workspace_template_categories where id::text = $5
         union select c.id from workspace_template_categories c join below b on c.parent_id = b.id
       ), places as (
         select workspace_id, name from workspace_template_collections where id::text = $5 or category_id in (select id from below)
         union select workspace_id, name from workspace_template_categories where id in (select id from below)
       )
       select to_jsonb(t) as template, count(*) over ()::int as total from design_templates t
       where ($1::text is null or workspace_id::text = $1) and ($2::text is null or project_type = $2)
         and ($3::text is null or status = $3) and ($4::text is null or case when $4 = 'master' and catalogue_workspace() is not null
           then workspace_id = catalogue_workspace() and status = 'published' else scope = $4 end)
         and ($5::text is null or category = $5 or subcategory = $5
           or exists (select from places p where p.workspace_id = t.workspace_id and p.name in (t.category, t.subcategory)))
         and ($6::text is null or concat_ws(' ', title_en, name, description, array_to_string(tags, ' '))
           ilike '%' || literal_pattern($6) || '%')
       order by ${order} ${direction}, id limit ${limit} offset ${offset}`,
      [
        text('workspace_id') ?? text('tenant_id'),
        text('project_type'),
        text('status'),
        text('scope'),
        text('category'),
        text('search')?.trim() || null,
      ],
    ),
  )
  return { results: rows.map(({ template }) => template), total: rows[0]?.total ?? 0 }
}
