import * as v from 'valibot'
import { sendOutside } from '~/backend/server/connections/sendOutside'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { requireBookkeeper } from './bank/requireBookkeeper'

const wish = v.object({ workspace_id: v.pipe(v.string(), v.uuid()), action: v.picklist(['ask', 'fetch']) })
const latest = v.object({
  date: v.pipe(v.string(), v.isoDate()),
  base: v.string(),
  rates: v.record(v.string(), v.pipe(v.number(), v.gtValue(0))),
})

/** Rates to the currency of the books itself come by crossing both with the base. */
const keep = `
  insert into currency_exchange_rates (workspace_id, base_currency, target_currency, rate, effective_date, source)
  select $1, $2, code, ($3::jsonb ->> code)::numeric, $4::date, 'frankfurter' from currencies
  where workspace_id = $1 and is_active and code <> $2 and $3::jsonb ? code returning id`

/** Fetches today's rates for the currencies of a workspace, or says whether this copy has a service for them. */
export default edgeFunction(async (call) => {
  const { workspace_id, action } = await readBody(call.request, wish)
  await requireBookkeeper(call, workspace_id)
  const address = process.env.RATES_ADDRESS
  if (action === 'ask') return { isSetUp: Boolean(address) }
  if (!address) throw new FunctionProblem(409, 'No service for exchange rates is connected')
  const answer = await sendOutside(
    { title: 'The exchange-rate service' },
    { url: `${address.replace(/\/$/, '')}/latest?from=USD` },
  )
  const read = v.safeParse(latest, answer.ok ? await answer.json().catch(() => undefined) : undefined)
  if (!read.success) throw new FunctionProblem(502, 'Failed to fetch rates from Frankfurter API')
  const { date, base, rates } = read.output
  const kept = await call.asCaller((sql) => sql.query(keep, [workspace_id, base, JSON.stringify(rates), date]))
  return { count: kept.length, date }
})
