/*
 * Manages the keywords of Google search campaigns: it reads groups, keywords, search terms and
 * negative keywords, asks for keyword ideas, and adds, changes or removes words. Reading goes
 * through search with one schema for each kind of row, and writing goes through mutate with a
 * batch of operations. Two kinds of id are in use: list gives short keyword ids that change and
 * remove build back into full names, while negatives and leaveOut give full resource names that
 * letIn takes as they are.
 */
import * as v from 'valibot'
import { askNetwork, figure, identity, type KeywordNetwork, type MatchType, type WantedWord } from './adNetwork'
import { api, headersFor, micros, mutate, placesNamed, search, title } from './googleApi'

/**
 * Anything other than EXACT or PHRASE is read as broad, including values Google may add later.
 * wordOf turns the result back into capitals for writing.
 */
const matchType = v.pipe(
  v.string(),
  v.transform((type): MatchType => (type === 'EXACT' ? 'exact' : type === 'PHRASE' ? 'phrase' : 'broad')),
)
const word = v.object({ text: v.string(), matchType })
const rating = v.optional(v.string(), '')
const groupRow = v.object({
  campaign: v.object({ id: identity }),
  adGroup: v.object({ id: identity, name: v.string(), status: v.string() }),
})
const keywordRow = v.object({
  adGroup: v.object({ name: v.string() }),
  adGroupCriterion: v.object({
    resourceName: v.string(),
    status: v.string(),
    keyword: word,
    effectiveCpcBidMicros: figure,
    qualityInfo: v.optional(
      v.object({
        qualityScore: v.optional(v.number()),
        searchPredictedCtr: rating,
        creativeQualityScore: rating,
        postClickQualityScore: rating,
      }),
    ),
  }),
})
const leftOut = v.object({ resourceName: v.string(), keyword: word })
const leftOutOfCampaign = v.object({ campaign: v.object({ id: identity }), campaignCriterion: leftOut })
const leftOutOfGroup = v.object({
  campaign: v.object({ id: identity }),
  adGroup: v.object({ id: identity }),
  adGroupCriterion: leftOut,
})
const termRow = v.object({
  searchTermView: v.object({ searchTerm: v.string() }),
  metrics: v.object({ impressions: figure, clicks: figure, costMicros: figure, conversions: figure }),
})
const ideas = v.object({
  results: v.optional(
    v.array(
      v.object({
        text: v.string(),
        keywordIdeaMetrics: v.optional(
          v.object({
            avgMonthlySearches: figure,
            competition: v.optional(v.string(), ''),
            lowTopOfPageBidMicros: figure,
            highTopOfPageBidMicros: figure,
          }),
        ),
      }),
    ),
    [],
  ),
})

/**
 * Rounds to whole hundredths before scaling up, so that a bid is always a multiple of 10,000
 * micros: 1.234 becomes 123, then 1,230,000. Scaling directly could send fractions of a hundredth.
 */
const amount = (money: number) => Math.round(money * 100) * (micros / 100)
const wordOf = ({ text, match_type }: WantedWord) => ({ text, matchType: match_type.toUpperCase() })
/**
 * Shared by groups and negatives, so both cover the same campaigns. It names campaign fields,
 * which both kinds of query can filter on.
 */
const ofSearch = `campaign.advertising_channel_type = 'SEARCH' AND campaign.status != 'REMOVED'`

/** The names of keywords end with those of their group and their own: "71~902". */
const idOf = (name: string) => name.split('/').at(-1) ?? ''

/** Keywords of campaigns that answer searches at Google. */
export const googleKeywords: KeywordNetwork = {
  async groups({ connection, account }) {
    const query = `SELECT campaign.id, ad_group.id, ad_group.name, ad_group.status FROM ad_group
      WHERE ${ofSearch} AND ad_group.status != 'REMOVED'`
    const rows = await search(connection, account, query, groupRow)
    return rows.map(({ campaign, adGroup: { id, name, status } }) => ({
      campaign: campaign.id,
      id,
      name,
      status: status === 'ENABLED' ? 'active' : 'paused',
    }))
  },

  async list({ connection, account }, campaign, ids) {
    // Rebuilds full resource names from the short ids, as the query compares whole names. When ids
    // is undefined the filter is left out and every keyword of the campaign that passes the other
    // conditions is read.
    const names = ids?.map((id) => `'customers/${account.account_id}/adGroupCriteria/${id}'`)
    const query = `SELECT ad_group.name, ad_group_criterion.resource_name, ad_group_criterion.status, ad_group_criterion.keyword.text,
      ad_group_criterion.keyword.match_type, ad_group_criterion.effective_cpc_bid_micros, ad_group_criterion.quality_info.quality_score,
      ad_group_criterion.quality_info.search_predicted_ctr, ad_group_criterion.quality_info.creative_quality_score,
      ad_group_criterion.quality_info.post_click_quality_score FROM ad_group_criterion
      WHERE campaign.id = ${campaign} AND ad_group_criterion.type = 'KEYWORD' AND ad_group_criterion.negative = FALSE
        AND ad_group_criterion.status != 'REMOVED' AND ad_group.status != 'REMOVED'
        ${names ? `AND ad_group_criterion.resource_name IN (${names.join(', ')})` : ''}`
    const rows = await search(connection, account, query, keywordRow)
    // The id keeps its "71~902" form, because change and remove append it to the adGroupCriteria
    // path; lastPart would cut it to "902" and lose the group. Without quality information the
    // score is null, which stays distinct from a real number, and the three ratings are ''.
    return rows.map(({ adGroup, adGroupCriterion: { resourceName, status, keyword, qualityInfo, ...one } }) => ({
      id: idOf(resourceName),
      text: keyword.text,
      match_type: keyword.matchType,
      status: status.toLowerCase(),
      bid: one.effectiveCpcBidMicros / micros,
      group: adGroup.name,
      quality: {
        score: qualityInfo?.qualityScore ?? null,
        clicks: qualityInfo?.searchPredictedCtr ?? '',
        ad: qualityInfo?.creativeQualityScore ?? '',
        page: qualityInfo?.postClickQualityScore ?? '',
      },
    }))
  },

  async add(access, group, words) {
    const adGroup = `customers/${access.account.account_id}/adGroups/${group}`
    // A bid that is undefined or 0 is not sent, so the keyword has no bid of its own and follows
    // that of its group.
    const made = words.map(({ bid, ...one }) => ({
      adGroupCriterionOperation: {
        create: { adGroup, status: 'ENABLED', keyword: wordOf(one), ...(bid && { cpcBidMicros: amount(bid) }) },
      },
    }))
    // Google answers with one response for each operation, so the length is the number of keywords
    // made.
    return (await mutate(access, made)).length
  },

  async change(access, changes) {
    const operations = changes.map(({ id, bid, status }) => {
      // Holds only the fields to be changed, since its keys also become the update mask. Unlike in
      // add, a bid of 0 counts as given here, because only undefined is skipped.
      const update = {
        ...(bid !== undefined && { cpcBidMicros: amount(bid) }),
        ...(status && { status: status.toUpperCase() }),
      }
      // The resource name stays out of update, as it says which keyword to change and must not
      // appear in the mask. A bid of 0.5 with status "paused" sends 500000 and PAUSED under the
      // mask "cpcBidMicros,status".
      const resourceName = `customers/${access.account.account_id}/adGroupCriteria/${id}`
      return {
        adGroupCriterionOperation: { update: { resourceName, ...update }, updateMask: Object.keys(update).join() },
      }
    })
    await mutate(access, operations)
  },

  async remove(access, ids) {
    const own = `customers/${access.account.account_id}/adGroupCriteria`
    await mutate(
      access,
      ids.map((id) => ({ adGroupCriterionOperation: { remove: `${own}/${id}` } })),
    )
  },

  async ideas(access, keywords, countries) {
    const { connection, account } = access
    // The place names are looked up while the body is being built, so the request for ideas goes
    // out only after those lookups succeed.
    const { results } = await askNetwork(
      { connection, title },
      `${api}/customers/${account.account_id}:generateKeywordIdeas`,
      ideas,
      {
        headers: headersFor(account),
        body: {
          keywordSeed: { keywords },
          // Google takes ten at most.
          geoTargetConstants: await placesNamed(access, countries.slice(0, 10)),
          keywordPlanNetwork: 'GOOGLE_SEARCH',
          pageSize: 200,
        },
      },
    )
    // An idea can come without metrics, and then its searches and bids read 0 and its competition
    // ''. Bids turn from micros into currency units: 2,500,000 gives 2.5.
    return results.map(({ text, keywordIdeaMetrics: metrics }) => ({
      text,
      searches: metrics?.avgMonthlySearches ?? 0,
      competition: metrics?.competition ?? '',
      lowBid: (metrics?.lowTopOfPageBidMicros ?? 0) / micros,
      highBid: (metrics?.highTopOfPageBidMicros ?? 0) / micros,
    }))
  },

  async searchTerms({ connection, account }, campaign, from, to) {
    const query = `SELECT search_term_view.search_term, metrics.impressions, metrics.clicks, metrics.cost_micros, metrics.conversions
      FROM search_term_view WHERE campaign.id = ${campaign} AND segments.date BETWEEN '${from}' AND '${to}'`
    // Keyed by the text of the term and kept in the order in which terms first appear.
    const terms = new Map<string, v.InferOutput<typeof termRow>>()
    // Each group has its own row for the same term.
    for (const row of await search(connection, account, query, termRow)) {
      // The first row of a term is stored itself and later rows are added onto it. Two groups with
      // 30 and 12 clicks for one term end as a single row with 42. Cost stays in micros in what is
      // returned.
      const known = terms.get(row.searchTermView.searchTerm)
      if (!known) terms.set(row.searchTermView.searchTerm, row)
      else {
        known.metrics.impressions += row.metrics.impressions
        known.metrics.clicks += row.metrics.clicks
        known.metrics.costMicros += row.metrics.costMicros
        known.metrics.conversions += row.metrics.conversions
      }
    }
    return [...terms.values()]
  },

  async negatives({ connection, account }) {
    const fields = (of: string) => `${of}.resource_name, ${of}.keyword.text, ${of}.keyword.match_type`
    // The negative flag is what separates these words from the ones list reads, since both are
    // criteria of type KEYWORD.
    const wanted = (of: string) =>
      `${ofSearch} AND ${of}.type = 'KEYWORD' AND ${of}.negative = TRUE AND ${of}.status != 'REMOVED'`
    const ofCampaigns = `SELECT campaign.id, ${fields('campaign_criterion')} FROM campaign_criterion
      WHERE ${wanted('campaign_criterion')}`
    const ofGroups = `SELECT campaign.id, ad_group.id, ${fields('ad_group_criterion')} FROM ad_group_criterion
      WHERE ${wanted('ad_group_criterion')} AND ad_group.status != 'REMOVED'`
    // Keeps the full resource name as external_id, because letIn reads from it whether the word
    // belongs to a campaign or a group.
    const told = ({ resourceName, keyword }: v.InferOutput<typeof leftOut>) => ({
      external_id: resourceName,
      text: keyword.text,
      match_type: keyword.matchType,
    })
    // Campaign words come first, then group words. A null group marks a word that holds for the
    // whole campaign. The second query starts only when the first is done, and if either fails
    // nothing is returned.
    return [
      ...(await search(connection, account, ofCampaigns, leftOutOfCampaign)).map((row) => ({
        ...told(row.campaignCriterion),
        campaign: row.campaign.id,
        group: null,
      })),
      ...(await search(connection, account, ofGroups, leftOutOfGroup)).map((row) => ({
        ...told(row.adGroupCriterion),
        campaign: row.campaign.id,
        group: row.adGroup.id,
      })),
    ]
  },

  leaveOut(access, place, words) {
    const own = `customers/${access.account.account_id}`
    const operations = words.map((one) => {
      const create = { negative: true, keyword: wordOf(one) }
      // The presence of the group key decides, not its value, so a place meant for a campaign must
      // not carry that key at all.
      return 'group' in place
        ? { adGroupCriterionOperation: { create: { adGroup: `${own}/adGroups/${place.group}`, ...create } } }
        : { campaignCriterionOperation: { create: { campaign: `${own}/campaigns/${place.campaign}`, ...create } } }
    })
    // Gives back the new resource names in the form that letIn accepts.
    return mutate(access, operations)
  },

  async letIn(access, names) {
    // The path inside the name picks the operation: a name with "/adGroupCriteria/" is removed
    // from its group, and any other is taken as a campaign criterion.
    const operations = names.map((remove) =>
      remove.includes('/adGroupCriteria/')
        ? { adGroupCriterionOperation: { remove } }
        : { campaignCriterionOperation: { remove } },
    )
    await mutate(access, operations)
  },
}
