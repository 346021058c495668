import * as v from 'valibot'
import { runAutomation } from '~/backend/server/automations/runAutomation'
import { job } from '~/backend/server/jobs/job'

/** Does the steps of an automation that has started. After a crash it goes on with the first that is not done. */
export default job(v.object({ run_id: v.string() }), ({ run_id }, { backend }) => runAutomation(run_id, backend))
