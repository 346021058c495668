import { createHash } from 'node:crypto'
import * as v from 'valibot'
import { adAgesOf, adAgesWithin, oldestAdAge } from '~/packages/core/marketing/adAges'
import { textAtGoogle } from '~/packages/core/marketing/adTexts'
import { groupBy } from '~/backend/server/groupBy'
import {
  AdRefusal,
  askNetwork,
  countriesAmong,
  figure,
  identity,
  type AdAccess,
  type AdNetwork,
  type NetworkAccount,
  type NewAd,
  type NewCampaign,
} from './adNetwork'
import { api, lastPart, micros, mutate, placesNamed, search, title } from './googleApi'
import { googleConversions } from './googleConversions'
import { googleKeywords } from './googleKeywords'
import { googleSearchAds } from './googleSearchAds'
import { nearest } from './interests'
import { googleRecommendations } from './googleRecommendations'

const statuses: Record<string, string> = { ENABLED: 'active', PAUSED: 'paused' }
/** What Google says of campaigns that it can't show. */
const heldUp = new Set(['NOT_ELIGIBLE', 'MISCONFIGURED'])

const client = v.object({
  customerClient: v.object({
    id: identity,
    descriptiveName: v.optional(v.string()),
    currencyCode: v.optional(v.string(), 'USD'),
    manager: v.optional(v.boolean(), false),
  }),
})
const campaignRow = v.object({
  campaign: v.object({
    id: identity,
    name: v.string(),
    status: v.string(),
    primaryStatus: v.optional(v.string(), ''),
    startDateTime: v.optional(v.string()),
    endDateTime: v.optional(v.string()),
    advertisingChannelType: v.optional(v.string(), 'UNKNOWN'),
  }),
  campaignBudget: v.optional(v.object({ amountMicros: figure, totalAmountMicros: figure }), {}),
})
const resultRow = v.object({
  campaign: v.object({ id: identity }),
  segments: v.object({ date: v.string() }),
  metrics: v.object({ impressions: figure, clicks: figure, costMicros: figure, conversions: figure }),
})
const placeRow = v.object({
  campaignCriterion: v.object({ resourceName: v.string(), location: v.object({ geoTargetConstant: v.string() }) }),
})
const placedRow = v.object({
  campaign: v.object({ id: identity }),
  campaignCriterion: v.object({ location: v.optional(v.object({ geoTargetConstant: v.string() })) }),
})
const reviewRow = v.object({
  adGroupAd: v.object({
    policySummary: v.optional(
      v.object({ approvalStatus: v.optional(v.string(), ''), reviewStatus: v.optional(v.string(), '') }),
      {},
    ),
  }),
})
const countryRow = v.object({ geoTargetConstant: v.object({ resourceName: v.string(), countryCode: v.string() }) })
const audienceRow = v.object({ userList: v.object({ id: identity, name: v.string() }) })
const interestRow = v.object({ userInterest: v.object({ resourceName: v.string(), name: v.string() }) })
const budgetRow = v.object({
  campaignBudget: v.object({ resourceName: v.string(), explicitlyShared: v.optional(v.boolean(), false) }),
})

/** An ad as Google shows it, and the two pictures that it needs. */
async function writeAd({ account }: AdAccess, ad: NewAd, place = 0) {
  const assets = [place * 2 + 10, place * 2 + 11].map((one) => `customers/${account.account_id}/assets/-${one}`)
  const [wide, square] = [await ad.picture(1.91), await ad.picture(1)]
  const pictures = [wide, square].map((bytes, at) => ({
    assetOperation: {
      create: {
        resourceName: assets[at],
        // Another picture needs another name.
        name: `${ad.id} ${createHash('sha256').update(bytes).digest('hex').slice(0, 16)}`,
        type: 'IMAGE',
        imageAsset: { data: Buffer.from(bytes).toString('base64') },
      },
    },
  }))
  const responsiveDisplayAd = {
    marketingImages: [{ asset: assets[0] }],
    squareMarketingImages: [{ asset: assets[1] }],
    headlines: [{ text: ad.headline.slice(0, 30) }],
    longHeadline: { text: ad.headline.slice(0, 90) },
    descriptions: [{ text: textAtGoogle(ad.headline, ad.description) }],
    businessName: (account.account_name ?? ad.headline).slice(0, 25),
    callToActionText: ad.call_to_action,
  }
  return { pictures, content: { finalUrls: [ad.link_url], responsiveDisplayAd } }
}

export const googleAds: AdNetwork = {
  keywords: googleKeywords,
  searchAds: googleSearchAds,
  conversions: googleConversions,
  recommendations: googleRecommendations,

  async accounts(connection) {
    const { resourceNames } = await askNetwork(
      { connection, title },
      `${api}/customers:listAccessibleCustomers`,
      v.object({ resourceNames: v.optional(v.array(v.string()), []) }),
    )
    const found = new Map<string, NetworkAccount>()
    for (const root of resourceNames.map(lastPart)) {
      const query = `SELECT customer_client.id, customer_client.descriptive_name, customer_client.currency_code,
        customer_client.manager FROM customer_client WHERE customer_client.status = 'ENABLED'`
      // oxlint-disable-next-line no-await-in-loop -- a few at most
      const clients = await search(connection, { account_id: root, manager_id: root }, query, client)
      for (const { customerClient: one } of clients) {
        const manager_id = one.id === root ? null : root
        if (one.manager || (found.has(one.id) && manager_id)) continue
        const { id: account_id, descriptiveName = null, currencyCode: currency } = one
        found.set(account_id, { account_id, account_name: descriptiveName, currency, manager_id })
      }
    }
    return [...found.values()]
  },

  async campaigns({ connection, account }) {
    const query = `SELECT campaign.id, campaign.name, campaign.status, campaign.primary_status, campaign.start_date_time, campaign.end_date_time,
      campaign.advertising_channel_type, campaign_budget.amount_micros, campaign_budget.total_amount_micros FROM campaign WHERE campaign.status != 'REMOVED'`
    const rows = await search(connection, account, query, campaignRow)
    const countries = await countriesOf({ connection, account })
    return rows.map(({ campaign, campaignBudget: { amountMicros, totalAmountMicros } }) => ({
      external_campaign_id: campaign.id,
      name: campaign.name,
      status: statuses[campaign.status] ?? campaign.status.toLowerCase(),
      budget_type: totalAmountMicros > 0 ? ('lifetime' as const) : ('daily' as const),
      budget_amount: (totalAmountMicros || amountMicros) / micros,
      start_date: campaign.startDateTime?.slice(0, 10) ?? null,
      // Google's last day stands for none.
      end_date: campaign.endDateTime && campaign.endDateTime < '2037-12-30' ? campaign.endDateTime.slice(0, 10) : null,
      countries: countries(campaign.id),
      channel: campaign.advertisingChannelType.toLowerCase(),
      is_shown: !heldUp.has(campaign.primaryStatus),
    }))
  },

  async results({ connection, account }, from, to) {
    const query = `SELECT campaign.id, segments.date, metrics.impressions, metrics.clicks, metrics.cost_micros,
      metrics.conversions FROM campaign WHERE segments.date BETWEEN '${from}' AND '${to}'`
    const rows = await search(connection, account, query, resultRow)
    return rows.map(({ campaign, segments, metrics: { costMicros, ...metrics } }) => ({
      external_campaign_id: campaign.id,
      date: segments.date,
      ...metrics,
      spend: costMicros / micros,
    }))
  },

  async reviews({ connection, account }, campaigns) {
    const query = `SELECT ad_group_ad.policy_summary.approval_status, ad_group_ad.policy_summary.review_status FROM ad_group_ad
      WHERE campaign.id IN (${campaigns.join()}) AND ad_group_ad.status != 'REMOVED'`
    return (await search(connection, account, query, reviewRow)).map(({ adGroupAd: { policySummary: found } }) =>
      found.approvalStatus === 'DISAPPROVED'
        ? 'disapproved'
        : found.approvalStatus.startsWith('APPROVED')
          ? 'approved'
          : 'in_review',
    )
  },

  async begin(access, campaign) {
    const own = `customers/${access.account.account_id}`
    const budget = Math.round(campaign.budget_amount * 100) * (micros / 100)
    const [, made = ''] = await mutate(access, [
      {
        campaignBudgetOperation: {
          create: {
            resourceName: `${own}/campaignBudgets/-1`,
            name: `${campaign.name} ${campaign.id}`,
            explicitlyShared: false,
            ...(campaign.budget_type === 'daily'
              ? { amountMicros: budget }
              : { totalAmountMicros: budget, period: 'CUSTOM_PERIOD' }),
          },
        },
      },
      {
        campaignOperation: {
          create: {
            name: campaign.name,
            status: 'PAUSED',
            advertisingChannelType: 'DISPLAY',
            campaignBudget: `${own}/campaignBudgets/-1`,
            targetSpend: {},
            containsEuPoliticalAdvertising: 'DOES_NOT_CONTAIN_EU_POLITICAL_ADVERTISING',
            ...(campaign.start_date && { startDateTime: `${campaign.start_date} 00:00:00` }),
            ...(campaign.end_date && { endDateTime: `${campaign.end_date} 23:59:59` }),
          },
        },
      },
    ])
    return lastPart(made)
  },

  async fill(access, id, campaign) {
    const own = `customers/${access.account.account_id}`
    const group = `${own}/adGroups/-1`
    const operations: object[] = [
      {
        adGroupOperation: {
          create: {
            resourceName: group,
            name: campaign.name,
            campaign: `${own}/campaigns/${id}`,
            status: 'ENABLED',
            type: 'DISPLAY_STANDARD',
          },
        },
      },
    ]
    const places = await placesNamed(access, campaign.targeting.locations)
    operations.push(...places.map((place) => showIn(`${own}/campaigns/${id}`, place)))
    operations.push(...leaveOut(group, campaign.targeting))
    operations.push(
      ...campaign.targeting.interests.map(({ id: userInterestCategory }) => ({
        adGroupCriterionOperation: { create: { adGroup: group, userInterest: { userInterestCategory } } },
      })),
    )
    for (const [place, ad] of campaign.ads.entries()) {
      // oxlint-disable-next-line no-await-in-loop -- one large picture after the other
      const { pictures, content } = await writeAd(access, ad, place)
      const create = { adGroup: group, status: 'ENABLED', ad: content }
      operations.push(...pictures, { adGroupAdOperation: { create } })
    }
    const names = await mutate(access, operations)
    return { group: lastPart(names[0] ?? ''), ads: names.filter((name) => name.includes('/adGroupAds/')).map(lastPart) }
  },

  async change(access, id, { name, status, budget, budgetType, days, countries }) {
    const { account, connection } = access
    const campaign = `customers/${account.account_id}/campaigns/${id}`
    const operations: object[] = []
    if (budget !== undefined) {
      const query = `SELECT campaign_budget.resource_name, campaign_budget.explicitly_shared FROM campaign WHERE campaign.id = ${id}`
      const [row] = await search(connection, account, query, budgetRow)
      if (!row) throw new AdRefusal('This campaign is gone at Google Ads')
      const { resourceName, explicitlyShared } = row.campaignBudget
      if (explicitlyShared) {
        throw new AdRefusal('Several campaigns share this budget. Change it at Google Ads')
      }
      const field = budgetType === 'daily' ? 'amountMicros' : 'totalAmountMicros'
      operations.push({
        campaignBudgetOperation: {
          update: { resourceName, [field]: Math.round(budget * 100) * (micros / 100) },
          updateMask: field,
        },
      })
    }
    if (status) {
      operations.push({
        campaignOperation: {
          update: { resourceName: campaign, status: status === 'active' ? 'ENABLED' : 'PAUSED' },
          updateMask: 'status',
        },
      })
    }
    if (name) {
      operations.push({ campaignOperation: { update: { resourceName: campaign, name }, updateMask: 'name' } })
    }
    if (days) {
      const { start_date: start, end_date: end } = days
      const update = {
        ...(start && { startDateTime: `${start} 00:00:00` }),
        ...(end !== undefined && { endDateTime: end ? `${end} 23:59:59` : undefined }),
      }
      // What the mask names and the change leaves out is emptied.
      const updateMask = Object.keys(update).join()
      operations.push({ campaignOperation: { update: { resourceName: campaign, ...update }, updateMask } })
    }
    if (countries) operations.push(...(await movePlaces(access, id, countries)))
    if (operations.length > 0) await mutate(access, operations)
  },

  async changeAd(access, { ad: id }, ad) {
    const { pictures, content } = await writeAd(access, ad)
    const fields = Object.keys(content.responsiveDisplayAd).map((field) => `responsiveDisplayAd.${field}`)
    const update = { resourceName: `customers/${access.account.account_id}/ads/${id}`, ...content }
    await mutate(access, [...pictures, { adOperation: { update, updateMask: ['finalUrls', ...fields].join() } }])
    return id
  },

  async addAd(access, { group }, ad) {
    const { pictures, content } = await writeAd(access, ad)
    const create = {
      adGroup: `customers/${access.account.account_id}/adGroups/${group}`,
      status: 'ENABLED',
      ad: content,
    }
    const names = await mutate(access, [...pictures, { adGroupAdOperation: { create } }])
    return lastPart(names.at(-1) ?? '')
  },

  async removeAd(access, { group, ad }) {
    const remove = `customers/${access.account.account_id}/adGroupAds/${group}~${ad}`
    await mutate(access, [{ adGroupAdOperation: { remove } }])
  },

  async audiences({ connection, account }) {
    const query = `SELECT user_list.id, user_list.name FROM user_list WHERE user_list.membership_status = 'OPEN'`
    return (await search(connection, account, query, audienceRow)).map(({ userList }) => userList)
  },

  async interests({ connection, account }, words) {
    const query = `SELECT user_interest.resource_name, user_interest.name FROM user_interest
      WHERE user_interest.taxonomy_type IN ('AFFINITY', 'IN_MARKET')`
    const rows = await search(connection, account, query, interestRow)
    return nearest(
      words,
      rows.map(({ userInterest: { resourceName: id, name } }) => ({ id, name })),
    )
  },

  async remove(access, id) {
    await mutate(access, [{ campaignOperation: { remove: `customers/${access.account.account_id}/campaigns/${id}` } }])
  },
}

/** In which countries the campaigns of an account are shown. */
async function countriesOf({ connection, account }: AdAccess): Promise<(campaign: string) => string[] | null> {
  const query = `SELECT campaign.id, campaign_criterion.location.geo_target_constant FROM campaign_criterion
    WHERE campaign_criterion.type IN ('LOCATION', 'PROXIMITY') AND campaign_criterion.negative = FALSE
      AND campaign_criterion.status != 'REMOVED' AND campaign.status != 'REMOVED'`
  const placed = groupBy(await search(connection, account, query, placedRow), ({ campaign }) => campaign.id)
  if (placed.size === 0) return () => null
  const countries = `SELECT geo_target_constant.resource_name, geo_target_constant.country_code FROM geo_target_constant
    WHERE geo_target_constant.target_type = 'Country'`
  const known = new Map(
    (await search(connection, account, countries, countryRow)).map(({ geoTargetConstant: one }) => [
      one.resourceName,
      one.countryCode,
    ]),
  )
  return (campaign) => {
    const places = placed.get(campaign)?.map((row) => row.campaignCriterion.location?.geoTargetConstant ?? '')
    return countriesAmong(places ?? [], known)
  }
}

/** Google shows ads to everybody but the ages and genders that are left out. */
function leaveOut(adGroup: string, targeting: NewCampaign['targeting']): object[] {
  const wanted = new Set(adAgesWithin('google', targeting).map(({ from }) => from))
  const others = adAgesOf('google').filter(({ from }) => !wanted.has(from))
  const types = others.map(({ from, to }) => `AGE_RANGE_${from}_${from === oldestAdAge ? 'UP' : to}`)
  const { genders } = targeting
  const unwanted = genders.includes('all')
    ? []
    : ['male', 'female', 'undetermined'].filter((one) => !genders.includes(one))
  return [
    ...(types.length > 0 ? [...types, 'AGE_RANGE_UNDETERMINED'] : []).map((type) => ({ ageRange: { type } })),
    ...unwanted.map((type) => ({ gender: { type: type.toUpperCase() } })),
  ].map((left) => ({ adGroupCriterionOperation: { create: { adGroup, negative: true, ...left } } }))
}

const showIn = (campaign: string, geoTargetConstant: string) => ({
  campaignCriterionOperation: { create: { campaign, location: { geoTargetConstant } } },
})

/** Adds the places that are new, and takes away those that are no longer wanted. What is left out of the campaign stays so. */
async function movePlaces(access: AdAccess, id: string, countries: string[]): Promise<object[]> {
  const { account, connection } = access
  const wanted = await placesNamed(access, countries)
  const query = `SELECT campaign_criterion.resource_name, campaign_criterion.location.geo_target_constant FROM campaign_criterion
    WHERE campaign.id = ${id} AND campaign_criterion.type = 'LOCATION' AND campaign_criterion.negative = FALSE
      AND campaign_criterion.status != 'REMOVED'`
  const present = (await search(connection, account, query, placeRow)).map((row) => row.campaignCriterion)
  const known = new Set(present.map(({ location }) => location.geoTargetConstant))
  return [
    ...wanted
      .filter((place) => !known.has(place))
      .map((place) => showIn(`customers/${account.account_id}/campaigns/${id}`, place)),
    ...present
      .filter(({ location }) => !wanted.includes(location.geoTargetConstant))
      .map(({ resourceName }) => ({ campaignCriterionOperation: { remove: resourceName } })),
  ]
}
