/*
 * Carries what an ad network says about ads over to the health that programs show. For one ad
 * account it reads the programs built there together with their campaigns, asks the network for
 * verdicts program by program, sums them up with healthOf and stores the result. Reading and
 * storing run in transactions of their own, so none is held open while the network answers.
 */
import { adNetworks, type AdAccountRow } from '~/backend/functions/marketing/ads/adAccess'
import type { AdAccess, AdVerdict } from '~/backend/functions/marketing/ads/adNetwork'
import type { Backend } from '~/backend/server/backend'
import { service as everything, type Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

const readBuilt = `
  select p.id, array_agg(m.external_id) as campaigns from hub_ad_program_platforms p
  join hub_ad_program_mappings m on m.platform_id = p.id and m.object_type = 'campaign' and m.external_id is not null
  join hub_ad_campaigns c on c.id = m.campaign_id and c.status <> 'removed'
  where c.account_id = $1 group by p.id`

/**
 * A null health counts as different here, so the first one is stored too. An unchanged health
 * returns no row, which followReviews takes as nothing to do.
 */
const keepHealth = `
  update hub_ad_program_platforms set ad_health = $2 where id = $1 and ad_health is distinct from $2 returning id`

/** One word for all ads of a campaign, as programs show it. */
export function healthOf(verdicts: AdVerdict[]): { approval_status: string; refused: number; ads: number } {
  const refused = verdicts.filter((one) => one === 'disapproved').length
  const ads = verdicts.length
  const rest = verdicts.includes('in_review') ? 'in_review' : 'approved'
  // One refusal among three ads gives partially_disapproved, even if another is still in review.
  // An empty list would come out as approved, so callers have to leave it out.
  const approval_status = refused === 0 ? rest : refused === ads ? 'disapproved' : 'partially_disapproved'
  return { approval_status, refused, ads }
}

/** Reads what a network says of the ads that programs have there. Who does not tell that holds up nothing else. */
export async function followReviews(backend: Backend, access: AdAccess, { id, platform }: AdAccountRow): Promise<void> {
  const run = <T>(work: (sql: Sql) => Promise<T>) => backend.database.transaction(everything, work)
  for (const built of await run((sql) => sql.query<{ id: string; campaigns: string[] }>(readBuilt, [id]))) {
    try {
      // oxlint-disable-next-line no-await-in-loop -- a few at most
      const verdicts = await adNetworks[platform].reviews(access, built.campaigns)
      if (verdicts.length === 0) continue
      // oxlint-disable-next-line no-await-in-loop
      await run(async (sql) => {
        const [changed] = await sql.query(keepHealth, [built.id, healthOf(verdicts)])
        if (changed) await sql.query('select internal.keep_program_platforms(array[$1::uuid])', [built.id])
      })
    } catch (error) {
      // The stored health stays as it was, and the next program is asked.
      if (!(error instanceof FunctionProblem)) throw error
      console.warn(`[ads] ${platform} did not tell how its ads were judged:`, error.message)
    }
  }
}
