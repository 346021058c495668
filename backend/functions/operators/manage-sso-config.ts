/*
 * Keeps one sign-in configuration for each workspace and gives it back to operators. The body is
 * checked first, because its action decides which permission is needed: viewing for "get", editing
 * for "save". Saving replaces the whole configuration, so a caller has to send all four fields,
 * also those that stay as they are.
 */
import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { requireOperator } from './rollout/requireOperator'

const workspaceId = v.pipe(v.string(), v.uuid())
/**
 * Trimmed and in lower case before the check, so " Pots.Example" is stored as "pots.example". At
 * least one dot is needed: "pots" alone is refused.
 */
const domain = v.pipe(
  v.string(),
  v.trim(),
  v.toLowerCase(),
  v.regex(/^[a-z0-9-]+(\.[a-z0-9-]+)+$/, 'One of the domains is not valid'),
)
/**
 * Texts may be empty, and the pattern of the address allows for that too, so a configuration can
 * be cleared or stored half filled.
 */
const config = v.object({
  entity_id: v.pipe(v.string(), v.trim(), v.maxLength(500)),
  sign_in_address: v.pipe(
    v.string(),
    v.trim(),
    v.regex(/^(https:\/\/\S+)?$/, 'Enter an address that begins with https://'),
    v.maxLength(2000),
  ),
  certificate: v.pipe(v.string(), v.trim(), v.maxLength(20_000)),
  domains: v.pipe(v.array(domain), v.maxLength(100)),
})
const wish = v.variant('action', [
  v.object({ action: v.literal('get'), workspaceId }),
  v.object({ action: v.literal('save'), workspaceId, config }),
])

type Config = v.InferOutput<typeof config>
/**
 * The answer for a workspace that has stored nothing yet, in the same shape as a stored one.
 */
const empty: Config = { entity_id: '', sign_in_address: '', certificate: '', domains: [] }

/** Reads and stores by which directory people of a workspace are to sign in. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, wish)
  await requireOperator(call, asked.action === 'get' ? 'workspaces.view' : 'workspaces.edit')
  const { database } = call.backend
  if (asked.action === 'save') {
    const { entity_id, sign_in_address, certificate, domains } = asked.config
    await database.query(
      `insert into workspace_sso_configs (workspace_id, entity_id, sign_in_address, certificate, domains) values ($1, $2, $3, $4, $5)
       on conflict (workspace_id) do update set entity_id = excluded.entity_id, sign_in_address = excluded.sign_in_address,
         certificate = excluded.certificate, domains = excluded.domains`,
      [asked.workspaceId, entity_id, sign_in_address, certificate, domains],
    )
    return { config: asked.config }
  }
  const [stored] = await database.query<Config>(
    'select entity_id, sign_in_address, certificate, domains from workspace_sso_configs where workspace_id = $1',
    [asked.workspaceId],
  )
  return { config: stored ?? empty }
})
