import * as v from 'valibot'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

const id = v.pipe(v.string(), v.uuid())
/** What a campaign is started with. */
export const launch = v.object({
  campaign_id: id,
  segment_id: v.optional(v.nullable(id)),
  /** The ids of contacts who were chosen one by one. */
  recipient_list: v.optional(v.nullable(v.pipe(v.array(id), v.maxLength(10_000)))),
  use_crm_contacts: v.optional(v.boolean(), false),
  /** A list of contacts; without it all of them. */
  crm_segment_id: v.optional(v.nullable(id)),
  personalization_enabled: v.optional(v.boolean()),
  /** Each reader gets it in the language that stands with their contact. */
  ai_translate: v.optional(v.boolean()),
  scheduled_at: v.optional(v.nullable(v.pipe(v.string(), v.isoTimestamp()))),
  batch_size: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(1000))),
  send_rate_per_sec: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(500))),
})
type Launch = v.InferOutput<typeof launch>

function audienceIn({ segment_id, recipient_list, use_crm_contacts, crm_segment_id }: Launch) {
  if (segment_id) return { audience: 'segment', segment_id }
  if (use_crm_contacts) return crm_segment_id ? { audience: 'list', list_id: crm_segment_id } : { audience: 'everyone' }
  return recipient_list?.length ? { audience: 'people', contact_ids: recipient_list } : {}
}

type Started = {
  is_begun: boolean
  status: string
  queued: number
  started_at: string | null
  started_by: string | null
}

/** Starts a draft once, for the audience that is named here or stands in it, and answers how many get it. */
export async function launchCampaign(call: FunctionCall, sent: Launch): Promise<Started> {
  const { campaign_id, personalization_enabled, ai_translate, batch_size, send_rate_per_sec, scheduled_at } = sent
  const wanted = { ...audienceIn(sent), personalization_enabled, ai_translate, batch_size, send_rate_per_sec }
  return call.asCaller(async (sql) => {
    await sql.query(
      `update hub_email_campaigns c set audience = n.audience, list_id = n.list_id, segment_id = n.segment_id, contact_ids = n.contact_ids,
         personalization_enabled = n.personalization_enabled, ai_translate = n.ai_translate, batch_size = n.batch_size, send_rate_per_sec = n.send_rate_per_sec
       from hub_email_campaigns o cross join lateral jsonb_populate_record(o, $2::jsonb) n
       where o.id = $1 and c.id = o.id and c.status = 'draft'`,
      [campaign_id, JSON.stringify(wanted)],
    )
    const [row] = await sql.query<{ answer: Started }>('select start_campaign($1, $2::timestamptz, false) as answer', [
      campaign_id,
      scheduled_at ?? null,
    ])
    if (!row) throw new FunctionProblem(404, 'This campaign no longer exists')
    return row.answer
  })
}
