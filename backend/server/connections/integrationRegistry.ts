import { isOfferedIn } from '~/packages/core/connections/isOfferedIn'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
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
  await database.query(`update integration_registry set is_built = key = any ($1) where is_built <> (key = any ($1))`, [
    rows.map(({ key }) => key),
  ])
  await database.query(
    `insert into integration_registry (key, name, category, oauth_function, service_name, is_default, is_built, display_order)
     select key, name, category, oauth_function, key, true, true,
       coalesce((select max(display_order) from integration_registry), 0) + row_number() over (order by name)
     from jsonb_to_recordset($1::jsonb) s (key text, name text, category text, oauth_function text)
     where key not in (select key from integration_registry) on conflict do nothing`,
    [JSON.stringify(rows)],
  )
}

/** What operators say of a service. */
export type Described = {
  key: string
  name: string
  category: string
  docs_url: string | null
  description: string | null
  is_enabled: boolean
  /** It is offered before others. */
  is_default: boolean
  steps: { title: string; text: string }[]
}

export const describedServices = (sql: Sql): Promise<Described[]> =>
  sql.query<Described>(
    `select key, name, category, docs_url, description, is_enabled, is_default, coalesce(jsonb_path_query_array(wizard_config,
       '$.steps[*] ? (@.title.type() == "string" && @.text.type() == "string")'), '[]') as steps
     from integration_registry`,
  )

type Region = Parameters<typeof isOfferedIn>[0][number]

/** Whether a service is offered where a company is at home. Those for which operators have named no country are offered everywhere. */
export async function offeredTo(sql: Sql, workspaceId: string | null): Promise<(key: string) => boolean> {
  const regions = await sql.query<Region>(
    'select integration_key, is_enabled, country_code from platform_integration_regions',
  )
  if (regions.length === 0) return () => true
  const [workspace] = await sql.query<Parameters<typeof countryOfWorkspace>[0] & object>(
    'select country_code, settings from workspaces where id = $1',
    [workspaceId],
  )
  const country = countryOfWorkspace(workspace)
  const isLimited = (key: string) => regions.some(({ integration_key }) => integration_key === key)
  return (key) => !isLimited(key) || isOfferedIn(regions, key, country)
}

/** Refuses a new connection to a service that operators have switched off, or don't offer in the country of the company. */
export async function requireSwitchedOn(sql: Sql, key: string, workspaceId: string): Promise<void> {
  const [off] = await sql.query('select from integration_registry where key = $1 and not is_enabled', [key])
  if (off) throw new FunctionProblem(403, 'This service is switched off on the platform')
  if (!(await offeredTo(sql, workspaceId))(key))
    throw new FunctionProblem(403, 'This service is not offered in the country of your company')
}
