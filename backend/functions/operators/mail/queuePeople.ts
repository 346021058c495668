import type { Sql } from '~/backend/server/database/database'

/** Few enough that whoever watches hears soon how far it is. */
const perPass = 500

const queue = `
  select internal.queue_platform_campaign(id, $2, $3::timestamptz, $4, $5) as answer from platform_campaigns where id = $1`

type Launch = {
  userId?: string | null
  scheduledAt?: string | null
  /** It goes on with a launch, and leaves one alone that was paused meanwhile. */
  isNextPass: boolean
}

type Pass = { queued: number; remaining: number; continueOffset: number; status: string }

/** Queues the next people of a campaign; undefined where it is gone. */
export async function queuePeople(
  sql: Sql,
  campaignId: string,
  { userId, scheduledAt, isNextPass }: Launch,
): Promise<Pass | undefined> {
  const values = [campaignId, perPass, scheduledAt ?? null, userId ?? null, isNextPass]
  const [row] = await sql.query<{ answer: Pass }>(queue, values)
  return row?.answer
}
