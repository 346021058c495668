import {
  addAd,
  addCampaign,
  adAccountsOf,
  campaignsOf,
  changeKept,
  codeOf,
  countries,
  interests,
  refusal,
  refusedStep,
  resultsOf,
  verdictsOf,
} from './keptAds.mjs'

const dayIn = (text, name) => {
  const [, year, month, day] = new RegExp(`${name}:\\(year:(\\d+),month:(\\d+),day:(\\d+)\\)`).exec(text)
  return [year, month.padStart(2, '0'), day.padStart(2, '0')].join('-')
}
const facet = 'urn:li:adTargetingFacet:locations'
const targeting = (places) => ({ include: { and: [{ or: { [facet]: places.map(placeOf) } }] } })
const placeOf = (code) => `urn:li:geo:${countries[code]}`
const placesIn = (criteria) => criteria?.include.and[0].or[facet].map(codeOf)
const stateOf = { ACTIVE: 'active', PAUSED: 'paused' }

/** The ads of LinkedIn, which names what was made in the head of its answer. */
export default {
  serves: /^api\.linkedin\.com\/rest\/ad/,
  answers: {},
  respond({ account, path, query, sent, method }) {
    const [, , kind, id, part, campaign] = path.split('/')
    const [own] = adAccountsOf(account, 'linkedin')
    if (kind === 'adTargetingEntities' && query.get('facet')?.endsWith('interests')) {
      const word = query.get('query').split(' ')[0].toLowerCase()
      const found = interests.filter(({ name }) => name.toLowerCase().startsWith(word))
      return { body: { elements: found.map((one) => ({ urn: `urn:li:interest:${one.id}`, name: one.name })) } }
    }
    if (kind === 'adTargetingEntities') {
      const names = query.get('query') ? [query.get('query')] : query.get('urns').match(/(?<=geo:)\w+/g)
      return { body: { elements: names.map((name) => ({ urn: `urn:li:geo:${name}`, name })) } }
    }
    if (kind === 'adAnalytics') {
      const range = query.get('dateRange')
      const elements = resultsOf(account, own.id, dayIn(range, 'start'), dayIn(range, 'end')).map((row) => {
        const [year, month, day] = row.date.split('-').map(Number)
        return {
          pivotValues: [`urn:li:sponsoredCampaign:${row.campaign}`],
          dateRange: { start: { year, month, day } },
          impressions: row.impressions,
          clicks: row.clicks,
          costInLocalCurrency: String(row.spend),
          externalWebsiteConversions: row.conversions,
        }
      })
      return { body: { elements } }
    }
    if (!id) return { body: { elements: [own] } }
    if (!part) return { body: { ...own, reference: 'urn:li:organization:7' } }
    if (method === 'GET' && part === 'creatives') {
      const ids = query.get('campaigns').match(/(?<=Campaign:)\d+/g)
      const said = ids.flatMap((one) => verdictsOf(account, one, ['APPROVED', 'REJECTED']))
      return { body: { elements: said.map((status) => ({ review: { status } })) } }
    }
    if (method === 'GET' && campaign) {
      return { body: { targetingCriteria: targeting(['NO']) } }
    }
    if (method === 'GET') {
      const elements = campaignsOf(account, id).map((one) => ({
        id: Number(one.id),
        name: one.name,
        status: one.status.toUpperCase(),
        servingStatuses: [account.hides > 0 ? 'BILLING_HOLD' : 'RUNNABLE'],
        dailyBudget: { amount: String(one.budget), currencyCode: own.currency },
        runSchedule: { start: Date.parse(one.start), end: one.end ? Date.parse(one.end) : undefined },
        targetingCriteria: targeting(one.places),
      }))
      return { body: { elements: part === 'adCampaignGroups' ? [{ id: 7 }] : elements } }
    }
    const asked = JSON.parse(sent)
    if (part === 'creatives' && campaign) {
      return account.refuses_changes > 0 ? refusal('Your account is under review') : { status: 200 }
    }
    if (campaign) {
      const { name, status, dailyBudget, targetingCriteria } = asked.patch.$set
      const { $set: { start, end } = {}, $delete } = asked.patch.runSchedule ?? {}
      const dayAt = (time) => time && new Date(time).toISOString().slice(0, 10)
      const change = {
        name,
        status: status && (stateOf[status] ?? 'deleted'),
        budget: dailyBudget && Number(dailyBudget.amount),
        start: dayAt(start),
        end: $delete ? null : dayAt(end),
        places: placesIn(targetingCriteria),
      }
      return changeKept(account, campaign, change) ?? { status: 200 }
    }
    if (part === 'creatives') {
      const refused = addAd(account, asked.campaign.split(':').at(-1))
      return refused ?? { status: 201, made: 'urn:li:sponsoredCreative:7' }
    }
    const failed = refusedStep(account)
    if (failed) return failed
    const budget = Number(asked.dailyBudget.amount)
    const places = placesIn(asked.targetingCriteria)
    account.reached = JSON.stringify(asked.targetingCriteria)
    return { status: 201, made: addCampaign(id, { name: asked.name, budget, places }).id }
  },
}
