import * as v from 'valibot'
import { sendCopies } from '~/backend/functions/legal/signing/sendEnvelope'
import { promptJob } from '~/backend/server/jobs/job'

const hold = `
  select internal.hold_deleted(workspace_id, 'send-copies', jsonb_build_object('id', id, 'workspace_id', workspace_id), id::text) as is_held
  from inkvalor_envelopes where id = $1`

/** Sends each recipient of a bulk envelope their copy, and tells the sender who got none. */
export default promptJob(v.object({ id: v.string() }), async ({ id }, { asService, finish, backend }) => {
  const [envelope] = await asService((sql) => sql.query<{ is_held: boolean }>(hold, [id]))
  if (!envelope || envelope.is_held) return
  const failed = await sendCopies(backend, asService, id)
  if (failed.length === 0) return
  const names = failed.map(({ name }) => name).join(', ')
  await finish((sql) =>
    sql.query(
      `select internal.tell_sender($1, gen_random_uuid(), $2 || ' people got no copy: ' || name, $3)
       from inkvalor_envelopes where id = $1`,
      [id, String(failed.length), names],
    ),
  )
})
