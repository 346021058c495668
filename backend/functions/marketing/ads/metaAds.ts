/*
 * Runs ad campaigns at Meta behind the AdNetwork interface, over the Graph API. Three levels lie
 * below an account: a campaign with name, status and budget, an ad set with days and targeting,
 * and the ads in it, each with a creative of its own. begin creates the campaign paused, fill adds
 * one ad set and its ads, and a later change goes to whichever level holds the value. Budgets are
 * turned into Meta's units on the way out and back on the way in. Nothing is kept between calls.
 */
import * as v from 'valibot'
import type { Connection } from '~/backend/server/connections/connectionTo'
import {
  AdRefusal,
  askNetwork,
  countriesOfGroups,
  daysOfGroups,
  figure,
  identity,
  onlyGroup,
  type AdAccess,
  type AdNetwork,
  type NewAd,
} from './adNetwork'

export const metaApi = 'https://graph.facebook.com/v23.0'
const api = metaApi
const title = 'Meta'

/** Meta counts money in the smallest unit, and these currencies without one. */
const whole = new Set(['CLP', 'COP', 'CRC', 'HUF', 'ISK', 'IDR', 'JPY', 'KRW', 'PYG', 'TWD', 'VND'])
/**
 * Units in one of the currency: 12.50 USD is sent as 1250, while 500 JPY stays 500.
 */
export const unitsOf = (currency: string) => (whole.has(currency) ? 1 : 100)

/**
 * Meta names the next page by a full address, so what is asked next is that address as it stands,
 * with the fields and limit already in it.
 */
async function all<T extends v.GenericSchema>(
  connection: Connection,
  address: string,
  row: T,
): Promise<v.InferOutput<T>[]> {
  const page = v.object({
    data: v.array(row),
    paging: v.optional(v.object({ next: v.optional(v.string()) }), {}),
  })
  const rows: v.InferOutput<T>[] = []
  let next: string | undefined = address
  while (next) {
    // oxlint-disable-next-line no-await-in-loop -- each page names the next one
    const found: v.InferOutput<typeof page> = await askNetwork({ connection, title }, next, page)
    rows.push(...found.data)
    next = found.paging.next
  }
  return rows
}

const made = v.object({ id: identity })
/**
 * An answer without success: true does not fit this schema, so a change that Meta did not confirm
 * is not taken for done.
 */
const done = v.object({ success: v.literal(true) })
const budgets = { daily_budget: figure, lifetime_budget: figure }
const moment = v.optional(v.string())
const places = v.object({ geo_locations: v.optional(v.record(v.string(), v.unknown()), {}) })
const groupRow = v.object({ ...budgets, start_time: moment, end_time: moment, targeting: v.optional(places) })
/**
 * Keeps the targeting with all its keys, as change sends it back whole. The schema of groupRow
 * keeps geo_locations alone, which is enough for reading.
 */
const targetedRow = v.object({ id: identity, targeting: v.optional(v.record(v.string(), v.unknown()), {}) })
const campaignRow = v.object({
  id: identity,
  name: v.string(),
  status: v.string(),
  ...budgets,
  issues_info: v.optional(v.array(v.object({ error_type: v.optional(v.string()) })), []),
  adsets: v.optional(v.object({ data: v.array(groupRow) }), { data: [] }),
})
const resultRow = v.object({
  campaign_id: identity,
  date_start: v.string(),
  impressions: figure,
  clicks: figure,
  spend: figure,
  actions: v.optional(v.array(v.object({ action_type: v.string(), value: figure })), []),
})
/** What counts as brought in: purchases and leads, each told once. */
const brings = new Set(['omni_purchase', 'lead'])
/**
 * begin takes the objective for the campaign, fill the goal for its ad set. An unfamiliar
 * objective is treated as awareness in both, so the two still match.
 */
const objectives: Record<string, [objective: string, goal: string]> = {
  awareness: ['OUTCOME_AWARENESS', 'REACH'],
  traffic: ['OUTCOME_TRAFFIC', 'LINK_CLICKS'],
}
const buttons: Record<string, string> = {
  'Learn More': 'LEARN_MORE',
  'Shop Now': 'SHOP_NOW',
  'Contact Us': 'CONTACT_US',
  'Sign Up': 'SIGN_UP',
}
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)

/** Where a group is shown, if that is told in countries alone. */
function countriesOf({ targeting }: v.InferOutput<typeof groupRow>): string[] | null {
  // Anything left beside countries and location_types, such as cities, means that the place is not
  // told in countries alone, and the answer is null. Countries DE and AT by themselves give AT,
  // DE; sorted, the same countries give the same list in whatever order they came.
  const { countries, location_types: _, ...finer } = targeting?.geo_locations ?? {}
  const codes = v.safeParse(v.pipe(v.array(v.string()), v.minLength(1)), countries)
  return codes.success && Object.keys(finer).length === 0 ? codes.output.toSorted() : null
}

/** The page for which the ads speak. */
export async function pageOf({ connection, account }: AdAccess): Promise<string> {
  // One page is enough to speak for the ads, so the first that Meta names is taken.
  const url = `${api}/act_${account.account_id}/promote_pages?fields=id&limit=1`
  const pages = await askNetwork({ connection, title }, url, v.object({ data: v.array(made) }))
  const page = pages.data[0]
  if (!page) throw new AdRefusal('Ads at Meta speak for a page. Add one to this account there first')
  return page.id
}

const interest = v.object({ id: identity, name: v.string() })
const images = v.object({ images: v.record(v.string(), v.object({ hash: v.string() })) })

/** Answers by which name a picture is known there. */
export async function storeAtMeta({ connection, account }: AdAccess, picture: NewAd['picture']) {
  const bytes = Buffer.from(await picture()).toString('base64')
  const url = `${api}/act_${account.account_id}/adimages`
  const stored = await askNetwork({ connection, title }, url, images, { body: { bytes } })
  // The key under which the picture comes back is not relied on: the first entry is read whatever
  // it is called, and without one the answer is undefined.
  return Object.values(stored.images)[0]?.hash
}

/** What an ad shows stands by itself there, and never changes. */
async function writeAd({ connection, account }: AdAccess, page_id: string, ad: NewAd): Promise<string> {
  const own = `${api}/act_${account.account_id}`
  const image_hash = await storeAtMeta({ connection, account }, ad.picture)
  const link_data = {
    link: ad.link_url,
    message: ad.description,
    name: ad.headline,
    image_hash,
    call_to_action: { type: buttons[ad.call_to_action] ?? 'LEARN_MORE' },
  }
  const body = { name: ad.headline, object_story_spec: { page_id, link_data } }
  return (await askNetwork({ connection, title }, `${own}/adcreatives`, made, { body })).id
}

/**
 * Makes the creative, then the ad that shows it. The ad is ACTIVE in itself, but one in a paused
 * campaign does not run until the campaign does.
 */
async function addTo(access: AdAccess, page: string, adset_id: string, ad: NewAd): Promise<string> {
  const { connection, account } = access
  const creative = { creative_id: await writeAd(access, page, ad) }
  const body = { name: ad.headline, adset_id, creative, status: 'ACTIVE' }
  return (await askNetwork({ connection, title }, `${api}/act_${account.account_id}/ads`, made, { body })).id
}

const recommended = v.object({
  recommendations: v.optional(
    v.array(
      v.object({
        type: v.string(),
        recommendation_signature: v.string(),
        object_ids: v.optional(v.array(identity), []),
        recommendation_content: v.optional(v.object({ body: v.optional(v.string()) }), {}),
        url: v.optional(v.string()),
      }),
    ),
    [],
  ),
})

async function removeThing(connection: Connection, id: string): Promise<void> {
  await askNetwork({ connection, title }, `${api}/${id}`, done, { method: 'DELETE' })
}

export const metaAds: AdNetwork = {
  recommendations: {
    async list({ connection, account }) {
      // Each row carries a list of its own, empty if it is missing, and the lists are joined into
      // one below.
      const rows = await all(connection, `${api}/act_${account.account_id}/recommendations`, recommended)
      return rows
        .flatMap((row) => row.recommendations)
        .map(({ type, recommendation_signature, object_ids, recommendation_content: { body }, url }) => ({
          external_recommendation_id: recommendation_signature,
          recommendation_type: type.toUpperCase(),
          campaign: object_ids[0] ?? null,
          // Some of these raise budgets, and Meta tells none of the amounts.
          content: { text: body, url: url ?? `https://adsmanager.facebook.com/adsmanager?act=${account.account_id}` },
        }))
    },
    async apply() {
      throw new AdRefusal('Meta lets this be applied only in its own ads manager')
    },
  },

  async accounts(connection) {
    const account = v.object({ account_id: identity, name: v.optional(v.string()), currency: v.string() })
    // account_id is the bare number; the act_ before it is added wherever an address is built.
    const found = await all(connection, `${api}/me/adaccounts?fields=account_id,name,currency&limit=100`, account)
    return found.map(({ name = null, ...one }) => ({ ...one, account_name: name, manager_id: null }))
  },

  async campaigns({ connection, account }) {
    const fields =
      'id,name,status,daily_budget,lifetime_budget,issues_info{error_type},adsets.limit(100){daily_budget,lifetime_budget,start_time,end_time,targeting}'
    // One that is being checked or has an issue can run and cost money all the same.
    const states = encodeURIComponent(JSON.stringify(['ACTIVE', 'PAUSED', 'IN_PROCESS', 'WITH_ISSUES']))
    const found = await all(
      connection,
      `${api}/act_${account.account_id}/campaigns?fields=${fields}&effective_status=${states}&limit=100`,
      campaignRow,
    )
    return found.map(({ id, name, status, daily_budget, lifetime_budget, issues_info: issues, adsets }) => {
      // Either the campaign has a budget, or each of its groups.
      const daily = daily_budget || sum(adsets.data.map((one) => one.daily_budget))
      // Two ad sets with 1000 and 1500 a day in USD give daily 2500 and lifetime 0, so the
      // campaign is told as daily with 25. Only if lifetime is the larger one is it lifetime.
      const lifetime = lifetime_budget || sum(adsets.data.map((one) => one.lifetime_budget))
      return {
        external_campaign_id: id,
        name,
        status: status.toLowerCase(),
        budget_type: lifetime > daily ? ('lifetime' as const) : ('daily' as const),
        budget_amount: Math.max(daily, lifetime) / unitsOf(account.currency),
        ...daysOfGroups(
          adsets.data.map(({ start_time: start, end_time: end }) => ({
            start_date: start?.slice(0, 10) ?? null,
            end_date: end?.slice(0, 10) ?? null,
          })),
        ),
        countries: countriesOfGroups(adsets.data.map(countriesOf)),
        is_shown: !issues.some((one) => one.error_type === 'HARD_ERROR'),
      }
    })
  },

  async results({ connection, account }, from, to) {
    const range = encodeURIComponent(JSON.stringify({ since: from, until: to }))
    const fields = 'campaign_id,impressions,clicks,spend,actions'
    const found = await all(
      connection,
      `${api}/act_${account.account_id}/insights?level=campaign&time_increment=1&time_range=${range}&fields=${fields}&limit=500`,
      resultRow,
    )
    // Meta can tell the same purchase under several action types. With omni_purchase 3, purchase 3
    // and lead 2 the conversions are 5, as the plain purchase is not in brings.
    return found.map(({ campaign_id, date_start, actions, ...counts }) => ({
      external_campaign_id: campaign_id,
      date: date_start,
      ...counts,
      conversions: sum(actions.filter((one) => brings.has(one.action_type)).map(({ value }) => value)),
    }))
  },

  async reviews({ connection }, campaigns) {
    const row = v.object({ effective_status: v.optional(v.string(), '') })
    // The campaigns are asked at the same time, and the answers joined into one list with an entry
    // for each ad. A status other than the two named below, such as that of a paused ad, counts as
    // approved.
    const found = await Promise.all(
      campaigns.map((id) => all(connection, `${api}/${id}/ads?fields=effective_status&limit=100`, row)),
    )
    return found
      .flat()
      .map(({ effective_status: status }) =>
        status === 'DISAPPROVED' ? 'disapproved' : status === 'PENDING_REVIEW' ? 'in_review' : 'approved',
      )
  },

  async begin({ connection, account }, campaign) {
    // Meta takes whole units. 19.99 times 100 is 1998.9999999999998 in floating point, and
    // rounding makes it 1999.
    const amount = Math.round(campaign.budget_amount * unitsOf(account.currency))
    // Paused, so that neither the ad set nor the ads that fill adds can spend money before change
    // makes the campaign active.
    const { id } = await askNetwork({ connection, title }, `${api}/act_${account.account_id}/campaigns`, made, {
      body: {
        name: campaign.name,
        objective: (objectives[campaign.objective] ?? objectives.awareness)?.[0],
        status: 'PAUSED',
        special_ad_categories: [],
        bid_strategy: 'LOWEST_COST_WITHOUT_CAP',
        [campaign.budget_type === 'daily' ? 'daily_budget' : 'lifetime_budget']: amount,
      },
    })
    return id
  },

  async fill({ connection, account }, id, campaign) {
    const own = `${api}/act_${account.account_id}`
    const ask = <T extends v.GenericSchema>(url: string, schema: T, body?: object) =>
      askNetwork({ connection, title }, url, schema, { body })
    // Asked for before the ad set is made, so an account without a page is refused with nothing
    // left behind in the campaign.
    const page_id = await pageOf({ connection, account })
    const { age_min, age_max, genders, interests, locations: countries } = campaign.targeting
    const group = await ask(`${own}/adsets`, made, {
      name: campaign.name,
      campaign_id: id,
      status: 'ACTIVE',
      billing_event: 'IMPRESSIONS',
      optimization_goal: (objectives[campaign.objective] ?? objectives.awareness)?.[1],
      promoted_object: { page_id },
      ...(campaign.start_date && { start_time: `${campaign.start_date}T00:00:00` }),
      ...(campaign.end_date && { end_time: `${campaign.end_date}T23:59:59` }),
      targeting: {
        geo_locations: { countries },
        age_min,
        age_max,
        ...(!genders.includes('all') && { genders: genders.map((one) => (one === 'male' ? 1 : 2)) }),
        ...(interests.length > 0 && { flexible_spec: [{ interests }] }),
        // Else Meta takes all of this for a hint alone.
        targeting_automation: { advantage_audience: 0 },
      },
    })
    const ads: string[] = []
    for (const ad of campaign.ads) {
      // oxlint-disable-next-line no-await-in-loop -- one large picture after the other
      ads.push(await addTo({ connection, account }, page_id, group.id, ad))
    }
    return { group: group.id, ads }
  },

  async change({ connection, account }, id, { name, status, budget, budgetType, days, countries }) {
    // Places and days belong to the ad set, the rest to the campaign. Each of these branches
    // returns, so a call with countries sends nothing else, and one with days neither name, status
    // nor budget.
    if (countries) {
      const groups = await all(connection, `${api}/${id}/adsets?fields=id,targeting&limit=100`, targetedRow)
      const group = onlyGroup(groups, title)
      // It is replaced as a whole: whom else the ads are for stays.
      const body = { targeting: { ...group.targeting, geo_locations: { countries } } }
      await askNetwork({ connection, title }, `${api}/${group.id}`, done, { body })
      return
    }
    if (days) {
      const group = onlyGroup(await all(connection, `${api}/${id}/adsets?fields=id&limit=100`, made), title)
      // Undefined leaves the end as it is, null takes it away, and a day sets its last second.
      const { start_date: start, end_date: end } = days
      const body = {
        ...(start && { start_time: `${start}T00:00:00` }),
        // 0 is no end.
        ...(end !== undefined && { end_time: end ? `${end}T23:59:59` : 0 }),
      }
      await askNetwork({ connection, title }, `${api}/${group.id}`, done, { body })
      return
    }
    // false stands for no budget given. It is compared with false below, since a budget of 0 would
    // be dropped by a plain truth check.
    const amount = budget !== undefined && Math.round(budget * unitsOf(account.currency))
    await askNetwork({ connection, title }, `${api}/${id}`, done, {
      body: {
        ...(name && { name }),
        ...(status && { status: status === 'active' ? 'ACTIVE' : 'PAUSED' }),
        ...(amount !== false && { [budgetType === 'daily' ? 'daily_budget' : 'lifetime_budget']: amount }),
      },
    })
  },

  async changeAd(access, { ad: id }, ad) {
    // Since a creative can't be altered, a new one is written and the ad is pointed to it. The ad
    // keeps its id.
    const creative_id = await writeAd(access, await pageOf(access), ad)
    const body = { name: ad.headline, creative: { creative_id } }
    await askNetwork({ connection: access.connection, title }, `${api}/${id}`, done, { body })
    return id
  },

  audiences: ({ connection, account }) =>
    all(connection, `${api}/act_${account.account_id}/customaudiences?fields=id,name&limit=100`, interest),

  interests: ({ connection, account }, words) =>
    Promise.all(
      words.map(async (word) => {
        // limit holds each word to five suggestions. The answers come in the order of the words,
        // though they are asked for at once.
        const asked = new URLSearchParams({ q: word, limit_type: 'interests', limit: '5' })
        const found = v.object({ data: v.array(interest) })
        const address = `${api}/act_${account.account_id}/targetingsearch?${asked}`
        return (await askNetwork({ connection, title }, address, found)).data
      }),
    ),

  // The group is the id of an ad set, as fill returns it.
  addAd: async (access, { group }, ad) => addTo(access, await pageOf(access), group, ad),
  removeAd: ({ connection }, { ad }) => removeThing(connection, ad),
  remove: ({ connection }, id) => removeThing(connection, id),
}
