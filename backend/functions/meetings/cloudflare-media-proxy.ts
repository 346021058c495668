import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { mediaUnit } from '~/backend/server/meetings/mediaUnit'
import { seatIdOf } from './room/seats'

const name = v.pipe(v.string(), v.maxLength(200))
const request = v.object({
  sessionId: name,
  path: v.picklist(['/tracks/new', '/renegotiate', '/tracks/close']),
  body: v.object({
    tracks: v.optional(
      v.pipe(
        v.array(
          v.object({
            location: v.optional(v.picklist(['local', 'remote'])),
            trackName: v.optional(name),
            mid: v.optional(name),
            sessionId: v.optional(name),
          }),
        ),
        v.maxLength(10),
      ),
    ),
    sessionDescription: v.optional(
      v.object({ type: v.picklist(['offer', 'answer']), sdp: v.pipe(v.string(), v.maxLength(1_000_000)) }),
    ),
    force: v.optional(v.boolean()),
  }),
})

/** Passes on what somebody in a meeting asks of the forwarding unit: of their own session, about tracks of this meeting. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, request)
  const seat = seatIdOf(call)
  const sources = (asked.body.tracks ?? []).filter(({ location }) => location === 'remote')
  const [found] = await call.asService((sql) =>
    sql.query<{ session_id: string | null; are_near: boolean }>(
      `select session_id, not exists (
         select from unnest($2::text[]) wanted where wanted not in (
           select o.session_id from media_sessions o
           where o.meeting_id = s.meeting_id and o.state = 'inside' and o.session_id is not null)) as are_near
       from media_sessions s where id = $1 and state = 'inside'`,
      [seat, sources.map(({ sessionId }) => sessionId ?? '')],
    ),
  )
  if (!found) throw new FunctionProblem(403, 'You are not in this meeting')
  // Another page of the same person, or the same one after a break, has gone on with a newer session.
  if (found.session_id !== asked.sessionId) return { staleSession: true }
  const own = (asked.body.tracks ?? []).filter(({ location }) => location !== 'remote')
  if (!found.are_near || own.some(({ trackName }) => trackName && !trackName.startsWith(`${seat}:`)))
    throw new FunctionProblem(403, 'This track belongs to somebody else')
  return mediaUnit.call(asked)
})
