import * as v from 'valibot'
import { connectionOf } from '~/backend/functions/brand/shops/printing'
import { readFields, sendOutside } from '~/backend/server/connections/sendOutside'
import { job } from '~/backend/server/jobs/job'
import { jsonText } from '~/packages/db/jsonObject'
import { printProviders } from '~/packages/core/storefront/printProviders'

type Waiting = {
  provider: string
  copies: number
  ship_to: object
  name: string
  version: string
  size: number
}

const waiting = `
  select o.details_json ->> 'provider' as provider, (o.totals_json ->> 'copies')::int as copies, o.customer_json as ship_to,
    o.totals_json ->> 'product' as name, f.version, (f.metadata ->> 'size')::int as size
  from print_orders o join storage.objects f on f.bucket_id = 'mail_assets' and f.name = o.print_file_url
  where o.id = $1 and o.status = 'pending'`

/** Gives a print order to its printer, who knows it by its id when it comes again. What fails for a passing reason is tried again. */
export default job(v.object({ id: v.string() }), async ({ id }, { asService, finish, backend }) => {
  const [order] = await asService((sql) => sql.query<Waiting>(waiting, [id]))
  const provider = printProviders.find((one) => one.id === order?.provider)
  const connection = provider && connectionOf(provider)
  if (!order || !provider) return
  if (!connection) throw new Error(`${provider.name} is not connected`)
  const file = await new Response(backend.files.read(order.version, 0, order.size - 1)).arrayBuffer()
  const { copies, ship_to, name } = order
  const answer = await sendOutside(
    { title: provider.name },
    {
      url: connection.url,
      method: 'POST',
      headers: { authorization: `Bearer ${connection.key}`, 'content-type': 'application/json' },
      body: JSON.stringify({ id, name, copies, ship_to, file: Buffer.from(file).toString('base64') }),
    },
  )
  const said = await readFields(answer)
  if (answer.status >= 500) throw new Error(`${provider.name} answered ${answer.status}`)
  const number = (answer.ok && jsonText(said.order_id)) || null
  const refusal = number ? null : jsonText(said.error) || `${provider.name} answered ${answer.status}`
  await finish(async (sql) => {
    await sql.query(
      `update print_orders set status = case when $2::text is null then 'failed' else 'submitted' end, provider_order_id = $2, fulfilment_error = $3
       where id = $1`,
      [id, number, refusal],
    )
    await sql.query(
      `insert into print_provider_submissions (workspace_id, order_id, provider_id, status, raw_response_json)
       select workspace_id, id, $2, $3, $4 from print_orders where id = $1`,
      [id, provider.id, number ? 'accepted' : 'failed', JSON.stringify(said)],
    )
  })
})
