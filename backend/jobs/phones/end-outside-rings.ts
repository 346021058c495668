import * as v from 'valibot'
import { endProviderCall } from '~/backend/functions/phones/provider/providerAccount'
import { promptJob } from '~/backend/server/jobs/job'

/** Numbers outside stop ringing for a call that somebody else has taken, or that is over. */
export default promptJob(v.object({ id: v.string() }), async ({ id }, { finish }) => {
  const ringing = await finish((sql) =>
    sql.query<{ sid: string | null; account: string | null; has_taken: boolean }>(
      `delete from internal.outside_rings r using hub_communication_logs l where r.call_id = $1 and l.id = r.call_id
       returning r.sid, l.provider_account as account, l.answered_number is not distinct from r.number as has_taken`,
      [id],
    ),
  )
  await Promise.all(
    ringing.flatMap(({ sid, account, has_taken }) => (sid && !has_taken ? endProviderCall(sid, account) : [])),
  )
})
