import { alertAboutAds } from '~/backend/functions/marketing/ads/alerts'
import { repeatedJob } from '~/backend/server/jobs/job'

/** Accounts whose sign-in has ended are no longer read: somebody has to hear of it, once. */
const ended = `
  select id, workspace_id, coalesce(account_name, account_id) as name, token_expires_at::text as "end"
  from hub_ad_platform_accounts where token_expires_at <= now() and end_told is distinct from token_expires_at`
type Ended = { id: string; workspace_id: string; name: string; end: string }

/** Has the accounts of each workspace read once a day, those that failed again after an hour. */
export default repeatedJob(60, async ({ asService, backend }) => {
  await asService((sql) =>
    sql.query(`
      select internal.run_later('sync-ads', jsonb_build_object('workspace_id', workspace_id), now(), workspace_id::text)
      from (select distinct a.workspace_id from hub_ad_platform_accounts a join oauth_connections c on c.id = a.connection_id
        where coalesce(a.token_expires_at > now(), true) and coalesce(a.last_synced_at < now() - interval '20 hours', true)) due`),
  )
  const accounts = await asService((sql) => sql.query<Ended>(ended))
  for (const { id, workspace_id, name, end } of accounts) {
    // oxlint-disable-next-line no-await-in-loop -- few, and each goes to other people
    await alertAboutAds(backend, workspace_id, ({ t }) => ({
      subject: t('marketing:alerts.signIn', '{{name}} needs a new sign-in', { name }),
      text: t(
        'marketing:alerts.signInText',
        'The sign-in at the network has ended. Until somebody signs in again, neither costs nor caps are watched.',
      ),
    }))
    // oxlint-disable-next-line no-await-in-loop -- an alert that failed is sent with the next turn
    await asService((sql) => sql.query('update hub_ad_platform_accounts set end_told = $2 where id = $1', [id, end]))
  }
})
