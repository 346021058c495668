/*
 * Speaks with TikTok's ad interface: reads accounts, campaigns, results by day and reviews, and
 * makes, changes and removes campaigns with their ads. Requests go through askTikTok, apart from
 * the picture upload, and lists that come in pages go through all. A new campaign takes two steps:
 * begin makes it switched off and returns its id, then fill adds one ad group with places, ages
 * and schedule and puts the ads into it through addTo. Nothing is remembered between calls, so
 * region numbers and the ad group of a campaign are looked up again whenever they are needed.
 */
import { createHash } from 'node:crypto'
import * as v from 'valibot'
import { adAgesWithin, oldestAdAge } from '~/packages/core/marketing/adAges'
import { textAtTiktok } from '~/packages/core/marketing/adTexts'
import type { Connection } from '~/backend/server/connections/connectionTo'
import { groupBy } from '~/backend/server/groupBy'
import {
  AdRefusal,
  askNetwork,
  countriesAmong,
  countriesOfGroups,
  everyPlace,
  daysOfGroups,
  figure,
  identity,
  onlyGroup,
  sendFile,
  type AdAccess,
  type AdNetwork,
  type NewAd,
} from './adNetwork'
import { nearest } from './interests'

export const tiktokApi = 'https://business-api.tiktok.com/open_api/v1.3'
const title = 'TikTok'

/** TikTok puts what it answers into a field of its own. */
export async function askTikTok<T extends v.GenericSchema>(
  connection: Connection,
  path: string,
  data: T,
  { query, body }: { query?: Record<string, unknown>; body?: object } = {},
): Promise<v.InferOutput<T>> {
  // Strings go into the address as they are, since JSON would put quotes around them. Everything
  // else is written as JSON, so { campaign_ids: ['7'] } under filtering becomes
  // filtering={"campaign_ids":["7"]} before it is escaped.
  const words = Object.entries(query ?? {}).map(([name, value]) => [
    name,
    typeof value === 'string' ? value : JSON.stringify(value),
  ])
  const search = query ? `?${new URLSearchParams(words)}` : ''
  const answer = await askNetwork({ connection, title }, `${tiktokApi}/${path}/${search}`, v.looseObject({ data }), {
    body,
  })
  return answer.data as v.InferOutput<T>
}

/**
 * Collects the rows of a paged list, one page after another. The caller describes a single row;
 * the frame with list and page_info is added here, so it suits only paths that answer in that
 * shape.
 */
async function all<T extends v.GenericSchema>(
  connection: Connection,
  path: string,
  row: T,
  query: Record<string, unknown>,
): Promise<v.InferOutput<T>[]> {
  const data = v.object({ list: v.array(row), page_info: v.object({ total_page: v.number() }) })
  const rows: v.InferOutput<T>[] = []
  // last starts at 1 so that the first page is asked for in any case, and then takes the number
  // TikTok gives. With total_page 3 the loop asks for pages 1, 2 and 3; with 0 or 1 it ends after
  // the first.
  for (let page = 1, last = 1; page <= last; page++) {
    // oxlint-disable-next-line no-await-in-loop -- the first page says how many there are
    const found = await askTikTok(connection, path, data, { query: { ...query, page, page_size: 1000 } })
    rows.push(...found.list)
    last = found.page_info.total_page
  }
  return rows
}

/** What TikTok says of campaigns that it doesn't show. */
const heldUp = new Set([
  'ADVERTISER_ACCOUNT_PUNISH',
  'CAMPAIGN_STATUS_ADVERTISER_AUDIT_DENY',
  'CAMPAIGN_STATUS_AD_UNAVAILABLE',
  'CAMPAIGN_STATUS_REVIEW_DISAPPROVED',
])
/**
 * A campaign without budget_mode gets an empty one, which campaigns later reads as a daily budget,
 * and an empty secondary_status is not among those held up, so such a campaign counts as shown.
 */
const campaignRow = v.object({
  campaign_id: identity,
  campaign_name: v.string(),
  operation_status: v.string(),
  secondary_status: v.optional(v.string(), ''),
  budget: figure,
  budget_mode: v.optional(v.string(), ''),
})
/**
 * The schedule fields stay as TikTok wrote them, with the time of day, because change sends them
 * back unaltered when only one end of the schedule moves.
 */
const groupRow = v.object({
  adgroup_id: identity,
  campaign_id: identity,
  budget: figure,
  budget_mode: v.optional(v.string(), ''),
  schedule_type: v.optional(v.string()),
  schedule_start_time: v.optional(v.string()),
  schedule_end_time: v.optional(v.string()),
  location_ids: v.optional(v.array(identity), []),
})
/**
 * A row is one campaign on one day. These fields match the dimensions and metrics that results
 * asks for, so both places have to change together.
 */
const resultRow = v.object({
  dimensions: v.object({ campaign_id: identity, stat_time_day: v.string() }),
  metrics: v.object({ impressions: figure, clicks: figure, spend: figure, conversion: figure }),
})
const advertiser = v.object({
  advertiser_id: identity,
  name: v.optional(v.string()),
  currency: v.optional(v.string(), 'USD'),
})
/**
 * objective_type belongs to the campaign, while optimization_goal and billing_event belong to its
 * ad group. They are kept together because begin writes the first and fill the other two, and the
 * two steps have to agree.
 */
const objectives: Record<string, { objective_type: string; optimization_goal: string; billing_event: string }> = {
  awareness: { objective_type: 'REACH', optimization_goal: 'REACH', billing_event: 'CPM' },
  traffic: { objective_type: 'TRAFFIC', optimization_goal: 'CLICK', billing_event: 'CPC' },
}
/**
 * A name that is not in the table is treated as awareness, so it leads to REACH and CPM instead of
 * failing.
 */
const objectiveOf = (name: string) => objectives[name] ?? objectives.awareness
const budgetMode = (type: 'daily' | 'lifetime') => (type === 'daily' ? 'BUDGET_MODE_DAY' : 'BUDGET_MODE_TOTAL')
const longestReport = 30
/**
 * Reckons in UTC, as a plain date is parsed as midnight there, so a change of the clocks can't
 * shift the day. plusDays('2025-01-31', 1) gives '2025-02-01'.
 */
const plusDays = (day: string, days: number) => new Date(Date.parse(day) + days * 86_400_000).toISOString().slice(0, 10)

/** Countries with TikTok's own numbers for them. Which can be chosen depends on what a campaign is for. */
async function countriesFor(connection: Connection, advertiser_id: string, objective_type: string) {
  const regions = v.object({ region_info: v.array(v.object({ location_id: identity, region_code: v.string() })) })
  const { region_info } = await askTikTok(connection, 'tool/region', regions, {
    query: { advertiser_id, objective_type, placements: ['PLACEMENT_TIKTOK'], level_range: 'TO_COUNTRY' },
  })
  return region_info
}

export async function placesAtTikTok(
  connection: Connection,
  advertiser_id: string,
  objective_type: string,
  codes: string[],
) {
  // The objective must be the one the campaign really has, as TikTok may offer other regions for
  // another.
  const countries = await countriesFor(connection, advertiser_id, objective_type)
  // The ids come in the order of TikTok's list, not in that of the codes, and a code without a
  // region leaves no gap. everyPlace therefore gets the codes as well, to hold the two against
  // each other.
  const places = countries.filter((one) => codes.includes(one.region_code)).map((one) => one.location_id)
  return everyPlace(places, codes, title)
}

const interestRow = v.object({ interest_category_id: identity, interest_category_name: v.string() })

/** Who speaks in the ads. */
export async function speakerOf(connection: Connection, advertiser_id: string, display_name: string): Promise<string> {
  // Looks only for identities of the kind that is also made below, and which addTo names beside
  // the id in each ad.
  const query = { advertiser_id, identity_type: 'CUSTOMIZED_USER' }
  const list = v.object({ identity_list: v.optional(v.array(v.object({ identity_id: v.string() })), []) })
  const { identity_list } = await askTikTok(connection, 'identity/get', list, { query })
  // The first identity found is used again, so display_name matters only for an account that has
  // none yet. Without this every added ad would create a further identity.
  if (identity_list[0]) return identity_list[0].identity_id
  const made = await askTikTok(connection, 'identity/create', v.object({ identity_id: v.string() }), {
    body: { advertiser_id, display_name },
  })
  return made.identity_id
}

/**
 * Uploads one picture and returns the id by which an ad refers to it. The file goes as a form and
 * is declared a PNG, so the bytes have to be one.
 */
export async function storePicture(connection: Connection, advertiser_id: string, bytes: Uint8Array<ArrayBuffer>) {
  const form = new FormData()
  form.set('advertiser_id', advertiser_id)
  form.set('upload_type', 'UPLOAD_BY_FILE')
  // The digest is taken from the very bytes that are sent, so anything that alters the picture has
  // to happen before this line.
  form.set('image_signature', createHash('md5').update(bytes).digest('hex'))
  form.set('image_file', new Blob([bytes], { type: 'image/png' }), 'ad.png')
  const answer = await sendFile(connection, `${tiktokApi}/file/image/ad/upload/`, form)
  // sendFile is given no schema, so the answer is checked here, and one without an image id
  // becomes a refusal that people can read.
  const stored = v.safeParse(v.object({ data: v.object({ image_id: v.string() }) }), answer)
  if (!stored.success) throw new AdRefusal('TikTok did not take the image')
  return stored.output.data.image_id
}

/**
 * The part of an ad that is the same for a new and a changed one. Calling it uploads the picture
 * each time, even if only the text differs. The button is turned into TikTok's spelling: 'Shop
 * Now' becomes 'SHOP_NOW'.
 */
const writeAd = async ({ connection, account }: AdAccess, ad: NewAd) => ({
  ad_name: ad.headline,
  ad_text: textAtTiktok(ad.headline, ad.description),
  image_ids: [await storePicture(connection, account.account_id, await ad.picture())],
  landing_page_url: ad.link_url,
  call_to_action: ad.call_to_action.toUpperCase().replaceAll(' ', '_'),
})

/**
 * Puts ads into an existing group and returns their ids. All pictures are uploaded first and the
 * ads are then created in a single request, so a refused picture stops the work before any ad of
 * this call exists.
 */
async function addTo(access: AdAccess, adgroup_id: string, ads: NewAd[]): Promise<string[]> {
  const { connection, account } = access
  const advertiser_id = account.account_id
  // The name is a fallback chain for a new identity: the account's own name, else the headline of
  // the first ad, else nothing.
  const identity_id = await speakerOf(connection, advertiser_id, account.account_name ?? ads[0]?.headline ?? '')
  const creatives = []
  for (const ad of ads) {
    // oxlint-disable-next-line no-await-in-loop -- one large picture after the other
    const content = await writeAd(access, ad)
    creatives.push({ ...content, ad_format: 'SINGLE_IMAGE', identity_type: 'CUSTOMIZED_USER', identity_id })
  }
  const { ad_ids } = await askTikTok(connection, 'ad/create', v.object({ ad_ids: v.array(identity) }), {
    body: { advertiser_id, adgroup_id, creatives },
  })
  return ad_ids
}

export const tiktokAds: AdNetwork = {
  async accounts(connection) {
    const list = v.object({ list: v.array(v.object({ advertiser_id: identity })) })
    const query = { app_id: process.env.TIKTOK_CLIENT_ID ?? '', secret: process.env.TIKTOK_CLIENT_SECRET ?? '' }
    const { list: known } = await askTikTok(connection, 'oauth2/advertiser/get', list, { query })
    // Without an advertiser there is nothing to look up, so the second request is left out.
    if (known.length === 0) return []
    // The first answer is read for ids only; names and currencies come from this second one.
    const found = await askTikTok(connection, 'advertiser/info', v.object({ list: v.array(advertiser) }), {
      query: { advertiser_ids: known.map((one) => one.advertiser_id) },
    })
    return found.list.map(({ advertiser_id, name = null, currency }) => ({
      account_id: advertiser_id,
      account_name: name,
      currency,
      manager_id: null,
    }))
  },

  async campaigns({ connection, account: { account_id: advertiser_id } }) {
    const found = await all(connection, 'campaign/get', campaignRow, { advertiser_id })
    // Groups are fetched once for the whole account and sorted by campaign, which spares a request
    // for each campaign.
    const groups = groupBy(
      await all(connection, 'adgroup/get', groupRow, { advertiser_id }),
      ({ campaign_id }) => campaign_id,
    )
    // The groups hold region numbers, which have to be turned back into country codes. One list,
    // that for REACH, serves all campaigns here, and it isn't fetched when no group would need it.
    const countries = groups.size > 0 ? await countriesFor(connection, advertiser_id, 'REACH') : []
    const known = new Map(countries.map((one) => [one.location_id, one.region_code]))
    return found
      .filter(({ operation_status }) => operation_status !== 'DELETE')
      .map((campaign) => {
        // Either the campaign has a budget, or each of its groups.
        const own = groups.get(campaign.campaign_id) ?? []
        // The amount is the sum of these parts. A campaign budget of 0 means its groups carry the
        // money: two groups with 20 and 30 give 50, and the first of them decides between daily
        // and lifetime. Without groups the sum is 0.
        const parts = campaign.budget > 0 ? [campaign] : own
        return {
          external_campaign_id: campaign.campaign_id,
          name: campaign.campaign_name,
          status: campaign.operation_status === 'ENABLE' ? 'active' : 'paused',
          budget_type: parts[0]?.budget_mode === 'BUDGET_MODE_TOTAL' ? ('lifetime' as const) : ('daily' as const),
          budget_amount: parts.reduce((total, { budget }) => total + budget, 0),
          ...daysOfGroups(
            own.map(({ schedule_type: type, schedule_start_time: start, schedule_end_time: end }) => ({
              start_date: start?.slice(0, 10) ?? null,
              // Without an end TikTok names a day far away.
              end_date: (type === 'SCHEDULE_START_END' && end?.slice(0, 10)) || null,
            })),
          ),
          countries: countriesOfGroups(own.map(({ location_ids }) => countriesAmong(location_ids, known))),
          is_shown: !heldUp.has(campaign.secondary_status),
        }
      })
  },

  async results({ connection, account: { account_id: advertiser_id } }, from, to) {
    const rows = []
    // Splits the time into stretches of at most thirty days, both ends included. From 2025-01-01
    // to 2025-02-15 it asks for 01-01 to 01-30 and then for 01-31 to 02-15. Dates in this form
    // sort like text, so they can be compared as strings.
    for (let start = from; start <= to; start = plusDays(start, longestReport)) {
      // One day less than the step, because the end counts as well. With the full thirty the last
      // day of a stretch would also be the first of the next, and its results would come twice.
      const end = plusDays(start, longestReport - 1)
      // oxlint-disable-next-line no-await-in-loop -- a report by days has at most thirty of them
      const part = await all(connection, 'report/integrated/get', resultRow, {
        advertiser_id,
        report_type: 'BASIC',
        data_level: 'AUCTION_CAMPAIGN',
        dimensions: ['campaign_id', 'stat_time_day'],
        metrics: ['impressions', 'clicks', 'spend', 'conversion'],
        start_date: start,
        end_date: end < to ? end : to,
      })
      rows.push(...part)
    }
    return rows.map(({ dimensions, metrics: { conversion: conversions, ...metrics } }) => ({
      external_campaign_id: dimensions.campaign_id,
      date: dimensions.stat_time_day.slice(0, 10),
      ...metrics,
      conversions,
    }))
  },

  async reviews({ connection, account: { account_id: advertiser_id } }, campaign_ids) {
    const row = v.object({ secondary_status: v.optional(v.string(), '') })
    const found = await all(connection, 'ad/get', row, { advertiser_id, filtering: { campaign_ids } })
    // The order of the tests matters: a status with AUDIT_DENY also contains AUDIT, so the
    // refusals have to be sorted out before those that still wait. Whatever matches neither counts
    // as approved.
    return found.map(({ secondary_status: status }) =>
      /AUDIT_DENY|REJECT/.test(status) ? 'disapproved' : /AUDIT|REVIEW/.test(status) ? 'in_review' : 'approved',
    )
  },

  async begin({ connection, account: { account_id: advertiser_id } }, campaign) {
    // The campaign starts out disabled, so it can't spend before fill has added its group and
    // change has switched it on. request_id is made from the first 15 hex digits of our own id,
    // which are 60 bits and so fit a signed 64-bit number; the same campaign gives the same number
    // again.
    const { campaign_id } = await askTikTok(connection, 'campaign/create', v.object({ campaign_id: identity }), {
      body: {
        advertiser_id,
        // The same request makes no second one.
        request_id: String(BigInt(`0x${campaign.id.replaceAll('-', '').slice(0, 15)}`)),
        campaign_name: campaign.name,
        objective_type: objectiveOf(campaign.objective)?.objective_type,
        budget_mode: budgetMode(campaign.budget_type),
        budget: campaign.budget_amount,
        budget_optimize_on: true,
        operation_status: 'DISABLE',
      },
    })
    return campaign_id
  },

  async fill({ connection, account }, campaign_id, campaign) {
    const advertiser_id = account.account_id
    // Takes the objective out, as it is needed only to find the places. What remains in goal,
    // optimization_goal and billing_event, is spread into the group below.
    const { objective_type = 'REACH', ...goal } = objectiveOf(campaign.objective) ?? {}
    // Times cover whole days, from 00:00:00 on the first to 23:59:59 on the last. Without a start
    // date the group begins today, by UTC. The oldest age stands for everybody above it too, so
    // its range is written with 100 as the upper end.
    const { adgroup_id } = await askTikTok(connection, 'adgroup/create', v.object({ adgroup_id: identity }), {
      body: {
        advertiser_id,
        campaign_id,
        adgroup_name: campaign.name,
        placement_type: 'PLACEMENT_TYPE_AUTOMATIC',
        location_ids: await placesAtTikTok(connection, advertiser_id, objective_type, campaign.targeting.locations),
        // Without these, children see the ads as well.
        age_groups: adAgesWithin('tiktok', campaign.targeting).map(
          ({ from, to }) => `AGE_${from}_${to === oldestAdAge ? 100 : to}`,
        ),
        gender: campaign.targeting.genders.includes('all')
          ? 'GENDER_UNLIMITED'
          : `GENDER_${campaign.targeting.genders[0]?.toUpperCase()}`,
        interest_category_ids: campaign.targeting.interests.map(({ id }) => id),
        schedule_type: campaign.end_date ? 'SCHEDULE_START_END' : 'SCHEDULE_FROM_NOW',
        schedule_start_time: `${campaign.start_date ?? new Date().toISOString().slice(0, 10)} 00:00:00`,
        ...(campaign.end_date && { schedule_end_time: `${campaign.end_date} 23:59:59` }),
        bid_type: 'BID_TYPE_NO_BID',
        pacing: 'PACING_MODE_SMOOTH',
        ...goal,
      },
    })
    // The group's id is returned with those of the ads, since changeAd and addAd need it later.
    return { group: adgroup_id, ads: await addTo({ connection, account }, adgroup_id, campaign.ads) }
  },

  // Sends only what was named, each part in its own request. The parts don't form a whole: if a
  // later one fails, the earlier ones stay changed. The status comes last, so a campaign is
  // switched on only after its new places, days and budget were accepted.
  async change({ connection, account: { account_id: advertiser_id } }, id, { name, status, budget, days, countries }) {
    if (countries) {
      const query = { advertiser_id, filtering: { campaign_ids: [id] } }
      // Places and days belong to the ad group, not to the campaign, so the group has to be found
      // first.
      const { adgroup_id } = onlyGroup(await all(connection, 'adgroup/get', groupRow, query), title)
      // The objective is read back from TikTok because the caller doesn't name it, and the choice
      // of regions depends on it.
      const [campaign] = await all(connection, 'campaign/get', v.object({ objective_type: v.string() }), query)
      const location_ids = await placesAtTikTok(
        connection,
        advertiser_id,
        campaign?.objective_type ?? 'REACH',
        countries,
      )
      await askTikTok(connection, 'adgroup/update', v.unknown(), { body: { advertiser_id, adgroup_id, location_ids } })
    }
    if (days) {
      const query = { advertiser_id, filtering: { campaign_ids: [id] } }
      const group = onlyGroup(await all(connection, 'adgroup/get', groupRow, query), title)
      const { start_date: start, end_date: end } = days
      // The end has three cases: undefined keeps the group's schedule type and end, null takes the
      // end away and lets the group run on, and a date sets both. A missing start keeps the time
      // that the group has.
      const body = {
        advertiser_id,
        adgroup_id: group.adgroup_id,
        schedule_type: end === undefined ? group.schedule_type : end ? 'SCHEDULE_START_END' : 'SCHEDULE_FROM_NOW',
        schedule_start_time: start ? `${start} 00:00:00` : group.schedule_start_time,
        schedule_end_time: end ? `${end} 23:59:59` : end === null ? undefined : group.schedule_end_time,
      }
      await askTikTok(connection, 'adgroup/update', v.unknown(), { body })
    }
    // The budget is compared with undefined so that a 0 is still sent, whereas an empty name alone
    // causes no request.
    if (budget !== undefined || name) {
      const body = { advertiser_id, campaign_id: id, budget, campaign_name: name }
      await askTikTok(connection, 'campaign/update', v.unknown(), { body })
    }
    if (status) {
      const operation_status = status === 'active' ? 'ENABLE' : 'DISABLE'
      await askTikTok(connection, 'campaign/status/update', v.unknown(), {
        body: { advertiser_id, campaign_ids: [id], operation_status },
      })
    }
  },

  async changeAd(access, { group: adgroup_id, ad: ad_id }, ad) {
    // The whole content is written anew, picture included, and ad_id tells TikTok which ad it
    // replaces.
    const creatives = [{ ad_id, ...(await writeAd(access, ad)) }]
    // What is not named stays as it is.
    const body = { advertiser_id: access.account.account_id, adgroup_id, patch_update: true, creatives }
    await askTikTok(access.connection, 'ad/update', v.unknown(), { body })
    return ad_id
  },

  async addAd(access, { group }, ad) {
    // One ad goes in, so one id is expected; an empty list would otherwise pass on undefined as
    // the id.
    const [id] = await addTo(access, group, [ad])
    if (!id) throw new AdRefusal('TikTok answered something unknown')
    return id
  },

  async removeAd({ connection, account: { account_id: advertiser_id } }, { ad }) {
    await askTikTok(connection, 'ad/status/update', v.unknown(), {
      body: { advertiser_id, ad_ids: [ad], operation_status: 'DELETE' },
    })
  },

  async audiences({ connection, account: { account_id: advertiser_id } }) {
    const row = v.object({ audience_id: identity, name: v.string() })
    const found = await all(connection, 'dmp/custom_audience/list', row, { advertiser_id })
    return found.map(({ audience_id: id, name }) => ({ id, name }))
  },

  async interests({ connection, account: { account_id: advertiser_id } }, words) {
    const list = v.object({ interest_categories: v.array(interestRow) })
    const { interest_categories } = await askTikTok(connection, 'tool/interest_category', list, {
      query: { advertiser_id, language: 'en' },
    })
    // TikTok's whole list of categories is fetched in English, and nearest picks from it by the
    // given words.
    return nearest(
      words,
      interest_categories.map((one) => ({ id: one.interest_category_id, name: one.interest_category_name })),
    )
  },

  // Deletes by setting a status. TikTok may go on listing such a campaign, which is why campaigns
  // leaves out those marked DELETE.
  async remove({ connection, account: { account_id: advertiser_id } }, id) {
    await askTikTok(connection, 'campaign/status/update', v.unknown(), {
      body: { advertiser_id, campaign_ids: [id], operation_status: 'DELETE' },
    })
  },
}
