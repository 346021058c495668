import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { type MediaTrack, missingTrack } from '~/backend/server/meetings/mediaAnswer'
import { mediaUnit } from '~/backend/server/meetings/mediaUnit'
import { seatIdOf } from './room/seats'
import { showOnStage } from './webinar/presenters'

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
        v.maxLength(40),
      ),
    ),
    sessionDescription: v.optional(
      v.object({ type: v.picklist(['offer', 'answer']), sdp: v.pipe(v.string(), v.maxLength(1_000_000)) }),
    ),
    force: v.optional(v.boolean()),
  }),
})

/** Passes on what somebody in a meeting or on the phone asks of the forwarding unit: of their own session, about tracks of this call. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, request)
  const seat = seatIdOf(call)
  const tracks = asked.body.tracks ?? []
  const [found] = await call.asService((sql) =>
    sql.query<{ session_id: string | null; near: string[]; live_id: string | null }>(
      `select session_id, array(
         select o.session_id from media_sessions o
         where (o.meeting_id = s.meeting_id or o.call_id = s.call_id) and o.state = 'inside' and o.session_id = any ($2)) as near,
         (select id from meetings where id = s.meeting_id and settings ->> 'livestream_status' = 'live') as live_id
       from media_sessions s where id = $1 and state = 'inside'`,
      [seat, tracks.map(({ sessionId }) => sessionId ?? '')],
    ),
  )
  if (!found) throw new FunctionProblem(403, 'You are not in this meeting')
  // Another page of the same person, or the same one after a break, has gone on with a newer session.
  if (found.session_id !== asked.sessionId) return { staleSession: true }
  if (tracks.some(({ location, trackName }) => location !== 'remote' && trackName && !trackName.startsWith(`${seat}:`)))
    throw new FunctionProblem(403, 'This track belongs to somebody else')
  // Whoever is just coming back has another session now: their former tracks are gone, all others come.
  const isNear = ({ location, sessionId = '' }: MediaTrack) => location !== 'remote' || found.near.includes(sessionId)
  const missing = tracks.filter((track) => !isNear(track)).map((track) => ({ ...track, ...missingTrack }))
  if (missing.length > 0 && missing.length === tracks.length) return { tracks: missing }
  const answer = await mediaUnit.call({ ...asked, body: { ...asked.body, tracks: tracks.filter(isNear) } })
  // Whoever watches from outside sees what is new there.
  if (found.live_id && tracks.some(({ location, trackName }) => location !== 'remote' && trackName))
    await showOnStage(call, found.live_id)
  return missing.length > 0 ? { ...answer, tracks: [...(answer.tracks ?? []), ...missing] } : answer
})
