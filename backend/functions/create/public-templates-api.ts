import { linksInDesign } from './projects/designFiles'
import { isProjectId } from './projects/projectRow'
import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'

const most = 60

type Template = { workspace_id: string; pages: unknown }

/** Published templates of the catalogue for everyone, signed in or not: some of them, or with `id` all pages of one. */
export default edgeFunction(async (call) => {
  const search = new URL(call.request.url).searchParams
  const id = search.get('id')
  if (id !== null) {
    const [template] = isProjectId(id)
      ? await call.asService((sql) =>
          sql.query<Template>(
            `select id, workspace_id, coalesce(title_en, name) as name, pages from design_templates
             where id = $1 and in_catalogue(scope, status, workspace_id)`,
            [id],
          ),
        )
      : []
    if (!template) throw new FunctionProblem(404, 'This template no longer exists')
    const { workspace_id, ...shown } = template
    const addresses = await linksInDesign(call, { workspace_id, content: JSON.stringify(shown.pages ?? []) })
    return { ...shown, addresses }
  }
  const numberOf = (name: string, usual: number) => Math.max(0, Math.floor(Number(search.get(name) ?? usual)) || 0)
  const [limit, offset] = [Math.min(most, numberOf('limit', most) || most), numberOf('offset', 0)]
  const templates = await call.asService((sql) =>
    sql.query('select * from browse_master_templates($1, $2, $3, $4)', [
      limit,
      offset,
      search.get('search') ?? '',
      search.get('category') || null,
    ]),
  )
  return { templates, next_offset: templates.length === limit ? offset + limit : null }
})
