import type { FunctionCall } from '~/backend/server/functions/edgeFunction'

type Category = { id: string; parent_id: string | null; [field: string]: unknown }
type Branch = Category & { children: Branch[] }

const branchesOf = (categories: Category[], parentId: string | null = null): Branch[] =>
  categories
    .filter(({ parent_id }) => parent_id === parentId)
    .map((category) => ({ ...category, children: branchesOf(categories, category.id) }))

const ofWorkspace = `
  select id, name, slug, description, icon, parent_id, sort_order, created_at from workspace_template_categories
  where workspace_id::text = $1 and ($2::text is null or coalesce(project_type, 'all') in ('all', $2)) order by sort_order, name`

/**
 * The categories of a workspace as far as the caller sees them, or of the catalogue, which is the same for everyone: a list, or with
 * `tree=true` each with those below it.
 */
export async function readCategories({ request, asCaller, asService }: FunctionCall): Promise<object[]> {
  const search = new URL(request.url).searchParams
  const workspaceId = search.get('workspace_id')
  const above = search.get('parent_id')
  const categories = workspaceId
    ? await asCaller((sql) => sql.query<Category>(ofWorkspace, [workspaceId, search.get('project_type')]))
    : await asService((sql) => sql.query<Category>('select * from catalogue_categories()'))
  if (search.get('tree') === 'true') return branchesOf(categories, above)
  return above ? categories.filter(({ parent_id }) => parent_id === above) : categories
}
