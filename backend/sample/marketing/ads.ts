/*
 * Builds the sample rows for advertising: accounts, campaigns with their groups and keywords,
 * ninety days of results, recommendations, a draft with its ad, and a log of changes. The short
 * lists at the top hold what differs between rows, and `rows` joins them with the shared fields
 * and with dates counted from `start`. Campaigns refer to accounts by place in the list, while
 * most other links are ids made from names. Results are computed from the day and the campaign
 * without chance, so the same start gives the same figures.
 */
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const priya = sampleId('Priya Raman')
const own = { workspace_id: halden, created_by: priya }

/**
 * The order counts: `account` in the campaigns below is a place in this list, and place 1 is the
 * one that is not a default, as the second account on google. Add new accounts at the end. `as
 * const` keeps each platform as a literal type.
 */
const accounts = [
  { name: 'Halden Ceramics', platform: 'google', account_id: '1842207731', currency: 'EUR' },
  { name: 'Halden Norway', platform: 'google', account_id: '1842209946', currency: 'NOK' },
  { name: 'Halden Ceramics', platform: 'meta', account_id: '330918274465', currency: 'EUR' },
  { name: 'Halden Ceramics AS', platform: 'linkedin', account_id: '508821173', currency: 'EUR' },
  { name: 'haldenceramics', platform: 'tiktok', account_id: '7291846620013', currency: 'EUR' },
] as const

const accountId = (account_id: string) => sampleId(`Ad account ${account_id}`)

/** `reach` is how many people a unit of money shows an ad to; `until` the last day with results. */
const campaigns = [
  { name: 'Autumn glazes, search', account: 0, budget: 30, reach: 38, until: 0 },
  { name: 'Handmade plates, search', account: 0, budget: 20, reach: 44, until: 0 },
  { name: 'Seconds sale', account: 0, budget: 15, reach: 52, until: -24 },
  { name: 'Keramikk fra Oslo', account: 1, budget: 150, reach: 5, until: 0 },
  { name: 'Autumn glazes, pictures', account: 2, budget: 25, reach: 140, until: 0 },
  { name: 'Visit the studio', account: 2, budget: 15, reach: 155, until: 0 },
  { name: 'New mugs', account: 2, budget: 12, reach: 120, until: -41 },
  { name: 'Tableware for hotels', account: 3, budget: 18, reach: 21, until: -3 },
]

/**
 * Built from the name alone, so two campaigns must not share a name, even on different accounts.
 * The rules in adRules.ts build the same id from the same text.
 */
const campaignId = (name: string) => sampleId(`Ad campaign ${name}`)

/** Weekends bring less, and no day is like the one before. */
function resultOf(start: SampleStart, { name, budget, reach }: (typeof campaigns)[number], day: number) {
  // The sine of the day moves the share of the budget between 0.78 and 0.98, and the length of the
  // name shifts the wave, so that campaigns do not rise and fall together. Each seventh day
  // counted from the start, which is day 0, -7, -14 and so on, loses another 0.14, whatever
  // weekday it is. The remainder of a negative multiple of 7 is -0, which still equals 0.
  const swing = 0.88 + 0.1 * Math.sin(day * 1.7 + name.length) - (day % 7 === 0 ? 0.14 : 0)
  // Rounded to cents before the rest is derived from it. The swing stays below 1, so a day does
  // not spend more than its budget. For "Autumn glazes, search" on day 0 the swing is about 0.824,
  // and 30 * 0.824 gives 24.71.
  const spend = Math.round(budget * swing * 100) / 100
  // With a reach of 38, those 24.71 become 939 impressions. Reach counts per unit of the account's
  // own currency, which is why the campaign in NOK has a far smaller one than those in EUR.
  const impressions = Math.round(spend * reach)
  // The click rate drifts between 1.6 and 2.8 percent in a wave of about 31 days. On day 0 the
  // sine is 0, so 939 impressions bring 21 clicks, and 6 percent of those round to 1 conversion.
  const clicks = Math.round(impressions * (0.022 + 0.006 * Math.sin(day / 5)))
  return {
    workspace_id: halden,
    campaign_id: campaignId(name),
    date: start.day(day),
    impressions,
    clicks,
    spend,
    conversions: Math.round(clicks * 0.06),
  }
}

/**
 * Shared by the draft campaign and its ad. The draft is not in `campaigns`, so it gets no results,
 * and its external id stays null.
 */
const draft = campaignId('Winter service')

/**
 * The place in this list is added to the external group id: "Plates and bowls" at place 1 becomes
 * 150338202. The negative keywords have that number written out, so a new order here would break
 * the match.
 */
const groups = ['Glazes', 'Plates and bowls']
const groupId = (name: string) => sampleId(`Ad group ${name}`)
/**
 * An entry with a `group` belongs to that ad group and has no campaign id; one without belongs to
 * "Autumn glazes, search". The external id follows the same choice and adds the place to 40211, so
 * "plastic plates" at place 3 ends in 150338202~40214. The campaign number in it is that of the
 * first campaign, which therefore has to stay first.
 */
const negatives = [
  { text: 'glazed windows', match_type: 'phrase' },
  { text: 'pottery course', match_type: 'phrase' },
  { text: 'jobs', match_type: 'broad' },
  { text: 'plastic plates', match_type: 'exact', group: 'Plates and bowls' },
]

/**
 * The platforms marked as true are the ones with a `_targeting` object of their own, even if it is
 * empty as for google.
 */
const targetSets = [
  {
    name: 'Homes in Norway',
    platform_applicability: { meta: true, tiktok: true },
    geo: { included: ['NO'] },
    genders: ['female'],
    meta_targeting: { interests: ['Interior design', 'Pottery'] },
    tiktok_targeting: { interests: ['Home Decor'] },
  },
  {
    name: 'Hotels and restaurants',
    platform_applicability: { google: true, linkedin: true },
    geo: { included: ['NO', 'SE', 'DK'] },
    genders: ['all'],
    google_targeting: {},
    linkedin_targeting: { interests: ['Hospitality'] },
  },
]

/** The last one was applied yesterday. */
const recommendations = [
  { campaign: 'Autumn glazes, search', type: 'CAMPAIGN_BUDGET', content: { budget: 36, gain: { impressions: 1840 } } },
  {
    campaign: 'Autumn glazes, search',
    type: 'KEYWORD',
    content: { keyword: 'speckled stoneware', gain: { clicks: 24 } },
  },
  {
    campaign: 'Handmade plates, search',
    type: 'RESPONSIVE_SEARCH_AD',
    content: {
      ad: {
        headlines: ['Handmade plates from Oslo', 'Thrown and glazed by hand', 'Sets for four or six'],
        descriptions: ['Stoneware for every day, safe in the dishwasher.', 'Sent within two days.'],
      },
      gain: { impressions: 620 },
    },
  },
  {
    campaign: 'Autumn glazes, pictures',
    type: 'CREATIVE_FATIGUE',
    content: {
      title: 'Show Another Picture',
      text: 'People have seen this picture often. A new one may bring more clicks.',
      url: 'https://adsmanager.facebook.com/adsmanager',
    },
  },
  { campaign: 'Keramikk fra Oslo', type: 'CAMPAIGN_BUDGET', content: { budget: 150 }, former: { budget: 120 } },
]

/**
 * A recommendation with `former` counts as applied: it keeps the earlier value and can be reverted
 * for six more days, while the others stay open. The account is found through the campaign's name,
 * so a name that is not in `campaigns` would throw. The hour is 9 minus the place, from 09:30 down
 * to 05:30, which puts the newest first and leaves room for ten entries at most.
 */
export default sample({
  // The linkedin account shows a broken connection: its token ran out two days ago, and its last
  // sync three days ago fits `until: -3` of its campaign. That campaign still counts as active,
  // because only an `until` below -3 means paused. Results cover day 0 back to day -89, cut off
  // after `until`, so "Seconds sale" ends on day -24, a day before the log has it paused. Amounts
  // in the log and in the pending action repeat the budgets above and have to change with them.
  rows: (start) => ({
    hub_ad_platform_accounts: accounts.map(({ name, platform, account_id, currency }, at) => ({
      ...own,
      id: accountId(account_id),
      platform,
      account_id,
      account_name: name,
      currency,
      is_default: at !== 1,
      token_expires_at:
        platform === 'linkedin' ? start.at(-2, '09:00') : platform === 'meta' ? start.at(41, '09:00') : null,
      last_synced_at: platform === 'tiktok' ? null : start.at(platform === 'linkedin' ? -3 : 0, '06:10'),
      sync_problem: platform === 'linkedin' ? 'LinkedIn Ads has to be connected again' : null,
    })),
    hub_ad_campaigns: [
      ...campaigns.map(({ name, account, budget, until }, at) => ({
        ...own,
        id: campaignId(name),
        account_id: accountId(accounts[account]!.account_id),
        platform: accounts[account]!.platform,
        external_campaign_id: String(20_418_830_117 + at * 7919),
        name,
        objective: 'traffic',
        status: until < -3 ? 'paused' : 'active',
        budget_amount: budget,
        currency: accounts[account]!.currency,
        channel: accounts[account]!.platform === 'google' ? 'search' : null,
        start_date: start.day(-90),
        labels: name.startsWith('Autumn') ? ['Autumn'] : [],
        targeting: { locations: ['NO'] },
        created_at: start.at(-90 + at, '10:00'),
      })),
      {
        ...own,
        id: draft,
        account_id: accountId('330918274465'),
        platform: 'meta',
        external_campaign_id: null,
        channel: null,
        labels: [],
        name: 'Winter service',
        objective: 'awareness',
        status: 'draft',
        budget_amount: 20,
        currency: 'EUR',
        start_date: start.day(14),
        targeting: { locations: ['NO', 'SE', 'DK'], age_min: 25, age_max: 65, genders: ['all'] },
        created_at: start.at(-1, '15:20'),
      },
    ],
    hub_ad_groups: groups.map((name, at) => ({
      ...own,
      id: groupId(name),
      campaign_id: campaignId('Autumn glazes, search'),
      external_group_id: String(150_338_201 + at),
      name,
      status: 'active',
      is_made_here: false,
    })),
    hub_ad_target_sets: targetSets.map((set, at) => ({
      ...own,
      id: sampleId(`Target set ${set.name}`),
      created_at: start.at(-40 + at, '13:20'),
      ...set,
    })),
    hub_ad_negative_keywords: negatives.map(({ text, match_type, group }, at) => ({
      ...own,
      id: sampleId(`Negative keyword ${text}`),
      campaign_id: group ? null : campaignId('Autumn glazes, search'),
      ad_group_id: group ? groupId(group) : null,
      external_id: `customers/1842207731/${group ? 'adGroupCriteria/150338202' : 'campaignCriteria/20418830117'}~${40_211 + at}`,
      keyword_text: text,
      match_type,
      level: group ? 'ad_group' : 'campaign',
      created_at: start.at(-30 + at, '10:12'),
    })),
    hub_ad_recommendations: recommendations.map(({ campaign, type, content, former }, at) => ({
      ...own,
      id: sampleId(`Ad recommendation ${at}`),
      account_id: accountId(accounts[campaigns.find(({ name }) => name === campaign)!.account]!.account_id),
      campaign_id: campaignId(campaign),
      recommendation_type: type,
      content,
      external_recommendation_id: `sample-${at}`,
      status: former ? 'applied' : 'open',
      former: former ?? null,
      can_revert: former ? true : null,
      revert_expires_at: former ? start.at(6, '09:40') : null,
      created_at: start.at(-1, `0${9 - at}:30`),
    })),
    hub_ad_creatives: [
      {
        ...own,
        id: sampleId('Ad for the winter service'),
        campaign_id: draft,
        asset_id: sampleId('File Autumn plates'),
        headline: 'Plates for long evenings',
        description: 'The winter service is back, thrown and glazed by hand in Oslo.',
        call_to_action: 'Shop Now',
        link_url: 'https://halden.example/winter',
        place: 1,
      },
    ],
    hub_ad_performance: campaigns.flatMap((campaign) =>
      Array.from({ length: 90 }, (_, day) => -day)
        .filter((day) => day <= campaign.until)
        .map((day) => resultOf(start, campaign, day)),
    ),
    hub_ad_pending_actions: [
      {
        ...own,
        id: sampleId('More for the studio'),
        campaign_id: campaignId('Visit the studio'),
        old_amount: 15,
        new_amount: 20,
        created_at: start.at(-1, '16:05'),
      },
    ],
    hub_ad_safety_settings: [{ workspace_id: halden, daily_caps: { EUR: 200 }, mail_alerts: true }],
    hub_ad_audit_logs: [
      {
        workspace_id: halden,
        actor_user_id: priya,
        action_type: 'budget_changed',
        object_type: 'campaign',
        object_id: campaignId('Autumn glazes, search'),
        object_name: 'Autumn glazes, search',
        platform: 'google',
        before_state: { budget_amount: 25, currency: 'EUR' },
        after_state: { budget_amount: 30, currency: 'EUR' },
        details: { outcome: 'done' },
        created_at: start.at(-6, '11:32'),
      },
      {
        workspace_id: halden,
        actor_user_id: sampleId('Maya Okafor'),
        action_type: 'campaign_paused',
        object_type: 'campaign',
        object_id: campaignId('Seconds sale'),
        object_name: 'Seconds sale',
        platform: 'google',
        before_state: { status: 'active' },
        after_state: { status: 'paused' },
        details: { outcome: 'done' },
        created_at: start.at(-23, '08:47'),
      },
    ],
  }),
})
