/*
 * Turns the untyped content of a suggestion into what people read: a title, the change it would
 * make and the gain it may bring. Values pass through small readers that check their type first,
 * so an unusable amount or list drops out instead of reaching the screen. The helpers outside the
 * hook need no language and can be called anywhere, while the hook adds translations and number
 * formats.
 */
import { arrow } from '~/packages/core/languages/arrow'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatAdMoney, writeAdBudget } from '~/modules/marketing/ads/ads'
import type { AdRecommendation } from './recommendationsData'
import { typeInWords } from './recommendationTypes'

/**
 * Title and gain need just these two fields, so callers can pass less than a whole suggestion.
 */
type Told = Pick<AdRecommendation, 'recommendation_type' | 'content'>

/**
 * A value that is not a list becomes an empty list, and the entries of a list are turned into
 * strings.
 */
const textsOf = (value: unknown) => (Array.isArray(value) ? value.map(String) : [])

/** The words of an ad that would be shown: its headlines, and what stands below them. */
export function adWordsOf({ content }: Pick<AdRecommendation, 'content'>): [string, string] | undefined {
  const { headlines, descriptions } = jsonObject(jsonObject(content).ad)
  // Headlines ['A', 'B'] with descriptions ['C.', 'D.'] give 'A · B' and 'C. D.'.
  const words = [textsOf(headlines).join(' · '), textsOf(descriptions).join(' ')] as const
  // The headlines decide: without them there is no ad to show, even if descriptions exist. The
  // spread copies the readonly tuple into the mutable one that the signature promises.
  return words[0] ? [...words] : undefined
}

/**
 * Accepts real numbers only, so the text "36" gives undefined while 0 is kept.
 */
const amountOf = (value: unknown) => (typeof value === 'number' ? value : undefined)

/** The budgets that suggestions would change. */
export const budgetsOf = (rows: AdRecommendation[]) =>
  rows.flatMap(({ content, campaign }) => {
    const amount = amountOf(jsonObject(content).budget)
    // Compares with undefined and not by truthiness, so a budget of 0 stays in. Rows without a
    // campaign or a numeric budget are left out, so the result can be shorter than `rows`.
    return campaign && amount !== undefined ? [{ campaign, amount }] : []
  })

/** What a suggestion is called, what it would change, and what that may bring. */
export function useRecommendationWords() {
  const { t } = useTranslation('ads')
  const { number } = useNumber()
  const titles: Record<string, string> = {
    CAMPAIGN_BUDGET: t('recommended.budget', 'Optimize Campaign Budget'),
    KEYWORD: t('recommended.keyword', 'Keyword Opportunity'),
    BID: t('recommended.bid', 'Bid Adjustment Suggestion'),
    AD: t('recommended.ad', 'Improve Ad Copy'),
    AD_COPY: t('recommended.ad', 'Improve Ad Copy'),
    TARGETING: t('recommended.targeting', 'Targeting Recommendation'),
    RESPONSIVE_SEARCH_AD: t('recommended.responsive', 'Responsive Search Ad Improvement'),
    SITELINK_ASSET: t('recommended.sitelink', 'Add Sitelink Extension'),
    CALLOUT_ASSET: t('recommended.callout', 'Add Callout Extension'),
  }
  // A title in the content wins, then the table by type, then the type itself put into words. An
  // empty title also falls through, because of `||`.
  const adRecommendationTitle = ({ recommendation_type: type, content }: Told): string =>
    jsonText(jsonObject(content).title) || titles[type] || typeInWords(type)

  /** "€30.00 → €36.00 a day" */
  const changeOf = ({ content, former, campaign, status }: AdRecommendation): string | undefined => {
    // The first match decides: a budget with a campaign, then an ad, then a keyword, then plain
    // text. If none is there, the result is undefined.
    const { budget, keyword, text } = jsonObject(content)
    const wanted = amountOf(budget)
    if (wanted !== undefined && campaign) {
      const { currency, budget_type: type, budget_amount: now } = campaign
      // Once applied, the campaign may already hold the new amount. With 30 in `former`, 36 wanted
      // and 36 on the campaign, this gives 30 → 36, where the current amount would give 36 → 36.
      // Without a former amount the current one is used.
      const before = status === 'applied' ? (amountOf(jsonObject(former).budget) ?? now) : now
      const amounts = [before, wanted].map((amount) => formatAdMoney(amount, { currency })).join(` ${arrow()} `)
      return writeAdBudget(type, amounts)
    }
    if (adWordsOf({ content })) return t('recommended.newAd', 'Adds this ad to the campaign')
    const word = jsonText(keyword)
    return word ? t('recommended.word', 'Adds the keyword “{{word}}”', { word }) : jsonText(text) || undefined
  }

  /** "+400 impressions" */
  const gainOf = ({ content }: Told): string | undefined => {
    const { impressions, clicks } = jsonObject(jsonObject(content).gain)
    // Missing or non-numeric gains count as 0, and 0 is not shown. Impressions go first: 400
    // impressions and 20 clicks show only the impressions.
    const [seen, clicked] = [amountOf(impressions) ?? 0, amountOf(clicks) ?? 0]
    if (seen > 0) return t('recommended.impressions', '+{{amount}} impressions', { amount: number(Math.round(seen)) })
    return clicked > 0
      ? t('recommended.clicks', '+{{amount}} clicks', { amount: number(Math.round(clicked)) })
      : undefined
  }
  return { adRecommendationTitle, changeOf, gainOf }
}
