import * as v from 'valibot'
import { sendInvoice } from '~/backend/functions/finance/sending/sendInvoice'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job } from '~/backend/server/jobs/job'

/** Sends an invoice that was made by its plan. One that cannot be sent stays a draft. */
export default job(v.object({ invoice_id: v.string() }), ({ invoice_id }, { finish, backend }) =>
  finish(async (sql) => {
    const [draft] = await sql.query(`select from invoices where id = $1 and status = 'draft'`, [invoice_id])
    if (!draft) return
    try {
      await sendInvoice(sql, backend, invoice_id)
    } catch (error) {
      if (!(error instanceof FunctionProblem)) throw error
      await sql.query('select internal.tell_of_unsent_invoice($1, $2)', [invoice_id, error.message])
    }
  }),
)
