import * as v from 'valibot'
import { syncMailAccount } from '~/backend/functions/mail/accounts/syncMailAccount'
import { job } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

/** Reads an outside mail account. It has one key, so that nobody reads it twice at a time. */
export default job(v.object({ account_id: v.string() }), async ({ account_id }, { finish, backend }) => {
  const hasMore = await syncMailAccount(backend, account_id)
  await finish(async (sql) => {
    if (hasMore) await runLater(sql, 'sync-mail-account', { account_id }, { key: account_id })
  })
})
