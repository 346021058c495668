import * as v from 'valibot'
import { refundPurchase } from '~/backend/functions/websites/domains/purchases'
import { job } from '~/backend/server/jobs/job'

/** Gives back what was paid for a domain that the registrar never answered for. */
export default job(v.object({ id: v.string() }), ({ id }, { backend }) => refundPurchase(backend, id))
