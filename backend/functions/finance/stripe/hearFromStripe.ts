import type { Backend } from '~/backend/server/backend'
import { readKey } from '~/backend/server/connections/keptKeys'
import { seal } from '~/backend/server/connections/seal'
import { service } from '~/backend/server/database/database'
import type { Stripe } from './openStripe'

/** Invoices that were paid, and orders in the shops of websites. */
const heard = {
  0: 'invoice.paid',
  1: 'checkout.session.completed',
  2: 'checkout.session.async_payment_succeeded',
  3: 'checkout.session.expired',
  4: 'checkout.session.async_payment_failed',
}

type Endpoint = { id: string; url: string; secret?: string }

/**
 * Has Stripe tell us of payments. It does not call machines that the internet cannot reach, nor does each key allow it: there
 * a job asks for what is open.
 */
export async function hearFromStripe(stripe: Stripe, backend: Backend, workspaceId: string): Promise<void> {
  const { database, secrets, address } = backend
  const key = await database.transaction(service, (sql) => readKey(sql, backend, workspaceId, 'stripe'))
  // What a connection was made to hear may be less than today.
  const events = Object.values(heard).join()
  if (!key || (key.signing_secret && key.heard === events)) return
  const url = `${address}/functions/v1/service-call/stripe/${workspaceId}`
  try {
    const { id, secret } = await stripe.post<Endpoint>(
      'webhook_endpoints',
      { url, enabled_events: heard },
      // Two who ask at once get the same endpoint, with the same secret.
      `${key.restricted_api_key ?? ''} ${events}`,
    )
    await database.transaction(service, async (sql) => {
      const [integration] = await sql.query<{ id: string }>(
        `select id from workspace_integrations where workspace_id = $1 and integration_type = 'stripe'`,
        [workspaceId],
      )
      if (!integration) return
      await sql.query('update workspace_integration_keys set sealed = $2 where integration_id = $1', [
        integration.id,
        seal(secrets, integration.id, { ...key, signing_secret: secret, heard: events }),
      ])
    })
    // Those of former keys would go on calling with secrets that nobody has any more.
    const { data } = await stripe.get<{ data: Endpoint[] }>('webhook_endpoints?limit=100')
    const former = data.filter((one) => one.url === url && one.id !== id)
    await Promise.all(former.map((one) => stripe.post(`webhook_endpoints/${one.id}`, { disabled: true }, one.id)))
  } catch (error) {
    console.warn(`Stripe does not call ${url}:`, error instanceof Error ? error.message : error)
  }
}
