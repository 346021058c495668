import * as v from 'valibot'
import { noteUses } from '~/backend/functions/files/uses/noteUses'
import { job } from '~/backend/server/jobs/job'

/** Notes what something shows, once it has been saved. */
export default job(v.object({ record_id: v.optional(v.string()) }), ({ record_id }, call) => noteUses(call, record_id))
