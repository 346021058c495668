import { askRegistrar } from '~/backend/functions/operators/domains/registrar'
import { repeatedJob } from '~/backend/server/jobs/job'

const hour = 60

type Due = { id: string; domain: string }

const note = `
  with seen as (
    update domain_purchases set expires_at = coalesce($2, expires_at),
      status = case when coalesce($2, expires_at) < now() then 'expired' else 'active' end
    where id = $1 and status = 'active' returning workspace_id, domain, status, expires_at
  )
  update domains d set status = seen.status, expires_at = seen.expires_at from seen
  where lower(d.name) = seen.domain and d.workspace_id = seen.workspace_id`

/**
 * Ends domains whose time is over, unless the registrar knows that they were renewed elsewhere. Before that it asks people to renew
 * them: with a domain its website goes, too.
 */
export default repeatedJob(6 * hour, async ({ asService }) => {
  const due = await asService((sql) =>
    sql.query<Due>(
      `select id, domain from domain_purchases d where status = 'active' and renews is null
         and (expires_at < now() or internal.wants_renewal(d)) order by expires_at limit 500`,
    ),
  )
  for (const { id, domain } of due) {
    // Without an answer it is asked again next time.
    // oxlint-disable-next-line no-await-in-loop
    const known = process.env.REGISTRAR_ADDRESS ? await askRegistrar(domain, { action: 'info' }).catch(() => null) : {}
    if (!known) continue
    // oxlint-disable-next-line no-await-in-loop
    await asService(async (sql) => {
      await sql.query(note, [id, known.expirationDate ?? null])
      await sql.query('select internal.remind_of_domain($1)', [id])
    })
  }
})
