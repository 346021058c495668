import * as v from 'valibot'
import { buildPlatform } from '~/backend/functions/marketing/ads/programs/buildPlatform'
import { keepStatus } from '~/backend/functions/marketing/ads/programs/publishProgram'
import { callFor } from '~/backend/server/functions/callFor'
import { job } from '~/backend/server/jobs/job'

const payload = v.object({ program_id: v.string(), user_id: v.string() })

const next = `
  select id from hub_ad_program_platforms where program_id = $1 and status = 'publishing' and id <> all ($2)
  order by array_position('{google,meta,linkedin,tiktok}', platform) limit 1`

const refuse = `
  update hub_ad_program_platforms set status = 'failed', last_error = 'Whoever published this program may not change ads any more'
  where program_id = $1 and status = 'publishing'`

/**
 * Builds a program at its networks, one after the other, with the rights of whoever published it. Cut short, it goes on from what was
 * noted. One network that refuses holds up none.
 */
export default job(payload, async ({ program_id, user_id }, job) => {
  const call = callFor(user_id, job)
  const [allowed] = await call.asCaller((sql) =>
    sql.query(
      `select from hub_ad_campaign_programs where id = $1 and workspace_id in (select my_workspaces('marketing', 'contribute'))`,
      [program_id],
    ),
  )
  if (!allowed) await job.asService((sql) => sql.query(refuse, [program_id]))
  const tried: string[] = []
  for (;;) {
    // oxlint-disable-next-line no-await-in-loop -- network by network
    const [platform] = await job.asService((sql) => sql.query<{ id: string }>(next, [program_id, tried]))
    if (!platform) break
    tried.push(platform.id)
    // oxlint-disable-next-line no-await-in-loop
    await buildPlatform(call, platform.id)
  }
  await job.finish((sql) => sql.query(keepStatus, [program_id]))
})
