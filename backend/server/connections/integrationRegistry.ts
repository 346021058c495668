import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

/** Adds the services that a release brings. What operators have changed stays. */
export async function fillIntegrations({ database, services }: Pick<Backend, 'database' | 'services'>): Promise<void> {
  const rows = Array.from(services, ([key, { title, category, consent }]) => ({
    key,
    name: title,
    category,
    oauth_function: consent ? `${key}-oauth` : null,
  }))
  await database.query(
    `insert into integration_registry (key, name, category, oauth_function, service_name, is_default, display_order)
     select key, name, category, oauth_function, key, true,
       coalesce((select max(display_order) from integration_registry), 0) + row_number() over (order by name)
     from jsonb_to_recordset($1::jsonb) s (key text, name text, category text, oauth_function text)
     where key not in (select key from integration_registry) on conflict do nothing`,
    [JSON.stringify(rows)],
  )
}

/** What operators say of a service. */
export type Described = {
  key: string
  description: string | null
  is_enabled: boolean
  /** It is offered before others. */
  is_default: boolean
  steps: { title: string; text: string }[]
}

export const describedServices = (sql: Sql): Promise<Described[]> =>
  sql.query<Described>(
    `select key, description, is_enabled, is_default, coalesce(jsonb_path_query_array(wizard_config,
       '$.steps[*] ? (@.title.type() == "string" && @.text.type() == "string")'), '[]') as steps
     from integration_registry`,
  )

/** Refuses a new connection to a service that operators have switched off. */
export async function requireSwitchedOn(sql: Sql, key: string): Promise<void> {
  const [off] = await sql.query('select from integration_registry where key = $1 and not is_enabled', [key])
  if (off) throw new FunctionProblem(403, 'This service is switched off on the platform')
}
