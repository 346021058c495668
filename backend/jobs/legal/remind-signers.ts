import { askToSign } from '~/backend/functions/legal/signing/askToSign'
import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const atATime = 100
const signing = `
  select id from workspaces where deleted_at is null and is_suspended is not true
    and id in (select workspace_id from inkvalor_envelopes where status = 'sent')`

/**
 * Those whose turn it is, on the days after the first mail that the workspace has chosen. Who was reminded since such a day is
 * left in peace, and of several days that went by only the last one counts.
 */
const due = `
  select s.id from inkvalor_envelopes e join workspaces w on w.id = e.workspace_id
    cross join lateral internal.signers_on_turn(e.id) s
  where e.workspace_id = $1 and e.status = 'sent' and coalesce(e.expires_at > now(), true) and e.is_bulk_send is not true
    and e.metadata ->> 'source_type' is distinct from 'proposal' and s.notified_at is not null
    and exists (
      select from jsonb_array_elements_text(case when jsonb_typeof(w.settings -> 'default_reminder_days') = 'array'
        then w.settings -> 'default_reminder_days' else '[3, 7, 14]' end) days
      where days ~ '^\\d{1,2}$' and s.notified_at + make_interval(days => days::int) <= now()
        and s.notified_at + make_interval(days => days::int) > greatest(coalesce(s.reminded_at, s.notified_at), now() - interval '2 days'))
  limit ${atATime}`

/** Reminds people of what they still have to sign. */
export default repeatedJob(60, (call) =>
  forEachCompany(call, signing, async (sql, company) => {
    const signers = await sql.query<{ id: string }>(due, [company])
    // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
    for (const { id } of signers) await askToSign(sql, call.backend, id, true)
    return signers.length === atATime
  }),
)
