/*
 * Checks and carries out two orders about the ads of a search campaign: listing them, and adding a
 * responsive one. The schemas give the orders their type, the guard picks them out of what was
 * sent, and the action then works directly at the network.
 */
import * as v from 'valibot'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { accessTo, adNetworks } from './adAccess'
import type { CampaignRow } from './changeCampaign'
import { groupOf, note } from './keywordActions'

const uuid = v.pipe(v.string(), v.uuid())
const ofCampaign = { workspace_id: uuid, campaign_id: uuid }
const text = (longest: number) => v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(longest))
const texts = (least: number, most: number, longest: number) =>
  v.pipe(v.array(text(longest)), v.minLength(least), v.maxLength(most))
/**
 * Left out, a path becomes an empty string, so both paths are strings in the checked order.
 */
const path = v.optional(v.pipe(v.string(), v.trim(), v.maxLength(15)), '')

/** What can be asked about the ads of a campaign that answers searches. */
export const searchAdOrders = [
  v.object({ ...ofCampaign, action: v.literal('search_ads') }),
  v.object({
    ...ofCampaign,
    action: v.literal('create_responsive_ad'),
    ad_group_id: uuid,
    data: v.object({
      headlines: texts(3, 15, 30),
      descriptions: texts(2, 4, 90),
      final_url: v.pipe(v.string(), v.url('Each ad needs a link'), v.maxLength(2000)),
      path1: path,
      path2: path,
    }),
  }),
]

type Order = v.InferOutput<(typeof searchAdOrders)[number]>

/**
 * The names here must match the literals in searchAdOrders, as the compiler does not compare the
 * two.
 */
export const isAboutSearchAds = (sent: { action: string }): sent is Order =>
  sent.action === 'search_ads' || sent.action === 'create_responsive_ad'

export async function actOnSearchAds(call: FunctionCall, row: CampaignRow, order: Order) {
  const { account, external_campaign_id: campaign } = row
  const network = adNetworks[row.platform].searchAds
  // Also refuses a campaign without an account or without an id at the network.
  if (!network || !account || !campaign) {
    throw new FunctionProblem(409, 'Only search campaigns at Google have search ads')
  }
  const access = await accessTo(call.backend, account)
  if (order.action === 'search_ads') return { search_ads: await network.list(access, campaign) }
  const { external } = await groupOf({ call, row }, order.ad_group_id)
  const made = await network.add(access, external, order.data)
  // Noted only after the network has taken the ad, so a failed attempt leaves no entry.
  await note({ call, row }, 'creative_added', [{ text: order.data.headlines[0] ?? '' }])
  return { made }
}
