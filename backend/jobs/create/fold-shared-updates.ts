import { toBase64 } from 'lib0/buffer'
import * as v from 'valibot'
import { encodeStateAsUpdate } from 'yjs'
import { readUpdates } from '~/backend/functions/create/projects/sharedUpdates'
import { job } from '~/backend/server/jobs/job'

const payload = v.object({ project_id: v.string(), log: v.string() })

/** Makes one update of all that a save covers, without what was deleted since. */
export default job(payload, async ({ project_id, log }, { asService, finish }) => {
  const saved = await asService((sql) =>
    sql.query<{ id: string; change: string }>(
      'select id, change from design_shared_updates where design_id = $1 and log = $2 and is_saved order by number',
      [project_id, log],
    ),
  )
  const [first, ...others] = saved
  if (!first || others.length === 0) return undefined
  // That may take long, while nobody waits for a transaction.
  const whole = toBase64(encodeStateAsUpdate(readUpdates(saved.map(({ change }) => change))))
  const ids = others.map(({ id }) => id)
  return finish(async (sql) => {
    // A save that waits for this one finds the row that stays. Where some have gone meanwhile, a newer log has begun.
    const held = await sql.query('select from design_shared_updates where id = any ($1) for update', [
      [first.id, ...ids],
    ])
    if (held.length < saved.length) return
    await sql.query('update design_shared_updates set change = $2 where id = $1', [first.id, whole])
    await sql.query('delete from design_shared_updates where id = any ($1)', [ids])
  })
})
