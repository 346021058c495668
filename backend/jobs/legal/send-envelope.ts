import * as v from 'valibot'
import { sendEnvelope } from '~/backend/functions/legal/signing/sendEnvelope'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job } from '~/backend/server/jobs/job'

/** Sends an envelope whose time has come, unless that was called off or has got another time. */
export default job(v.object({ id: v.string() }), async ({ id }, { asService, backend }) => {
  const [due] = await asService((sql) =>
    sql.query<{ status: string }>(
      `select status from inkvalor_envelopes where id = $1 and (status = 'scheduled' and scheduled_send_at <= now() + interval '1 second'
         or status = 'sent' and is_bulk_send and bulk_recipients is not null)`,
      [id],
    ),
  )
  if (!due) return
  try {
    const { failed } = await sendEnvelope(backend, asService, id)
    if (failed.length > 0) {
      await tell(`${failed.length} people got no copy`, failed.map(({ name }) => name).join(', '))
    }
  } catch (error) {
    // What is missing doesn't come by itself: the sender has to know.
    if (!(error instanceof FunctionProblem)) throw error
    await asService((sql) => sql.query(`update inkvalor_envelopes set status = 'draft' where id = $1`, [id]))
    await tell('An envelope could not be sent', error.message)
  }
  async function tell(news: string, more: string) {
    await asService((sql) =>
      sql.query(
        'select internal.tell_sender($1, gen_random_uuid(), $2 || $3 || name, $4) from inkvalor_envelopes where id = $1',
        [id, news, ': ', more],
      ),
    )
  }
})
