import * as v from 'valibot'
import {
  type CallEnd,
  endCall,
  goneAfter,
  isLive,
  type PhoneCall,
  ring,
  ringsFor,
  tellOfCall,
  watchCall,
} from '~/backend/functions/meetings/phones/calls'
import { job } from '~/backend/server/jobs/job'
import { mediaUnit } from '~/backend/server/meetings/mediaUnit'

type Watched = PhoneCall & { rang_for: number; has_phone: boolean; is_gone: boolean }

function endOf(call: Watched): CallEnd | undefined {
  const longest = call.direction === 'inbound' || call.has_phone ? ringsFor.seconds : ringsFor.alone
  // Whoever calls and goes away has not waited for an answer.
  if (call.is_gone) return call.status === 'ringing' ? 'canceled' : 'completed'
  return call.status === 'ringing' && call.rang_for >= longest - 0.5 ? 'no_answer' : undefined
}

/** Looks every few seconds whether a call still goes on: nobody rings for ever, and a browser that crashed ends nothing itself. */
export default job(v.object({ id: v.string() }), async ({ id }, { backend, finish }) => {
  const { call, sessions } = await finish(async (sql) => {
    const [watched] = await sql.query<Watched>(
      `select l.*, extract(epoch from now() - l.created_at)::float8 as rang_for,
         exists (select from internal.telephones t where t.number = l.other_number and t.seen_at > now() - interval '10 seconds') as has_phone,
         exists (select from media_sessions s where s.call_id = l.id and s.seen_at < now() - $2 * interval '1 second') as is_gone
       from hub_communication_logs l where l.id = $1 and l.twilio_sid is null`,
      [id, goneAfter],
    )
    if (!watched || !isLive(watched)) return { sessions: [] }
    const end = endOf(watched)
    if (end) return endCall(sql, id, end)
    // A page that was opened meanwhile rings, too.
    if (watched.status === 'ringing' && watched.direction === 'inbound') await ring(sql, backend, watched)
    await watchCall(sql, id, watched.status === 'ringing' ? 2 : undefined)
    return { sessions: [] }
  })
  if (call) tellOfCall(backend, call)
  for (const session of sessions) await mediaUnit.closeSession(session)
})
