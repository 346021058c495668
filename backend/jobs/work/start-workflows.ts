import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'

/** Starts the workflows that wait for an event of the catalogue. No workflow can be made yet, so each event ends here. */
export default job(v.object({ event_id: v.string() }), (_, { finish }) => finish(async () => undefined))
