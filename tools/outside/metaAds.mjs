import { addAd, addCampaign, adAccountsOf, campaignsOf, changeKept, resultsOf } from './keptAds.mjs'

const groups = new Map()
const statusOf = { ACTIVE: 'active', PAUSED: 'paused' }

function create(account, id, kind, sent) {
  if (kind === 'campaigns') return { id: addCampaign(id, { name: sent.name, budget: sent.daily_budget / 100 }).id }
  if (kind === 'adsets') {
    groups.set(`group-${sent.campaign_id}`, sent.campaign_id)
    return { id: `group-${sent.campaign_id}` }
  }
  if (kind === 'adimages') return { images: { bytes: { hash: 'glaze' } } }
  return { id: `ad-${groups.size}` }
}

/** The ads of Meta, which speaks of money in cents. */
export default {
  serves: /^graph\.facebook\.com\/v23\.0\/(act_|me\/adaccounts|99\d)/,
  answers: {},
  respond({ account, path, query, sent, method }) {
    const [, , first, kind] = path.split('/')
    const accounts = adAccountsOf(account, 'meta')
    if (first === 'me') {
      return { body: { data: accounts.map(({ id, name, currency }) => ({ account_id: id, name, currency })) } }
    }
    const id = first.replace('act_', '')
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
      const refused = kind === 'ads' && addAd(account, groups.get(asked.adset_id))
      return refused || { body: create(account, id, kind, asked) }
    }
    if (kind === 'promote_pages') return { body: { data: [{ id: 'page' }] } }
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
      daily_budget: String(one.budget * 100),
    }))
    return { body: { data } }
  },
}
