import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({
  workspace_id: v.pipe(v.string(), v.uuid()),
  campaign_id: v.optional(v.nullable(v.string())),
})

type Prediction = { campaigns: number; open_rate: number | null; click_rate: number | null }

/**
 * How the workspace's own campaigns went so far, in percent of those who got them. Those of the last day are still being read.
 * Without any there is no forecast.
 */
export default edgeFunction(async (call) => {
  const { workspace_id, campaign_id } = await readBody(call.request, body)
  const [prediction] = await call.asCaller((sql) =>
    sql.query<Prediction>(
      `select count(*)::int as campaigns, round(avg(100.0 * open_count / sent_count), 1)::float8 as open_rate,
         round(avg(100.0 * click_count / sent_count), 1)::float8 as click_rate
       from hub_email_campaigns where workspace_id = $1 and status = 'sent' and sent_count > 0
         and sent_at < now() - interval '1 day' and id::text is distinct from $2`,
      [workspace_id, campaign_id ?? null],
    ),
  )
  return { prediction: prediction ?? { campaigns: 0, open_rate: null, click_rate: null } }
})
