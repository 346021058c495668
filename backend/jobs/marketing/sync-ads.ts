import * as v from 'valibot'
import { syncAccount } from '~/backend/functions/marketing/ads/syncAccount'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job } from '~/backend/server/jobs/job'

const due = `
  select a.id from hub_ad_platform_accounts a join oauth_connections c on c.id = a.connection_id
  where a.workspace_id = $1 and coalesce(a.token_expires_at > now(), true) and coalesce(a.last_synced_at < now() - interval '20 hours', true)
  order by a.platform, a.account_id`

/** Reads the accounts of a workspace, one after the other. One that fails says so on its page, and holds up none. */
export default job(v.object({ workspace_id: v.string() }), async ({ workspace_id }, { asService, backend }) => {
  for (const { id } of await asService((sql) => sql.query<{ id: string }>(due, [workspace_id]))) {
    try {
      // oxlint-disable-next-line no-await-in-loop -- a network sees one reading of a workspace at a time
      await syncAccount(backend, id)
    } catch (error) {
      if (!(error instanceof FunctionProblem)) throw error
    }
  }
})
