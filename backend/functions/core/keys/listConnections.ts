import { clientOf, missingSettings } from '~/backend/server/connections/clientOf'
import { type Described, describedServices, offeredTo } from '~/backend/server/connections/integrationRegistry'
import type { OutsideService } from '~/backend/server/connections/outsideService'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { returnAddress } from '~/backend/functions/core/consent/beginConsent'
import { integrationCategories, type IntegrationCategory } from '~/packages/core/connections/categories'
import { providersForBrand } from '~/packages/core/connections/brands'

type OAuthRow = {
  id: string
  provider: string
  owner: 'person' | 'workspace'
  account_email: string | null
  account_name: string | null
  connected_by: string | null
  is_expired: boolean
  expired_at: string | null
}

const readOAuth = `
  select c.id, provider, case when c.user_id is null then 'workspace' else 'person' end as owner, account_email, account_name,
    p.display_name as connected_by, coalesce(token_expires_at <= now(), false) as is_expired,
    case when token_expires_at <= now() then token_expires_at end as expired_at
  from oauth_connections c left join profiles p on p.user_id = c.connected_by
  where c.workspace_id = $1 order by provider, owner, c.created_at`

export type IntegrationRow = {
  id: string
  integration_type: string
  account_name: string | null
  last_four: string | null
  masked_key: string | null
  is_active: boolean
  connected_by: string | null
}

export const readIntegrations = `
  select i.id, integration_type, account_name, last_four, masked_key, is_active, p.display_name as connected_by
  from workspace_integrations i left join profiles p on p.user_id = i.connected_by
  where i.workspace_id = $1 order by integration_type`

const statusOf = (isOver: boolean) => (isOver ? 'expired' : 'connected')

/** Operators may put it elsewhere, among those that pages know. */
const categoryOf = (service: OutsideService, described?: Described): IntegrationCategory =>
  integrationCategories.find((one) => one === described?.category) ?? service.category

/** What the page needs to offer a service. Only who runs the platform reads what this copy lacks. */
function offerOf(id: string, service: OutsideService, home: string, isOperator: boolean, described?: Described) {
  const { connectedBy, takesSeveral = false, consent, key } = service
  const isSetUp = Boolean(consent && clientOf(id, consent))
  return {
    id,
    title: described?.name || service.title,
    category: categoryOf(service, described),
    connectedBy,
    takes_several: takesSeveral,
    is_set_up: isSetUp,
    key_fields: key?.fields ?? [],
    missing_settings: consent && !isSetUp && isOperator ? missingSettings(consent) : [],
    return_address: consent && isOperator ? returnAddress(home, id) : undefined,
    description: described?.description ?? null,
    docs_url: described?.docs_url ?? null,
    steps: described?.steps ?? [],
  }
}

/** One answer for all rows of a page. No outside service is asked. */
export async function listConnections({ asCaller, backend }: FunctionCall, query: URLSearchParams): Promise<object> {
  const workspaceId = query.get('tenant_id')
  const { place, oauth, integrations } = await asCaller(async (sql) => {
    const [found] = await sql.query<{ is_operator: boolean; brand: string | null }>(
      `select sees_platform() as is_operator, brand_slug as brand
       from workspaces where id::text = $1 and id in (select my_workspaces())`,
      [workspaceId],
    )
    if (!found) throw new FunctionProblem(403, 'You do not belong to this workspace')
    return {
      place: found,
      oauth: await sql.query<OAuthRow>(readOAuth, [workspaceId]),
      integrations: await sql.query<IntegrationRow>(readIntegrations, [workspaceId]),
    }
  })
  const [category, provider] = [query.get('category'), query.get('provider')?.replaceAll('_', '-')]
  const described = new Map((await describedServices(backend.database)).map((one) => [one.key, one]))
  const offered = [...providersForBrand(backend.services, place.brand)].filter(
    ([id, service]) =>
      (!category || categoryOf(service, described.get(id)) === category) && (!provider || id === provider),
  )
  const isOffered = await offeredTo(backend.database, workspaceId)
  const ids = new Set(offered.map(([id]) => id))
  const accounts = oauth
    .filter((row) => ids.has(row.provider))
    .map((row) => ({ ...row, connected: true, status: statusOf(row.is_expired) }))
  const keys = integrations
    .filter((row) => ids.has(row.integration_type))
    .map((row) => ({
      ...row,
      provider: row.integration_type,
      enabled: row.is_active,
      status: statusOf(!row.is_active),
    }))
  const rankOf = (id: string) => Number(described.get(id)?.is_default === false)
  const used = new Set([...accounts, ...keys].map((one) => one.provider))
  const usable = new Set([...accounts, ...keys].filter((one) => one.status === 'connected').map((one) => one.provider))
  return {
    oauth: accounts,
    integrations: keys,
    vault: [],
    /** Each service that can be connected, and whether it can be used right now. */
    available: Object.fromEntries(offered.map(([id]) => [id, usable.has(id)])),
    // One that operators have switched off, or don't offer there, stays only where it is connected.
    services: offered
      .filter(([id]) => (described.get(id)?.is_enabled !== false && isOffered(id)) || used.has(id))
      .toSorted(([one], [other]) => rankOf(one) - rankOf(other))
      .map(([id, service]) => offerOf(id, service, backend.address, place.is_operator, described.get(id))),
  }
}
