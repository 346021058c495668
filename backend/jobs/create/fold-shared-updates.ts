import { toBase64 } from 'lib0/buffer'
import * as v from 'valibot'
import { encodeStateAsUpdate } from 'yjs'
import { readUpdates } from '~/backend/functions/create/projects/sharedUpdates'
import { job } from '~/backend/server/jobs/job'

const payload = v.object({ project_id: v.string(), log: v.string() })

/** Makes one update of all that a save covers, without what was deleted since. */
export default job(payload, ({ project_id, log }, { finish }) =>
  finish(async (sql) => {
    const [first, ...others] = await sql.query<{ id: string; change: string }>(
      `select id, change from design_shared_updates where design_id = $1 and log = $2 and is_saved order by number for update`,
      [project_id, log],
    )
    if (!first || others.length === 0) return
    const shared = readUpdates([first, ...others].map(({ change }) => change))
    const ids = others.map(({ id }) => id)
    // A save that waits for this one finds the row that stays.
    await sql.query('update design_shared_updates set change = $2 where id = $1', [
      first.id,
      toBase64(encodeStateAsUpdate(shared)),
    ])
    await sql.query('delete from design_shared_updates where id = any ($1)', [ids])
  }),
)
