import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { projectId } from './projects/projectRow'

const wish = v.object({ collection_id: projectId, template_id: projectId })

const items = `
  select t.id, c.id as collection_id, t.id as template_id, coalesce(t.sort_order, 0) as sort_order, t.created_at
  from workspace_template_collections c join design_templates t on t.workspace_id = c.workspace_id and c.name in (t.category, t.subcategory)
  where c.id::text = $1 and ($2::text is null or t.id::text = $2) order by t.sort_order, t.created_at desc limit 1000`

/** The templates that stand in a collection, or one more. A template stands in one collection: put into another one, it leaves the first. */
export default edgeFunction(async ({ request, userId, asCaller }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  if (request.method === 'GET') {
    const collection = new URL(request.url).searchParams.get('collection_id')
    return asCaller((sql) => sql.query(items, [collection, null]))
  }
  const { collection_id, template_id } = await readBody(request, wish)
  return asCaller(async (sql) => {
    const [collection] = await sql.query<{ name: string }>(
      'select name from workspace_template_collections where id = $1',
      [collection_id],
    )
    if (!collection) throw new FunctionProblem(404, 'This collection no longer exists')
    const [known] = await sql.query(items, [collection_id, template_id])
    if (known) throw new FunctionProblem(409, 'This template is in the collection already')
    const changes = JSON.stringify([{ id: template_id, category: collection.name }])
    await sql.query('select arrange_templates($1::jsonb)', [changes])
    const [item] = await sql.query<object>(items, [collection_id, template_id])
    if (!item) throw new FunctionProblem(404, 'This template no longer exists')
    return item
  })
})
