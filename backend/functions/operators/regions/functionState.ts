import type { Sql } from '~/backend/server/database/database'

export type FunctionState = { slug: string; /** Of what answers; null for a retired one. */ hash: string | null }

/** What answers here for each function. */
export const functionState = (sql: Sql) =>
  sql.query<FunctionState>(
    `select r.function_slug as slug, case when r.status = 'active' then v.hash end as hash
     from edge_function_registry r join edge_function_versions v
       on v.function_slug = r.function_slug and v.version_number = coalesce(r.chosen_version, r.current_version)`,
  )

/** What should answer everywhere: the functions of the release that runs here. */
export const canonicalState = (sql: Sql) =>
  sql.query<{ slug: string; hash: string }>(
    `select r.function_slug as slug, v.hash from edge_function_registry r join edge_function_versions v
       on v.function_slug = r.function_slug and v.version_number = r.current_version where r.status = 'active'`,
  )
