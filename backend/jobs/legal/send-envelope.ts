import * as v from 'valibot'
import { sendEnvelope } from '~/backend/functions/legal/signing/sendEnvelope'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job } from '~/backend/server/jobs/job'

/**
 * Sends an envelope whose time has come, unless that was called off or has got another time. The former version made the copies of a
 * bulk envelope here, too: where it ended meanwhile, the others follow.
 */
export default job(v.object({ id: v.string() }), async ({ id }, { asService, backend }) => {
  const [due] = await asService((sql) =>
    sql.query<{ is_held: boolean }>(
      `select internal.hold_deleted(workspace_id, 'send-envelope', jsonb_build_object('id', id), id::text) as is_held
       from inkvalor_envelopes where id = $1 and (status = 'scheduled' and scheduled_send_at <= now() + interval '1 second'
         or status = 'sent' and is_bulk_send and bulk_recipients @? '$[*] ? (!exists (@.error))')`,
      [id],
    ),
  )
  if (!due || due.is_held) return
  try {
    await sendEnvelope(backend, asService, id)
  } catch (error) {
    // What is missing doesn't come by itself: the sender has to know.
    if (!(error instanceof FunctionProblem)) throw error
    await asService((sql) => sql.query(`update inkvalor_envelopes set status = 'draft' where id = $1`, [id]))
    await asService((sql) =>
      sql.query(
        `select internal.tell_sender($1, gen_random_uuid(), 'An envelope could not be sent: ' || name, $2)
         from inkvalor_envelopes where id = $1`,
        [id, error.message],
      ),
    )
  }
})
