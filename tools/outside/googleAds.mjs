import { changeKeyword, ideasFor, keywordsOf, negativesOf, termsOf } from './keptKeywords.mjs'
import { addConversion, addSearchAd, conversionsOf, searchAdsOf } from './keptSearchAds.mjs'
import {
  addAd,
  addCampaign,
  adAccountsOf,
  campaignsOf,
  changeKept,
  codeOf,
  countries,
  interests,
  keptCampaign,
  refusal,
  refusedStep,
  resultsOf,
  verdictsOf,
} from './keptAds.mjs'

const states = { active: 'ENABLED', paused: 'PAUSED' }
const lastPart = (name) => name.split('/').at(-1)

/** A keyword, as a report names it. */
const criterion = (id, { kind, name, text, matchType, ...one }) => ({
  resourceName: `customers/${id}/${kind}/${name}`,
  keyword: { text, matchType },
  ...one,
})

function searchKeywords(account, id, query) {
  const [, wanted] = /campaign\.id = (\d+)/.exec(query) ?? []
  const searched = campaignsOf(account, id).filter((one) => one.channel === 'SEARCH' && (!wanted || one.id === wanted))
  return searched.flatMap((one) => {
    const campaign = { id: one.id }
    const adGroup = { id: `7${one.id}`, name: 'Glazes', status: 'ENABLED' }
    if (query.includes('FROM ad_group\n')) return [{ campaign, adGroup }]
    if (query.includes('FROM search_term_view')) return termsOf()
    if (query.includes('negative = FALSE')) {
      const wordsOnly = /resource_name IN \((.+)\)/.exec(query)?.[1]
      return keywordsOf(one.id)
        .map((word) => ({ adGroup, adGroupCriterion: criterion(id, word) }))
        .filter((word) => !wordsOnly || wordsOnly.includes(`'${word.adGroupCriterion.resourceName}'`))
    }
    const isOfGroup = query.includes('FROM ad_group_criterion')
    return negativesOf(one.id, isOfGroup).map((word) =>
      isOfGroup
        ? { campaign, adGroup, adGroupCriterion: criterion(id, word) }
        : { campaign, campaignCriterion: criterion(id, word) },
    )
  })
}

/** More budget for what runs, one keyword more, and an ad. */
const recommended = (account, id) =>
  campaignsOf(account, id)
    .filter(({ channel }) => channel === 'SEARCH')
    .flatMap((one) => {
      const about = (name) => ({
        resourceName: `customers/${id}/recommendations/${one.id}${name}`,
        campaign: `customers/${id}/campaigns/${one.id}`,
        impact: { baseMetrics: { impressions: 1000 }, potentialMetrics: { impressions: 1400 } },
      })
      const budget = { recommendedBudgetAmountMicros: '26000000' }
      return [
        { ...about('budget'), type: 'CAMPAIGN_BUDGET', campaignBudgetRecommendation: budget },
        { ...about('word'), type: 'KEYWORD', keywordRecommendation: { keyword: { text: 'stoneware bowls' } } },
        {
          ...about('ad'),
          type: 'RESPONSIVE_SEARCH_AD',
          responsiveSearchAdRecommendation: {
            ad: {
              responsiveSearchAd: { headlines: [{ text: 'Glazes by hand' }], descriptions: [{ text: 'From Oslo' }] },
            },
          },
        },
      ]
    })
    .map((recommendation) => ({ recommendation }))

function search(account, id, query) {
  if (query.includes('policy_summary')) {
    const [, ids] = /campaign\.id IN \((.+)\)/.exec(query)
    return ids
      .split(',')
      .flatMap((one) => verdictsOf(account, one, ['APPROVED', 'DISAPPROVED']))
      .map((approvalStatus) => ({ adGroupAd: { policySummary: { approvalStatus } } }))
  }
  if (query.includes('FROM user_list')) return [{ userList: { id: '71', name: 'Customers' } }]
  if (query.includes('FROM language_constant')) {
    return [{ languageConstant: { resourceName: 'languageConstants/1013', code: 'no' } }]
  }
  if (query.includes('FROM ad_group_ad')) return searchAdsOf(/campaign\.id = (\d+)/.exec(query)[1])
  if (query.includes('FROM conversion_action')) return conversionsOf(id)
  if (query.includes('FROM user_interest')) {
    return interests.map((one) => ({ userInterest: { resourceName: `userInterests/${one.id}`, name: one.name } }))
  }
  if (query.includes('FROM recommendation')) return recommended(account, id)
  if (/FROM (ad_group|search_term_view)|criterion\.type = 'KEYWORD'/.test(query))
    return searchKeywords(account, id, query)
  if (query.includes('FROM customer_client')) {
    return adAccountsOf(account, 'google')
      .filter((one) => one.id === id)
      .map(({ id, name, currency }) => ({
        customerClient: { id, descriptiveName: name, currencyCode: currency, manager: false },
      }))
  }
  const [, from, to] = /BETWEEN '(.+)' AND '(.+)'/.exec(query) ?? []
  if (from) {
    return resultsOf(account, id, from, to).map(({ campaign, date, spend, ...counts }) => ({
      campaign: { id: campaign },
      segments: { date },
      metrics: { ...counts, costMicros: String(Math.round(spend * 1e6)) },
    }))
  }
  const [, wanted] = /campaign\.id = (\d+)/.exec(query) ?? []
  if (query.includes('FROM geo_target_constant')) {
    return Object.entries(countries).map(([countryCode, name]) => ({
      geoTargetConstant: { resourceName: `geoTargetConstants/${name}`, countryCode },
    }))
  }
  if (query.includes('FROM campaign_criterion')) {
    return campaignsOf(account, id)
      .filter((one) => !wanted || one.id === wanted)
      .flatMap((one) =>
        one.places.map((code) => ({
          campaign: { id: one.id },
          campaignCriterion: {
            resourceName: `customers/${id}/campaignCriteria/${one.id}~${countries[code]}`,
            location: { geoTargetConstant: `geoTargetConstants/${countries[code]}` },
          },
        })),
      )
  }
  return campaignsOf(account, id)
    .filter((one) => !wanted || one.id === wanted)
    .map((one) => ({
      campaign: {
        id: one.id,
        name: one.name,
        status: states[one.status],
        primaryStatus: account.hides > 0 ? 'NOT_ELIGIBLE' : 'ELIGIBLE',
        startDateTime: `${one.start} 00:00:00`,
        endDateTime: one.end ? `${one.end} 23:59:59` : undefined,
        advertisingChannelType: one.channel,
      },
      campaignBudget: {
        resourceName: `customers/${id}/campaignBudgets/${one.id}`,
        amountMicros: String(one.budget * 1e6),
      },
    }))
}

/** One operation. Budgets have the id of their campaign, or that of the account until it is there. */
function mutate(account, id, budgets, operation) {
  const [[kind, { create, update, remove }]] = Object.entries(operation)
  const name = `customers/${id}`
  if (kind === 'campaignBudgetOperation') {
    if (create) budgets.push(create.amountMicros / 1e6)
    else {
      const refused = changeKept(account, lastPart(update.resourceName), { budget: update.amountMicros / 1e6 })
      if (refused) return refused
    }
    return { name: update?.resourceName ?? `${name}/campaignBudgets/1` }
  }
  if (kind === 'campaignOperation' && create) {
    const refused = refusedStep(account)
    if (refused) return refused
    return { name: `${name}/campaigns/${addCampaign(id, { name: create.name, budget: budgets[0], places: [] }).id}` }
  }
  if (kind === 'campaignOperation') {
    const given = remove ? 'deleted' : { ENABLED: 'active', PAUSED: 'paused' }[update.status]
    const changed = lastPart(remove ?? update.resourceName)
    const masked = Object.entries(operation)[0][1].updateMask ?? ''
    const change = {
      status: given,
      name: update?.name,
      start: update?.startDateTime?.slice(0, 10),
      end: masked.includes('endDateTime') ? (update.endDateTime?.slice(0, 10) ?? null) : undefined,
    }
    return changeKept(account, changed, change) ?? { name: `${name}/campaigns/${changed}` }
  }
  if (kind === 'adGroupCriterionOperation' || create?.keyword || /~\d{6}$/.test(remove ?? '')) {
    // For whom a new group is.
    if (create && !create.keyword) account.reached = `${account.reached ?? ''} ${JSON.stringify(create)}`
    if (create && !create.keyword) return { name: `${name}/adGroupCriteria/1` }
    return account.refuses_changes > 0
      ? refusal('Your account is under review')
      : changeKeyword(name, kind.replace('Operation', ''), { create, update, remove })
  }
  if (kind === 'campaignCriterionOperation' && create?.language) return { name: `${name}/campaignCriteria/1` }
  if (kind === 'campaignCriterionOperation') {
    const [changed] = lastPart(remove ?? create.campaign).split('~')
    const code = codeOf(remove ?? create.location.geoTargetConstant)
    const others = keptCampaign(changed).places.filter((one) => one !== code)
    const change = { places: remove ? others : [...others, code] }
    // While a campaign is being made its places are no change.
    const refused = budgets.group
      ? void Object.assign(keptCampaign(changed), change)
      : changeKept(account, changed, change)
    return refused ?? { name: `${name}/campaignCriteria/${changed}~${code}` }
  }
  if (kind === 'adGroupOperation') {
    const refused = refusedStep(account)
    if (refused) return refused
    budgets.group = lastPart(create.campaign)
    return { name: `${name}/adGroups/7${budgets.group}` }
  }
  if (kind === 'assetGroupOperation') {
    return addAd(account, lastPart(create.campaign)) ?? { name: `${name}/assetGroups/8${lastPart(create.campaign)}` }
  }
  if (kind === 'adOperation') {
    // The number of an ad begins with that of its campaign.
    const changed = changeKept(account, lastPart(update.resourceName).slice(0, 7), { words: update.finalUrls[0] })
    return changed ?? { name: update.resourceName }
  }
  if (kind === 'conversionActionOperation') return { name: `${name}/conversionActions/${addConversion(id, create)}` }
  if (create?.ad?.responsiveSearchAd) {
    const refused = addAd(account, lastPart(create.adGroup).slice(1))
    if (refused) return refused
  }
  if (create?.ad?.responsiveSearchAd) return { name: `${create.adGroup}~${addSearchAd(create.adGroup, create.ad)}` }
  if (kind === 'adGroupAdOperation') {
    // The number of a group is that of its campaign after a 7.
    const campaign = budgets.group ?? lastPart(remove ?? create.adGroup).slice(1, 8)
    if (remove) return changeKept(account, campaign, { ads: keptCampaign(campaign).ads - 1 }) ?? { name: remove }
    const refused = addAd(account, campaign)
    return refused ?? { name: `${name}/adGroupAds/7${campaign}~${campaign}${keptCampaign(campaign).ads}` }
  }
  return { name: `${name}/assets/1` }
}

/** Google Ads, which speaks of money in millionths. */
export default {
  serves: /^googleads\.googleapis\.com\//,
  answers: {},
  respond({ account, path, sent }) {
    if (path.endsWith(':listAccessibleCustomers')) {
      return { body: { resourceNames: adAccountsOf(account, 'google').map(({ id }) => `customers/${id}`) } }
    }
    if (path.endsWith('geoTargetConstants:suggest')) {
      const resourceName = `geoTargetConstants/${JSON.parse(sent).locationNames.names[0]}`
      return { body: { geoTargetConstantSuggestions: [{ geoTargetConstant: { resourceName } }] } }
    }
    if (path.endsWith(':generateKeywordIdeas')) {
      return { body: { results: ideasFor(JSON.parse(sent).keywordSeed.keywords) } }
    }
    if (path.endsWith('/recommendations:apply')) {
      return account.refuses_changes > 0
        ? refusal('Your account is under review')
        : { body: { results: JSON.parse(sent).operations } }
    }
    if (path.endsWith('/audiences:mutate')) {
      account.reached = `${account.reached ?? ''} ${sent}`
      return { body: { results: [{ resourceName: path.replace(/.*(customers.*):mutate/, '$1/1') }] } }
    }
    const [, id, verb] = /customers\/(\d+)\/googleAds:(\w+)/.exec(path)
    if (account.closed && id === adAccountsOf(account, 'google')[1].id) return refusal('This account is closed')
    const asked = JSON.parse(sent)
    if (verb === 'search') return { body: { results: search(account, id, asked.query) } }
    const answers = []
    const budgets = []
    for (const operation of asked.mutateOperations) {
      const answer = mutate(account, id, budgets, operation)
      if (!answer.name) return answer
      answers.push({ result: { resourceName: answer.name } })
    }
    return { body: { mutateOperationResponses: answers } }
  },
}
