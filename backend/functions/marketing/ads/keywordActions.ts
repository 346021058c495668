/*
 * Checks and carries out what a user asks about the keywords of one campaign, at the network that
 * runs it. An order has to pass one of the schemas first; actOnKeywords then finds the network and
 * the access, and branches on the action. Readings are answered straight from the network. Changes
 * are made at the network before anything is stored or logged here, so a refusal there leaves
 * neither a row nor a log entry. Negative keywords are kept in a local table besides, and are
 * therefore named by local ids.
 */
import * as v from 'valibot'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { accessTo, adNetworks } from './adAccess'
import type { AdAccess, KeywordNetwork } from './adNetwork'
import type { CampaignRow } from './changeCampaign'

const uuid = v.pipe(v.string(), v.uuid())
const day = v.pipe(v.string(), v.isoDate())
const ofCampaign = { workspace_id: uuid, campaign_id: uuid }
/** The network's own id of a keyword: that of its group and its own. */
const keywordId = v.pipe(v.string(), v.regex(/^\d{1,20}~\d{1,20}$/))
const bid = v.pipe(v.number(), v.minValue(0.01), v.maxValue(1e6))
const several = <Item extends v.GenericSchema>(item: Item) => v.pipe(v.array(item), v.minLength(1), v.maxLength(1000))
/**
 * Trimming comes first, so a text of blanks fails as empty, and blanks at the ends do not count
 * towards the 80.
 */
const text = v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(80, 'A keyword has at most 80 characters'))
const word = { text, match_type: v.picklist(['exact', 'phrase', 'broad']) }

/** What can be asked about the keywords of a campaign. */
export const keywordOrders = [
  v.object({ ...ofCampaign, action: v.literal('keywords') }),
  v.object({ ...ofCampaign, action: v.literal('search_terms'), data: v.object({ from: day, to: day }) }),
  v.object({
    ...ofCampaign,
    action: v.literal('keyword_planner_ideas'),
    data: v.object({
      seed_keywords: v.pipe(v.array(text), v.minLength(1), v.maxLength(20)),
      geo_targets: v.pipe(v.array(v.pipe(v.string(), v.regex(/^[A-Z]{2}$/))), v.maxLength(250)),
    }),
  }),
  v.object({
    ...ofCampaign,
    action: v.literal('add_keywords'),
    ad_group_id: uuid,
    data: v.object({ keywords: several(v.object({ ...word, bid: v.optional(bid) })) }),
  }),
  v.object({
    ...ofCampaign,
    action: v.literal('update_keyword_bids'),
    data: v.object({ keywords: several(v.object({ id: keywordId, bid })) }),
  }),
  v.object({
    ...ofCampaign,
    action: v.literal('update_keyword_status'),
    data: v.object({ keywords: several(v.object({ id: keywordId, status: v.picklist(['enabled', 'paused']) })) }),
  }),
  v.object({
    ...ofCampaign,
    action: v.literal('remove_keywords'),
    data: v.object({ keyword_ids: several(keywordId) }),
  }),
  v.object({
    ...ofCampaign,
    action: v.literal('add_negative_keywords'),
    // Without a group they hold for the whole campaign.
    ad_group_id: v.optional(uuid),
    keywords: several(v.object(word)),
  }),
  v.object({
    ...ofCampaign,
    action: v.literal('remove_negative_keywords'),
    negative_keyword_ids: several(uuid),
  }),
]

type Order = v.InferOutput<(typeof keywordOrders)[number]>
/**
 * Gathered from the schemas themselves, so an order added to keywordOrders is recognised without a
 * second list.
 */
const actions = new Set<string>(keywordOrders.map(({ entries }) => entries.action.literal))

/**
 * Looks at the name of the action alone. The narrowing to Order holds only for what one of the
 * schemas has already let through.
 */
export const isAboutKeywords = (sent: { action: string }): sent is Order => actions.has(sent.action)

/** What whoever sees the ads may ask, too. */
export const isOnlyRead = ({ action }: { action: string }) =>
  ['keywords', 'search_terms', 'search_ads', 'conversions'].includes(action)

/** So many words are told in the log of who did what. */
const most = 20

type Place = { call: FunctionCall; row: CampaignRow; campaign: string; access: AdAccess; network: KeywordNetwork }

/** Asks the network of a campaign about its keywords, or changes them there. */
export async function actOnKeywords(call: FunctionCall, row: CampaignRow, order: Order) {
  const { account, external_campaign_id: campaign } = row
  const network = adNetworks[row.platform].keywords
  if (!network || !account || !campaign) throw new FunctionProblem(409, 'Only search campaigns at Google have keywords')
  const access = await accessTo(call.backend, account)
  const place = { call, row, campaign, access, network }
  if (order.action === 'keywords') return { keywords: await network.list(access, campaign) }
  if (order.action === 'search_terms') {
    return { search_terms: await network.searchTerms(access, campaign, order.data.from, order.data.to) }
  }
  if (order.action === 'keyword_planner_ideas') {
    return { keyword_ideas: await network.ideas(access, order.data.seed_keywords, order.data.geo_targets) }
  }
  if (order.action === 'add_keywords') {
    const { keywords } = order.data
    // Resolved before the network is asked, so a group of another campaign ends in a 404 with
    // nothing added.
    const { external } = await groupOf(place, order.ad_group_id)
    const added = await network.add(access, external, keywords)
    await note(place, 'keywords_added', keywords)
    return { added }
  }
  if (order.action === 'add_negative_keywords') return leaveOut(place, order.keywords, order.ad_group_id)
  if (order.action === 'remove_negative_keywords') return letIn(place, order.negative_keyword_ids)
  // Bids, status and removal are left here. Two of them carry objects with an id, the removal
  // plain ids.
  const ids = 'keyword_ids' in order.data ? order.data.keyword_ids : order.data.keywords.map(({ id }) => id)
  // The order holds ids without texts, so the log needs them read, and before a removal takes the
  // keywords away. Of 50 ids the first 20 are looked up, yet all 50 are changed.
  const told = await network.list(access, campaign, ids.slice(0, most))
  if (order.action === 'remove_keywords') {
    await network.remove(access, ids)
    await note(place, 'keywords_removed', told)
  } else {
    await network.change(access, order.data.keywords)
    await note(place, 'keywords_changed', told)
  }
  return { success: true }
}

/**
 * Turns the local id of a group into a row with its external id. The query runs as the caller and
 * is tied to the campaign, and a group that has no external id yet counts as missing.
 */
export async function groupOf({ call, row }: Pick<Place, 'call' | 'row'>, id: string) {
  const [group] = await call.asCaller((sql) =>
    sql.query<{ id: string; external: string }>(
      `select id, external_group_id as external from hub_ad_groups where id = $1 and campaign_id = $2 and external_group_id is not null`,
      [id, row.id],
    ),
  )
  if (!group) throw new FunctionProblem(404, 'This ad group no longer exists')
  return group
}

type Words = { text: string; match_type: 'exact' | 'phrase' | 'broad' }[]

/**
 * A null group id makes it a negative of the whole campaign. One that was removed here and comes
 * back under the same external id is enabled again instead of stored twice.
 */
const keepNegatives = `
  insert into hub_ad_negative_keywords (workspace_id, created_by, campaign_id, ad_group_id, external_id, keyword_text, match_type, level)
  select $1, $2, $3, $4, r.external_id, r.text, r.match_type, case when $4::uuid is null then 'campaign' else 'ad_group' end
  from jsonb_to_recordset($5::jsonb) r (external_id text, text text, match_type text)
  on conflict (workspace_id, external_id) do update set status = 'enabled'`

/** The ads are no longer shown for these words: at the network first, and here after its answer. */
async function leaveOut(place: Place, words: Words, groupId?: string) {
  const { call, row, campaign, access, network } = place
  const group = groupId ? await groupOf(place, groupId) : undefined
  const names = await network.leaveOut(access, group ? { group: group.external } : { campaign }, words)
  // Names are paired with words by position, so the network must answer in the order in which it
  // was asked.
  const made = words.map((one, at) => ({ ...one, external_id: names[at] }))
  await call.asService((sql) =>
    sql.query(keepNegatives, [
      row.workspace_id,
      call.userId,
      group ? null : row.id,
      group?.id ?? null,
      JSON.stringify(made),
    ]),
  )
  await note(place, 'negative_keywords_added', words)
  return { added: words.length }
}

/**
 * Ids that are already removed, or that belong to another campaign, simply find no row.
 */
const readNegatives = `
  select id, external_id, keyword_text as text from hub_ad_negative_keywords
  where id = any ($1) and status = 'enabled'
    and (campaign_id = $2 or ad_group_id in (select id from hub_ad_groups where campaign_id = $2))`

async function letIn(place: Place, ids: string[]) {
  const { call, row, access, network } = place
  const found = await call.asCaller((sql) =>
    sql.query<{ id: string; external_id: string; text: string }>(readNegatives, [ids, row.id]),
  )
  // Removing twice is no error: the second time nothing is found, and neither the network nor the
  // log hears of it.
  if (found.length === 0) return { success: true }
  await network.letIn(
    access,
    found.map((one) => one.external_id),
  )
  // Changes just the rows that the caller could read above, not the ids as they were sent.
  await call.asService((sql) =>
    sql.query(`update hub_ad_negative_keywords set status = 'removed' where id = any ($1)`, [
      found.map(({ id }) => id),
    ]),
  )
  await note(place, 'negative_keywords_removed', found)
  return { success: true }
}

type Noted = { call: FunctionCall; row: Pick<CampaignRow, 'id' | 'workspace_id' | 'name' | 'platform'> }

/**
 * Writes one log entry for a whole order, with the texts of its first 20 words. The outcome is
 * fixed as done, so it has to be called after the change has succeeded.
 */
export const note = ({ call, row }: Noted, action: string, words: { text: string }[]) =>
  call.asService((sql) =>
    sql.query(
      `insert into hub_ad_audit_logs (workspace_id, actor_user_id, action_type, object_type, object_id, object_name, platform, after_state,
         details)
       values ($1, $2, $3, 'campaign', $4, $5, $6, $7, '{"outcome": "done"}')`,
      [
        row.workspace_id,
        call.userId,
        action,
        row.id,
        row.name,
        row.platform,
        { keywords: words.slice(0, most).map(({ text: one }) => one) },
      ],
    ),
  )
