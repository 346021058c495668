import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'

/** A paid invoice of a contractor enters the books, or waits there for a rate of exchange as a pay run does. */
export default job(v.object({ invoice_id: v.string() }), ({ invoice_id }, { finish }) =>
  finish(async (sql) => {
    await sql.query('select internal.post_contractor_invoice($1)', [invoice_id])
  }),
)
