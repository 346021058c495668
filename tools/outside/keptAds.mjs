/**
 * What the ad networks keep: campaigns of each ad account, which cost nine tenths of their budget a day while they run and nothing
 * while they are paused. Each person who signs in has accounts of their own. `/behaviour?account=…` makes them refuse changes
 * (`refuses_changes`), lose answers (`loses_answers`), refuse ads (`refuses_ads`) and removals (`refuses_removal`), or lose the
 * second account (`closed`), tell no results (`silent`), refuse one of the next things that are made (`fails_at`: 1 for the first
 * one), lose the answer to them (`loses_steps`, Meta alone), disapprove every second ad (`disapproves`), or show none of the
 * campaigns (`hides`).
 */
/** The countries in which campaigns can be shown; each network has its own names for them. */
export const countries = { NO: 'Norway', SE: 'Sweden', DK: 'Denmark' }
export const codeOf = (name) => Object.keys(countries).find((code) => name.endsWith(countries[code]))

/** What people care about, as every network names it here. */
export const interests = [
  { id: '6003', name: 'Pottery (craft)' },
  { id: '6004', name: 'Pottery (company)' },
  { id: '6005', name: 'Interior design' },
]

const campaigns = new Map()
const seeded = new Set()
let last = 9900100

const numberOf = (text) =>
  [...text].reduce((sum, sign) => (sum * 31 + sign.codePointAt(0)) % 899_999_999, 7) + 100_000_000

/** The ad accounts that a person opens at a network: two at Google, one elsewhere. */
export function adAccountsOf({ email }, network) {
  const first = { id: String(numberOf(`${network} ${email}`)), name: `Kiln at ${network}`, currency: 'EUR' }
  return network === 'google'
    ? [first, { ...first, id: `${first.id}1`, name: 'Kiln Norway', currency: 'NOK' }]
    : [first]
}

export function campaignsOf(account, id) {
  if (!seeded.has(id)) {
    seeded.add(id)
    addCampaign(id, { name: 'Autumn glazes, search', status: 'active', budget: 20, channel: 'SEARCH' })
    addCampaign(id, { name: 'Winter mugs', status: 'paused', budget: 10 })
  }
  return [...campaigns.values()].filter((one) => one.account === id && one.status !== 'deleted')
}

export function addCampaign(
  account,
  { name, status = 'paused', budget, kind = 'daily', start = '2026-01-05', end, places = ['NO'], channel = 'DISPLAY' },
) {
  const campaign = { id: String(last++), account, name, status, budget, kind, start, end, places, channel, ads: 0 }
  campaigns.set(campaign.id, campaign)
  return campaign
}

export const refusal = (message) => ({ status: 400, body: { error: { message }, message } })

/** Changes a campaign as the account's behaviour allows; undefined where all went well. */
export function changeKept(account, id, change) {
  const campaign = campaigns.get(id)
  if (!campaign) return refusal('There is no such campaign')
  if (Object.values(change).every((value) => value === undefined || value?.length === 0))
    return refusal('This changes nothing')
  if (account.refuses_changes > 0) return refusal('Your account is under review')
  if (change.status === 'deleted' && account.refuses_removal > 0) return refusal('Nothing can be removed today')
  for (const [name, value] of Object.entries(change)) if (value !== undefined) campaign[name] = value
  return account.loses_answers > 0 && account.loses_answers-- ? { status: 503, body: {} } : undefined
}

/** Whether the thing that is being made now is the one that fails. */
export const refusedStep = (account) =>
  account.fails_at > 0 && --account.fails_at === 0 ? refusal('This step fails today') : undefined

/** What is said of each ad of a campaign. */
export const verdictsOf = (account, id, [good, bad]) =>
  Array.from({ length: campaigns.get(id)?.ads ?? 0 }, (_, at) => (account.disapproves > 0 && at % 2 === 0 ? bad : good))

export function addAd(account, id) {
  const refused = refusedStep(account)
  if (refused) return refused
  if (account.refuses_ads > 0) return refusal('This picture shows too much text')
  campaigns.get(id).ads++
  return undefined
}

export const keptCampaign = (id) => campaigns.get(id)

/** What each day between two brought, for campaigns that run. */
export function resultsOf(account, id, from, to) {
  const rows = []
  if (account.silent > 0) return rows
  for (const one of campaignsOf(account, id)) {
    if (one.status !== 'active') continue
    for (let day = Date.parse(from); day <= Date.parse(to); day += 86_400_000) {
      rows.push({
        campaign: one.id,
        date: new Date(day).toISOString().slice(0, 10),
        impressions: one.budget * 100,
        clicks: Math.round(one.budget * 4),
        spend: one.budget * 0.9,
        conversions: one.budget / 10,
      })
    }
  }
  return rows
}
