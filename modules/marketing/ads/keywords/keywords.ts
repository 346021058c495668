import type { FunctionAnswer } from '~/packages/db/callFunction'
import { dayText, resolveAdDateRange, signOfCurrency, type AdPeriod } from '~/modules/marketing/ads/ads'

type Answer = FunctionAnswer<'google-ads-api'>
export type AdKeyword = NonNullable<Answer['keywords']>[number]
export type KeywordIdea = NonNullable<Answer['keyword_ideas']>[number]
export type SearchTerm = NonNullable<Answer['search_terms']>[number]

export type MatchType = AdKeyword['match_type']
export type NewKeyword = { text: string; match_type: MatchType }

/** What somebody typed or pasted, one keyword in each line, each once. */
export const readKeywords = (typed: string): string[] => [
  ...new Set(
    typed
      .split('\n')
      .map((line) => line.trim().replaceAll(/\s+/g, ' ').toLowerCase())
      .filter(Boolean),
  ),
]

/** The days of a period, as the report of search terms is asked for. */
export function daysOf(period: AdPeriod) {
  const { from, to } = resolveAdDateRange(period)
  return { from: dayText(from), to: dayText(to) }
}

export const costOf = ({ metrics }: SearchTerm) => metrics.costMicros / 1_000_000

/** How many of those who saw an ad clicked it, in percent. */
export const clickRateOf = ({ metrics: { clicks, impressions } }: SearchTerm) =>
  impressions > 0 ? (clicks / impressions) * 100 : 0

/** The report as rows of a file. */
export const searchTermRows = (terms: SearchTerm[], currency: string): string[][] => [
  ['Search Term', 'Impressions', 'Clicks', 'Cost', 'Conversions', 'CTR'],
  ...terms.map((term) => [
    term.searchTermView.searchTerm,
    String(term.metrics.impressions),
    String(term.metrics.clicks),
    `${signOfCurrency(currency)}${costOf(term).toFixed(2)}`,
    String(term.metrics.conversions),
    `${clickRateOf(term).toFixed(2)}%`,
  ]),
]
