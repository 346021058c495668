import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { mustSendEnvelopes } from './signing/mustSendEnvelopes'
import { sendEnvelope } from './signing/sendEnvelope'

const line = v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(254))
const body = v.object({
  id: v.pipe(v.string(), v.uuid()),
  /** Who got no copy of a bulk envelope, as their name and address are right. */
  corrected: v.optional(v.array(v.object({ id: v.string(), name: line, email: line }))),
})

/** Sends an envelope now. Two requests send it once. */
export default edgeFunction(async (call) => {
  const { id, corrected = [] } = await readBody(call.request, body)
  await mustSendEnvelopes(call, id)
  if (corrected.length > 0) {
    await call.asService((sql) =>
      sql.query(
        `update inkvalor_envelopes set bulk_recipients = (
           select jsonb_agg(r || coalesce((select c from jsonb_array_elements($2::jsonb) c where c -> 'id' = r -> 'id'), '{}'))
           from jsonb_array_elements(bulk_recipients) r)
         where id = $1 and is_bulk_send and status = 'sent' and jsonb_typeof(bulk_recipients) = 'array'`,
        [id, JSON.stringify(corrected)],
      ),
    )
  }
  const sent = await sendEnvelope(call.backend, call.asService, id, call.userId)
  // Pages of the former version ask how many copies were made at once. This goes with the next one.
  return { ...sent, successCount: sent.copies, failed: [] }
})
