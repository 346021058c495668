import * as v from 'valibot'
import { openStripe } from '~/backend/functions/finance/stripe/openStripe'
import { amountOf, stripeAmount } from '~/backend/functions/finance/stripe/stripeAmount'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({
  workspaceId: id,
  /** Of the new link, so that the same request makes it once. */
  id: v.optional(id, () => crypto.randomUUID()),
  name: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(250)),
  description: v.nullish(v.pipe(v.string(), v.trim(), v.maxLength(5000))),
  amount: v.pipe(v.number(), v.finite(), v.gtValue(0)),
  currency: v.pipe(v.string(), v.toUpperCase(), v.regex(/^[A-Z]{3}$/)),
})

/** Makes an address at which anybody can pay this amount. */
export default edgeFunction(async (call) => {
  const { workspaceId, description, ...link } = await readBody(call.request, body)
  const [place] = await call.asCaller((sql) =>
    sql.query(`select from my_workspaces('sales', 'contribute') id where id = $1`, [workspaceId]),
  )
  if (!place) throw new FunctionProblem(403, 'You may not make payment links in this workspace')
  const currency = link.currency.toLowerCase()
  const counted = stripeAmount(link.amount, currency)
  // What is asked for there is what stands here.
  const amount = amountOf(counted, currency)
  const [former] = await call.asService((sql) =>
    sql.query<{ url: string; isSame: boolean }>(
      `select url, workspace_id = $2 and name = $3 and amount = $4 and currency = $5 as "isSame" from payment_links where id = $1`,
      [link.id, workspaceId, link.name, amount, link.currency],
    ),
  )
  if (former?.isSame) return { id: link.id, url: former.url, isNew: false }
  if (former)
    throw new FunctionProblem(409, 'This payment link exists already. Switch it off in the list and make another one')
  const stripe = await openStripe(call.backend, workspaceId)
  const product = await stripe.post<{ default_price: string }>(
    'products',
    {
      name: link.name,
      description: description || undefined,
      default_price_data: { currency, unit_amount: counted },
    },
    link.id,
  )
  const made = await stripe.post<{ id: string; url: string }>(
    'payment_links',
    { line_items: [{ price: product.default_price, quantity: 1 }], metadata: { payment_link_id: link.id } },
    link.id,
  )
  const [stored] = await call.asService((sql) =>
    sql.query(
      `insert into payment_links (id, workspace_id, created_by, name, description, amount, currency, url, stripe_payment_link_id)
       values ($1, $2, $3, $4, $5, $6, $7, $8, $9) on conflict (id) do nothing returning *`,
      [link.id, workspaceId, call.userId, link.name, description || null, amount, link.currency, made.url, made.id],
    ),
  )
  return { id: link.id, url: made.url, isNew: stored !== undefined }
})
