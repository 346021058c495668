import type { Sql } from '~/backend/server/database/database'
import type { PhoneCall } from './calls'

/** Somebody answers at a number outside: a call to it, or one that rings there with its group. Undefined where others were faster. */
export async function answerOutside(sql: Sql, id: string, number: string): Promise<PhoneCall | undefined> {
  const [answered] = await sql.query<PhoneCall>(
    `update hub_communication_logs set status = 'in-progress', answered_at = now(), answered_number = case direction when 'inbound' then $2 end
     where id::text = $1 and status = 'ringing' and case direction when 'outbound' then to_number = $2
       else rings @> jsonb_build_array(jsonb_build_object('number', $2::text)) end
     returning *`,
    [id, number],
  )
  return answered
}
