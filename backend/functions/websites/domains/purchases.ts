/*
 * Takes a domain from its price to its owner: it asks the registrar, opens a Stripe payment and,
 * once that is paid, has the domain registered or renewed, or gives the money back. The row in
 * domain_purchases carries the state, from pending over processing to active, failed or cancelled.
 * Its id also goes along with the requests to Stripe and the registrar, so that a step can be
 * repeated as the same one. Everything here writes as the service and checks no rights, which
 * callers must do first.
 */
import { openPlatformStripe } from '~/backend/functions/finance/stripe/openStripe'
import { stripeAmount } from '~/backend/functions/finance/stripe/stripeAmount'
import { askRegistrar } from '~/backend/functions/operators/domains/registrar'
import type { Backend } from '~/backend/server/backend'
import { service, type Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

/**
 * price_cents is the price of all years together. renews is the id of the first purchase, and null
 * on that one itself. Until payment_session is set nobody can have paid, and settlePurchase leaves
 * the row alone.
 */
export type DomainPurchase = {
  id: string
  workspace_id: string
  website_id: string | null
  domain: string
  status: 'pending' | 'processing' | 'active' | 'expired' | 'failed' | 'cancelled'
  years: number
  price_cents: number
  currency: string
  renews: string | null
  payment_session: string | null
  payment_url: string | null
  paid_at: string | null
}

/**
 * The status tells whether the checkout can still be used, payment_status whether the money came.
 * A refund needs payment_intent.
 */
type Session = {
  id: string
  url: string | null
  status: 'open' | 'complete' | 'expired'
  payment_status: string
  payment_intent: string | null
}

/**
 * Each call is a transaction of its own, so none is held open while Stripe or the registrar is
 * asked.
 */
const run = <T>({ database }: Backend, work: (sql: Sql) => Promise<T>) => database.transaction(service, work)

/** A domain with what the registrar asks for it today. */
export type FoundDomain = {
  domain: string
  available: boolean
  price: number
  renewal_price?: number
  currency: string
}

/** Asks the registrar which of these are free, and for how much. */
export async function searchDomains(
  name: string,
  tlds: string[],
): Promise<{ results: FoundDomain[]; warning?: string }> {
  if (!process.env.REGISTRAR_ADDRESS)
    throw new FunctionProblem(503, 'REGISTRAR_NOT_CONFIGURED: Domain registration is not yet configured')
  const answer = await askRegistrar(name, { action: 'search', tlds }).catch(() => {
    throw new FunctionProblem(502, 'REGISTRAR_API_ERROR: The registrar does not answer')
  })
  // The registrar can answer and still report an error. That ends as a 502 like no answer at all,
  // but with its own words.
  if (answer.error) throw new FunctionProblem(502, `REGISTRAR_API_ERROR: ${answer.error}`)
  return { results: answer.results ?? [], warning: answer.warning }
}

/** The address at which a purchase is paid. Sent again with the same id it is the same purchase. */
export async function openPurchase(
  backend: Backend,
  purchase: Pick<DomainPurchase, 'id' | 'workspace_id' | 'website_id' | 'domain' | 'years' | 'renews'> & {
    price: number
    currency: string
    userId: string | null
  },
): Promise<string> {
  const { id, workspace_id, website_id, domain, years, renews, price, currency, userId } = purchase
  // The row and the job that settles it are stored together, so a paid purchase is looked after
  // even if the buyer never returns. With a known id the insert does nothing and the row from
  // before is read. The select also asks for the workspace, so an id that another workspace has
  // used finds nothing and ends in the 409 below.
  const [kept] = await run(backend, async (sql) => {
    await sql.query(
      `insert into domain_purchases (id, workspace_id, created_by, website_id, domain, years, renews, price_cents, currency)
       values ($1, $2, $3, $4, $5, $6, $7, $8, $9) on conflict (id) do nothing`,
      [id, workspace_id, userId, website_id, domain, years, renews, Math.round(price * years * 100), currency],
    )
    await sql.query(`select internal.run_later('settle-domain-purchase', $1, now() + interval '2 minutes', $2)`, [
      JSON.stringify({ id }),
      id,
    ])
    return sql.query<DomainPurchase>('select * from domain_purchases where id = $1 and workspace_id = $2', [
      id,
      workspace_id,
    ])
  })
  if (!kept) throw new FunctionProblem(409, 'This purchase belongs to somebody else')
  if (kept.payment_url) return kept.payment_url
  const back = `${backend.address}/customers/websites/${website_id}?tab=domain`
  // The amount comes from the stored row, not from the price of this call. If the registrar's
  // price changes between two tries, both still ask for the same sum: 14 for 2 years is kept as
  // 2800 and handed on as 28.
  const ask = async () =>
    openPlatformStripe().post<Session>(
      'checkout/sessions',
      {
        mode: 'payment',
        metadata: { domain_purchase_id: id },
        success_url: `${back}&purchase=${id}`,
        cancel_url: back,
        line_items: [
          {
            quantity: 1,
            price_data: {
              currency: currency.toLowerCase(),
              unit_amount: stripeAmount(kept.price_cents / 100, currency),
              product_data: { name: `${domain}, ${years} ${years === 1 ? 'year' : 'years'}` },
            },
          },
        ],
      },
      id,
    )
  // Only a row without a session is removed, because another try with the same id may have opened
  // its payment in the meantime.
  const session = await ask().catch(async (error: unknown) => {
    // Nobody can pay it, so it would wait for ever.
    await run(backend, (sql) =>
      sql.query('delete from domain_purchases where id = $1 and payment_session is null', [id]),
    )
    throw error
  })
  const [open] = await run(backend, (sql) =>
    sql.query('update domain_purchases set payment_session = $2, payment_url = $3 where id = $1 returning id', [
      id,
      session.id,
      session.url,
    ]),
  )
  // Another try that failed meanwhile has ended it: nobody pays for what they would not get.
  if (!open) throw new FunctionProblem(502, 'Stripe could not answer. Try again in a few minutes')
  return session.url ?? back
}

const noAnswer = 'The registrar did not answer'

/** Whoever paid may have left the page long before. */
const lose = `
  with lost as (
    update domain_purchases set status = 'failed', failure = $2 where id = $1 and status <> 'failed' returning *
  )
  insert into notifications (workspace_id, user_id, type, priority, title, message, link)
  select workspace_id, person, 'website_domain', 'high', 'Payment refunded: ' || domain, failure,
    format('/customers/websites/%s?tab=domain', website_id)
  from lost cross join lateral internal.author_or_managers(workspace_id, created_by, 'website') person`

/**
 * The refund goes first. If Stripe fails, the error leaves the row in processing, where
 * refundPurchase can still find it; marked as failed before, it would be passed over with the
 * money still kept.
 */
async function fail(backend: Backend, { id }: DomainPurchase, session: Session, reason: string): Promise<void> {
  // Nobody pays for what they did not get.
  if (session.payment_intent) await openPlatformStripe().post('refunds', { payment_intent: session.payment_intent }, id)
  // The statement changes and tells something only while the row is not failed yet, so a second
  // run sends no second notice.
  await run(backend, (sql) => sql.query(lose, [id, reason]))
}

/**
 * Checks and changes the state in one statement, so of two calls at once only one gets a pending
 * row. $2 is isAgain: only with it is a row in processing handed out again, and paid_at then keeps
 * its first time.
 */
const take = `
  update domain_purchases set status = 'processing', paid_at = coalesce(paid_at, now()), updated_at = now()
  where id = $1 and (status = 'pending' or status = 'processing' and $2) returning *`

/**
 * One statement, so the purchase, its predecessor and the list of domains change together or not
 * at all. For a renewal the first purchase gets the new end date too; for a first purchase other
 * active holders of the domain expire instead. A domain that is already listed moves to the
 * workspace that paid.
 */
const finish = `
  with done as (
    update domain_purchases set status = 'active', expires_at = $2 where id = $1 returning workspace_id, domain, renews, expires_at
  ), renewed as (
    update domain_purchases p set status = 'active', expires_at = done.expires_at from done where p.id = done.renews
  ), former as (
    -- Whoever let it lapse has it no more.
    update domain_purchases p set status = 'expired' from done
    where done.renews is null and p.domain = done.domain and p.renews is null and p.status = 'active' and p.id <> $1
  )
  insert into domains (workspace_id, name, status, expires_at) select workspace_id, domain, 'active', expires_at from done
  on conflict ((lower(name))) do update set status = 'active', expires_at = excluded.expires_at, workspace_id = excluded.workspace_id`

/**
 * Buys what was paid. The registrar knows each purchase by its id, and does it once, also where a crash came between. With
 * `isAgain` one that was begun before goes on. Answers whether there is anything left to wait for.
 */
export async function settlePurchase(backend: Backend, id: string, isAgain = false): Promise<boolean> {
  const [purchase] = await run(backend, (sql) =>
    sql.query<DomainPurchase>('select * from domain_purchases where id = $1', [id]),
  )
  // Without a session there is nothing to pay, and any other status is already an end.
  if (!purchase?.payment_session || !['pending', 'processing'].includes(purchase.status)) return false
  const session = await openPlatformStripe().find<Session>(`checkout/sessions/${purchase.payment_session}`)
  // Nobody can pay any more, so the purchase is over without a refund.
  if (!session || session.status === 'expired') {
    await run(backend, (sql) => sql.query(`update domain_purchases set status = 'cancelled' where id = $1`, [id]))
    return false
  }
  if (session.payment_status !== 'paid') return true
  const [taken] = await run(backend, (sql) => sql.query<DomainPurchase>(take, [id, isAgain]))
  // Another call has the purchase in hand, and its result is not known yet.
  if (!taken) return true
  const { domain, years, renews } = taken
  const wish = { years, request_id: id }
  // If this throws, the row stays in processing. A later call with isAgain takes it up and asks
  // with the same request_id.
  const answer = await askRegistrar(
    domain,
    renews
      ? { action: 'renew', ...wish }
      : { action: 'register', ...wish, points_to: new URL(backend.address).hostname },
  )
  // An answer without an end date counts as a failure even when it names no error, because finish
  // has to store that date.
  const ends = answer.newExpirationDate ?? answer.expirationDate
  if (answer.error || !ends) await fail(backend, taken, session, answer.error ?? noAnswer)
  else await run(backend, (sql) => sql.query(finish, [id, ends]))
  return false
}

/** Ends what the registrar was asked for again and again without an answer. */
export async function refundPurchase(backend: Backend, id: string): Promise<void> {
  // Only processing means paid but undecided. A purchase that was settled in the meantime is left
  // as it is.
  const [purchase] = await run(backend, (sql) =>
    sql.query<DomainPurchase>(`select * from domain_purchases where id = $1 and status = 'processing'`, [id]),
  )
  if (!purchase) return
  const session = await openPlatformStripe().find<Session>(`checkout/sessions/${purchase.payment_session}`)
  if (session) await fail(backend, purchase, session, noAnswer)
}
