import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { askRegistrar } from './domains/registrar'
import { requireOperator } from './rollout/requireOperator'

const label = v.pipe(v.string(), v.regex(/^[a-z0-9-]+(\.[a-z0-9-]+)*$/i), v.maxLength(190))
const name = { sld: label, tld: label }

const wish = v.variant('action', [
  v.object({ action: v.literal('get_domain_info'), ...name }),
  v.object({
    action: v.literal('renew_domain'),
    ...name,
    years: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(10)), 1),
    request_id: v.optional(v.pipe(v.string(), v.uuid())),
  }),
])

/** Looks up and renews domains at the registrar, for the people who run the platform. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, wish)
  await requireOperator(call, asked.action === 'get_domain_info' ? 'workspaces.view' : 'workspaces.domains')
  const domain = `${asked.sld}.${asked.tld}`.toLowerCase()
  if (asked.action === 'get_domain_info') return { domain, ...(await askRegistrar(domain, { action: 'info' })) }
  const { years, request_id = crypto.randomUUID() } = asked
  const renewed = await askRegistrar(domain, { action: 'renew', years, request_id })
  if (renewed.newExpirationDate) {
    await call.asService((sql) =>
      sql.query(`update domains set expires_at = $2, status = 'active' where lower(name) = $1`, [
        domain,
        renewed.newExpirationDate,
      ]),
    )
  }
  return { domain, ...renewed }
})
