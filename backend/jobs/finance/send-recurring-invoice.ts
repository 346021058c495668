import * as v from 'valibot'
import { sendInvoice } from '~/backend/functions/finance/sending/sendInvoice'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job } from '~/backend/server/jobs/job'

/** One that cannot be sent stays a draft, and whoever set it up hears why. */
const tell = `
  insert into notifications (user_id, workspace_id, type, title, message, related_entity_type, related_entity_id, dedupe_key)
  select created_by, workspace_id, 'recurring_invoice', invoice_number || ' was not sent', $2, 'invoice', id, 'invoice_unsent ' || id
  from invoices where id = $1 and created_by is not null on conflict do nothing`

export default job(v.object({ invoice_id: v.string() }), ({ invoice_id }, { finish, backend }) =>
  finish(async (sql) => {
    const [draft] = await sql.query(`select from invoices where id = $1 and status = 'draft'`, [invoice_id])
    if (!draft) return
    try {
      await sendInvoice(sql, backend, invoice_id)
    } catch (error) {
      if (!(error instanceof FunctionProblem)) throw error
      await sql.query(tell, [invoice_id, error.message])
    }
  }),
)
