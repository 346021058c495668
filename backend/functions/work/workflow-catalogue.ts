import { hasProvider } from '~/backend/functions/core/ai/provider'
import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'

/** What automations can wait for or do, by app: `type` is "trigger" or "action", `enabled_app_keys` narrows the apps. */
export default edgeFunction(async ({ request, userId, asCaller }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { searchParams } = new URL(request.url)
  const keys = searchParams.get('enabled_app_keys')
  const groups = await asCaller((sql) =>
    sql.query(
      `select i.app_key, i.display_name, i.icon, json_agg(json_build_object('item_key', c.item_key, 'display_name', c.display_name,
         'description', c.description, 'icon', c.icon, 'entity_type', c.entity_type, 'params_schema', c.params_schema,
         'context_schema', c.context_schema, 'is_system', c.is_system) order by c.order_index) as items
       from flow_workflow_integrations i join flow_workflow_catalogue c using (app_key)
       where c.item_type = $1 and c.status = 'published' and i.status = 'published'
         and ($2::text[] is null or i.app_id is null or i.app_key = any ($2))
       group by i.app_key order by i.order_index`,
      [
        searchParams.get('type') ?? 'trigger',
        keys === null ? null : keys.split(',').flatMap((key) => key.trim() || []),
      ],
    ),
  )
  return { groups, has_ai: hasProvider() }
})
