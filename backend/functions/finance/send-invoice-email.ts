import * as v from 'valibot'
import { answerOnce } from '~/backend/server/functions/answerOnce'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sendInvoice } from './sending/sendInvoice'
import { inNameOf, writtenMail } from './sending/sendPaper'

const body = v.object({ invoiceId: v.pipe(v.string(), v.uuid()), ...writtenMail })

/** Sends an invoice to its customer, for whoever sells or keeps the books. */
export default edgeFunction(async (call) => {
  const { invoiceId, request_id, ...wish } = await readBody(call.request, body)
  const [may] = await call.asCaller((sql) =>
    sql.query(
      `select from invoices where id = $1
       and workspace_id in (select my_workspaces('sales', 'contribute') union select my_workspaces('finance', 'contribute'))`,
      [invoiceId],
    ),
  )
  if (!may) throw new FunctionProblem(403, 'You may not send this invoice')
  return answerOnce(call, request_id, async () => ({
    email: await inNameOf(call, wish, (sql, written) => sendInvoice(sql, call.backend, invoiceId, written)),
  }))
})
