/*
 * Runs ad campaigns at LinkedIn behind the AdNetwork interface, over its versioned REST API.
 * Requests made here go through askLinkedIn, lists that come in pages through all, and answers are
 * described by a schema. A campaign comes about in two steps: begin creates it paused within a
 * campaign group, then fill writes its ads, each made of a stored picture, a post and a creative
 * that ties the post to the campaign. Ads lie directly in a campaign, so its id stands in for the
 * group that the interface asks for. No state is kept between calls.
 */
import * as v from 'valibot'
import { storeAtLinkedIn } from '~/backend/functions/marketing/social/networks'
import type { Connection } from '~/backend/server/connections/connectionTo'
import {
  AdRefusal,
  askNetwork,
  countriesAmong,
  everyPlace,
  figure,
  identity,
  type AdAccess,
  type AdNetwork,
  type NewAd,
  type NewCampaign,
} from './adNetwork'
import { countryCode, countryName } from '~/packages/core/countries'
import { adAgesOf, adAgesWithin, oldestAdAge } from '~/packages/core/marketing/adAges'

const api = 'https://api.linkedin.com/rest'
const title = 'LinkedIn'
export const linkedinVersion = '202606'

/**
 * Headers of the caller come last and are added to the two that each request needs. Partial
 * updates rely on this for their x-restli-method.
 */
export const askLinkedIn = <T extends v.GenericSchema>(
  connection: Connection,
  path: string,
  schema: T,
  { body, headers }: { body?: object; headers?: Record<string, string> } = {},
) =>
  askNetwork({ connection, title }, `${api}/${path}`, schema, {
    headers: { 'linkedin-version': linkedinVersion, 'x-restli-protocol-version': '2.0.0', ...headers },
    body,
  })

/**
 * Reads page after page until an answer names no further token. The path needs a question mark of
 * its own already, since the token is appended with an ampersand.
 */
async function all<T extends v.GenericSchema>(
  connection: Connection,
  path: string,
  row: T,
): Promise<v.InferOutput<T>[]> {
  const page = v.object({
    elements: v.array(row),
    metadata: v.optional(v.object({ nextPageToken: v.optional(v.string()) }), {}),
  })
  const rows: v.InferOutput<T>[] = []
  let token: string | undefined
  do {
    const more = token ? `&pageToken=${encodeURIComponent(token)}` : ''
    // oxlint-disable-next-line no-await-in-loop -- each page names the next one
    const found: v.InferOutput<typeof page> = await askLinkedIn(connection, `${path}${more}`, page)
    rows.push(...found.elements)
    token = found.metadata.nextPageToken
  } while (token)
  return rows
}

const made = v.object({ id: identity })
const money = v.optional(v.object({ amount: figure }))
/**
 * Loose, so that keys beside include survive the reading: movePlaces sends the whole object back,
 * and what was dropped here would be lost at LinkedIn.
 */
const criteria = v.looseObject({
  include: v.object({ and: v.array(v.object({ or: v.record(v.string(), v.array(v.string())) })) }),
})
/** What LinkedIn says of campaigns that wait for somebody, and not for their days or their budget. */
const heldUp = new Set([
  'ACCOUNT_SERVING_HOLD',
  'BILLING_HOLD',
  'CAMPAIGN_AUDIENCE_COUNT_HOLD',
  'CAMPAIGN_GROUP_STATUS_HOLD',
])
const campaignRow = v.object({
  id: identity,
  name: v.string(),
  status: v.string(),
  servingStatuses: v.optional(v.array(v.string()), []),
  dailyBudget: money,
  totalBudget: money,
  runSchedule: v.optional(v.object({ start: v.optional(v.number()), end: v.optional(v.number()) }), {}),
  targetingCriteria: v.optional(criteria),
})
const day = v.object({ year: v.number(), month: v.number(), day: v.number() })
const resultRow = v.object({
  pivotValues: v.array(v.string()),
  dateRange: v.object({ start: day }),
  impressions: figure,
  clicks: figure,
  costInLocalCurrency: figure,
  externalWebsiteConversions: figure,
})
export const accountUrn = (id: string) => `urn:li:sponsoredAccount:${id}`
/**
 * Gives 123 for urn:li:sponsoredCampaign:123.
 */
const lastPart = (urn: string) => urn.split(':').at(-1) ?? ''
/**
 * 2025-03-07 becomes (year:2025,month:3,day:7); going through Number drops the leading zeros.
 */
const dayOf = (text: string) => {
  const [year, month, date] = text.split('-').map(Number)
  return `(year:${year},month:${month},day:${date})`
}
/**
 * Milliseconds become the day in UTC. A missing time, and 0 as well, is null.
 */
const dayAt = (time?: number) => (time ? new Date(time).toISOString().slice(0, 10) : null)
const twoDigits = (value: number) => String(value).padStart(2, '0')
const buttons: Record<string, string> = { 'Shop Now': 'SHOP_NOW', 'Sign Up': 'SIGN_UP' }
const objectives: Record<string, string> = { awareness: 'BRAND_AWARENESS', traffic: 'WEBSITE_VISIT' }

/** Campaigns lie in groups there. */
export async function groupOf(connection: Connection, account: string): Promise<string> {
  const path = `adAccounts/${account}/adCampaignGroups`
  // The first active group is taken, whichever it is. One is created just where none is found, and
  // as ACTIVE, so that this search can find it next time.
  const [group] = await all(connection, `${path}?q=search&search=(status:(values:List(ACTIVE)))`, made)
  if (group) return group.id
  const body = { account: accountUrn(account), name: 'Zorvex', status: 'ACTIVE', runSchedule: { start: Date.now() } }
  return (await askLinkedIn(connection, path, made, { body })).id
}

export const placeFacet = 'urn:li:adTargetingFacet:locations'
export const interestFacet = 'urn:li:adTargetingFacet:interests'

const entities = v.object({ elements: v.array(v.object({ urn: v.string(), name: v.optional(v.string(), '') })) })

/** What LinkedIn offers for each word, the nearest first. */
export const entitiesNamed = (connection: Connection, facet: string, words: string[]) =>
  Promise.all(
    words.map(async (word) => {
      const wanted = `facet=${encodeURIComponent(facet)}&query=${encodeURIComponent(word)}`
      const path = `adTargetingEntities?q=typeahead&queryVersion=QUERY_USES_URNS&${wanted}`
      return (await askLinkedIn(connection, path, entities)).elements
    }),
  )

/** Countries under LinkedIn's own names for them. */
export async function placesAtLinkedIn(connection: Connection, codes: string[]): Promise<string[]> {
  const found = await entitiesNamed(
    connection,
    placeFacet,
    codes.map((code) => countryName(code)),
  )
  // LinkedIn's first match for a country's name is taken. A name without a match adds nothing, so
  // places can be shorter than codes; everyPlace gets both.
  const places = found.flatMap(([first]) => first?.urn ?? [])
  return everyPlace(places, codes, title)
}

const targeted = v.object({ targetingCriteria: criteria })

const placesOf = (found: v.InferOutput<typeof criteria> | undefined) =>
  found?.include.and.flatMap(({ or }) => or[placeFacet] ?? []) ?? []

/** So many names are told at once. */
const mostNames = 50

/** Which of these places are countries, with their codes. */
async function countriesNamed(connection: Connection, places: string[]): Promise<Map<string, string>> {
  const known = new Map<string, string>()
  for (let at = 0; at < places.length; at += mostNames) {
    // 120 places are asked for in lists of 50, 50 and 20. Each URN is encoded by itself, so that
    // the commas between them still separate.
    const urns = places.slice(at, at + mostNames).map(encodeURIComponent)
    const path = `adTargetingEntities?q=urns&queryVersion=QUERY_USES_URNS&urns=List(${urns.join()})`
    // oxlint-disable-next-line no-await-in-loop -- one page at most, as a rule
    for (const { urn, name } of (await askLinkedIn(connection, path, entities)).elements) {
      const code = countryCode(name)
      if (code) known.set(urn, code)
    }
  }
  return known
}

/** Whom a campaign is for, in other countries: all else about them stays. */
async function movePlaces({ connection, account }: AdAccess, id: string, countries: string[]) {
  const places = await placesAtLinkedIn(connection, countries)
  const { targetingCriteria: now } = await askLinkedIn(
    connection,
    `adAccounts/${account.account_id}/adCampaigns/${id}`,
    targeted,
  )
  // The patch replaces the criteria as a whole, so the clauses about anything but places are read
  // from LinkedIn and sent back with the new ones.
  const others = now.include.and.filter(({ or }) => !(placeFacet in or))
  return { ...now, include: { and: [{ or: { [placeFacet]: places } }, ...others] } }
}

/** Nothing where ads are for all ages. */
export function agesIn(targeting: NewCampaign['targeting']): object[] {
  const groups = adAgesWithin('linkedin', targeting)
  // A group that runs up to oldestAdAge gets 2_147_483_647 as its upper end; others keep their own
  // figure.
  const names = groups.map(({ from, to }) => `urn:li:ageRange:(${from},${to === oldestAdAge ? 2_147_483_647 : to})`)
  // Asking for each age group there is would narrow nothing, so then no clause is added. With two
  // of four groups chosen, one clause names both, and either is enough.
  return groups.length < adAgesOf('linkedin').length ? [{ or: { 'urn:li:adTargetingFacet:ageRanges': names } }] : []
}

/** For whom else a campaign is. */
function peopleIn({ genders, interests }: NewCampaign['targeting']): object[] {
  const names = genders.map((one) => `urn:li:gender:${one.toUpperCase()}`)
  // Each entry is a clause of its own and joined to the others with and: someone has to match the
  // gender and at least one of the interests.
  return [
    ...(genders.includes('all') ? [] : [{ or: { 'urn:li:adTargetingFacet:genders': names } }]),
    ...(interests.length > 0 ? [{ or: { [interestFacet]: interests.map(({ id }) => id) } }] : []),
  ]
}

/** The company for which the ads speak. */
async function companyOf({ connection, account }: AdAccess): Promise<string> {
  const found = v.object({ reference: v.optional(v.string()) })
  const { reference } = await askLinkedIn(connection, `adAccounts/${account.account_id}`, found)
  // An account can also speak for something that is no organization, or tell no reference at all.
  // Both end here, before a post is written.
  if (!reference?.includes(':organization:')) {
    throw new AdRefusal('Ads at LinkedIn speak for a company page. Add one to this account there first')
  }
  return reference
}

/**
 * Three requests that build on each other: the post needs the stored picture, and the creative
 * needs the id of the post.
 */
async function writeAd({ connection, account }: AdAccess, author: string, campaign: string, ad: NewAd) {
  const thumbnail = await storeAtLinkedIn(connection, author, { address: '', read: () => ad.picture() })
  // With feedDistribution NONE the post does not appear in the feed of the page's followers; it is
  // there for the ad.
  const post = await askLinkedIn(connection, 'posts', made, {
    body: {
      author,
      adContext: { dscAdAccount: accountUrn(account.account_id), dscStatus: 'ACTIVE' },
      commentary: ad.description,
      visibility: 'PUBLIC',
      distribution: { feedDistribution: 'NONE', targetEntities: [], thirdPartyDistributionChannels: [] },
      lifecycleState: 'PUBLISHED',
      content: { article: { source: ad.link_url, title: ad.headline, thumbnail } },
      contentLandingPage: ad.link_url,
      contentCallToActionLabel: buttons[ad.call_to_action] ?? 'LEARN_MORE',
    },
  })
  const creative = await askLinkedIn(connection, `adAccounts/${account.account_id}/creatives`, made, {
    body: {
      campaign: `urn:li:sponsoredCampaign:${campaign}`,
      content: { reference: post.id },
      intendedStatus: 'ACTIVE',
    },
  })
  return creative.id
}

/**
 * Used for removing an ad and for replacing one. The id is encoded because that of a creative is a
 * URN with colons.
 */
const archiveAd = ({ connection, account }: AdAccess, id: string) =>
  askLinkedIn(connection, `adAccounts/${account.account_id}/creatives/${encodeURIComponent(id)}`, v.unknown(), {
    headers: { 'x-restli-method': 'PARTIAL_UPDATE' },
    body: { patch: { $set: { intendedStatus: 'ARCHIVED' } } },
  })

export const linkedinAds: AdNetwork = {
  async accounts(connection) {
    const account = v.object({ id: identity, name: v.optional(v.string()), currency: v.optional(v.string(), 'USD') })
    const found = await all(connection, 'adAccounts?q=search&search=(status:(values:List(ACTIVE)))', account)
    return found.map(({ id, name = null, currency }) => ({
      account_id: id,
      account_name: name,
      currency,
      manager_id: null,
    }))
  },

  async campaigns({ connection, account }) {
    const path = `adAccounts/${account.account_id}/adCampaigns?q=search`
    const found = await all(connection, `${path}&search=(status:(values:List(ACTIVE,PAUSED,DRAFT)))`, campaignRow)
    // Collected over all campaigns and without doubles, so the names are asked for once and not
    // campaign by campaign.
    const places = [...new Set(found.flatMap((one) => placesOf(one.targetingCriteria)))]
    const countries = await countriesNamed(connection, places)
    // A daily budget wins over a total one, and a campaign with neither counts as lifetime with 0.
    // Its days are told in UTC.
    return found.map(({ id, name, status, dailyBudget, totalBudget, runSchedule, targetingCriteria, ...one }) => ({
      external_campaign_id: id,
      name,
      // What was never started there is still something at the network.
      status: status === 'ACTIVE' ? 'active' : 'paused',
      budget_type: dailyBudget ? ('daily' as const) : ('lifetime' as const),
      budget_amount: (dailyBudget ?? totalBudget)?.amount ?? 0,
      start_date: dayAt(runSchedule.start),
      end_date: dayAt(runSchedule.end),
      countries: countriesAmong(placesOf(targetingCriteria), countries),
      is_shown: !one.servingStatuses.some((state) => heldUp.has(state)),
    }))
  },

  async results({ connection, account }, from, to) {
    const wanted = [
      'q=analytics&pivot=CAMPAIGN&timeGranularity=DAILY',
      `dateRange=(start:${dayOf(from)},end:${dayOf(to)})`,
      `accounts=List(${encodeURIComponent(accountUrn(account.account_id))})`,
      'fields=pivotValues,dateRange,impressions,clicks,costInLocalCurrency,externalWebsiteConversions',
    ]
    const { elements } = await askLinkedIn(
      connection,
      `adAnalytics?${wanted.join('&')}`,
      v.object({ elements: v.array(resultRow) }),
    )
    // Pivoted by campaign, so the first pivot value is the URN of one. Month 3 and day 7 of 2025
    // are put together as 2025-03-07.
    return elements.map((row) => {
      const { year, month, day: date } = row.dateRange.start
      return {
        external_campaign_id: lastPart(row.pivotValues[0] ?? ''),
        date: `${year}-${twoDigits(month)}-${twoDigits(date)}`,
        impressions: row.impressions,
        clicks: row.clicks,
        spend: row.costInLocalCurrency,
        conversions: row.externalWebsiteConversions,
      }
    })
  },

  async reviews({ connection, account }, campaigns) {
    const row = v.object({ review: v.optional(v.object({ status: v.optional(v.string(), '') }), {}) })
    const wanted = campaigns.map((id) => encodeURIComponent(`urn:li:sponsoredCampaign:${id}`)).join()
    const path = `adAccounts/${account.account_id}/creatives?q=criteria&campaigns=List(${wanted})`
    // Tells one review for each ad, not for each campaign. A missing or unfamiliar status counts
    // as in review.
    return (await all(connection, path, row)).map(({ review: { status } }) =>
      status === 'REJECTED' ? 'disapproved' : status === 'APPROVED' ? 'approved' : 'in_review',
    )
  },

  // Created as PAUSED, so nothing runs until change sets it active. The group and the places are
  // settled first, as the body needs both.
  async begin({ connection, account }, campaign) {
    const { account_id: own, currency: currencyCode } = account
    const group = await groupOf(connection, own)
    const places = await placesAtLinkedIn(connection, campaign.targeting.locations)
    const amount = { amount: campaign.budget_amount.toFixed(2), currencyCode }
    // A chosen day begins at midnight UTC, and no day is 0. The larger of this and the present
    // moment is sent below, so a start today or in the past becomes now.
    const start = campaign.start_date ? Date.parse(campaign.start_date) : 0
    const { id } = await askLinkedIn(connection, `adAccounts/${own}/adCampaigns`, made, {
      body: {
        account: accountUrn(own),
        campaignGroup: `urn:li:sponsoredCampaignGroup:${group}`,
        name: campaign.name,
        status: 'PAUSED',
        type: 'SPONSORED_UPDATES',
        costType: 'CPM',
        objectiveType: objectives[campaign.objective] ?? 'BRAND_AWARENESS',
        offsiteDeliveryEnabled: false,
        politicalIntent: 'NOT_POLITICAL',
        locale: { country: 'US', language: 'en' },
        [campaign.budget_type === 'daily' ? 'dailyBudget' : 'totalBudget']: amount,
        runSchedule: {
          start: Math.max(start, Date.now()),
          ...(campaign.end_date && { end: Date.parse(`${campaign.end_date}T23:59:59Z`) }),
        },
        targetingCriteria: {
          include: {
            and: [{ or: { [placeFacet]: places } }, ...agesIn(campaign.targeting), ...peopleIn(campaign.targeting)],
          },
        },
      },
    })
    return id
  },

  async fill({ connection, account }, id, campaign) {
    // Found once for all ads, and a refusal comes before a picture is stored.
    const company = await companyOf({ connection, account })
    const ads: string[] = []
    for (const ad of campaign.ads) {
      // oxlint-disable-next-line no-await-in-loop -- one large picture after the other
      ads.push(await writeAd({ connection, account }, company, id, ad))
    }
    return { group: id, ads }
  },

  async change({ connection, account }, id, { name, status, budget, budgetType, days, countries }) {
    const targetingCriteria = countries && (await movePlaces({ connection, account }, id, countries))
    // A budget of 0 still counts as given: only undefined leaves it out. 50 is sent as 50.00.
    const amount = budget !== undefined && { amount: budget.toFixed(2), currencyCode: account.currency }
    // Only what was handed over is in the patch, so the rest stays as it is. For the end date null
    // and undefined differ: null deletes the end, undefined leaves it alone.
    await askLinkedIn(connection, `adAccounts/${account.account_id}/adCampaigns/${id}`, v.unknown(), {
      headers: { 'x-restli-method': 'PARTIAL_UPDATE' },
      body: {
        patch: {
          $set: {
            ...(name && { name }),
            ...(targetingCriteria && { targetingCriteria }),
            ...(status && { status: status === 'active' ? 'ACTIVE' : 'PAUSED' }),
            ...(amount && { [budgetType === 'daily' ? 'dailyBudget' : 'totalBudget']: amount }),
          },
          ...(days && {
            runSchedule: {
              $set: {
                ...(days.start_date && { start: Math.max(Date.parse(days.start_date), Date.now()) }),
                ...(days.end_date && { end: Date.parse(`${days.end_date}T23:59:59Z`) }),
              },
              ...(days.end_date === null && { $delete: ['end'] }),
            },
          }),
        },
      },
    })
  },

  async changeAd(access, { campaign, ad: old }, ad) {
    // What an ad shows never changes there: a new one takes its place.
    const id = await writeAd(access, await companyOf(access), campaign, ad)
    // The new ad exists already at this point. If the old one can't be archived, the new one is
    // archived instead, so that the two do not run side by side, and the error is passed on.
    try {
      await archiveAd(access, old)
    } catch (error) {
      await archiveAd(access, id)
      throw error
    }
    // A different id from the one handed in: the caller has to keep this one.
    return id
  },

  addAd: async (access, { campaign }, ad) => writeAd(access, await companyOf(access), campaign, ad),

  async removeAd(access, { ad }) {
    await archiveAd(access, ad)
  },

  audiences: ({ connection, account }) =>
    all(
      connection,
      `adSegments?q=accounts&accounts=List(${encodeURIComponent(accountUrn(account.account_id))})`,
      v.object({ id: identity, name: v.string() }),
    ),

  async interests({ connection }, words) {
    // One list for each word, in the order of the words, cut to five below.
    const found = await entitiesNamed(connection, interestFacet, words)
    return found.map((near) => near.slice(0, 5).map(({ urn: id, name }) => ({ id, name })))
  },

  async remove({ connection, account }, id) {
    await askLinkedIn(connection, `adAccounts/${account.account_id}/adCampaigns/${id}`, v.unknown(), {
      headers: { 'x-restli-method': 'PARTIAL_UPDATE' },
      body: { patch: { $set: { status: 'PENDING_DELETION' } } },
    })
  },
}
