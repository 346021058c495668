/*
 * Reads Google's recommendations for an account and applies one of them on request. list asks only
 * for the types named in the types array and flattens each row into one common shape, whatever its
 * kind. The resource name it gives as external_recommendation_id is what apply expects back.
 */
import * as v from 'valibot'
import { askNetwork, figure, type AdNetwork } from './adNetwork'
import { api, headersFor, lastPart, micros, search, title } from './googleApi'

/** What can be applied as it is. Others want to know more, or are about more than one campaign. */
const types = ['CAMPAIGN_BUDGET', 'FORECASTING_CAMPAIGN_BUDGET', 'KEYWORD', 'RESPONSIVE_SEARCH_AD']

/**
 * Valibot runs the default {} through the object schema too, so figure also decides what a missing
 * number becomes.
 */
const metrics = v.optional(v.object({ impressions: figure, clicks: figure, conversions: figure }), {})
/**
 * Two kinds of budget recommendation share this schema. It has no default, so an absent one stays
 * undefined and list can tell which kind a row holds.
 */
const budget = v.optional(v.object({ recommendedBudgetAmountMicros: figure }))
const texts = v.optional(v.array(v.object({ text: v.optional(v.string(), '') })), [])
const ad = v.object({ responsiveSearchAd: v.object({ headlines: texts, descriptions: texts }) })
const row = v.object({
  recommendation: v.object({
    resourceName: v.string(),
    type: v.string(),
    campaign: v.optional(v.string()),
    impact: v.optional(v.object({ baseMetrics: metrics, potentialMetrics: metrics }), {}),
    campaignBudgetRecommendation: budget,
    forecastingCampaignBudgetRecommendation: budget,
    keywordRecommendation: v.optional(v.object({ keyword: v.object({ text: v.string() }) })),
    responsiveSearchAdRecommendation: v.optional(v.object({ ad })),
  }),
})

export const googleRecommendations: AdNetwork['recommendations'] = {
  async list({ connection, account }) {
    const query = `SELECT recommendation.resource_name, recommendation.type, recommendation.campaign, recommendation.impact,
      recommendation.campaign_budget_recommendation, recommendation.forecasting_campaign_budget_recommendation,
      recommendation.keyword_recommendation, recommendation.responsive_search_ad_recommendation FROM recommendation WHERE recommendation.type IN ('${types.join("', '")}')`
    const rows = await search(connection, account, query, row)
    return rows.map(({ recommendation: one }) => {
      // Both sets of metrics exist even if Google sent no impact, thanks to the defaults in the
      // schema.
      const { baseMetrics: base, potentialMetrics: potential } = one.impact
      const words = one.responsiveSearchAdRecommendation?.ad.responsiveSearchAd
      // At most one of the two is needed, and the plain budget recommendation wins if both are
      // there.
      const wanted = one.campaignBudgetRecommendation ?? one.forecastingCampaignBudgetRecommendation
      // Both budget types are reported as CAMPAIGN_BUDGET, so callers handle one kind. The budget,
      // keyword and ad fields are undefined where the row has no such part; a budget of 50,000,000
      // micros becomes 50. Gain is the potential minus the base: 1,200 impressions against 1,000
      // gives 200, and it is negative if the potential is lower.
      return {
        external_recommendation_id: one.resourceName,
        recommendation_type: one.type === 'FORECASTING_CAMPAIGN_BUDGET' ? 'CAMPAIGN_BUDGET' : one.type,
        campaign: one.campaign ? lastPart(one.campaign) : null,
        content: {
          budget: wanted ? wanted.recommendedBudgetAmountMicros / micros : undefined,
          keyword: one.keywordRecommendation?.keyword.text,
          ad: words && {
            headlines: words.headlines.map(({ text }) => text),
            descriptions: words.descriptions.map(({ text }) => text),
          },
          gain: {
            impressions: potential.impressions - base.impressions,
            clicks: potential.clicks - base.clicks,
            conversions: potential.conversions - base.conversions,
          },
        },
      }
    })
  },

  async apply({ connection, account }, resourceName) {
    // Sends the name alone, with no values of its own, so Google applies what it recommended. The
    // answer is not used further; a failed request rejects and reaches the caller.
    await askNetwork(
      { connection, title },
      `${api}/customers/${account.account_id}/recommendations:apply`,
      v.object({ results: v.array(v.object({ resourceName: v.string() })) }),
      { headers: headersFor(account), body: { operations: [{ resourceName }] } },
    )
  },
}
