import { createHash } from 'node:crypto'
import * as v from 'valibot'
import type { PrintService, PrintWish } from '~/backend/functions/brand/shops/printServices'
import { connectionOf } from '~/backend/functions/brand/shops/printing'
import type { Backend } from '~/backend/server/backend'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { readFields, sendOutside } from '~/backend/server/connections/sendOutside'
import { job } from '~/backend/server/jobs/job'
import { signFile } from '~/backend/server/storage/fileLinks'
import { countryCode } from '~/packages/core/countries'
import { printProviders } from '~/packages/core/storefront/printProviders'
import type { PrintProvider } from '~/packages/core/storefront/shop'
import { jsonText } from '~/packages/db/jsonObject'

type Waiting = Omit<PrintWish, 'files' | 'country'> & { provider: string; files: string[]; is_sent: boolean }
type File = { name: string; version: string; size: number }

const waiting = `
  select o.id, o.details_json ->> 'provider' as provider, o.details_json ->> 'provider_product' as product, o.customer_json as customer,
    (o.totals_json ->> 'copies')::int as copies, o.totals_json ->> 'product' as name, o.totals_json ->> 'currency' as currency,
    coalesce(s.fulfillment_config #>> '{notification_emails,0}', u.email, o.customer_json ->> 'email') as contact,
    array(select jsonb_array_elements_text(o.details_json -> 'print_files')) as files,
    exists (select from print_provider_submissions p where p.order_id = o.id and p.status = 'sent') as is_sent
  from print_orders o left join sales_portals s on s.id = o.sales_portal_id left join auth.users u on u.id = s.created_by
  where o.id = $1 and o.status = 'pending'`

const begin = `
  insert into print_provider_submissions (workspace_id, order_id, provider_id) select workspace_id, id, $2 from print_orders where id = $1`

const end = `update print_provider_submissions set status = $2, raw_response_json = $3 where order_id = $1 and status = 'sent'`

const stored = `
  select f.name, f.version, (f.metadata ->> 'size')::int as size from unnest($1::text[]) with ordinality wanted (name, place)
  join storage.objects f on f.bucket_id = 'mail_assets' and f.name = wanted.name order by place`

const tell = `
  select internal.tell_of_customer(o.workspace_id, 'shop_order', 'shop_order', $2, '/brand/portals/sales/' || s.id || '?tab=templates', s.created_by)
  from print_orders o join sales_portals s on s.id = o.sales_portal_id where o.id = $1`

/** The printer sends it to the customer: the order only has to be billed. */
const ship = `select set_sales_order_status(id, 'shipped') from erp_sales_orders where id = $1 and status = 'confirmed'`

/** Printers load the files when they come to it. */
const month = 30 * 24 * 3600

async function linkTo({ name, version, size }: File, { files, address, secrets }: Backend) {
  const content = await new Response(files.read(version, 0, size - 1)).arrayBuffer()
  const token = signFile({ bucket: 'mail_assets', name }, month, secrets)
  return {
    url: encodeURI(`${address}/storage/v1/object/sign/mail_assets/${name}?token=${token}`),
    md5: createHash('md5').update(Buffer.from(content)).digest('hex'),
  }
}

type Outcome = { number: string | null; refusal: string | null; said: object }

const reasons = v.object({
  message: v.fallback(v.string(), ''),
  error: v.fallback(v.string(), ''),
  errors: v.fallback(v.object({ reason: v.string() }), { reason: '' }),
})

async function ask(title: string, { url, headers, body = {} }: ReturnType<PrintService['order']>) {
  const sent = { 'content-type': 'application/json', ...headers }
  const answer = await sendOutside({ title }, { url, method: 'POST', headers: sent, body: JSON.stringify(body) })
  const said = await readFields(answer)
  const { message, error, errors } = v.parse(reasons, said)
  const reason = [message, errors.reason, error].filter(Boolean).join(' ')
  return { said, refusal: answer.ok ? null : reason || `${title} answered ${answer.status}` }
}

async function order({ id, name: title }: PrintProvider, wish: PrintWish): Promise<Outcome> {
  const connection = connectionOf({ id })
  if (!connection) return { number: null, refusal: `${title} is not connected`, said: {} }
  const { service, access } = connection
  const { said, refusal } = await ask(title, service.order(wish, access))
  if (refusal) return { number: null, refusal, said }
  const number = jsonText(said[service.number]) || wish.id
  const confirmed = service.confirm && (await ask(title, service.confirm(number, access)))
  return { number, refusal: confirmed?.refusal ?? null, said }
}

/**
 * Gives a print order to its printer. Only one that was refused for being too many is sent again: another may have arrived
 * without an answer, and would be printed twice.
 */
export default job(v.object({ id: v.string() }), async ({ id }, { asService, finish, backend }) => {
  const [found] = await asService((sql) => sql.query<Waiting>(waiting, [id]))
  const provider = printProviders.find((one) => one.id === found?.provider)
  if (!found || !provider) return
  const { is_sent, files: names, ...wish } = found
  const unclear = `${provider.name} has not confirmed the order. Ask there for ${id} before it is ordered again`
  let outcome: Outcome = { number: null, refusal: unclear, said: {} }
  if (!is_sent) {
    const files = await asService((sql) => sql.query<File>(stored, [names]))
    const links = await Promise.all(files.map((file) => linkTo(file, backend)))
    await asService((sql) => sql.query(begin, [id, provider.id]))
    try {
      outcome = await order(provider, { ...wish, country: countryCode(wish.customer.country) ?? '', files: links })
    } catch (error) {
      if (!(error instanceof ConnectionProblem)) throw error
      if (error.trouble === 'busy') {
        await asService((sql) => sql.query(end, [id, 'busy', '{}']))
        throw error
      }
    }
  }
  const { number, refusal, said } = outcome
  await finish(async (sql) => {
    await sql.query(
      `update print_orders set status = case when $3::text is null then 'submitted' else 'failed' end, provider_order_id = $2, fulfilment_error = $3
       where id = $1`,
      [id, number, refusal],
    )
    await sql.query(end, [id, refusal ? 'failed' : 'accepted', JSON.stringify(said)])
    if (refusal) await sql.query(tell, [id, `${wish.copies} × ${wish.name} is not being printed: ${refusal}`])
    else await sql.query(ship, [id])
  })
})
