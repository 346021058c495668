import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { OpenLink } from '~/backend/server/links/openLink'
import type { EventFeatures, EventSettings } from '~/packages/core/events/socialEvents'

export type LiveEvent = { features: EventFeatures; settings: EventSettings }

/** What an event takes from its guests. Within a transaction it stays live until that is done. */
export async function liveEvent(sql: Sql, { id }: OpenLink): Promise<LiveEvent> {
  const live = `select features, settings from social_events where id = $1 and status = 'live' for share`
  const [event] = await sql.query<LiveEvent>(live, [id])
  if (!event) throw new FunctionProblem(409, 'This event has ended', { code: 'ended' })
  return event
}

export const isHeldBack = ({ settings }: LiveEvent): boolean => settings.moderation_mode === 'first'
