import type { Sql } from '~/backend/server/database/database'
import type { CatalogueItem } from '~/packages/core/automations/catalogueItems'

export type KnownItem = Pick<
  CatalogueItem,
  'item_key' | 'display_name' | 'entity_type' | 'params_schema' | 'context_schema'
> & {
  item_type: string
}

/** What the catalogue has, of some apps or of all. */
export const readItems = (sql: Sql, appKeys?: string[]): Promise<KnownItem[]> =>
  sql.query<KnownItem>(
    `select item_key, item_type, c.display_name, entity_type, params_schema, context_schema
     from flow_workflow_catalogue c join flow_workflow_integrations i using (app_key)
     where c.status = 'published' and i.status = 'published' and ($1::text[] is null or app_key = any ($1)) order by i.order_index, c.order_index`,
    [appKeys ?? null],
  )
