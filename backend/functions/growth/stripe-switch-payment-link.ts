import * as v from 'valibot'
import { openStripe } from '~/backend/functions/finance/stripe/openStripe'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({ id: v.pipe(v.string(), v.uuid()), isActive: v.boolean() })

type Link = { workspace_id: string; stripe_payment_link_id: string }

/** Switches a payment link where the money is taken, and only then here. */
export default edgeFunction(async (call) => {
  const { id, isActive } = await readBody(call.request, body)
  const [link] = await call.asCaller((sql) =>
    sql.query<Link>(
      `select workspace_id, stripe_payment_link_id from payment_links
       where id = $1 and workspace_id in (select my_workspaces('sales', 'contribute'))`,
      [id],
    ),
  )
  if (!link) throw new FunctionProblem(403, 'You may not change this payment link')
  const stripe = await openStripe(call.backend, link.workspace_id)
  // Each switching is meant, also the third one that says the same as the first.
  const path = `payment_links/${link.stripe_payment_link_id}`
  const { active } = await stripe.post<{ active: boolean }>(path, { active: isActive }, crypto.randomUUID())
  await call.asService((sql) =>
    sql.query('update payment_links set is_active = $2, updated_at = now() where id = $1', [id, active]),
  )
  return { isActive: active }
})
