import type { Json } from '~/packages/db/database.types'
import { edgeFunction } from '~/backend/server/functions/edgeFunction'

type Category = { id: string; slug: string; name: string; parent_id: string | null; translations: Json }
type Branch = Category & { children: Branch[] }

const branchesOf = (categories: Category[], parentId: string | null = null): Branch[] =>
  categories
    .filter(({ parent_id }) => parent_id === parentId)
    .map((category) => ({ ...category, children: branchesOf(categories, category.id) }))

/** The categories of the shared templates for everyone, signed in or not: a list, or with `tree=true` each with those below it. */
export default edgeFunction(async (call) => {
  const categories = await call.asService((sql) => sql.query<Category>('select * from catalogue_categories()'))
  const isTree = new URL(call.request.url).searchParams.get('tree') === 'true'
  return isTree ? branchesOf(categories) : categories
})
