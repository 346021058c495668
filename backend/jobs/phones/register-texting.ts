import * as v from 'valibot'
import { takeBack, usualPrices } from '~/backend/functions/phones/provider/mayOrder'
import { followRegistration } from '~/backend/functions/phones/texting/followRegistration'
import type { Done } from '~/backend/functions/phones/texting/registrationSteps'
import { dollar } from '~/backend/server/limits'
import { job } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'
import type { BusinessProfile } from '~/packages/core/phones/businessProfile'

/** The carriers take minutes for a company, and up to two weeks for what it writes. */
const looksAgainAfter = 30 * 60_000

const tell = `
  insert into notifications (user_id, workspace_id, type, title, link, dedupe_key)
  select user_id, workspace_id, 'texting_registration', $2, '/customers/calls/numbers?tab=profile', 'texting registration'
  from memberships m where workspace_id = $1 and role in ('owner', 'admin') and is_live(m)
  on conflict (user_id, dedupe_key) do update set title = excluded.title, is_read = false`

/** Registers a company for texts to the United States, and asks until the carriers have decided. */
export default job(v.object({ workspace_id: v.string() }), async ({ workspace_id }, call) => {
  const [row] = await call.asService((sql) =>
    sql.query<{ steps: Done; profile: BusinessProfile }>(
      `select r.steps, to_jsonb(k) as profile from telecom_registrations r join tenant_telecom_kyc k on k.workspace_id = r.workspace_id
       where r.workspace_id = $1 and r.a2p_status = 'pending'`,
      [workspace_id],
    ),
  )
  if (!row) return
  let made = row.steps
  // Each part is noted at once: it costs money, and is made once.
  const keep = (done: Done) => {
    made = { ...done }
    return call.asService((sql) =>
      sql.query('update telecom_registrations set steps = $2::jsonb where workspace_id = $1', [
        workspace_id,
        JSON.stringify(done),
      ]),
    )
  }
  const outcome = await followRegistration(row.profile, row.steps, keep)
  await call.finish(async (sql) => {
    if ('isWaiting' in outcome) {
      const at = new Date(Date.now() + looksAgainAfter)
      return runLater(sql, 'register-texting', { workspace_id }, { key: workspace_id, at })
    }
    const { status, problem = null } = outcome
    // What was refused before it lay with the carriers costs nothing.
    if (!made.brand) await takeBack(sql, workspace_id, { price: usualPrices.registration * dollar })
    await sql.query('update telecom_registrations set a2p_status = $2, problem = $3 where workspace_id = $1', [
      workspace_id,
      status,
      problem,
    ])
    const title =
      status === 'approved' ? 'You can send SMS to the United States' : 'SMS to the United States were refused'
    return sql.query(tell, [workspace_id, title])
  })
})
