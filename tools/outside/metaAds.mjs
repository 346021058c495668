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

/** The one group of a campaign has its number and a 7, its ads have it with an 8. */
const campaignOf = (part) => part.slice(0, -1)
const statusOf = { ACTIVE: 'active', PAUSED: 'paused' }

function create(account, id, kind, sent) {
  if (kind === 'campaigns') return { id: addCampaign(id, { name: sent.name, budget: sent.daily_budget / 100 }).id }
  if (kind === 'adsets') {
    account.reached = JSON.stringify(sent.targeting)
    keptCampaign(sent.campaign_id).places = sent.targeting.geo_locations.countries
    return { id: `${sent.campaign_id}7` }
  }
  if (kind === 'adimages') return { images: { bytes: { hash: 'glaze' } } }
  return { id: kind === 'ads' ? `${campaignOf(sent.adset_id)}8` : 'creative' }
}

/** The ads of Meta, which speaks of money in cents. */
export default {
  serves: /^graph\.facebook\.com\/v23\.0\/(act_|me\/adaccounts|search|99\d)/,
  answers: {},
  respond({ account, path, query, sent, method }) {
    const [, , first, kind] = path.split('/')
    const accounts = adAccountsOf(account, 'meta')
    if (first === 'me') {
      return { body: { data: accounts.map(({ id, name, currency }) => ({ account_id: id, name, currency })) } }
    }
    if (first === 'search') return { body: { data: [{ key: '2421', name: query.get('q'), country_code: 'NO' }] } }
    const id = first.replace('act_', '')
    if (kind === 'ads' && method === 'GET') {
      const data = verdictsOf(account, id, ['PAUSED', 'DISAPPROVED']).map((effective_status) => ({ effective_status }))
      return { body: { data } }
    }
    if (kind === 'customaudiences') return { body: { data: [{ id: '72', name: 'Customers' }] } }
    if (kind === 'adsets' && method === 'GET') return { body: { data: [{ id: `${id}7`, targeting: { age_min: 18 } }] } }
    if (!first.startsWith('act_') && keptCampaign(campaignOf(id))) {
      if (method === 'DELETE') return changeKept(account, campaignOf(id), { ads: 0 }) ?? { body: { success: true } }
      const { start_time: start, end_time: end, targeting, creative } = JSON.parse(sent)
      const change = {
        start: start?.slice(0, 10),
        end: end === 0 ? null : end?.slice(0, 10),
        places: targeting?.geo_locations.countries,
        words: creative?.creative_id,
      }
      return changeKept(account, campaignOf(id), change) ?? { body: { success: true } }
    }
    if (!first.startsWith('act_')) {
      const { name, status, daily_budget } = method === 'DELETE' ? { status: 'DELETED' } : JSON.parse(sent)
      const change = {
        name,
        status: status && (statusOf[status] ?? 'deleted'),
        budget: daily_budget && daily_budget / 100,
      }
      return changeKept(account, id, change) ?? { body: { success: true } }
    }
    if (method === 'POST') {
      const asked = JSON.parse(sent)
      const isStep = kind === 'campaigns' || kind === 'adsets'
      const refused = kind === 'ads' ? addAd(account, campaignOf(asked.adset_id)) : isStep && refusedStep(account)
      const made = refused || { body: create(account, id, kind, asked) }
      // It stands there, and nobody hears of it.
      return !refused && account.loses_steps > 0 && account.loses_steps-- ? { status: 503, body: {} } : made
    }
    if (kind === 'targetingsearch') {
      const word = query.get('q').split(' ')[0].toLowerCase()
      return { body: { data: interests.filter(({ name }) => name.toLowerCase().startsWith(word)) } }
    }
    if (kind === 'promote_pages') return { body: { data: [{ id: 'page' }] } }
    if (kind === 'recommendations') {
      const { id: campaign } = campaignsOf(account, id)[0]
      const recommendation_content = { body: 'People have seen this picture often. Show them another one.' }
      const one = { type: 'CREATIVE_FATIGUE', recommendation_signature: 'tired', object_ids: [campaign] }
      return { body: { data: [{ recommendations: [{ ...one, recommendation_content }] }] } }
    }
    if (kind === 'insights') {
      const { since, until } = JSON.parse(query.get('time_range'))
      const data = resultsOf(account, id, since, until).map(({ campaign, date, conversions, ...counts }) => ({
        ...counts,
        campaign_id: campaign,
        date_start: date,
        actions: [{ action_type: 'lead', value: String(conversions) }],
      }))
      return { body: { data } }
    }
    const data = campaignsOf(account, id).map((one) => ({
      id: one.id,
      name: one.name,
      status: one.status.toUpperCase(),
      ...(account.hides > 0 && { issues_info: [{ error_type: 'HARD_ERROR' }] }),
      daily_budget: String(one.budget * 100),
      adsets: {
        data: [
          {
            start_time: `${one.start}T00:00:00+0100`,
            end_time: one.end ? `${one.end}T23:59:59+0100` : undefined,
            targeting: { age_min: 18, geo_locations: { countries: one.places, location_types: ['home'] } },
          },
        ],
      },
    }))
    return { body: { data } }
  },
}
