import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

/** Calls an event off for its organiser. It goes with its invitations in one step; the guests are told after that. */
export default edgeFunction(async (call) => {
  const { event_id } = await readBody(call.request, v.object({ event_id: v.pipe(v.string(), v.uuid()) }))
  const [gone] = await call.asCaller((sql) =>
    sql.query('delete from mail_calendar_events where id = $1 returning id', [event_id]),
  )
  if (gone) return { success: true }
  const [seen] = await call.asCaller((sql) => sql.query('select from mail_calendar_events where id = $1', [event_id]))
  // Whoever asks twice has what they wanted.
  if (seen) throw new FunctionProblem(403, 'Only the organizer can cancel an event')
  return { success: true }
})
