import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { mailable } from '~/backend/server/mail/mailable'
import { sendInvoice } from './sending/sendInvoice'

const addresses = v.pipe(v.array(v.pipe(v.string(), v.trim(), mailable())), v.maxLength(20))
const body = v.object({
  invoiceId: v.pipe(v.string(), v.uuid()),
  to: v.optional(v.pipe(addresses, v.minLength(1))),
  cc: v.optional(addresses, []),
  bcc: v.optional(addresses, []),
  /** A copy for whoever sends it. */
  selfCopy: v.optional(v.boolean(), false),
  subject: v.optional(v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(300))),
  message: v.optional(v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(20_000))),
  html: v.optional(v.pipe(v.string(), v.maxLength(60_000))),
  /** The paper as the page has drawn it by the template of the company: a PDF file in Base64. */
  paper: v.optional(v.pipe(v.string(), v.startsWith('JVBERi'), v.base64(), v.maxLength(14_000_000))),
})

/** Sends an invoice to its customer, for whoever sells or keeps the books. */
export default edgeFunction(async (call) => {
  const { invoiceId, selfCopy, ...written } = await readBody(call.request, body)
  const [may] = await call.asCaller((sql) =>
    sql.query(
      `select from invoices where id = $1
       and workspace_id in (select my_workspaces('sales', 'contribute') union select my_workspaces('finance', 'contribute'))`,
      [invoiceId],
    ),
  )
  if (!may) throw new FunctionProblem(403, 'You may not send this invoice')
  // So the history says who sent it.
  const inTheirName = { ...service, claims: { ...service.claims, sub: call.userId } }
  return {
    email: await call.backend.database.transaction(inTheirName, async (sql) => {
      const [from] = await sql.query<{ id: string; email: string }>('select id, email from auth.users where id = $1', [
        call.userId,
      ])
      const bcc = from && selfCopy ? [...written.bcc, from.email] : written.bcc
      return sendInvoice(sql, call.backend, invoiceId, { ...written, bcc, from })
    }),
  }
})
