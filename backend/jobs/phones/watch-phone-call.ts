import * as v from 'valibot'
import {
  asksEvery,
  backWithin,
  type CallEnd,
  endCall,
  goneAfter,
  isLive,
  type PhoneCall,
  ring,
  ringsAtMost,
  ringsFor,
  tellOfCall,
  watchCall,
} from '~/backend/functions/phones/provider/calls'
import { longestCall, payMinutes } from '~/backend/functions/phones/provider/mayOrder'
import { askForEnd, endProviderCall } from '~/backend/functions/phones/provider/providerAccount'
import { promptJob } from '~/backend/server/jobs/job'
import { mediaUnit } from '~/backend/server/meetings/mediaUnit'

type Watched = PhoneCall & { rang_for: number; has_phone: boolean; is_gone: boolean }

function endOf(call: Watched): CallEnd | undefined {
  if (call.twilio_sid) return call.rang_for > longestCall + asksEvery ? 'no_answer' : undefined
  const longest = call.direction === 'inbound' || call.has_phone ? ringsAtMost(call) : ringsFor.alone
  // Whoever calls and goes away has not waited for an answer.
  if (call.is_gone) return call.status === 'ringing' ? 'canceled' : 'completed'
  return call.status === 'ringing' && call.rang_for >= longest - 0.5 ? 'no_answer' : undefined
}

/**
 * Looks every few seconds whether a call still goes on: nobody rings for ever, and a browser that crashed ends nothing
 * itself. Where the provider carries it, the provider is asked, and ends what nobody pays any more.
 */
export default promptJob(v.object({ id: v.string() }), async ({ id }, { asService, backend, finish }) => {
  const [carried] = await asService((sql) =>
    sql.query<{ twilio_sid: string; provider_account: string | null }>(
      `select twilio_sid, provider_account from hub_communication_logs
       where id = $1 and twilio_sid is not null and status in ('ringing', 'in-progress')`,
      [id],
    ),
  )
  if (carried && !(await asService((sql) => payMinutes(sql, id))))
    await endProviderCall(carried.twilio_sid, carried.provider_account)
  const told = carried && (await askForEnd(carried.twilio_sid, carried.provider_account))
  const { call, sessions } = await finish(async (sql) => {
    const [watched] = await sql.query<Watched>(
      `select l.*, extract(epoch from now() - l.created_at)::float8 as rang_for,
         exists (select from internal.telephones t where t.number = l.other_number and t.seen_at > now() - interval '10 seconds') as has_phone,
         exists (select from media_sessions s where s.call_id = l.id
           and (s.seen_at < now() - $2 * interval '1 second' or s.away_since < now() - $3 * interval '1 second')) as is_gone
       from hub_communication_logs l where l.id = $1`,
      [id, goneAfter, backWithin - 0.5],
    )
    if (!watched || !isLive(watched)) return { sessions: [] }
    // A line that ended well, and on which nobody was heard, was not answered.
    if (told) return endCall(sql, id, told.status === 'completed' ? 'no_answer' : told.status, told.endedAt)
    const end = endOf(watched)
    if (end) return endCall(sql, id, end)
    const isCarried = watched.twilio_sid !== null
    // A page that was opened meanwhile rings, too.
    if (watched.status === 'ringing' && watched.direction === 'inbound' && !isCarried) await ring(sql, backend, watched)
    await watchCall(sql, id, isCarried ? asksEvery : watched.status === 'ringing' ? 2 : undefined)
    return { sessions: [] }
  })
  if (call) tellOfCall(backend, call)
  for (const session of sessions) await mediaUnit.closeSession(session)
})
