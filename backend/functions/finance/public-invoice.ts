import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { isReadByCustomer } from '~/backend/server/links/isReadByCustomer'
import { linkFields, openLink, perMinute } from '~/backend/server/links/openLink'
import { readInvoice } from './sending/readInvoice'

const tries = perMinute(60)
const body = v.object({ ...linkFields, action: v.picklist(['view', 'seen']) })

/** An invoice for its customer. Whoever has it before their eyes has seen it; colleagues who look do not count. */
export default edgeFunction(async (call) => {
  const { action, ...sent } = await readBody(call.request, body)
  const link = await openLink(call, 'invoice', sent, tries)
  if (action === 'view') return call.asService((sql) => readInvoice(sql, link.id))
  if (await isReadByCustomer(call, link)) {
    await call.asService((sql) =>
      sql.query(
        `update invoices set viewed_at = coalesce(viewed_at, now()), status = case status when 'sent' then 'viewed' else status end
         where id = $1 and (viewed_at is null or status = 'sent')`,
        [link.id],
      ),
    )
  }
  return { ok: true }
})
