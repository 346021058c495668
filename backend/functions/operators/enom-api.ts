import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { askRegistrar } from './domains/registrar'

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
export default edgeFunction(async ({ request, userId, asCaller, asService }) => {
  const [right] = await asCaller((sql) =>
    sql.query<{ may: boolean }>(`select operator_may('workspaces.domains') as may`),
  )
  if (!userId || !right?.may) throw new FunctionProblem(403, 'Your role on the platform does not include this')
  const asked = await readBody(request, wish)
  const domain = `${asked.sld}.${asked.tld}`.toLowerCase()
  if (asked.action === 'get_domain_info') return { domain, ...(await askRegistrar(domain, { action: 'info' })) }
  const { years, request_id = crypto.randomUUID() } = asked
  const renewed = await askRegistrar(domain, { action: 'renew', years, request_id })
  if (renewed.newExpirationDate) {
    await asService((sql) =>
      sql.query(`update domains set expires_at = $2, status = 'active' where lower(name) = $1`, [
        domain,
        renewed.newExpirationDate,
      ]),
    )
  }
  return { domain, ...renewed }
})
