import {
  addAd,
  addCampaign,
  adAccountsOf,
  campaignsOf,
  changeKept,
  interests,
  keptCampaign,
  refusedStep,
  resultsOf,
  verdictsOf,
} from './keptAds.mjs'

const api = 'business-api.tiktok.com/open_api/v1.3'
const groups = []
const regions = { NO: '3144096', SE: '2661886' }
const codesOf = (ids) => ids && Object.keys(regions).filter((code) => ids.includes(regions[code]))
const stateOf = { ENABLE: 'active', DISABLE: 'paused', DELETE: 'deleted' }
const listed = (list) => ({ list, page_info: { total_page: 1 } })

const answers = {
  'user/info': ({ account }) => ({
    core_user_id: `tiktok ${account.email}`,
    display_name: account.name,
    email: account.email,
  }),
  'oauth2/advertiser/get': ({ accounts }) => ({ list: accounts.map(({ id }) => ({ advertiser_id: id })) }),
  'advertiser/info': ({ accounts }) => ({
    list: accounts.map(({ id, name, currency }) => ({ advertiser_id: id, name, currency })),
  }),
  'campaign/get': ({ account, asked }) =>
    listed(
      campaignsOf(account, asked.advertiser_id).map((one) => ({
        campaign_id: one.id,
        campaign_name: one.name,
        objective_type: 'REACH',
        operation_status: one.status === 'active' ? 'ENABLE' : 'DISABLE',
        secondary_status: account.hides > 0 ? 'ADVERTISER_ACCOUNT_PUNISH' : 'CAMPAIGN_STATUS_ENABLE',
        budget: one.budget,
        budget_mode: one.kind === 'daily' ? 'BUDGET_MODE_DAY' : 'BUDGET_MODE_TOTAL',
      })),
    ),
  'report/integrated/get': ({ account, asked }) =>
    listed(
      resultsOf(account, asked.advertiser_id, asked.start_date, asked.end_date).map(
        ({ campaign, date, conversions, ...counts }) => ({
          dimensions: { campaign_id: campaign, stat_time_day: `${date} 00:00:00` },
          metrics: { ...counts, conversion: conversions },
        }),
      ),
    ),
  'campaign/create': ({ account, asked }) =>
    refusedStep(account) ?? {
      campaign_id: addCampaign(asked.advertiser_id, {
        name: asked.campaign_name,
        budget: asked.budget,
        kind: asked.budget_mode === 'BUDGET_MODE_TOTAL' ? 'lifetime' : 'daily',
      }).id,
    },
  'ad/get': ({ account, asked }) =>
    listed(
      JSON.parse(asked.filtering)
        .campaign_ids.flatMap((id) => verdictsOf(account, id, ['AD_STATUS_CAMPAIGN_DISABLE', 'AD_STATUS_AUDIT_DENY']))
        .map((secondary_status) => ({ secondary_status })),
    ),
  'dmp/custom_audience/list': () => listed([{ audience_id: '73', name: 'Customers' }]),
  'campaign/update': ({ account, asked }) =>
    changeKept(account, asked.campaign_id, { budget: asked.budget, name: asked.campaign_name }) ?? {},
  'campaign/status/update': ({ account, asked }) =>
    changeKept(account, asked.campaign_ids[0], { status: stateOf[asked.operation_status] }) ?? {},
  'tool/region': () => ({
    region_info: Object.entries(regions).map(([region_code, location_id]) => ({ region_code, location_id })),
  }),
  'adgroup/get': ({ account, asked }) =>
    listed(
      campaignsOf(account, asked.advertiser_id)
        .filter(({ id }) => !asked.filtering || JSON.parse(asked.filtering).campaign_ids.includes(id))
        .map((one) => ({
          adgroup_id: `group ${one.id}`,
          campaign_id: one.id,
          schedule_type: one.end ? 'SCHEDULE_START_END' : 'SCHEDULE_FROM_NOW',
          schedule_start_time: `${one.start} 00:00:00`,
          schedule_end_time: `${one.end ?? '2036-01-01'} 23:59:59`,
          location_ids: one.places.map((code) => regions[code]),
        })),
    ),
  'adgroup/update': ({ account, asked }) =>
    changeKept(account, asked.adgroup_id.split(' ')[1], {
      start: asked.schedule_start_time?.slice(0, 10),
      end: asked.schedule_type === 'SCHEDULE_FROM_NOW' ? null : asked.schedule_end_time?.slice(0, 10),
      places: codesOf(asked.location_ids),
    }) ?? {},
  'adgroup/create'({ account, asked }) {
    const refused = refusedStep(account)
    if (refused) return refused
    account.reached = JSON.stringify(asked)
    Object.assign(keptCampaign(asked.campaign_id), {
      places: codesOf(asked.location_ids),
      start: asked.schedule_start_time.slice(0, 10),
      end: asked.schedule_end_time?.slice(0, 10),
    })
    return { adgroup_id: String(groups.push(asked.campaign_id)) }
  },
  'ad/update': ({ account, asked }) =>
    changeKept(account, groups[asked.adgroup_id - 1], { words: asked.creatives[0].ad_text }) ?? {},
  'tool/interest_category': () => ({
    interest_categories: interests.map((one) => ({
      interest_category_id: one.id,
      interest_category_name: one.name,
    })),
  }),
  'identity/get': () => ({ identity_list: [{ identity_id: 'kiln' }] }),
  'file/image/ad/upload': () => ({ image_id: 'glaze' }),
  'ad/create': ({ account, asked }) =>
    addAd(account, groups[asked.adgroup_id - 1]) ?? {
      ad_ids: asked.creatives.map((_, at) => `${groups[asked.adgroup_id - 1]}${at}`),
    },
  // The number of an ad begins with that of its campaign.
  'ad/status/update': ({ account, asked }) => changeKept(account, asked.ad_ids[0].slice(0, 7), { ads: 0 }) ?? {},
}

/** TikTok, which answers everything with 200 and its own code. */
export default {
  consent: 'business-api.tiktok.com/portal/auth',
  tokens: `${api}/oauth2/access_token/`,
  words: { app_id: 'client_id', secret: 'client_secret', auth_code: 'code' },
  wraps: true,
  answers: {},
  respond({ account, path, query, sent }) {
    const asked = sent.startsWith('{') ? JSON.parse(sent) : Object.fromEntries(query)
    const data = answers[path.slice(api.length + 1, -1)]({ account, accounts: adAccountsOf(account, 'tiktok'), asked })
    if (data.status === 503) return data
    return data.status
      ? { body: { code: 40_002, message: data.body.message } }
      : { body: { code: 0, message: 'OK', data } }
  },
}
