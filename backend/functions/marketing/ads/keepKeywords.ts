/*
 * Mirrors into the local tables what a network tells about the ad groups and negative keywords of
 * one account. Rows are matched to campaigns by the account and the campaign's external id, so
 * what belongs to a campaign that is not stored here is passed over. Both lists have to be
 * complete, since what they lack is deleted or marked as removed. Groups are settled before the
 * negatives that point to them.
 */
import type { Sql } from '~/backend/server/database/database'
import type { KeywordNetwork, NegativeKeyword } from './adNetwork'

type Group = Awaited<ReturnType<KeywordNetwork['groups']>>[number]

const keepGroups = `
  insert into hub_ad_groups (campaign_id, external_group_id, name, status, is_made_here)
  select c.id, r.id, r.name, r.status, false from jsonb_to_recordset($2::jsonb) r (campaign text, id text, name text, status text)
  join hub_ad_campaigns c on c.account_id = $1 and c.external_campaign_id = r.campaign
  on conflict (campaign_id, external_group_id) do update set name = excluded.name, status = excluded.status`

/**
 * A group made here is spared even if the list lacks it. Against an empty list the comparison
 * holds for each row, so all other groups of the account go.
 */
const forgetGroups = `
  delete from hub_ad_groups g using hub_ad_campaigns c
  where c.id = g.campaign_id and c.account_id = $1 and not g.is_made_here and g.external_group_id <> all ($2::text[])`

/** One whose group was added at the network this very moment waits for the next reading. What was changed here since the question stays. */
const keepNegatives = `
  insert into hub_ad_negative_keywords (workspace_id, campaign_id, ad_group_id, external_id, keyword_text, match_type, level)
  select c.workspace_id, case when r."group" is null then c.id end, g.id, r.external_id, r.text, r.match_type,
    case when r."group" is null then 'campaign' else 'ad_group' end
  from jsonb_to_recordset($2::jsonb) r (campaign text, "group" text, external_id text, text text, match_type text)
  join hub_ad_campaigns c on c.account_id = $1 and c.external_campaign_id = r.campaign
  left join hub_ad_groups g on g.campaign_id = c.id and g.external_group_id = r."group"
  where r."group" is null or g.id is not null
  on conflict (workspace_id, external_id) do update set status = 'enabled'
  where hub_ad_negative_keywords.status = 'removed' and hub_ad_negative_keywords.updated_at < now() - interval '10 minutes'`

/**
 * A negative keyword of a group has no campaign_id of its own, so its campaign is looked up
 * through the group. Rows touched within the last ten minutes stay enabled.
 */
const closeOthers = `
  update hub_ad_negative_keywords n set status = 'removed' from hub_ad_campaigns c
  where c.account_id = $1 and n.status = 'enabled' and n.updated_at < now() - interval '10 minutes' and n.external_id <> all ($2::text[])
    and c.id = coalesce(n.campaign_id, (select campaign_id from hub_ad_groups g where g.id = n.ad_group_id))`

/** Stores in which groups the ads of an account lie, and for which words they are not shown. */
export async function keepKeywords(sql: Sql, accountId: string, groups: Group[], negatives: NegativeKeyword[]) {
  await sql.query(keepGroups, [accountId, JSON.stringify(groups)])
  await sql.query(forgetGroups, [accountId, groups.map(({ id }) => id)])
  await sql.query(keepNegatives, [accountId, JSON.stringify(negatives)])
  await sql.query(closeOthers, [accountId, negatives.map((one) => one.external_id)])
}
